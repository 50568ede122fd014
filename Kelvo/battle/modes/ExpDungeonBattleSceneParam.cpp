/*
 * Asks the server to start a dungeon at the given difficulty, but only if the id has a row in the
 * field table; for an unknown id nothing is sent.
 */
#include "Kelvo/battle/modes/ExpDungeonBattleSceneParam.h"

#include "Kelvo/net/NetMsgExtension.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"

namespace Kelvo {

void ExpDungeonBattleSceneParam::GoToBattle(const Text& dungeonId, int difficulty) {
  if (!Data::row<FieldTable>(dungeonId)) return;
  auto request = make<ExpDungeon_StartBattle>();
  request->dungeonId = dungeonId;
  request->difficulty = difficulty;
  NetMsgExtension::Request(request);
}

}  // namespace Kelvo
