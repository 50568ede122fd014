#pragma once
#include <optional>

#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace Kelvo {

class DropSlot;
class HeroSkillBtnActivateEff;
class SkillIconWidget;
class SkillShortcutsWidget;
class SkillWindow;

// A slot for a skill, which a button of the battle will have.
class SkillShortcutBtn : public Component {
 public:
  Live<SkillIconWidget> icon;
  Live<Node> iconLock;
  Live<Node> plus;  // invites to put the chosen skill here
  Live<DropSlot> dropSlot;
  Live<Node> autoEnabled;                                         // the skill is used by itself
  ShortcutSlotIdx slotUIUnlock = ShortcutSlotIdx::SkillSlot_1_0;  // as in the first set
  Live<HeroSkillBtnActivateEff> Eff_autoActivate;
  FIELDS(icon, iconLock, plus, dropSlot, autoEnabled, slotUIUnlock, Eff_autoActivate)
  static void plain(Node& node);

  void init(ShortcutSlotIdx slot, SkillShortcutsWidget& shortcut);
  void refresh(std::optional<uint8_t> preset, bool playEquipEffect);  // without one, that of the battle
  bool isUnlocked() const;
  bool isEmpty() const { return !skillData_; }
  const Ref<const SkillData>& skillData() const { return skillData_; }
  void OnDropped(int skillType);  // also says why it can't lie here

  void onWake() override;

 private:
  ShortcutSlotIdx slotData(std::optional<uint8_t> preset) const;
  int unlockLevel() const;
  void onTab();
  void onHold();

  Live<SkillShortcutsWidget> shortcut_;
  Ref<const SkillData> skillData_;
};

// Skill slots of both sets, one at a time, whichever the battle uses.
class SkillShortcutsWidget : public WidgetBase {
 public:
  List<Live<SkillShortcutBtn>> skillBtnSlots = empty;
  Live<TabMenu> Tab_Basic, Tab_Add;
  FIELDS(skillBtnSlots, Tab_Basic, Tab_Add)
  static void plain(Node& node);

  void init(SkillWindow& skillWindow);  // whenever the window opens: with the first set
  uint8_t SkillPresetNumber() const;
  ContentType Tab_AddContentType() const;
  void refresh(bool playEquipEffect);
  Live<SkillShortcutBtn> FindEmptySlot() const;

 private:
  bool mayShow(const TabMenu& tab) const;
  void OnTabChanged();

  Ref<TabMenuGroup> tabs_;
  Live<SkillWindow> skillWindow_;
};

}  // namespace Kelvo
