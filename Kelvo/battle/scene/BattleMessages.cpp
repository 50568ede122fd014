/*
 * Finds the handler of a pushed message in one table, joined from the unit and notice handlers on
 * the first call.
 */
#include "Kelvo/battle/scene/BattleMessages.h"

#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/scene/BattleMessageHandlers.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/WindowManager.h"

namespace Kelvo {

void BattleMessages::handle(BattleController& battle, NetMsgResult& message) {
  static const MessageTable<BattleController> handlers = {unitHandlers(), noticeHandlers()};
  handlers.handle(battle, message);
}

void BattleMessages::refreshHero() {
  // Without a panel the open windows are still invalidated.
  if (auto panel = MainUI::heroControlWidget()) panel->refresh();
  WindowManager::Invalidate();
}

}  // namespace Kelvo
