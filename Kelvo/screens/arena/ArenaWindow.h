#pragma once
#include "Kelvo/screens/arena/SearchSound.h"
#include "Kelvo/screens/dungeons/BattleWindow.h"
#include "Kelvo/screens/tower/ClearRewardWidget.h"

namespace KelvoBattleLib {
struct ArenaRewardInfo;
struct ArenaTeamSchema;
struct RankSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

class ArenaHistoryWindow;
class ArenaRankWindow;
class TeamStatsWidget;

// The player's results in this week's duels.
class ArenaStateWidget : public WidgetBase {
 public:
  Live<TeamStatsWidget> teamStats;
  Live<Label> tmp_ranking, tmp_win, tmp_lose, tmp_winRate, tmp_remainTime;
  Live<Node> noRank;
  FIELDS(teamStats, tmp_ranking, tmp_win, tmp_lose, tmp_winRate, tmp_remainTime, noRank)
  void plain(Node& node);

  void SetMyRanking(uint32_t myRanking);  // 0 if the player has no rank
  void Set() { InvalidateNow(); }
  void DoInvalidate() override;

 private:
  uint32_t myRank_ = 0;
};

// Weekly arena rewards by rank.
class ClearRewardWidget_Arena : public ClearRewardWidget {
 public:
  static constexpr const char* arenaType = "normal";
  FIELDS(base<ClearRewardWidget>(this))
  void plain(Node& node);

  static Ptr<const ArenaRewardInfo> rewardBracketOf(uint32_t ranking);  // null if the rank earns no reward
  static RewardItems rewardItemsOf(const ArenaRewardInfo& bracket);
  static Text GetStringFmt(int rank);

  void Show(bool show) override;
  const List<RewardStep>& getRewards() override { return rewardsNormal_; }
  int getInitPos() override { return 0; }
  int getCleared() override { return -1; }
  Text getStringFmt(int rank) override { return GetStringFmt(rank); }
  void onWake() override { buildRewards(); }

 private:
  void buildRewards();
  List<RewardStep> rewardsNormal_ = empty;  // each with the last rank of its bracket
};

// Arena lobby: joins the queue for duels, and claims the reward for last week's rank. While the player is queued,
// closing the window only leaves the queue.
class ArenaWindow : public BattleWindow {
 public:
  Live<ArenaStateWidget> arenaState;
  Live<Button> Btn_GameStart, Btn_CancelBattle, Btn_History, Btn_ClaimReward, Btn_GoToStore, Btn_ShowReward, Btn_Rank;
  Live<Node> finding;
  Live<Label> remainTime;
  Live<ArenaHistoryWindow> history;
  Live<ArenaRankWindow> ranks;
  Live<ClearRewardWidget_Arena> rewardWidget;
  Live<ClearRewardItem> myReward;
  Live<Node> myRewardEmpty;
  FIELDS(base<BattleWindow>(this), arenaState, Btn_GameStart, Btn_CancelBattle, Btn_History, Btn_ClaimReward,
         Btn_GoToStore, Btn_ShowReward, Btn_Rank, finding, remainTime, history, ranks, rewardWidget, myReward,
         myRewardEmpty)
  void plain(Node& node);

  static Ref<ArenaTeamSchema> arenaTeamInfo();  // null without a signed-in character
  void RefreshArenaInfo();
  void EnterArenaQueue();
  void LeaveArenaQueue();
  void OnHistory();
  void OnClaimReward();
  void DoClaimReward();
  void OnGoToStore();
  void SetMyReward(uint32_t myRank);

  void Show(bool show) override;
  bool Close() override;
  void DoInvalidate() override;
  void onShowRewarInfo(bool show) override;
  void onWake() override;
  void onEnable() override { Invalidate(); }
  void onDisable() override { search_.end(); }

 private:
  uint32_t lastRanking() const;
  void showHours();
  bool linkCloseFunction();
  void setInQueue(bool on);

  bool inQueue_ = false;
  int week_ = 0;              // week of the last info request
  Ref<RankSchema> lastRank_;  // rank at the end of last week; null until the server has replied
  SearchSound search_;
};

}  // namespace Kelvo
