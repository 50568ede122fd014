/*
 * Lists the messages for entering dungeons and reporting their results, together with those for
 * the tower and the dice rolls. Notifications such as InfTower_StageNotify stand without a nested
 * result.
 */
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"

#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

// The results of the exp, daily, chaos, quest and boss dungeons take in these fields through
// base<DungeonResult>(this), so a change to the record changes all five. The normal dungeon and
// the tower declare their reward fields themselves.
RECORDS(DungeonResult)
MESSAGES(dungeonMessages, NormalDungeon_StartBattle, NormalDungeon_StartBattle::Result, NormalDungeon_Result,
         NormalDungeon_Result::Result, NormalDungeonRemainCountNotify, ExpDungeon_StartBattle,
         ExpDungeon_StartBattle::Result, ExpDungeon_Result, ExpDungeon_Result::Result, DailyDungeon_StartBattle,
         DailyDungeon_StartBattle::Result, DailyDungeon_Result, DailyDungeon_Result::Result, ChaosDungeon_StartBattle,
         ChaosDungeon_StartBattle::Result, ChaosDungeon_Result, ChaosDungeon_Result::Result, QuestDungeon_StartBattle,
         QuestDungeon_StartBattle::Result, QuestDungeon_Result, QuestDungeon_Result::Result,
         TutorialDungeon_StartBattle, TutorialDungeon_StartBattle::Result, TutorialDungeon_Result,
         TutorialDungeon_Result::Result, BossDungeon_Result, InfTower_StartBattle, InfTower_StartBattle::Result,
         InfTower_StageNotify, InfTower_Result, InfTower_Result::Result, InfTower_Exit, DiceStartNotify, DiceRollReq,
         DiceRollReq::Result, DiceResultNotify)

}  // namespace KelvoBattleLib
