#pragma once
#include "Kelvo/screens/dungeons/QueueWindow.h"

namespace KelvoBattleLib {
struct GuildBattleFieldData;
}

namespace Kelvo {

class TeamStatsWidget;

// Queue for the guild battlefield.
class GuildBattleFieldWindow : public QueueWindow {
 public:
  FIELDS(base<QueueWindow>(this))

  void OnStart();
  using BattleWindow::SelectField;
  void SelectField(Ptr<const FieldData> data) override;
  void Show(bool show) override;
  void DoInvalidate() override;
  void OnMsg(const Ref<NetMsgResult>& message) override;
  void onWake() override;

 private:
  void DoLeave() override;

  Ptr<const GuildBattleFieldData> selected_;
};

// The player's results on the guild battlefield in this week.
class GuildBattleFieldStateWidget : public WidgetBase {
 public:
  Live<TeamStatsWidget> teamStats;
  Live<Label> tmp_ranking, tmp_remainTime;
  Live<Node> noRanking;
  FIELDS(teamStats, tmp_ranking, tmp_remainTime, noRanking)

  void Set() { Invalidate(); }
  void SetMyRanking(uint32_t rank);  // 0 if the player isn't ranked
  void DoInvalidate() override;

 private:
  uint32_t myRank_ = 0;
};

}  // namespace Kelvo
