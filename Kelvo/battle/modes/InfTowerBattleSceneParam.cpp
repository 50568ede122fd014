/*
 * Runs a battle in the tower, where neighbouring areas of the table can form one stage. The
 * server's messages announce stages and the final result, while the hooks for areas, deaths and
 * revivals update the widget, the HP of units and the camera. The routine that looks for another
 * player to watch is shared state: its handle is in searching_, and a new area, another death or
 * the hero's revival stops it.
 */
#include "Kelvo/battle/modes/InfTowerBattleSceneParam.h"

#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/battle/widgets/InfTowerUI.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/tower/InfTowerDungeonResult.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/fields/InfTowerTables.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(InfTowerBattleSceneParam)

static Ptr<const InfTowerData> stageOf(int area) { return Data::row<InfTowerTable>(area); }

int InfTowerBattleSceneParam::getStageNum(int area) {
  auto stage = stageOf(area);
  return stage ? stage->stage : 1;
}
int InfTowerBattleSceneParam::getTotalWaveNum(int area) const {
  auto stage = stageOf(area);
  return stage ? stage->waves.size() : 1;
}

void InfTowerBattleSceneParam::doInit() {
  ui_ = makeUI<InfTowerUI>();
  if (ui_) ui_->SetStageAndLimitTime(getData<InfTowerDungeonData>()->limitTime, getStageNum(curArea()));
  addMsgHandler<InfTower_Result::Result>(*this, &InfTowerBattleSceneParam::OnGameResult);
  addMsgHandler<InfTower_StageNotify>(*this, &InfTowerBattleSceneParam::OnStageNotify);
}

void InfTowerBattleSceneParam::doStart() {
  handleDeadHero();
  if (ui_) ui_->ShowStageStartEff(getStageNum(curArea()));
}

void InfTowerBattleSceneParam::OnStageNotify(InfTower_StageNotify& message) {
  if (ui_) ui_->ShowStageStartEff(message.stage);
}

// Heals badly injured units a little before each area.
Routine InfTowerBattleSceneParam::doPrepareArea(int, Ref<AreaPreparedNotify> notify) {
  constexpr float minHpRatio = 0.3f;
  stopSearching();
  for (auto& entry : notify->positions) {
    auto* unit = simul()->world().findMonster(entry->monsterUid);
    // With 1000 max HP, a unit at 200 is raised to 300, while one at 300 or more is left as it is.
    if (unit && unit->getCurHpRatio() < minHpRatio) unit->setCurHp(minHpRatio * unit->getMaxHp());
  }
  co_return;
}

Routine InfTowerBattleSceneParam::doEndArea(int area, Ref<AreaEndedNotify> notify, bool fromServer) {
  auto stage = stageOf(area), next = stageOf(area + 1);
  // An area is the last of its stage if the next row is missing or has another stage number. If
  // areas 4 and 5 are stage 2 and area 6 is stage 3, only 5 ends stage 2. It also implies that
  // stage isn't null, which ShowStageClearEff below relies on.
  bool isLast = stage && (!next || next->stage != stage->stage);
  auto proxy = worldProxy();
  auto* hero = proxy ? proxy->heroMonster() : nullptr;
  if (!fromServer || !isLast || !hero || notify->winTeamFlag != hero->teamFlag) co_return;
  if (ui_) {
    ui_->SetWave(0, 0);
    ui_->ShowStageClearEff(stage->stage);
  }
  co_await nextFrame();
}

// --- death and revival

void InfTowerBattleSceneParam::stopSearching() {
  // The handle is emptied before stop() runs, so a repeated call does nothing.
  if (searching_) stop(std::exchange(searching_, nullptr));
}

void InfTowerBattleSceneParam::onMonsterDie(Monster& monster) {
  if (!handleDeathOfWatched(monster)) return;
  // The old routine must end before its handle is overwritten, or nothing could stop it any more.
  stopSearching();
  searching_ = C(watchOtherPlayer());
}

void InfTowerBattleSceneParam::onMonsterRevive(Monster& monster) {
  if (isHero(monster) && !monster.isPet()) {
    stopSearching();  // keeps the camera from leaving the hero again
    if (MainUI::instance) MainUI::instance->setHero(&monster);
    setWatching(nullptr);
    if (BattleCamera::instance) BattleCamera::instance->setMainTarget(worldProxy()->findCombatant(&monster));
  }
  DungeonBattleSceneParam::onMonsterRevive(monster);
}

// --- result

void InfTowerBattleSceneParam::OnGameResult(InfTower_Result::Result& message) {
  takeReward(message.reward, message.rewardMailSent);
  int record = message.stageRecord, before = 0;
  if (auto team = Session::getTeamInfo()) {
    // Read before setInfTowerScore() stores the new record, since the comparison below needs the
    // old one: 7 before and 8 now is a new record, 8 and 8 isn't. Without a team it stays 0.
    before = team->infTower ? team->infTower->GetCleared() : 0;
    team->setInfTowerScore(record);
  }
  // The lambda holds copies of the record and the reward, so it doesn't depend on the message
  // still existing when the window opens.
  showResult<InfTowerDungeonResult>(before < record, [=, reward = message.reward](InfTowerDungeonResult& window) {
    window.SetReward(record, reward);
    window.onReturnToField = DungeonUI::windowOpener("InfTowerWindow");
  });
}

void InfTowerBattleSceneParam::save(FieldData& data) const {
  BattleSceneParam::save(data);
  // A cast to a reference throws std::bad_cast if the row is of another kind.
  auto& row = dynamic_cast<InfTowerDungeonData&>(data);
  row.battlePowerRecommended = battlePowerRecommended;
  row.limitTime = limitTime;
}

Routine InfTowerBattleSceneParam::initTest(Text fieldId) {
  // An unknown id gives a null pointer here too, so it ends in the same error, before any request
  // is sent.
  if (!dynamic_cast<const InfTowerDungeonData*>(Data::row<FieldTable>(fieldId).get()))
    throw Error(format("{0} isn't a tower dungeon", fieldId));
  co_await NetMsgExtension::RequestCoroutine(make<InfTower_StartBattle>());
}

}  // namespace Kelvo
