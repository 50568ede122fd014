/*
 * Runs the panel of battles in a global field, which have a fixed end time. init() checks that the
 * field and the battle's parameters have the expected types and throws otherwise; onFrame() then
 * keeps the timer up to date. StartGame() and EndGame() show and hide that timer. Leaving tells
 * the network client to expect the loss of the connection until the return is over.
 */
#include "Kelvo/battle/widgets/GlobalFieldUI.h"

#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/widgets/BattleTimer.h"
#include "Kelvo/battle/widgets/DamageRankingByNationWidget.h"
#include "Kelvo/battle/widgets/PlainBoard.h"
#include "Kelvo/net/GameClient.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(GlobalFieldUI)

void GlobalFieldUI::init(Ref<BattleSimulation> simul) {
  // Passed on as a copy, not moved, because the battle is still needed below.
  DungeonUI::init(simul);
  started_ = false;
  globalFieldData_ = dynamic_cast<const GlobalFieldData*>(simul->world().fieldData().get());
  if (!globalFieldData_) throw Error("The field data isn't a GlobalFieldData");
  UpdateBattleTimer();
}

void GlobalFieldUI::UpdateBattleTimer() {
  auto param = simul()->param().as<GlobalFieldBattleParam>();
  if (!param) throw Error("The parameters of the battle aren't a GlobalFieldBattleParam");
  // The limit is read again in each frame, so a change to it shows up at once.
  if (playTimer) playTimer->SetRemainTimeUntil(TimeUtil::ToUSec(toOffset(param->limitTimeUtc)));
}

void GlobalFieldUI::onFrame() {
  DungeonUI::onFrame();
  if (simul()) UpdateBattleTimer();
}

void GlobalFieldUI::StartGame() {
  started_ = true;
  SceneHelper::setActive(playTimer, true);
}
void GlobalFieldUI::EndGame() {
  started_ = false;
  SceneHelper::setActive(playTimer, false);
}

static void expectLoss(bool expected) {
  if (auto client = GameClient::Instance()) client->SetDisconnectingGlobalServer(expected);
}

void GlobalFieldUI::OnExit() {
  confirmExit("confirm_exit_globalfield", [] {
    // Captures nothing, because this panel may be gone by the time the player arrives.
    auto arrived = [] { expectLoss(false); };
    // Set before the return begins, so that the client already knows when the connection ends.
    expectLoss(true);
    // Given for both callbacks, so that whichever of them is called resets the flag.
    FieldBattleSceneParam::GoBackToField(arrived, arrived);
  });
}

void GlobalFieldUI::plain(Node& node) {
  DungeonUI::plain(node);
  // There are no waves here, so the timer and the damage ranking by nation take the place of the
  // wave panel.
  PlainParts::removeWavePanel(*node.get<GlobalFieldUI>());
  node.get<GlobalFieldUI>()->playTimer = addTimer(node);
  node.get<GlobalFieldUI>()->damageRankWidget = PlainParts::addRanking<DamageRankingByNationWidget>(node);
}

}  // namespace Kelvo
