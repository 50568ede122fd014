#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"
#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/math/Values.h"
#include "TovakCoreLib/math/Vector3.h"

// Points and areas on a field: NPCs, spawns, gates, fishing grounds.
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
  uint64_t monsterUid = 0;  // uid of the monster; 0 for a new uid at each spawn
  Text assignment;
  bool boss = false;
  float keepTime = 0;  // seconds that are added to the respawn delay of a field boss
  List<Vec3> pathPoints;
  int teamFlag = 0;
  FIELDS(spawnInfoId, area, pos, angle, monsterUid, assignment, boss, keepTime, pathPoints, teamFlag)

  bool disabled = false;  // set if the monster can't spawn; not stored

  Ptr<const SpawnInfoData> spawnInfoData() const;  // null if there is no such row
  RaceType race() const;
  // These functions need a valid spawnInfoData().
  float respawnDelay() const;  // in seconds, picked at random by each call
  bool respawnDisabled() const;
  DateOffset GetSpawnTime(const DateOffset& now) const;

  void cacheSpawnInfo() { spawnInfo_ = spawnInfoData(); }  // caches the row after loading, since battles need it often

 protected:
  DateOffset nextFixedTime(const DateOffset& now) const;

 private:
  Ptr<const SpawnInfoData> spawnInfo_;
};

struct FieldBossPointData : SpawnPointData {
  static const DateTime spawnTimeBasis;

  int groupId = -1;  // groupId and probability aren't stored
  float probability = 1;

  // Without a spawn row, returns a time one year from now, so that the boss doesn't appear.
  DateOffset getNextSpawnTime(const DateOffset& utcNow, bool respawn) const;
};

struct NpcPointData : Record {
  Text id;
  NpcType npcType{};
  Text arg;  // depends on npcType: for WarpPointIn, the field to which it leads
  RaceType race;
  Vector3 pos;
  float angle = 0;
  int level = 0;
  Vector3 size;
  Text resourceId;
  List<Vector3> pathPoints;
  float speed = 0;
  int questId = 0, questIdMax = 0;  // a single quest, or the first and the last one of a range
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

  uint64_t uid() const;  // 0 if the point has no id
  void setUid(uint64_t uid) { uid_ = uid; }
  void resetUid() { uid_ = 0; }

  bool isValid() const { return !id.isEmpty(); }
  bool isForQuest() const { return questId > 0; }
  bool checkForQuest(int quest, int taskIdx) const;
  Ref<NpcPointData> Clone() const;  // for another position: the copy belongs to no quest

 private:
  uint64_t uid_ = 0;  // 0 if the uid is derived from the id
};
std::string toText(const NpcPointData& point);

namespace NpcPointDataUtil {
bool IsShop(NpcType type);
}

// An area of a dungeon.
struct AreaData : Record {
  int area = 0;
  std::optional<Vec3> pos;  // start position of the players
  float angle = 0;
  float gapx = 2, gapz = 2;
  float startDelayInSec = 0.5f;
  float limittime = 0;
  Text predialog, postdialog;
  List<Ref<const QuestTask>> tasks;
  FIELDS(area, pos, angle, gapx, gapz, startDelayInSec, limittime, predialog, postdialog, tasks)
};

struct TriggerPointData : Record {
  std::optional<Vec3> pos;
  int nodeIndex = 0;
  bool activeSelf = false;
  FIELDS(pos, nodeIndex, activeSelf)
};

}  // namespace KelvoBattleLib
