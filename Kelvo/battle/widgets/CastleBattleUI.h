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

// A guild in the siege. What its towers earn grows in each frame; its place stays until the board is ordered again.
class CastleBattleScoreListItem : public Component {
 public:
  struct GameResult {
    uint32_t winTimeSec = 0;  // Unix seconds, at which the scores stand still
    bool isGameEnd = false;
  };
  Live<Label> rank, guildName, score;
  Live<Image> icon;  // in the colour of its side
  Live<GuildMarkWidget> guildMark;
  FIELDS(rank, guildName, score, icon, guildMark)
  static void plain(Node& node);

  int teamFlag = 0;
  GameResult gameresultInfo;
  Callback<CastleBattleScoreListItem&> callback;  // in each frame
  void Set(const Ref<GuildSimpleInfo>& guild, int points, int place, int side,
           Callback<CastleBattleScoreListItem&> update);
  void SetResultInfo(uint32_t winTimeSec, bool isGameEnd) { gameresultInfo = {winTimeSec, isGameEnd}; }
  void UpdateUI(const CastleBattleParam& param);
  void onFrame() override;
};

// Guilds besiege a castle: who holds which tower, and who is ahead.
class CastleBattleUI : public DungeonUI {
 public:
  Live<Node> start, end;
  Live<GuildMarkWidget> victoryGuildMark;
  Live<Label> victoryTxt;
  Live<Node> getPoint_Start, getPoint_Completed;  // of a tower
  Live<Label> getPointTxt_Start, getPointTxt_Completed;
  Live<BattleTimer> timerWait;  // in a panel of its own
  Live<BattleTimer> timerCastleBattne;
  Live<MinimapWidget> minimap;
  Live<SmartGrid> scoreBoardGrid;
  Live<PvpKillPopUp> killPopUp;
  FIELDS(base<DungeonUI>(this), start, end, victoryGuildMark, victoryTxt, getPoint_Start, getPointTxt_Start,
         getPoint_Completed, getPointTxt_Completed, timerWait, timerCastleBattne, minimap, scoreBoardGrid, killPopUp)
  static void plain(Node& node);

  Ref<CastleBattleParam> param() const;  // none in another battle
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
};

}  // namespace Kelvo
