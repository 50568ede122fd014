/*
 * Asks the server to enter a chaos dungeon and shows a toast if it refuses.
 */
#include "Kelvo/battle/modes/ChaosDungeonBattleSceneParam.h"

#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"

namespace Kelvo {

void ChaosDungeonBattleSceneParam::GoToBattle(uint64_t chaosId) {
  using Result = ChaosDungeon_StartBattle::Result;
  auto request = make<ChaosDungeon_StartBattle>();
  request->chaosId = chaosId;
  NetMsgExtension::Request(request, [](auto& reply) {
    // Success shows nothing. Otherwise the result becomes the last part of the text's key.
    if (reply.result != Result::ResultType::Success)
      Toast::ShowMsg(Toast::Key(format("chaosdungeon.{0}", reply.result)));
  });
}

}  // namespace Kelvo
