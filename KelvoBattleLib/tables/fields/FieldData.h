#pragma once
#include <mutex>

#include "KelvoBattleLib/tables/content/ContentTypes.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"
#include "KelvoBattleLib/tables/fields/FieldTypes.h"

namespace KelvoBattleLib {

class CollisionData;
class Monster;
class PathFinder;
class PrecomputeMap;
struct FieldInfoData;

// Checks whether the guilds of two units are in the same union.
struct IUnionChecker {
  virtual ~IUnionChecker() = default;
  virtual bool IsUnion(const Monster& m1, const Monster& m2) const = 0;
};

// A field or dungeon. FieldKinds.h has a subclass for each type of content.
struct FieldData : Record {
  TYPE_CODE(687)
  // To be set on each thread that runs battles, before the first battle. If it is null, there are no unions.
  static inline constinit thread_local IUnionChecker* unionChecker = nullptr;

  Text id;
  Text map;  // name of the scene
  std::optional<Vec3> centerPos;
  float rot = 0;
  int sizex = 12, sizez = 20;  // in grid cells
  int maxUser = 0;             // players per instance; if below 1, see maxUserPerInstance()
  TexturePath minimap;
  float minimapX = 0, minimapY = 0;
  float minimapRot = 0;
  float minimapScale = 0;
  Text bgmid;
  bool bgmLoop = false;
  List<Text> ambients;
  float ambientInterval = 0;
  BattleType type{};
  List<Ref<const SpawnPointData>> spawns;
  List<Ref<const NpcPointData>> npcs;
  List<Ref<const AreaData>> areas;
  List<Ref<const FieldBossPointData>> fieldBosses;
  bool pkMode = false;
  FIELDS(id, map, centerPos, rot, sizex, sizez, maxUser, minimap, minimapX, minimapY, minimapRot, minimapScale, bgmid,
         bgmLoop, ambients, ambientInterval, type, spawns, npcs, areas, fieldBosses, pkMode)

  Text GetId() const { return id; }

  // --- properties that differ between types of fields

  virtual bool isVip(uint64_t /*entityId*/) const { return false; }
  virtual bool isVehicleRidable() const { return true; }
  virtual int maxUserPerInstance() const { return maxUser < 1 ? 60 : maxUser; }
  virtual bool defaultMinimapEnabled() const { return true; }
  virtual bool shouldShowAutoBattleWindow() const { return isField(); }
  virtual bool canExit() const { return true; }
  virtual bool canOpenWorldMap() const { return true; }
  virtual bool petAvailable() const { return true; }
  virtual bool IsGlobal() const { return false; }  // shared by players of several servers
  virtual Relation getRelation(const Monster& m1, const Monster& m2) const;
  virtual ContentType GetContentType() const { return ContentType::QuestChapter01; }
  // Returns whether the content is disabled in this field.
  virtual bool CheckContentLock(ContentLockType) const { return false; }

  // --- properties derived from the battle type

  bool isField() const { return type == BattleType::Field || type == BattleType::Test; }
  bool isDungeon() const;
  bool isQuestDungeon() const;
  bool isPvP() const { return type == BattleType::Arena || type == BattleType::GuildPvP; }
  bool isPKArea() const;
  bool multiplayable() const;
  bool isKillRewardAvailable() const;
  float sectionSize() const;
  bool shouldShowEnterField() const { return type == BattleType::Field || type == BattleType::QuestDungeon; }
  bool CanUsePotion() const { return type != BattleType::Arena; }

  // --- relations between units

  Relation getRelationByPkMode(const Monster& m1, const Monster& m2) const;
  Relation getRelationByNormal(const Monster& m1, const Monster& m2) const;
  static Relation getRelationByGuild(const Monster& m1, const Monster& m2);
  // For two players who both have the default team flag, 0: depends on their parties, guilds and unions.
  static Relation getRelationWithoutTeams(const Monster& m1, const Monster& m2);

  // --- points and areas

  Ptr<const FieldInfoData> fieldInfoData() const;
  PosRot getCenterPos() const { return {Vec3::ToVector3(centerPos), rot}; }
  int areaNum() const;
  bool isLastArea(int area) const;
  int getNextArea(int curArea) const;  // the highest int if there is none
  Ptr<const AreaData> getAreaData(int area) const;
  Ptr<const SpawnPointData> getBoss() const;
  Ptr<const NpcPointData> findNpc(const Text& npcId) const;
  bool hasWarpPointOut() const;
  Ptr<const NpcPointData> findWarpPointIn(const Text& fieldId) const;  // the warp point that leads to this field
  Text createNewNpcId(std::string_view prefix) const;

  // Return the nearest point, ignoring heights. An empty resource id, race or list matches all points.
  Ptr<const NpcPointData> getNearestResource(const Vector3& pos, const Text& resourceId) const;
  // Prefers the points for this quest task. If there are none, returns the nearest other point of this type.
  Ptr<const NpcPointData> getNearestQuest(const Vector3& pos, NpcType npcType, int questId, int taskIdx) const;
  Ptr<const SpawnPointData> getNearestMonster(const Vector3& pos, RaceType raceType) const;
  Ptr<const SpawnPointData> getNearestMonster(const Vector3& pos, const List<RaceType>& raceTypes) const;

  Vector3 calcMinimapPosition(const Vector3& pos, float mapScale) const;
  Vector3 calcWorldPosition(const Vector2& rpos, float mapScale) const;

  // --- collision and path data: large, so all worlds of the field share it

  static Ref<CollisionData> loadCollisionData(const Text& fieldId);  // null if there is no file
  static Ref<PrecomputeMap> loadPrecomputeMap(const Text& fieldId, const Ref<CollisionData>& colData);
  static Ref<PathFinder> loadPathFinder(const Text& fieldId, const Ref<PrecomputeMap>& precomputeMap);
  Ref<CollisionData> GetSharedCollisionData() const;
  Ref<PrecomputeMap> GetSharedPrecomputeMap(const Ref<CollisionData>& collisionData) const;
  Ref<PathFinder> GetSharedPathFinder(const Ref<CollisionData>& collisionData) const;
  void ClearSharedDatas() const;

  // Called when the field table is complete. Caches data that battles on many threads need. Fields that aren't part of
  // a table look it up each time.
  virtual void onLoaded();

 private:
  std::optional<Ptr<const FieldInfoData>> fieldInfo_;
  mutable std::recursive_mutex sharing_;  // held while the first world loads the data, so that the others wait
  mutable Ref<CollisionData> collision_;
  mutable Ref<PrecomputeMap> precomputeMap_;
  mutable Ref<PathFinder> pathFinder_;
};

}  // namespace KelvoBattleLib
