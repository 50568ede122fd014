/*
 * Implements the simple objects of a field: marks, areas, temporary objects and a flag that units
 * carry. An object built from game data draws a new uid, while one built from a snapshot takes
 * over the uid that sync() reads, so both sides name it alike. The flag has the most logic:
 * setHolder() changes its owner, and update() moves it along with that unit.
 */
#include "KelvoBattleLib/battle/FieldObjects.h"

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

Chaos::Chaos(BattleWorld& world, Text dungeon, float duration)
    : FieldObject(world), remainTime(duration), dungeonId(std::move(dungeon)) {
  uid_ = Uid::genMon(EntityIdFlag::Etc);
}

void Chaos::sync(ISynchronizer& s) {
  Entity::sync(s);
  s.all("_uid, remainTime, dungeonId", uid_, remainTime, dungeonId);
}

// Copies what players need to know about the boss, since the link to the boss isn't part of a
// snapshot. The position is the one at creation; nothing here moves the mark later.
BossMark::BossMark(BattleWorld& world, Monster& boss, bool isOfField, int areaNumber, uint32_t spawned)
    : FieldObject(world),
      bossType(boss.getInfo().raceType),
      spawnTime(spawned),
      despawnTime(boss.getDespawnTime()),
      area(areaNumber),
      isFieldBoss(isOfField),
      spawnInfoId(boss.getInfo().spawnInfoId),
      boss_(boss.getLink()) {
  uid_ = Uid::genMon(EntityIdFlag::BossMark);
  initPosRot(boss.getPos(), 0);
}

void BossMark::sync(ISynchronizer& s) {
  Entity::sync(s);
  s.all("uid, bossType, spawnTime, despawnTime, area, isFieldBoss, spawnInfoId", uid_, bossType, spawnTime, despawnTime,
        area, isFieldBoss, spawnInfoId);
}

FieldArea::FieldArea(BattleWorld& world, const Vector3& center, const Vector3& size, bool collision)
    : FieldObject(world),
      collision_(collision),
      cells_(make<RectBoundCollider>(world.convertToGridPos(center), world.convertToGridSize(size.x, size.z), false)) {
  uid_ = Uid::genMon(EntityIdFlag::Etc);
}

void FieldArea::sync(ISynchronizer& s) {
  Entity::sync(s);
  // Reading can replace cells_, so the collider of an area shouldn't be kept across a sync.
  s.all("_uid, _collision, _collider", uid_, collision_, cells_);
}

// Compares grid cells, not exact positions, so two points in the same cell get the same answer.
bool FlagGoalArea::isInArea(const Vector3& pos) const {
  auto cell = world().convertToGridPos(pos);
  return cells().isInArea(cell.X, cell.Y);
}

TempObject::TempObject(BattleWorld& world, const Vector3& pos, ItemType type, float liveTime)
    : FieldObject(world), remainTime_(liveTime), targetType_(type) {
  uid_ = Uid::genMon(EntityIdFlag::TempObject);
  initPosRot(pos, 0);
}

void TempObject::sync(ISynchronizer& s) {
  Entity::sync(s);
  s.all("_uid, remainTime, targetType", uid_, remainTime_, targetType_);
}

// Draws the uid here rather than in the constructor, which EntityFactory also uses for flags whose
// uid comes from a snapshot.
Ref<Flag> Flag::create(BattleWorld& world) {
  auto flag = make<Flag>(world);
  flag->uid_ = Uid::genMon(EntityIdFlag::Etc);
  return flag;
}

void Flag::Drop(const Vector3& pos) {
  // Moves the flag before the holder is cleared, so a proxy that hears of the drop finds it at its
  // new place, unless the position is locked.
  setPos(pos);
  setHolder(0);
}

// Takes the FlagHolder state from the old holder but doesn't give it to the new one; the caller
// has to see to that, or update() won't follow the unit. Passing the current holder again also
// removes its state.
void Flag::setHolder(uint64_t holder) {
  if (auto* unit = world().findMonster(holder_)) unit->states.removeLegacyStates(MonsterStateType::FlagHolder);
  // Changed before the proxy is called, so the proxy sees the new holder in the flag. If the flag
  // goes from unit 7 to unit 8, it receives 7 and 8.
  auto before = std::exchange(holder_, holder);
  if (auto* proxy = getProxy<IFlagProxy>()) proxy->OnHolderChanged(before, holder);
}

void Flag::update(float, int64_t) {
  auto* unit = world().findMonster(holder_);
  // If the holder is gone or has lost the state, the flag stays where it was last, and holder_
  // keeps its value.
  if (unit && unit->checkState(MonsterStateType::FlagHolder)) setPos(unit->getPos());
}

void Flag::sync(ISynchronizer& s) {
  Entity::sync(s);
  // Reading sets holder_ directly, so a snapshot changes the holder without a call of
  // OnHolderChanged().
  s.all("_uid, _holder", uid_, holder_);
}

}  // namespace KelvoBattleLib
