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
  uint64_t monsterUid = 0;  // that the monster gets; 0 for a new one each time
  Text assignment;
  bool boss = false;
  float keepTime = 0;  // seconds that a field boss adds to its respawn delay
  List<Vec3> pathPoints;
  int teamFlag = 0;
  FIELDS(spawnInfoId, area, pos, angle, monsterUid, assignment, boss, keepTime, pathPoints, teamFlag)

  bool disabled = false;  // it can't spawn; not stored

  Ptr<const SpawnInfoData> spawnInfoData() const;  // none when there is no such row
  RaceType race() const;
  // These three need that row.
  float respawnDelay() const;  // in seconds, another one each time
  bool respawnDisabled() const;
  DateOffset GetSpawnTime(const DateOffset& now) const;

  void keepSpawnInfo() { spawnInfo_ = spawnInfoData(); }  // once the row is loaded: battles ask all the time

 protected:
  DateOffset nextFixedTime(const DateOffset& now) const;

 private:
  Ptr<const SpawnInfoData> spawnInfo_;
};

struct FieldBossPointData : SpawnPointData {
  static const DateTime spawnTimeBasis;

  int groupId = -1;  // these two aren't stored
  float probability = 1;

  // A boss without a spawn row comes a year from now, which is never.
  DateOffset getNextSpawnTime(const DateOffset& utcNow, bool respawn) const;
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
  void setUid(uint64_t uid) { uid_ = uid; }
  void resetUid() { uid_ = 0; }

  bool isValid() const { return !id.isEmpty(); }
  bool isForQuest() const { return questId > 0; }
  bool checkForQuest(int quest, int taskIdx) const;
  Ref<NpcPointData> Clone() const;  // for another place: it serves no quest

 private:
  uint64_t uid_ = 0;  // 0 as long as it follows from the id
};
std::string toText(const NpcPointData& point);

namespace NpcPointDataUtil {
bool IsShop(NpcType type);
}

// A part of a dungeon.
struct AreaData : Record {
  int area = 0;
  std::optional<Vec3> pos;  // where players start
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
