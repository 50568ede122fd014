#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/guild/GuildBattleMessages.h"

namespace Kelvo {

class GuildSimpleInfoWidget;
class RankingWidget;
class SmartGrid;

// A guild in the ranking of the season.
class GuildPvPRankingItem : public WidgetBase {
 public:
  Live<Image> bg;
  Live<RankingWidget> ranking;
  Live<Label> tmp_point;
  Live<GuildSimpleInfoWidget> guild;
  FIELDS(bg, ranking, tmp_point, guild)
  static void plain(Node& node);

  void setInfo(const Ref<GuildPvPRankingInfo>& info);
};

// The war of the guilds: where they stand in this season, and what the player's own gets for it.
class GuildPvPWidget : public WidgetWindow {
 public:
  Live<SmartGrid> rankingGrid;
  Live<Node> inBattlePanel, closingPanel, offSeasonPanel;
  Live<Label> tmp_period, tmp_point, tmp_winDrawLose;
  Live<RankingWidget> myRank;
  Live<GridLayout> rewardGrid;
  Live<Node> noReward;
  Live<Button> Btn_Receive, Btn_Start;
  FIELDS(base<WidgetWindow>(this), rankingGrid, inBattlePanel, closingPanel, offSeasonPanel, tmp_period, tmp_point,
         tmp_winDrawLose, myRank, rewardGrid, noReward, Btn_Receive, Btn_Start)
  static void plain(Node& node);

  using Result = Ref<GetGuildPvPRanking::Result>;
  static void Keep(const GetGuildPvPRanking::Result& reply);  // the season that it tells of, for all screens
  void Refresh();
  void OnStart();
  void OnReceive();

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;
  void onEnable() override;
  void onDisable() override { listening_.end(); }

 private:
  void OnStateChanged(GuildPvPSeasonPhase phase);
  void drawReward();

  Result result_;  // of the last answer, with the player's own guild as it stands
  Text rewardId_;  // that is shown
  Subscription listening_;
};

}  // namespace Kelvo
