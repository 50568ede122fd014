#pragma once
#include "Kelvo/battle/widgets/DungeonUI.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {
struct CastleBattle_StateNotify;
struct CastleBattleParam;
struct GuildSimpleInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

class GuildMarkWidget;
class MinimapWidget;
class PvpKillPopUp;
class SmartGrid;

// The row of a guild on the scoreboard. The points that its towers earn are updated every frame, but its rank only when
// the scoreboard is refreshed.
class CastleBattleScoreListItem : public Component {
 public:
  struct GameResult {
    uint32_t winTimeSec = 0;  // Unix time in seconds, after which the scores don't change
    bool isGameEnd = false;
  };
  Live<Label> rank, guildName, score;
  Live<Image> icon;  // has the colour of the guild's side
  Live<GuildMarkWidget> guildMark;
  FIELDS(rank, guildName, score, icon, guildMark)
  void plain(Node& node);

  int teamFlag = 0;
  GameResult gameresultInfo;
  Callback<CastleBattleScoreListItem&> callback;  // called every frame
  void Set(const Ref<GuildSimpleInfo>& guild, int points, int place, int side,
           Callback<CastleBattleScoreListItem&> update);
  void SetResultInfo(uint32_t winTimeSec, bool isGameEnd) { gameresultInfo = {winTimeSec, isGameEnd}; }
  void UpdateUI(const CastleBattleParam& param);
  void onFrame() override;
};

// Panel of the castle battle, with the state of the towers and the scores of the guilds.
class CastleBattleUI : public DungeonUI {
 public:
  Live<Node> start, end;
  Live<GuildMarkWidget> victoryGuildMark;
  Live<Label> victoryTxt;
  Live<Node> getPoint_Start, getPoint_Completed;  // notices about a tower
  Live<Label> getPointTxt_Start, getPointTxt_Completed;
  Live<BattleTimer> timerWait;  // time until the start, in a separate panel
  Live<BattleTimer> timerCastleBattne;
  Live<MinimapWidget> minimap;
  Live<SmartGrid> scoreBoardGrid;
  Live<PvpKillPopUp> killPopUp;
  FIELDS(base<DungeonUI>(this), start, end, victoryGuildMark, victoryTxt, getPoint_Start, getPointTxt_Start,
         getPoint_Completed, getPointTxt_Completed, timerWait, timerCastleBattne, minimap, scoreBoardGrid, killPopUp)
  void plain(Node& node);

  Ref<CastleBattleParam> param() const;  // null in any other battle
  void init(Ref<BattleSimulation> simul) override;
  void onEvent(const CastleBattle_StateNotify& notify);
  void onResult(uint64_t winnerGuild, uint32_t winTime);
  void Refresh();
  void refreshTimer();
  void refreshMinimap();
  void refreshScoreBoard();
  void refreshScoreUI(CastleBattleScoreListItem& item);
  void ShowKill(uint64_t killer, uint64_t target);
  void startArea(int64_t /*pauseUntil*/) {}
  void getTowerBuildingRate(uint64_t towerId, int& teamFlag, float& buildingRate) const;
  Ref<GuildSimpleInfo> getGuildByGuildId(uint64_t guildId) const;
  Ref<GuildSimpleInfo> getGuildByTeamFlag(int teamFlag) const;
  void OnExit() override;
  void onFrame() override;

 private:
  Vector3 popupStartPos_;
  Subscription entities_;
};

}  // namespace Kelvo
