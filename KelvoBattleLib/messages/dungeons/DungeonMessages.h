#pragma once
#include "KelvoBattleLib/messages/Message.h"

// Entering dungeons, and their results. The battle itself starts with a message of its own.
namespace KelvoBattleLib {

struct RewardInfo;

// Base of the results of most dungeons; never sent by itself.
struct DungeonResult : NetMsgResult {
  int area = 0;
  int winTeamFlag = 0;
  Ref<RewardInfo> reward;
  bool rewardMailSent = false;  // the reward is in the mailbox, not in the bag
  FIELDS(area, winTeamFlag, reward, rewardMailSent)
};

struct NormalDungeon_StartBattle : Request<265> {
  Text dungeonId;
  FIELDS(dungeonId)

  struct Result : Reply<1060> {
    FIELDS()
  };
};

struct NormalDungeon_Result : Request<266> {
  FIELDS()

  struct Result : Push<1061> {
    Ref<RewardInfo> reward;
    FIELDS(reward)
  };
};

struct NormalDungeonRemainCountNotify : Push<267> {
  int remainCount = 0;  // entries left
  FIELDS(remainCount)
};

struct ExpDungeon_StartBattle : Request<160> {
  Text dungeonId;
  int difficulty = 0;
  FIELDS(dungeonId, difficulty)

  struct Result : Reply<979> {
    FIELDS()
  };
};

struct ExpDungeon_Result : Request<161> {
  FIELDS()

  struct Result : Push<980, DungeonResult> {
    FIELDS(base<DungeonResult>(this))
  };
};

struct DailyDungeon_StartBattle : Request<141> {
  Text dungeonId;
  int difficulty = 0;
  FIELDS(dungeonId, difficulty)

  struct Result : Reply<967> {
    FIELDS()
  };
};

struct DailyDungeon_Result : Request<142> {
  FIELDS()

  struct Result : Push<968, DungeonResult> {
    FIELDS(base<DungeonResult>(this))
  };
};

struct ChaosDungeon_StartBattle : Request<132> {
  uint64_t chaosId = 0;
  FIELDS(named("dungeonId", chaosId))

  struct Result : Reply<958> {
    ENUM(ResultType, Success, AlreadyEntered);
    ResultType result{};
    FIELDS(result)
  };
};

struct ChaosDungeon_Result : Request<133> {
  FIELDS()

  struct Result : Push<959, DungeonResult> {
    FIELDS(base<DungeonResult>(this))
  };
};

struct QuestDungeon_StartBattle : Request<306> {
  int questId = 0;
  Text dungeonId;
  FIELDS(questId, dungeonId)

  struct Result : Reply<1091> {
    FIELDS()
  };
};

struct QuestDungeon_Result : Request<307> {
  FIELDS()

  struct Result : Push<1092, DungeonResult> {
    FIELDS(base<DungeonResult>(this))
  };
};

struct TutorialDungeon_StartBattle : Request<1118> {
  Text fieldId;
  FIELDS(fieldId)

  struct Result : Reply<1124> {
    ENUM(ResultType, Success, AlreadyEntered);
    ResultType result{};
    FIELDS(result)
  };
};

struct TutorialDungeon_Result : Request<1119> {
  FIELDS()

  struct Result : Push<1125> {
    FIELDS()
  };
};

struct BossDungeon_Result : Push<123, DungeonResult> {
  FIELDS(base<DungeonResult>(this))
};

// --- the tower, which can also be entered through the queue

struct InfTower_StartBattle : Request<208> {
  FIELDS()

  struct Result : Reply<1012> {
    FIELDS()
  };
};

struct InfTower_StageNotify : Push<1245> {
  int stage = 0;
  int wave = 0;
  FIELDS(stage, wave)
};

struct InfTower_Result : Request<209> {
  FIELDS()

  struct Result : Push<1013> {
    int stageRecord = 0;
    Ref<RewardInfo> reward;
    bool rewardMailSent = false;
    FIELDS(stageRecord, reward, rewardMailSent)
  };
};

struct InfTower_Exit : Request<210> {
  FIELDS()
};

// --- dice rolls for a reward that only one player can get

struct DiceStartNotify : Push<146> {
  uint64_t diceId = 0;
  Ref<RewardInfo> reward;
  uint32_t endTime = 0;  // Unix seconds
  FIELDS(diceId, reward, endTime)
};

struct DiceRollReq : Request<147> {
  uint64_t diceId = 0;
  FIELDS(diceId)

  // Sent to all players for each roll.
  struct Result : Push<969> {
    uint64_t diceId = 0;
    Text teamName;
    int diceVal = 0;
    FIELDS(diceId, teamName, diceVal)
  };
};

struct DiceResultNotify : Push<148> {
  uint64_t diceId = 0;
  uint64_t teamId = 0;  // the winner
  Ref<RewardInfo> reward;
  FIELDS(diceId, teamId, reward)
};

}  // namespace KelvoBattleLib
