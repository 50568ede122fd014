#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/tables/units/RaceType.h"
#include "TovakCoreLib/math/Values.h"

// Commands with which a manager changes a battle or the progress of a character. The server checks who may use them.
namespace KelvoBattleLib {

struct EventDataInfo;
struct FieldGuideInfoSchema;
struct QuestInfo;

struct CheatKillMonster : Request<111> {
  Text arg;  // a command such as "useskill;12"
  uint64_t targetUid = 0;
  FIELDS(arg, targetUid)

  struct Result : Reply<947> {
    FIELDS()
  };
};

struct CheatSpawnMonster : Request<115> {
  Text spawnInfoId;
  int count = 0;
  std::optional<Vec3> pos;
  FIELDS(spawnInfoId, count, pos)

  struct Result : Reply<951> {
    uint64_t monsterUid = 0;
    FIELDS(monsterUid)
  };
};

struct CheatInfTowerSpawnMonster : Request<1250> {
  int level = 0;
  int groupId = 0;
  RaceType raceType;
  int count = 0;
  std::optional<Vec3> pos;
  FIELDS(level, groupId, raceType, count, pos)
};

struct CheatServerCommand : Request<122> {
  Text cmd;
  Text arg0;
  Text arg1;
  FIELDS(cmd, arg0, arg1)

  struct Result : Reply<954> {
    Text msg;
    float elapsed = 0;
    FIELDS(msg, elapsed)
  };
};

struct CheatQuest : Request<303> {
  List<Text> args;
  FIELDS(args)

  struct Result : Reply<1090> {
    Text msg;  // for the console
    List<Ref<QuestInfo>> quests;
    FIELDS(msg, quests)
  };
};

struct CheatAchievement : Request<289> {
  int achievementId = 0;
  FIELDS(achievementId)

  struct Result : Reply<1077> {
    FIELDS()
  };
};

struct CheatEvent : Request<1367> {
  bool add = false;  // true adds the events, false removes them
  List<Ref<EventDataInfo>> eventDataInfo;
  FIELDS(add, eventDataInfo)
};

struct CheatFieldGuideReset : Request<1411> {
  FIELDS()

  struct Result : Reply<1413> {
    List<Ref<FieldGuideInfoSchema>> fieldGuideInfos = empty;
    FIELDS(fieldGuideInfos)
  };
};

struct CheatFieldGuideClear : Request<1418> {
  int id = 0;
  FIELDS(id)

  struct Result : Reply<1419> {
    Ref<FieldGuideInfoSchema> fieldGuideInfo;
    FIELDS(fieldGuideInfo)
  };
};

struct CheatFieldGuideTimeSkip : Request<1415> {
  int add = 0;  // weeks
  FIELDS(add)

  struct Result : Reply<1416> {
    FIELDS()
  };
};

struct CheatDivorce : Request<1477> {
  uint64_t id = 0;
  FIELDS(id)

  struct Result : Reply<1479> {
    FIELDS()
  };
};

struct CheatLeaveFamily : Request<1478> {
  uint64_t id = 0;
  FIELDS(id)

  struct Result : Reply<1480> {
    FIELDS()
  };
};

}  // namespace KelvoBattleLib
