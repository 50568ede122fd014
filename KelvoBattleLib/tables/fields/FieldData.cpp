/*
 * Answers questions about one field: what its battle type allows, how two units relate, which
 * spawn or NPC point fits a search, and where a position lies on the minimap. The answers come
 * from the field's own lists and from its FieldInfoTable row, which onLoaded() caches and
 * fieldInfoData() otherwise looks up. Searches for a point or area return null if nothing matches.
 * The collision grid, precompute map and path finder build on each other in this order. They are
 * loaded on first use, kept under one lock and dropped together.
 */
#include "KelvoBattleLib/tables/fields/FieldData.h"

#include "KelvoBattleLib/battle/path/PathFinder.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace KelvoBattleLib {

RECORDS(FieldData)

using enum BattleType;

// --- properties derived from the battle type

bool FieldData::isQuestDungeon() const { return QuestDungeon <= type && type <= QuestDungeon_SingleBoss; }

// The range tests here and in isQuestDungeon() depend on the order of the enumerators in
// BattleType: a type inserted between the bounds becomes a dungeon too.
bool FieldData::isDungeon() const {
  return type == BossDungeon || (ExpDungeon <= type && type <= TutorialDungeon) || type == DatingDungeon ||
         isQuestDungeon();
}

bool FieldData::multiplayable() const {
  return type == Field || type == NormalDungeon || type == ResourceDungeon || type == GlobalField;
}

bool FieldData::isKillRewardAvailable() const {
  return multiplayable() || type == InfTowerDungeon || type == WorldBoss || type == ChaosDungeon ||
         type == GuildExpDungeon || isQuestDungeon();
}

// || binds more tightly than ?:, so each of the three conditions alone gives 15.
float FieldData::sectionSize() const {
  return multiplayable() || type == CastleBattle || type == GuildExpDungeon ? 15 : 1000;
}

bool FieldData::isPKArea() const {
  // These two settle the matter without the FieldInfoTable row. Otherwise the row decides, and a
  // field without one is no PK area.
  if (type == ResourceDungeon || pkMode) return true;
  auto info = fieldInfoData();
  return info && info->pkField;
}

// --- relations between units

static bool same(uint64_t a, uint64_t b) { return a != 0 && a == b; }

Relation FieldData::getRelation(const Monster& m1, const Monster& m2) const {
  if (&m1 == &m2) return Relation::Friend;
  return isPKArea() ? getRelationByPkMode(m1, m2) : getRelationByNormal(m1, m2);
}

// Here different flags always mean enemies, so flags 0 and 2 fight each other, while
// getRelationByNormal() makes them neutral. Only two units with flag 0 are judged by party, guild
// and union.
Relation FieldData::getRelationByPkMode(const Monster& m1, const Monster& m2) const {
  if (&m1 == &m2) return Relation::Friend;
  if (m1.teamFlag != m2.teamFlag) return Relation::Enemy;
  return m1.teamFlag != 0 ? Relation::Friend : getRelationWithoutTeams(m1, m2);
}

// The ties are tested before the PK state, so members of one party stay friends even if one of
// them is in that state. Without a tie, the state of either unit is enough to make both enemies.
// An id of 0 means no membership and ties nobody, see same().
Relation FieldData::getRelationWithoutTeams(const Monster& m1, const Monster& m2) {
  if (same(m1.teamId(), m2.teamId()) || same(m1.getPartyId(), m2.getPartyId()) ||
      same(m1.getGuildId(), m2.getGuildId()))
    return Relation::Friend;
  if (unionChecker && unionChecker->IsUnion(m1, m2)) return Relation::Friend;
  bool killing = m1.checkState(MonsterStateType::PK) || m2.checkState(MonsterStateType::PK);
  return killing ? Relation::Enemy : Relation::Neutral;
}

// Team flags are pairs of opponents: 0 and 1, 2 and 3, and so on. Units from different pairs are neutral.
Relation FieldData::getRelationByNormal(const Monster& m1, const Monster& m2) const {
  // Without this test, a unit that has no party would be neutral to itself.
  if (&m1 == &m2) return Relation::Friend;
  if (m1.teamFlag / 2 != m2.teamFlag / 2) return Relation::Neutral;
  if (m1.teamFlag % 2 != m2.teamFlag % 2) return Relation::Enemy;
  // An equal flag alone doesn't make friends: the units must also share a party other than 0.
  return same(m1.getInfo().partyId, m2.getInfo().partyId) ? Relation::Friend : Relation::Neutral;
}

// A unit with an owner is judged by the guild of the owner. The ids are compared directly, not
// with same(), so two ids of 0 also give Friend, and the result is never Neutral.
Relation FieldData::getRelationByGuild(const Monster& m1, const Monster& m2) {
  auto guildOf = [](const Monster& unit) {
    auto* owner = unit.owner();
    return owner ? owner->getGuildId() : unit.getGuildId();
  };
  return guildOf(m1) == guildOf(m2) ? Relation::Friend : Relation::Enemy;
}

// --- points and areas

Ptr<const FieldInfoData> FieldData::fieldInfoData() const {
  // The optional tells "not looked up yet" from "looked up, but there is no row": a cached null is
  // returned without another search.
  return fieldInfo_ ? *fieldInfo_ : Data::row<FieldInfoTable>(id);
}

// The start value is the result for a field without spawns: 0 gives it one area, and -1 makes area
// 0 its last.
static int lastArea(const FieldData& field, int otherwise) {
  for (auto& spawn : field.spawns) otherwise = std::max(otherwise, spawn->area);
  return otherwise;
}
// The highest area plus one, not the number of different areas: spawns in areas 0, 2 and 5 give 6.
int FieldData::areaNum() const { return lastArea(*this, 0) + 1; }
bool FieldData::isLastArea(int area) const { return area >= lastArea(*this, -1); }

// Skips gaps in the numbering: with spawns in areas 0, 2 and 5, area 2 is followed by 5.
int FieldData::getNextArea(int curArea) const {
  int next = std::numeric_limits<int>::max();
  for (auto& spawn : spawns)
    if (spawn->area > curArea) next = std::min(next, spawn->area);
  return next;
}

// Converts the result of a search in a list of Refs to a pointer.
template <class T>
static Ptr<const T> found(const Ref<T>* place) {
  return place ? place->get() : nullptr;
}

Ptr<const AreaData> FieldData::getAreaData(int area) const {
  return found(areas.find([&](auto& own) { return own->area == area; }));
}
Ptr<const SpawnPointData> FieldData::getBoss() const { return found(spawns.find(&SpawnPointData::boss)); }
Ptr<const NpcPointData> FieldData::findNpc(const Text& npcId) const {
  // Points may have an empty id, so an empty search text must not match them.
  return npcId.isEmpty() ? nullptr : found(npcs.find([&](auto& npc) { return npc->id == npcId; }));
}
bool FieldData::hasWarpPointOut() const {
  return npcs.any([](auto& npc) { return npc->npcType == NpcType::WarpPointOut; });
}
Ptr<const NpcPointData> FieldData::findWarpPointIn(const Text& fieldId) const {
  return found(npcs.find([&](auto& npc) { return npc->npcType == NpcType::WarpPointIn && npc->arg == fieldId; }));
}

// Takes the lowest free number, with at least two digits: npc01 first, and npc100 once npc01 to
// npc99 are taken. The loop ends because the list of points is finite.
Text FieldData::createNewNpcId(std::string_view prefix) const {
  for (int number = 1;; ++number)
    if (Text id = format("{0}{1:00}", prefix, number); !findNpc(id)) return id;
}

// The two kinds of points store their positions in different types. These overloads let nearest()
// handle both.
static Vector3 placeOf(const NpcPointData& npc) { return npc.pos; }
static Vector3 placeOf(const SpawnPointData& spawn) { return Vec3::ToVector3(spawn.pos); }

// Points that fail the test get the highest float as their distance, which counts as no match, so
// the result is null if all fail. Of equally near points, the first in the list wins. Squared
// distances give the same order as real ones and save the root.
template <class T, class Test>
static Ptr<const T> nearest(const List<Ref<T>>& points, const Vector3& pos, Test test) {
  return found(points.findMin([&](const Ref<T>& point) {
    return test(*point) ? MathHelper::CalcDist2DSq(pos, placeOf(*point)) : std::numeric_limits<float>::max();
  }));
}

Ptr<const NpcPointData> FieldData::getNearestResource(const Vector3& pos, const Text& resourceId) const {
  return nearest(npcs, pos, [&](auto& npc) { return resourceId.isEmpty() || npc.resourceId == resourceId; });
}

Ptr<const NpcPointData> FieldData::getNearestQuest(const Vector3& pos, NpcType npcType, int questId,
                                                   int taskIdx) const {
  // Called with true, it searches the points of this type that serve the quest task; with false,
  // the rest of them. A serving point therefore wins even if another one is nearer.
  auto thatServe = [&](bool serving) {
    return nearest(npcs, pos, [&](auto& npc) {
      return npc.npcType == npcType && (npc.isForQuest() && npc.checkForQuest(questId, taskIdx)) == serving;
    });
  };
  auto serving = thatServe(true);
  return serving ? serving : thatServe(false);
}

Ptr<const SpawnPointData> FieldData::getNearestMonster(const Vector3& pos, RaceType raceType) const {
  return getNearestMonster(pos, raceType.isAbsent() ? List<RaceType>() : List<RaceType>{raceType});
}

Ptr<const SpawnPointData> FieldData::getNearestMonster(const Vector3& pos, const List<RaceType>& raceTypes) const {
  return nearest(spawns, pos, [&](auto& spawn) {
    if (raceTypes.isEmpty()) return true;
    // A spawn whose info is missing has no known race, so it's found only by a search without
    // races.
    auto info = spawn.spawnInfoData();
    return info && raceTypes.contains(info->race);
  });
}

// Moves the map's origin to 0, scales, then turns. The order matters, as calcWorldPosition()
// undoes these steps backwards. The map is flat, so the turned z becomes the y of the result and
// the height is lost.
Vector3 FieldData::calcMinimapPosition(const Vector3& pos, float mapScale) const {
  float scale = minimapScale * mapScale;
  Vector3 moved{(pos.x - minimapX) * scale, pos.y * scale, (pos.z - minimapY) * scale};
  auto turned = MathHelper::RotateVector(moved, minimapRot);
  return {turned.x, turned.z, 0};
}

// The product of both scales must not be 0, since it's the divisor here.
Vector3 FieldData::calcWorldPosition(const Vector2& rpos, float mapScale) const {
  auto turned = MathHelper::RotateVector(Vector3{rpos.x, 0, rpos.y}, -minimapRot);
  float scale = minimapScale * mapScale;
  return {minimapX + turned.x / scale, turned.y / scale, turned.z / scale + minimapY};
}

// --- collision and path data

Ref<CollisionData> FieldData::loadCollisionData(const Text& fieldId) {
  auto grid = make<CollisionData>();
  bool loaded = Data::loadBinary("customassetbundles/collisiondata", fieldId.str() + ".bytes",
                                 [&](ByteView file) { grid->Load(file); });
  return loaded ? grid : nullptr;
}

Ref<PrecomputeMap> FieldData::loadPrecomputeMap(const Text& fieldId, const Ref<CollisionData>& colData) {
  auto map = make<PrecomputeMap>(colData);
  bool hasFile = Data::loadBinary("customassetbundles/precomputemap", fieldId.str() + ".bytes",
                                  [&](ByteView file) { map->LoadOrCalculateMap(file, fieldId); });
  // Without a file the map is computed from the grid, so a missing file costs time but is no
  // failure.
  if (!hasFile) map->CalculateMap();
  return map;
}

Ref<PathFinder> FieldData::loadPathFinder(const Text& fieldId, const Ref<PrecomputeMap>& precomputeMap) {
  return make<PathFinder>(fieldId, precomputeMap);
}

Ref<CollisionData> FieldData::GetSharedCollisionData() const {
  std::lock_guard lock(sharing_);
  // A failed load leaves null here, so the next call tries again.
  if (!collision_) collision_ = loadCollisionData(id);
  return collision_;
}

Ref<PrecomputeMap> FieldData::GetSharedPrecomputeMap(const Ref<CollisionData>& collisionData) const {
  std::lock_guard lock(sharing_);
  // The argument is used only for the first load. Later calls get the stored map, whichever grid
  // they pass.
  if (!precomputeMap_) precomputeMap_ = loadPrecomputeMap(id, collisionData);
  return precomputeMap_;
}

Ref<PathFinder> FieldData::GetSharedPathFinder(const Ref<CollisionData>& collisionData) const {
  std::lock_guard lock(sharing_);
  // GetSharedPrecomputeMap() takes the same lock again on this thread, which is why the mutex must
  // be recursive.
  if (!pathFinder_) pathFinder_ = loadPathFinder(id, GetSharedPrecomputeMap(collisionData));
  return pathFinder_;
}

// All three go together, so that no path finder built on the old grid remains beside a newly
// loaded one.
void FieldData::ClearSharedDatas() const {
  std::lock_guard lock(sharing_);
  collision_ = nullptr, precomputeMap_ = nullptr, pathFinder_ = nullptr;
}

// Must finish before other threads use the field: fieldInfo_ is written here and read in
// fieldInfoData() without a lock.
void FieldData::onLoaded() {
  fieldInfo_ = Data::row<FieldInfoTable>(id);
  for (auto& spawn : spawns) asMutable(spawn).cacheSpawnInfo();
  for (auto& boss : fieldBosses) asMutable(boss).cacheSpawnInfo();
  for (auto& npc : npcs) asMutable(npc).setUid(npc->uid());
}

}  // namespace KelvoBattleLib
