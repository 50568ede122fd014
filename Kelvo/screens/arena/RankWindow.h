#pragma once
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/arena/RankMessages.h"

namespace Kelvo {

class AvatarWidget;
class RankingWidget;
class SmartGrid;

// A player with his place, and what he has it for.
class RankListItem : public WidgetBase {
 public:
  Live<Node> bgMe, bgOther;
  Live<AvatarWidget> avatar;
  Live<RankingWidget> rank;
  // Of each kind one is seen.
  Live<Node> lvObj, jobLvObj, battlePowerObj, infTowerObj, arenaObj;
  Live<Label> exp, jobexp, battlePower, infTower, arena;
  FIELDS(bgMe, bgOther, avatar, rank, lvObj, exp, jobLvObj, jobexp, battlePowerObj, battlePower, infTowerObj, infTower,
         arenaObj, arena)
  static void plain(Node& node);

  void Set(RankType rankType, const Ref<RankSchema>& entry);
  const Ref<RankSchema>& data() const { return data_; }

 private:
  Ref<RankSchema> data_;
};

// Leaderboards, a tab for each kind. The player's own place stands below the list while he isn't seen in it.
class RankWindow : public WidgetWindow {
 public:
  struct TabData : TabMenuGroupWidget::ITabData {
    explicit TabData(RankType kind) : type(kind) {}
    Text getText() const override;
    Text getLabelText() const;  // of the column
    const RankType type;
  };

  Live<TabMenuGroupWidget> tabs;
  Live<SmartGrid> grid;
  Live<RankListItem> myInfo;
  Live<Node> refreshingObj;  // stays hidden
  Live<Label> valLabel;
  Live<Rect> rtScrollOfGrid;
  Live<Rect> rtSaveMin, rtSaveMax;  // as high as that is with the own place below it, and without
  FIELDS(base<WidgetWindow>(this), tabs, grid, myInfo, refreshingObj, valLabel, rtScrollOfGrid, rtSaveMin, rtSaveMax)
  static void plain(Node& node);

  void GetTopRanks(RankType rankType);
  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  const List<Ref<RankSchema>>& list() const;
  static bool IsMyRankListItem(Node& cell);

  Dict<RankType, List<Ref<RankSchema>>> lists_ = empty;  // as they came last
  RankType selectedRankType_{};
};

}  // namespace Kelvo
