#pragma once
#include "Kelvo/screens/tower/ClearRewardWidget.h"

namespace KelvoBattleLib {
struct ShowDownSingleRankReward;
struct ShowDownSingleTierData;
}  // namespace KelvoBattleLib

namespace Kelvo {

class RankingWidget;

class ClearRewardItem_ShowDownSingle : public Component {
 public:
  Live<Image> bg, tierIcon;
  Live<Label> tmp_tierName, tmp_reward;
  FIELDS(bg, tierIcon, tmp_tierName, tmp_reward)
  void plain(Node& node);
  void Set(const Ref<const ShowDownSingleTierData>& tier);
};

class ClearRewardItem_ShowDownSingleByRank : public Component {
 public:
  Live<RankingWidget> ranking;
  Live<Label> tmp_reward;
  FIELDS(ranking, tmp_reward)
  void plain(Node& node);
  void Set(const Ref<const ShowDownSingleRankReward>& bracket);
};

// Rewards of a showdown season by rank and by tier, with the player's current standing.
class ClearRewardWidget_ShowDownSingle : public ClearRewardWidget {
 public:
  Live<SmartGrid> gradeRewardGrid;
  Live<Label> myRating, myRanking;
  Live<Node> inBattleObj;
  Live<Image> myTierIcon;
  FIELDS(base<ClearRewardWidget>(this), gradeRewardGrid, myRating, myRanking, inBattleObj, myTierIcon)
  void plain(Node& node);

  void Set(int lastWeekRating, uint32_t lastWeekRanking, bool inBattle);  // takes effect at the next redraw
  void Show(bool show) override;
  void InvalidateGrid() override;
  const List<RewardStep>& getRewards() override;  // always empty, since ranks have their own cells
  int getInitPos() override { return 0; }
  int getCleared() override { return -1; }
  Text getStringFmt(int tier) override;
  void onWake() override { buildRewards(); }

 private:
  void buildRewards();

  List<Ref<const ShowDownSingleRankReward>> rewardsNormal_ = empty;  // best ranks first
  List<Ref<const ShowDownSingleTierData>> rewardsByGrade_ = empty;   // highest tier first
  bool inBattle_ = false;
  int lastWeekRating_ = 0;
  uint32_t lastWeekRanking_ = 0;
};

}  // namespace Kelvo
