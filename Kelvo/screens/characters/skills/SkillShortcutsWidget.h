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

// A slot whose skill gets a button in the battle.
class SkillShortcutBtn : public Component {
 public:
  Live<SkillIconWidget> icon;
  Live<Node> iconLock;
  Live<Node> plus;  // shown while the selected skill can be placed here
  Live<DropSlot> dropSlot;
  Live<Node> autoEnabled;                                         // shown if the skill is used automatically
  ShortcutSlotIdx slotUIUnlock = ShortcutSlotIdx::SkillSlot_1_0;  // index of this slot in the first set
  Live<HeroSkillBtnActivateEff> Eff_autoActivate;
  FIELDS(icon, iconLock, plus, dropSlot, autoEnabled, slotUIUnlock, Eff_autoActivate)
  void plain(Node& node);

  void init(ShortcutSlotIdx slot, SkillShortcutsWidget& shortcut);
  void refresh(std::optional<uint8_t> preset, bool playEquipEffect);  // without a preset, shows the one used in battle
  bool isUnlocked() const;
  bool isEmpty() const { return !skillData_; }
  Ptr<const SkillData> skillData() const { return skillData_; }
  void OnDropped(int skillType);  // shows a toast if the skill can't be placed here

  void onWake() override;

 private:
  ShortcutSlotIdx slotData(std::optional<uint8_t> preset) const;
  int unlockLevel() const;
  void onTab();
  void onHold();

  Live<SkillShortcutsWidget> shortcut_;
  Ptr<const SkillData> skillData_;
};

// Skill slots, with a tab for each of the two sets, regardless of which one the battle uses.
class SkillShortcutsWidget : public WidgetBase {
 public:
  List<Live<SkillShortcutBtn>> skillBtnSlots = empty;
  Live<TabMenu> Tab_Basic, Tab_Add;
  FIELDS(skillBtnSlots, Tab_Basic, Tab_Add)
  void plain(Node& node);

  void init(SkillWindow& skillWindow);  // called each time the window opens; selects the first set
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
