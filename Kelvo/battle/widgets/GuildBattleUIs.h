#pragma once
#include "Kelvo/battle/widgets/DungeonUI.h"

namespace KelvoBattleLib {
struct GuildPvPBattle_StateNotify;
struct GuildPvPBattleParam;
}  // namespace KelvoBattleLib

namespace Kelvo {

class DamageRankingWidget;
class GuildWindow;
class MinimapMark;
class MinimapWidget;

// Returns a callback that opens the guild window after the return to the field, on `page` if that is given. It does
// nothing while guilds are locked.
using GuildPage = void (GuildWindow::*)(uint64_t guildId);
Callback<> guildWindowOpener(GuildPage page = nullptr, bool clearWindowStack = false);

// Panel of guild raids: the damage ranking, and the remaining time once the first area has begun.
class GuildRaidDungeonUI : public DungeonUI {
 public:
  Live<BattleTimer> timer;
  Live<DamageRankingWidget> damageRankWidget;
  FIELDS(base<DungeonUI>(this), timer, damageRankWidget)
  void plain(Node& node);
  void OnExit() override;
  void onFrame() override;
};

class GuildExpDungeonUI : public DungeonUI {
 public:
  Live<BattleTimer> timer;
  FIELDS(base<DungeonUI>(this), timer)
  void plain(Node& node);
  void OnExit() override;
  void onFrame() override;
};

// Panel of the battle between two guilds for a flag.
class GuildPvPUI : public DungeonUI {
 public:
  Live<Node> start;
  Live<Node> end, end_win, end_draw, end_lose;
  Live<Label> victoryTxt, drawTxt;
  Live<Label> pointTxt;  // points added to the season's score
  Live<Node> flagCaptured, flagDropped, scored;
  Live<Label> flagCapturedTxt, flagDroppedTxt, scoredTxt;
  Live<Node> extended;  // shown while the time is extended because of a draw
  Live<BattleTimer> timer;
  Live<Node> timerTitle;
  Live<MinimapWidget> minimap;
  Live<Label> redScore, blueScore;
  Live<Label> redGuild, blueGuild;   // names
  Live<Node> redScored, blueScored;  // mark the side that has scored last
  FIELDS(base<DungeonUI>(this), start, end, end_win, end_draw, end_lose, victoryTxt, drawTxt, pointTxt, flagCaptured,
         flagCapturedTxt, flagDropped, flagDroppedTxt, scored, scoredTxt, extended, timer, timerTitle, minimap,
         redScore, blueScore, redGuild, blueGuild, redScored, blueScored)
  void plain(Node& node);

  void init(Ref<BattleSimulation> simul) override;
  void onEvent(const GuildPvPBattle_StateNotify& notify);  // also updates the flag and the scores
  void refreshScoreBoard();
  void Refresh() { refreshScoreBoard(); }
  void onEntityAdded(Entity& entity);
  void onEntityRemoved(Entity& entity);
  void OnExit() override;
  void onFrame() override;

 private:
  Ref<GuildPvPBattleParam> param() const;
  void refreshTimer();
  void dropFlag(const GuildPvPBattle_StateNotify& notify);
  void showEnd(int winner);
  void setFlagColour(int teamFlag);
  Live<MinimapMark> flagMark_;
};

// Panel of the battlefield of all guilds, with sky light towers.
class GuildBattleFieldUI : public DungeonUI {
 public:
  float readyDuration = 3;
  Live<Node> playing;
  Live<BattleTimer> timer;
  FIELDS(base<DungeonUI>(this), readyDuration, playing, timer)
  void plain(Node& node);

  void init(Ref<BattleSimulation> simul) override;
  void startArea(int64_t /*pauseUntil*/) {}
  void setPlaying(bool on);
  void OnExit() override { confirmReturn("confirm_exit_dungeon", "GuildBattleFieldWindow"); }
  void onFrame() override;

 private:
  void refreshTimer();
};

}  // namespace Kelvo
