/*
 * Runs the battles of players against each other on the client. The doInit() of a mode creates its
 * UI and registers the message handlers, and from then on the server's messages drive it. The
 * shared base covers only the start: doStartArea() stores the start tick, and onFrame() compares
 * the game tick with it to switch the UI to playing. A result handler reads the old rating before
 * it replaces the team's record in the session, because the result window shows the change.
 */
#include "Kelvo/battle/modes/DuelModes.h"

#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/widgets/BattleTimer.h"
#include "Kelvo/battle/widgets/DuelUIs.h"
#include "Kelvo/battle/widgets/ReadyStart.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/screens/arena/ArenaResultWindow.h"
#include "Kelvo/screens/arena/ShowDownSingleResultWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/messages/arena/ShowDownMessages.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/GameTime.h"

namespace Kelvo {

RECORDS(DuelBattleSceneParam, ArenaBattleSceneParam, ShowDownSingleBattleSceneParam)

static void playDefeat() { SoundPlayer::play("pvp_lose"); }

Routine DuelBattleSceneParam::doStartArea(int, Ref<AreaStartedNotify>) {
  // The area can start before the world or the hero exists here, and the steps below need the
  // simulation.
  co_await until([this] { return worldProxy() && worldProxy()->hero(); });
  onFighting();
  int64_t start = simul()->getPauseUntil();
  if (auto countDown = MainUI::popups.readyStart) countDown->Show(simul(), start);
  // Until this is set, onFrame() returns early because of the initial -1.
  startTick_ = start;
}

void DuelBattleSceneParam::onFrame() {
  if (!duelUI_ || !duelUI_->simul() || !duelUI_->vsWindowOpened() || startTick_ < 0) return;
  // If readyDuration is 3, the UI switches 3 seconds' worth of ticks before the start. The
  // condition stays true afterwards, so setPlaying(true) is called again on later frames.
  if (GameTime::getGameTick() >= startTick_ - GameTime::secToTicks(duelUI_->readyDuration)) duelUI_->setPlaying(true);
}

// --- the arena

int ArenaBattleSceneParam::myTeamFlag() const { return getParam<ArenaBattleParam>()->getTeamFlag(Session::teamId()); }

void ArenaBattleSceneParam::doInit() {
  duelUI_ = makeUI<ArenaUI>();
  addMsgHandler<Arena_EndBattle::Result>(*this, &ArenaBattleSceneParam::OnGameResult);
}

void ArenaBattleSceneParam::OnGameResult(Arena_EndBattle::Result& message) {
  constexpr int cancelled = -1;
  removeUI();
  auto openWindow = DungeonUI::windowOpener("ArenaWindow");
  // A cancelled battle has no result to show, so the points and the rating stay untouched and the
  // player goes straight back to the field.
  if (message.winTeamFlag == cancelled) {
    FieldBattleSceneParam::GoBackToField(openWindow);
    return;
  }
  auto team = Session::getTeamInfo();
  if (!team) return;
  NetMsgExtension::applyPoints(message);
  // The old rating has to be read here, since the loop below may replace team->arena.
  int mine = myTeamFlag(), before = team->arena->rating;
  // Observers count as victorious, so they don't hear the sound of defeat. A draw leaves this
  // false for the players, but skips that sound too.
  bool victory = message.winTeamFlag == mine || mine == MonsterTeamFlagType::Observer;
  auto outcome = ArenaResult::Draw;
  auto shown = team->arena;
  if (message.winTeamFlag != MonsterTeamFlagType::Draw) {
    outcome = message.winTeamFlag == mine ? ArenaResult::Win : ArenaResult::Lose;
    // Observers find their team in neither record, so they keep seeing the winner's.
    shown = message.winnerArenaTeam;
    for (auto& record : {message.winnerArenaTeam, message.loserArenaTeam})
      if (record && record->teamId == Session::teamId()) shown = team->arena = record;
    if (!victory) playDefeat();
  }
  // A player who rises from 1500 to 1520 gets 1500 and 1520 in the window. After a draw both
  // numbers are the same, as no record was replaced.
  int rating = shown ? shown->rating : before;
  showResult<ArenaResultWindow>(victory,
                                [=](ArenaResultWindow& window) { window.Set(outcome, before, rating, openWindow); });
}

// --- free-for-all

int ShowDownSingleBattleSceneParam::myTeamFlag() const {
  return getParam<ShowDownSingleBattleParam>()->getPlayerTeamFlag(Session::teamId());
}

void ShowDownSingleBattleSceneParam::doInit() {
  using Mode = ShowDownSingleBattleSceneParam;
  // One widget is held twice: the base's onFrame() uses duelUI_, while the handlers here need the
  // members of the derived type.
  duelUI_ = ui_ = makeUI<ShowDownSingleUI>();
  addMsgHandler<ShowDownSingle_Result>(*this, &Mode::OnGameResult);
  addMsgHandler<ShowDownSingle_StateNotify>(*this, &Mode::OnStateNotify);
  addMsgHandler<ShowDownSingle_StormDamage>(*this, &Mode::OnStormDamage);
}

void ShowDownSingleBattleSceneParam::onFighting() {
  if (QuestManager::instance) QuestManager::instance->releaseQuest();
}

// Received for each player who is eliminated, and for the winner. The message about the player of this client ends the
// battle.
void ShowDownSingleBattleSceneParam::OnGameResult(ShowDownSingle_Result& message) {
  constexpr uint32_t winner = 1;
  auto param = getParam<ShowDownSingleBattleParam>();
  auto whose = message.newInfo->teamId;
  // Kills are shown and counted for all players, so this comes before the check for the own team.
  if (message.position != winner) {
    if (ui_) ui_->ShowKill(message.killerId, whose);
    param->AddKillCount(message.killerId);
  }
  param->SetResult(&message);
  auto team = Session::getTeamInfo();
  if (!team || whose != Session::teamId()) return;

  // This has to be filled before the session's record is replaced, or `before` would already hold
  // the new one.
  ShowDownSingleResultWindow::Result result{.position = message.position,
                                            .reward = message.reward,
                                            .getRating = message.getRating,
                                            .season = message.season,
                                            .before = team->showDownSingle,
                                            .after = message.newInfo};
  // Victory means a higher rating, not the first place. Going from 1200 to 1230 in fourth place is
  // a victory, while an unchanged rating is a defeat. A player without an earlier record starts
  // from 0.
  int old = result.before ? result.before->GetRating(message.season) : 0;
  result.victory = message.newInfo->GetRating(message.season) > old;
  team->showDownSingle = message.newInfo;
  Session::applyReward(message.reward);
  if (!result.victory) playDefeat();
  // The mode may be gone when this runs, so it holds a live reference to it and its own copy of
  // the result.
  endBattle(result.victory, [result, self = Live(*this)] {
    if (self) self->removeUI();
    openResultWindow<ShowDownSingleResultWindow>([result](ShowDownSingleResultWindow& window) {
      window.Set(result, DungeonUI::windowOpener("ShowDownSingleWindow"));
    });
  });
}

void ShowDownSingleBattleSceneParam::OnStateNotify(ShowDownSingle_StateNotify& message) {
  if (ui_ && message.evt == ShowDownSingle_StateNotify::EventType::Storm) ui_->ShowStorm();
}

void ShowDownSingleBattleSceneParam::OnStormDamage(ShowDownSingle_StormDamage& message) {
  auto proxy = worldProxy();
  auto victim = proxy ? proxy->findCombatant(message.teamId) : nullptr;
  auto* unit = victim ? victim->monster().get() : nullptr;
  if (!unit) return;
  DamageInfo damage;
  damage.attrType = AttributeType::System;
  damage.dmg = damage.realDmg = message.damage;
  // The storm has no attacker, so the unit is named as the source of its own damage, and the hit
  // is shown without one.
  unit->takeDamage(unit, damage, {.byServer = true});
  victim->hit(nullptr, damage);
}

}  // namespace Kelvo
