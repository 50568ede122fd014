#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/world/SkillMessages.h"
#include "KelvoBattleLib/tables/units/MasteryTable.h"

namespace Kelvo {

class SmartGrid;

// Details of a mastery at one level, with the price of the next one and a button to buy it.
class MasteryDescWidget : public WidgetWindow {
 public:
  Live<Label> tmp_name;
  Live<Image> icon;
  Live<Label> tmp_desc, tmp_level, tmp_point, tmp_priceCoin;
  Live<Button> Btn_LevelUp, Btn_LevelUpNext;  // the latter shows the next level
  Live<SmartGrid> abilityGrid;
  FIELDS(base<WidgetWindow>(this), tmp_name, icon, tmp_desc, tmp_level, tmp_point, tmp_priceCoin, Btn_LevelUp,
         Btn_LevelUpNext, abilityGrid)
  void plain(Node& node);

  void Set(Ptr<const MasteryData> data, int level);  // closes if the level doesn't exist
  void OnLevelUp();
  void DoInvalidate() override;
  void onWake() override;

 private:
  void showPrice(int level);
  void onRaised(const LevelUpMastery::Result& reply);

  Ptr<const MasteryData> data_;
  int masteryLevel_ = 0;
};

}  // namespace Kelvo
