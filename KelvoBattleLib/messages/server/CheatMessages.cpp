#include "KelvoBattleLib/messages/server/CheatMessages.h"

#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

MESSAGES(cheatMessages, CheatKillMonster, CheatKillMonster::Result, CheatSpawnMonster, CheatSpawnMonster::Result,
         CheatInfTowerSpawnMonster, CheatServerCommand, CheatServerCommand::Result, CheatQuest, CheatQuest::Result,
         CheatAchievement, CheatAchievement::Result, CheatEvent, CheatFieldGuideReset, CheatFieldGuideReset::Result,
         CheatFieldGuideClear, CheatFieldGuideClear::Result, CheatFieldGuideTimeSkip, CheatFieldGuideTimeSkip::Result,
         CheatDivorce, CheatDivorce::Result, CheatLeaveFamily, CheatLeaveFamily::Result)

}  // namespace KelvoBattleLib
