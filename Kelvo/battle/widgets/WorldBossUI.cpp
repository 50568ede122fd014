/*
 * Leads the player through a world boss battle with two timers, of which one at most is shown. The
 * base panel is set up first, then init reads both deadlines from the battle and shows readyTimer.
 * StartGame swaps it for playTimer, and EndGame hides both and stops the updates until the next
 * init.
 */
#include "Kelvo/battle/widgets/WorldBossUI.h"

#include "Kelvo/battle/widgets/BattleTimer.h"
#include "Kelvo/battle/widgets/DamageRankingWidget.h"
#include "Kelvo/battle/widgets/PlainBoard.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(WorldBossUI)

void WorldBossUI::init(Ref<BattleSimulation> simul) {
  DungeonUI::init(simul);
  auto* field = dynamic_cast<const WorldBossData*>(simul->world().fieldData().get());
  auto param = simul->param().as<WorldBossBattleParam>();
  // Both casts give null for another kind of battle, and the deadlines can't be computed without
  // these objects.
  if (!field || !param) throw Error("The battle has no WorldBossData or no WorldBossBattleParam");
  startGame_ = ended_ = false;
  startSec_ = TimeUtil::TickToUSec(param->battleStartTick);
  // The end depends on the planned start and not on the call of StartGame: a start at 1000 with a
  // duration of 600 ends at 1600.
  endSec_ = startSec_ + uint32_t(field->GetDuration());
  SceneHelper::setActive(playTimer, false);
  SceneHelper::setActive(readyTimer, true);
  if (readyTimer) readyTimer->SetRemainTimeUntil(startSec_);
  if (playTimer) playTimer->SetRemainTimeUntil(endSec_);
}

void WorldBossUI::StartGame() {
  startGame_ = true;
  SceneHelper::setActive(readyTimer, false);
  SceneHelper::setActive(playTimer, true);
}

void WorldBossUI::EndGame() {
  startGame_ = false;
  ended_ = true;
  SceneHelper::setActive(readyTimer, false);
  SceneHelper::setActive(playTimer, false);
}

void WorldBossUI::onFrame() {
  DungeonUI::onFrame();
  // ended_ tells a finished battle from one that hasn't started, as startGame_ is false in both.
  if (simul() && !ended_) UpdateBattleTimer();
}

void WorldBossUI::UpdateBattleTimer() {
  if (startGame_ && playTimer) playTimer->SetRemainTimeUntil(endSec_);
  if (!startGame_ && readyTimer)
    readyTimer->SetRemainTimeUntil(startSec_, LocalStringMgr::getString("WorldBossUI", "start_remain_time"));
}

void WorldBossUI::plain(Node& node) {
  DungeonUI::plain(node);
  PlainParts::removeWavePanel(*node.get<WorldBossUI>());
  node.get<WorldBossUI>()->readyTimer = addTimer(node);
  node.get<WorldBossUI>()->playTimer = addTimer(node);
  node.get<WorldBossUI>()->damageRankWidget = PlainParts::addRanking<DamageRankingWidget>(node);
}

}  // namespace Kelvo
