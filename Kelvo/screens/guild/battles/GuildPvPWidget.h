#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/guild/GuildBattleMessages.h"

namespace Kelvo {

class GuildSimpleInfoWidget;
class RankingWidget;
class SmartGrid;

// A guild in the season's ranking.
class GuildPvPRankingItem : public WidgetBase {
 public:
  Live<Image> bg;
  Live<RankingWidget> ranking;
  Live<Label> tmp_point;
  Live<GuildSimpleInfoWidget> guild;
  FIELDS(bg, ranking, tmp_point, guild)
  void plain(Node& node);

  void setInfo(const Ref<GuildPvPRankingInfo>& info);
};

// Guild war page, with the season's ranking and the reward of the player's guild.
class GuildPvPWidget : public WidgetWindow {
 public:
  Live<SmartGrid> rankingGrid;
  Live<Node> standing;  // everything about the season and the player's guild; hidden until the first reply
  Live<Node> inBattlePanel, closingPanel, offSeasonPanel;
  Live<Label> tmp_period, tmp_point, tmp_winDrawLose;
  Live<RankingWidget> myRank;
  Live<GridLayout> rewardGrid;
  Live<Node> noReward;
  Live<Button> Btn_Receive, Btn_Start;
  FIELDS(base<WidgetWindow>(this), rankingGrid, standing, inBattlePanel, closingPanel, offSeasonPanel, tmp_period,
         tmp_point, tmp_winDrawLose, myRank, rewardGrid, noReward, Btn_Receive, Btn_Start)
  void plain(Node& node);

  using Result = Ref<GetGuildPvPRanking::Result>;
  static void storeSeason(const GetGuildPvPRanking::Result& reply);  // stores the season in DataStore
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

  Result result_;  // the last reply; a new season resets the own guild's results in it
  Text rewardId_;  // id of the reward that is shown
  Subscription listening_;
};

}  // namespace Kelvo
