/*
 * Asks the server to start the battle of a quest dungeon once the id is found in the field table;
 * an unknown id only brings up a message, and no request is sent.
 */
#include "Kelvo/battle/modes/QuestDungeonBattleSceneParam.h"

#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"

namespace Kelvo {

void QuestDungeonBattleSceneParam::GoToBattle(const Text& dungeonId, int questId) {
  if (!Data::row<FieldTable>(dungeonId)) return Toast::ShowMsg("invalid dungeonid " + dungeonId.str());
  auto request = make<QuestDungeon_StartBattle>();
  request->dungeonId = dungeonId;
  request->questId = questId;
  NetMsgExtension::Request(request);
}

}  // namespace Kelvo
