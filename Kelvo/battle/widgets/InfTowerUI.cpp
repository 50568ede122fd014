#include "Kelvo/battle/widgets/InfTowerUI.h"

#include "engine/ui/Plain.h"
#include "Kelvo/battle/widgets/BattleTimer.h"
#include "Kelvo/battle/widgets/PlainPlaces.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/ui/GUIHelperText.h"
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
  if (timer && simul()) timer->SetRemainTime(GameTime::secToTicks(limitTime_), simul()->elapsedTicks());
}

void InfTowerUI::SetStageAndLimitTime(int limitTime, int stage) {
  limitTime_ = float(limitTime);
  GUIHelper::setFormat(tmp_curStage, {stage});
  countDown();
}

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
  confirmExit("confirm_exit_dungeon", [] { NetMsgExtension::Request(make<InfTower_Exit>()); });
}

void InfTowerUI::onFrame() {
  DungeonUI::onFrame();
  countDown();
}

void InfTowerUI::plain(Node& node) {
  DungeonUI::plain(node);
  auto& ui = *node.get<InfTowerUI>();
  PlainParts::leaveOutWaves(ui);
  ui.timer = addTimer(node);
  auto stage = [&](const char* key, float y, float size) -> Live<Label> {
    auto& label = addNotice(node, key);
    label.setSize(size);
    label.rect().setSize({460, 1.3f * size});  // others keep off it
    pinAbove(label.node(), {0, y});
    PlainParts::localize(label, "inftowerui", key);
    return label;
  };
  ui.tmp_curStage = stage("stage", -56, look.normal);
  ui.tmp_enterStage = stage("enter", -180, 2 * look.large);
  ui.tmp_clearStage = stage("clear", -240, 2 * look.large);
  // What is told shows for a moment.
  for (auto [label, effect] : {std::pair(ui.tmp_enterStage, &ui.enterEff), {ui.tmp_clearStage, &ui.clearEff}}) {
    label->node().add<AutoInactiveUI>().duration = 2;
    label->node().setActive(false);
    *effect = label->node();
  }
  ui.tmp_watching = addWatched(node);
  ui.watching = ui.tmp_watching->node();
  ui.watching->setActive(false);
}

}  // namespace Kelvo
