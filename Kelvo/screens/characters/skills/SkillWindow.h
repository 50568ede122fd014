#pragma once
#include "engine/view/Colour.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {
struct StorePriceInfo;
}

namespace Kelvo {

class MasteryDescWidget;
class MasteryWidget;
class PriceWidget;
class SkillDescWidget;
class SkillShortcutsWidget;
class SkillTreePanelWidget;

// The hero's skills and masteries, and the slots with the skills for battle.
class SkillWindow : public WidgetWindow {
 public:
  Live<SkillShortcutsWidget> shortcut;
  Live<SkillDescWidget> skillDesc_active, skillDesc_passive, skillDesc_passivenext, skillDesc_activenext;
  Live<MasteryWidget> mastery;
  Live<MasteryDescWidget> masteryDesc, masteryDescNext;
  Live<TabMenu> Tab_Skill, Tab_Mastery;
  Live<Node> panelPivot;  // parent of the race's skill tree
  Live<PriceWidget> resetSkillPointPrice;
  Live<Button> Btn_ResetSkillpoints;
  Live<Node> obj_fx_ui_skill_lvup, obj_fx_ui_skill_reset;  // samples for LevelEffects, copied for each icon of the tree
  FIELDS(base<WidgetWindow>(this), shortcut, skillDesc_active, skillDesc_passive, skillDesc_passivenext,
         skillDesc_activenext, mastery, masteryDesc, masteryDescNext, Tab_Skill, Tab_Mastery, panelPivot,
         resetSkillPointPrice, Btn_ResetSkillpoints, obj_fx_ui_skill_lvup, obj_fx_ui_skill_reset)
  void plain(Node& node);

  void SelectSkill(const SkillData& skill);
  List<Ptr<const SkillData>> GetUpgradables() const;  // skills that can be raised now
  void ShowNextLevel();                               // of the selected skill or mastery
  void RefreshTreePanel();                            // reloads the skill tree
  void OnResetSkillpoints();
  void RefreshGraphics(bool operatable);  // dims the reset button if false
  const Live<SkillTreePanelWidget>& panel() const { return panel_; }

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  void EnsurePanel(const RaceType& race);
  void ShowSkillDesc(const SkillData& skill);
  void InvalidateSkill(const TeamInfo& team, bool show);
  void InvalidateMastery(const TeamInfo& team, bool show);
  void showResetPrice();
  void requestReset();
  void onReset();
  void OnSkillLevelUp(const SkillData& skill, int level);

  Ref<TabMenuGroup> tabs_;
  Ref<StorePriceInfo> resetPrice_;
  RaceType raceType_;  // race of panel_
  Live<SkillTreePanelWidget> panel_;
  bool showingNextLevel_ = false;
  Dict<Live<Graphic>, Colour> originalColors_ = empty;
};

// Badge shown while a skill can be raised, whatever the price in gold.
struct SkillNotifier : Notifier {
  int check() override;
};

}  // namespace Kelvo
