#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"
#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/math/Values.h"
#include "TovakCoreLib/math/Vector3.h"

// What is placed on a field.
namespace KelvoBattleLib {

struct QuestTask;
struct SpawnInfoData;

ENUM(NpcType, None, Normal, WarpPointIn, WarpPointOut, QuestPoint, MonsterSpawnArea, Blocker, AreaStartPos, Resource,
     FishingPoint, Operate, ResourceSpawnArea, SpawnPosition, NpcShop, CastleBattleTowerPoint, CastleBattleGate,
     CastleBattleStartArea, FishingSpawnArea, FlagSpawnPoint, FlagGoalArea, EventShop, Storm, DropBox,
     SkyLightTowerPoint, WorldBossStartArea, Identify, Sell, FamilyShop);

struct SpawnPointData : Record {
  Text spawnInfoId;
  int area = 0;
  std::optional<Vec3> pos;
  float angle = 0;
  uint64_t monsterUid = 0;  // that the monster gets; 0 for a new one each time
  Text assignment;
  bool boss = false;
  float keepTime = 0;  // seconds that a field boss adds to its respawn delay
  List<Vec3> pathPoints;
  int teamFlag = 0;
  FIELDS(spawnInfoId, area, pos, angle, monsterUid, assignment, boss, keepTime, pathPoints, teamFlag)

  bool disabled = false;  // it can't spawn; not stored

  Ptr<const SpawnInfoData> spawnInfoData() const;
  RaceType race() const;
  float respawnDelay() const;
  bool respawnDisabled() const;
  DateTime GetSpawnTime(const DateTime& now) const;
};

struct FieldBossPointData : SpawnPointData {
  int groupId = -1;  // these two aren't stored
  float probability = 1;

  DateTime getNextSpawnTime(const DateTime& utcNow, bool respawn) const;
};

struct NpcPointData : Record {
  Text id;
  NpcType npcType{};
  Text arg;  // of its kind: a way in names the field that it comes from
  RaceType race;
  Vector3 pos;
  float angle = 0;
  int level = 0;
  Vector3 size;
  Text resourceId;
  List<Vector3> pathPoints;
  float speed = 0;
  int questId = 0, questIdMax = 0;  // one quest, or the first and the last one
  int taskFrom = 0, taskTo = 0;
  float operateDist = 0;
  Text dispName;
  StoreMenuCategory shopCategory{};
  TexturePath shopIconImage;
  FIELDS(named("Id", id), named("_npcType", npcType), named("_arg", arg), named("_race", race), named("_pos", pos),
         named("_angle", angle), named("_level", level), named("_size", size), named("_resourceId", resourceId),
         named("_pathPoints", pathPoints), named("_speed", speed), named("_questId", questId),
         named("_questIdMax", questIdMax), named("_taskFrom", taskFrom), named("_taskTo", taskTo),
         named("_operateDist", operateDist), dispName, named("shopMenuCategory", shopCategory), shopIconImage)

  uint64_t uid() const;  // 0 for a point without an id
  bool isForQuest() const { return questId > 0; }
  bool checkForQuest(int quest, int taskIdx) const;
};

// A part of a dungeon.
struct AreaData : Record {
  int area = 0;
  std::optional<Vec3> pos;  // where players start
  float angle = 0;
  float gapx = 2, gapz = 2;
  float startDelayInSec = 0.5f;
  float limittime = 0;
  Text predialog, postdialog;
  List<Ref<QuestTask>> tasks;
  FIELDS(area, pos, angle, gapx, gapz, startDelayInSec, limittime, predialog, postdialog, tasks)
};

}  // namespace KelvoBattleLib
