#pragma once
#include "Kelvo/ui/windows/PopUpBase.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {
struct JobData;
}

namespace Kelvo {

class Progress;
class SmartGrid;

// A selectable craft on a page of the skill window.
class JobListItem : public WidgetBase {
 public:
  Live<Image> icon;
  Live<Label> tmp_name, tmp_desc, tmp_lv;
  Live<Progress> levelGauge;
  Live<Node> selected, upgradable;
  FIELDS(icon, tmp_name, tmp_desc, tmp_lv, levelGauge, selected, upgradable)
  void Set(const Ref<TeamInfo>& teamInfo, const JobData& job, bool isSelected);
};

class JobListWidget : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  FIELDS(grid)
  Ptr<const JobData> selected;
  void selectJob(Ptr<const JobData> job);
  void DoInvalidate() override;
  void onEnable() override;
};

// A craft with its level and the price of the next level.
class JobDescWidget : public WidgetBase {
 public:
  Live<Label> tmp_name, tmp_desc, tmp_level, tmp_priceCoin, tmp_pricePoint;
  Live<Image> icon;
  Live<Button> Btn_LevelUp;  // only plays a sound, since levels come with experience
  FIELDS(tmp_name, tmp_desc, tmp_level, tmp_priceCoin, tmp_pricePoint, icon, Btn_LevelUp)
  void Set(Ptr<const JobData> job);
  void DoInvalidate() override;
  void onWake() override;

 private:
  Ptr<const JobData> data_;
};

class JobLevelUpPopUp : public PopUpBase {
 public:
  Live<Image> icon;
  Live<Label> tmp_level;
  float closeDelay = 5;
  FIELDS(icon, tmp_level, closeDelay)
  void Show(JobType job, int level);
};

}  // namespace Kelvo
