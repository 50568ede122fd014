#pragma once
#include <optional>

#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/world/SkillMessages.h"
#include "KelvoBattleLib/tables/skills/SkillTreeTable.h"

namespace Kelvo {

class SkillIconWidget;
class TabMenu;

// Details of a skill at one level, with the price of the next one and a button to buy it.
class SkillDescWidget : public WidgetWindow {
 public:
  Live<Label> tmp_name;
  Live<SkillIconWidget> icon;
  Live<Label> tmp_desc, tmp_type, tmp_level, tmp_mp, tmp_cooltime, tmp_levelRestrict, tmp_precedenceSkill,
      tmp_priceCoin, tmp_pricePoint;
  Live<Button> Btn_LevelUp, Btn_ShowNextLevel;
  Live<Label> tmp_autouse;
  Live<TabMenu> toggle_auto;  // whether the hero uses the skill automatically
  Live<Node> LevelLock;       // replaces Btn_LevelUp while the character's level is too low
  FIELDS(base<WidgetWindow>(this), tmp_name, icon, tmp_desc, tmp_type, tmp_level, tmp_mp, tmp_cooltime,
         tmp_levelRestrict, tmp_precedenceSkill, tmp_priceCoin, tmp_pricePoint, Btn_LevelUp, Btn_ShowNextLevel,
         tmp_autouse, toggle_auto, LevelLock)
  void plain(Node& node);

  // Why a skill can't be raised.
  struct Refusal {
    ToastKey toast;
    bool offersGold = false;  // opens the shop instead of showing a toast
  };
  static std::optional<Refusal> refusalOf(SkillUpgradeCheckFlag check, bool hasGold, int reqLevel);

  Event<const SkillData&, int> levelUpCallback;  // receives the new level

  void Set(const SkillData& skill, int level);  // closes if the level doesn't exist
  void OnLevelUp();
  void DoInvalidate() override;
  void onWake() override;

 private:
  void showSkill();
  void showPrice(const TeamInfo& team, const SkillTreeData& place);
  void showPrecedence(const TeamInfo& team, const SkillTreeData& place);
  void showAutoUse();
  void OnShowNextLevel();
  void onToggleAutouse(TabMenu& toggle);
  void onRaised(const SkillData& skill, const LevelUpSkill::Result& reply);

  Ptr<const SkillData> skill_;  // row of the skill at level skillLv_
  int skillLv_ = 0;
};

}  // namespace Kelvo
