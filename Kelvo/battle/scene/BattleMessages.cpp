#include "Kelvo/battle/scene/BattleMessages.h"

#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/scene/MessageRow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/WindowManager.h"

namespace Kelvo {

void BattleMessages::handle(BattleController& battle, NetMsgResult& message) {
  for (auto rows : {unitRows(), noticeRows()})
    for (auto& row : rows)
      if (row.code == message.typeCode()) return row.handle(battle, message);
}

void BattleMessages::refreshHero() {
  if (auto panel = MainUI::instance ? MainUI::instance->heroControlWidget() : nullptr) panel->refresh();
  WindowManager::Invalidate();
}

}  // namespace Kelvo
