#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct ArenaOpponentInfo;
struct ArenaRewardInfo;
struct RankSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

class AvatarWidget;
class RankingWidget;
class SmartGrid;

// A player with rank and points.
class ArenaOpponentWidget : public WidgetBase {
 public:
  Live<AvatarWidget> avatar;
  Live<RankingWidget> rank;
  Live<Label> tmp_teamname, tmp_rating;
  Live<Button> Btn_view;
  FIELDS(avatar, rank, tmp_teamname, tmp_rating, Btn_view)
  void plain(Node& node);

  void Set(const Ref<RankSchema>& info);
  void Set(const Ref<ArenaOpponentInfo>& info);
  void SetRanking(uint32_t ranking);
  void OnView();
  uint64_t teamId() const { return teamId_; }
  void onWake() override;

 private:
  void show(uint64_t teamId, int rating);
  uint64_t teamId_ = 0;
};

// The top players of the week.
class ArenaRankWindow : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  FIELDS(grid)
  void plain(Node& node);
  void Show(bool show) override;
  void getList();
  void onWake() override;

 private:
  List<Ref<RankSchema>> rankInfos_;  // absent until the server has replied
};

// The ranks that receive a reward: a single rank or a range.
class ArenaRuleHelpRewardWidget : public Component {
 public:
  Live<Label> tmp_rank, tmp_rankRange, tmp_crystal, tmp_gold, tmp_arenaPoint;
  FIELDS(tmp_rank, tmp_rankRange, tmp_crystal, tmp_gold, tmp_arenaPoint)
  void plain(Node& node);
  // `lastRank` is the last rank of the previous bracket, or 0 for the first one.
  void Set(const ArenaRewardInfo& reward, int lastRank);
};

// Lists the ranks that earn a reward. No button opens it; ClearRewardWidget_Arena also shows the rewards themselves.
class ArenaRuleHelpWindow : public WidgetWindow {
 public:
  Live<ArenaRuleHelpRewardWidget> myReward;
  Live<SmartGrid> rewardGrid;
  Live<Label> tmp_text;
  FIELDS(base<WidgetWindow>(this), myReward, rewardGrid, tmp_text)
  void plain(Node& node);
  void DoInvalidate() override;
};

// Shows the icon of an arena grade.
class ArenaGradeWidget : public Component {
 public:
  Live<Label> tmp_label;
  List<Live<Node>> grades = empty;
  FIELDS(tmp_label, grades)
  void Set(int grade);
};

class ArenaOpponentWindow : public WidgetWindow {
 public:
  FIELDS(base<WidgetWindow>(this))
};
class ArenaStoreWindow : public WidgetWindow {
 public:
  FIELDS(base<WidgetWindow>(this))
};

}  // namespace Kelvo
