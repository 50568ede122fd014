/*
 * Shows the current stage of the tower, a countdown and short notices when a stage is entered or
 * cleared. SetStageAndLimitTime stores the limit, and onFrame sets the timer again from the
 * elapsed ticks of the simulation, so a new stage doesn't restart the time. The notices are merely
 * filled and activated here, and the AutoInactiveUI that plain attaches hides them again.
 */
#include "Kelvo/battle/widgets/InfTowerUI.h"

#include "engine/ui/Plain.h"
#include "Kelvo/battle/widgets/BattleTimer.h"
#include "Kelvo/battle/widgets/PlainPlaces.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/parts/Activators.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/TextWithBg.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/GameTime.h"

namespace Kelvo {

RECORDS(InfTowerUI)

void InfTowerUI::countDown() {
  // With a limit of 300 seconds and 120 elapsed, 180 remain, whatever the stage.
  if (timer && simul()) timer->SetRemainTime(GameTime::secToTicks(limitTime_), simul()->elapsedTicks());
}

void InfTowerUI::SetStageAndLimitTime(int limitTime, int stage) {
  limitTime_ = float(limitTime);
  GUIHelper::setFormat(tmp_curStage, {stage});
  countDown();
}

// Also updates the permanent number. ShowStageClearEff leaves it alone, so the cleared stage stays
// displayed until the next one is entered.
void InfTowerUI::ShowStageStartEff(int stage) {
  GUIHelper::setFormat(tmp_enterStage, {stage});
  GUIHelper::setFormat(tmp_curStage, {stage});
  SceneHelper::setActive(enterEff, true);
}

void InfTowerUI::ShowStageClearEff(int stage) {
  GUIHelper::setFormat(tmp_clearStage, {stage});
  SceneHelper::setActive(clearEff, true);
}

void InfTowerUI::OnExit() {
  // Sends a request and doesn't leave the scene itself.
  confirmExit("confirm_exit_dungeon", [] { NetMsgExtension::Request(make<InfTower_Exit>()); });
}

void InfTowerUI::onFrame() {
  DungeonUI::onFrame();
  countDown();
}

void InfTowerUI::plain(Node& node) {
  DungeonUI::plain(node);
  PlainParts::removeWavePanel(*this);
  timer = addTimer(node);
  constexpr Vector2 size{120, 36};
  auto& plate = PlainParts::addPicture(node, "stage", {}, size, HudLook::glass, look.round);
  pinAbove(plate.node(), {0, -56});
  auto& floor = PlainParts::addText(plate.node(), "number", {}, size, look.normal);
  PlainParts::localize(floor, "inftowerui", "stage");
  tmp_curStage = floor;
  // Adds a notice that is shown for a moment.
  auto addTemporaryNotice = [&](const char* key, float y, Live<Label>& text, Live<Node>& effect) {
    constexpr float textSize = 2 * look.large;
    auto& label = addNotice(node, key);
    label.setSize(textSize);
    label.rect().setSize({460, 1.3f * textSize});  // keeps other panels away from the text
    pinAbove(label.node(), {0, y});
    PlainParts::localize(label, "inftowerui", key);
    label.node().add<AutoInactiveUI>().duration = 2;
    label.node().setActive(false);
    text = label;
    effect = label.node();
  };
  // The notices sit 60 apart, because both can be visible when a stage is entered within two
  // seconds of the last clear.
  addTemporaryNotice("enter", -180, tmp_enterStage, enterEff);
  addTemporaryNotice("clear", -240, tmp_clearStage, clearEff);
  tmp_watching = addWatched(node);
  watching = tmp_watching->node();
  // Stays hidden until onWatchingChanged reports a combatant.
  watching->setActive(false);
}

}  // namespace Kelvo
