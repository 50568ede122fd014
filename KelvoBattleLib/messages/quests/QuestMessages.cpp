#include "KelvoBattleLib/messages/quests/QuestMessages.h"

#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

MESSAGES(questMessages, AcceptQuest, AcceptQuest::Result, StartQuest, StartQuest::Result, DropQuest, DropQuest::Result,
         UpdateDialogQuest, UpdateDialogQuest::Result, UpdateFollowQuest, UpdateFollowQuest::Result, UpdateLevelUpQuest,
         UpdateLevelUpQuest::Result, VisitNpc, VisitNpc::Result, ReceiveQuestReward, ReceiveQuestReward::Result,
         UpdateQuestNotify, QuestCollectItemFailedNotify, RefreshDailyQuestList, RefreshDailyQuestList::Result,
         DailyQuestNotify, DailyQuestNotify::Result, WeeklyQuestNotify, WeeklyQuestNotify::Result,
         ReceiveWeeklyQuestPresent, ReceiveWeeklyQuestPresent::Result, ChangeTutorialState, ChangeTutorialState::Result,
         ActivateTrigger, ActivateTrigger::Notify)

}  // namespace KelvoBattleLib
