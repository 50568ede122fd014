#pragma once
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/arena/RankMessages.h"

namespace Kelvo {

class AvatarWidget;
class RankingWidget;
class SmartGrid;

// A player with rank and the value that is ranked.
class RankListItem : public WidgetBase {
 public:
  Live<Node> bgMe, bgOther;
  Live<AvatarWidget> avatar;
  Live<RankingWidget> rank;
  // Only the value of the current RankType is shown.
  Live<Node> lvObj, jobLvObj, battlePowerObj, infTowerObj, arenaObj;
  Live<Label> exp, jobexp, battlePower, infTower, arena;
  FIELDS(bgMe, bgOther, avatar, rank, lvObj, exp, jobLvObj, jobexp, battlePowerObj, battlePower, infTowerObj, infTower,
         arenaObj, arena)
  void plain(Node& node);

  void Set(RankType rankType, const Ref<RankSchema>& entry);
  const Ref<RankSchema>& data() const { return data_; }

 private:
  Ref<RankSchema> data_;
};

// Leaderboards, with a tab for each RankType. The player's own entry is shown below the list while it is out of view.
class RankWindow : public WidgetWindow {
 public:
  struct TabData : TabMenuGroupWidget::ITabData {
    explicit TabData(RankType kind) : type(kind) {}
    Text getText() const override;
    Text getLabelText() const;  // heading of the value column
    const RankType type;
  };

  Live<TabMenuGroupWidget> tabs;
  Live<SmartGrid> grid;
  Live<RankListItem> myInfo;
  Live<Node> refreshingObj;  // always hidden
  Live<Label> valLabel;
  Live<Rect> rtScrollOfGrid;
  Live<Rect> rtSaveMin, rtSaveMax;  // height of rtScrollOfGrid with the own entry below it, and without
  FIELDS(base<WidgetWindow>(this), tabs, grid, myInfo, refreshingObj, valLabel, rtScrollOfGrid, rtSaveMin, rtSaveMax)
  void plain(Node& node);

  void GetTopRanks(RankType rankType);
  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  const List<Ref<RankSchema>>& list() const;
  static bool IsMyRankListItem(Node& cell);

  Dict<RankType, List<Ref<RankSchema>>> lists_ = empty;  // last reply for each type
  RankType selectedRankType_{};
};

}  // namespace Kelvo
