#include "KelvoBattleLib/messages/quests/AchievementMessages.h"

#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

MESSAGES(achievementMessages, ReceiveAchievementReward, ReceiveAchievementReward::Result, ReceiveAchievementRewardAll,
         ReceiveAchievementRewardAll::Result, AchievementAddProgressNotify, AchievementSetProgressNotify,
         AchievementResetDailyMission, EventAchievementChangeNotify)

}  // namespace KelvoBattleLib
