#include "Kelvo/battle/scene/BattleMessages.h"

#include <unordered_map>

#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/scene/MessageRow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "TovakCoreLib/base/Format.h"

namespace Kelvo {

void BattleMessages::handle(BattleController& battle, NetMsgResult& message) {
  static const auto handlers = [] {
    std::unordered_map<int, decltype(Row::handle)> found;
    for (auto topic : {unitRows(), noticeRows(), friendRows()})
      for (auto& row : topic)
        if (!found.emplace(row.code, row.handle).second)
          throw Error(format("two handlers for the message {0}", row.code));
    return found;
  }();
  auto found = handlers.find(message.typeCode());
  if (found != handlers.end()) found->second(battle, message);
}

void BattleMessages::refreshHero() {
  if (auto panel = MainUI::heroControlWidget()) panel->refresh();
  WindowManager::Invalidate();
}

}  // namespace Kelvo
