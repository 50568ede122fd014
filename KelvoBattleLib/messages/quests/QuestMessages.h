#pragma once
#include "KelvoBattleLib/messages/Message.h"

// Quests, the tutorial, and triggers in a field. A reply without fields only confirms the request; the client then
// makes the change itself.
namespace KelvoBattleLib {

struct QuestInfo;
struct RewardInfo;
struct WeeklyQuestInfo;

struct AcceptQuest : Request<291> {
  int questId = 0;
  FIELDS(questId)

  struct Result : Reply<1079> {
    Ref<QuestInfo> info;
    FIELDS(info)
  };
};

struct StartQuest : Request<297> {
  int questId = 0;
  FIELDS(questId)

  struct Result : Reply<1085> {
    FIELDS()
  };
};

struct DropQuest : Request<292> {
  int questId = 0;
  FIELDS(questId)

  struct Result : Reply<1080> {
    FIELDS()
  };
};

struct UpdateDialogQuest : Request<300> {
  int questId = 0;
  FIELDS(questId)

  struct Result : Reply<1087> {
    FIELDS()
  };
};

struct UpdateFollowQuest : Request<301> {
  int questId = 0;
  FIELDS(questId)

  struct Result : Reply<1088> {
    FIELDS()
  };
};

struct UpdateLevelUpQuest : Request<1327> {
  int questId = 0;
  FIELDS(questId)

  struct Result : Reply<1328> {
    FIELDS()
  };
};

struct VisitNpc : Request<298> {
  Text npcId;
  int questId = 0;
  FIELDS(npcId, questId)

  struct Result : Reply<1086> {
    FIELDS()
  };
};

struct ReceiveQuestReward : Request<302> {
  int questId = 0;
  FIELDS(questId)

  struct Result : Reply<1089> {
    FIELDS()
  };
};

// Quests that have changed, and the rewards for them.
struct UpdateQuestNotify : Push<299> {
  List<Ref<QuestInfo>> quests = empty;
  List<Ref<RewardInfo>> rewards;
  FIELDS(quests, rewards)
};

struct QuestCollectItemFailedNotify : Push<305> {
  int questId = 0;
  int task = 0;
  FIELDS(questId, task)
};

// --- daily and weekly quests

struct RefreshDailyQuestList : Request<293> {
  FIELDS()

  struct Result : Reply<1081> {
    Ref<QuestInfo> info;  // the new quest
    int dailyQuestRemainCount = 0;
    int dailyQuestDay = 0;
    FIELDS(info, dailyQuestRemainCount, dailyQuestDay)
  };
};

struct DailyQuestNotify : Request<294> {
  FIELDS()

  struct Result : Push<1082> {
    FIELDS()
  };
};

struct WeeklyQuestNotify : Request<295> {
  FIELDS()

  struct Result : Push<1083> {
    Ref<WeeklyQuestInfo> info;
    FIELDS(info)
  };
};

struct ReceiveWeeklyQuestPresent : Request<296> {
  int idx = 0;
  FIELDS(idx)

  struct Result : Reply<1084> {
    Ref<RewardInfo> reward;
    FIELDS(reward)
  };
};

// --- tutorial and triggers

struct ChangeTutorialState : Request<331> {
  int64_t tutorialStateType = 0;  // bit of the step that was completed
  FIELDS(tutorialStateType)

  struct Result : Reply<1108> {
    int64_t tutorialState = 0;  // bits of all completed steps
    FIELDS(tutorialState)
  };
};

struct ActivateTrigger : Request<1240> {
  int triggerIndex = 0;  // index in the trigger points of the field
  FIELDS(triggerIndex)

  // Sent to all players in the field.
  struct Notify : Push<1242> {
    uint64_t teamId = 0;
    int triggerIndex = 0;
    FIELDS(teamId, triggerIndex)
  };
};

}  // namespace KelvoBattleLib
