/*
 * Fills a field with the monsters from its data, brings them back after their death and steers
 * those that fight. Each Place joins a spawn point to the ids of what stands there now and the
 * tick from which it may be filled again. advance() fills the places that are due through spawn(),
 * and onDied() empties them and sets the next tick. A boss that players share is also listed in a
 * BossBook, in Unix seconds, from which the constructor of a later field works out the tick again.
 */
#include "host/fields/MonsterSpawner.h"

#include <algorithm>
#include <cmath>

#include "host/fields/Dungeon.h"
#include "KelvoBattleLib/battle/FieldObjects.h"
#include "KelvoBattleLib/battle/path/NavPath.h"
#include "KelvoBattleLib/battle/server/FighterBrain.h"
#include "KelvoBattleLib/battle/units/MonsterGenerator.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace host {

namespace {

// Wanders around its home, attacks enemies that come near, and returns when a fight leads it too far away.
class WildBrain : public FighterBrain {
 public:
  // `send` goes to the base class without a move, because the base is built first and send_ still
  // needs it. `spawn` is kept as a reference and must outlive the brain.
  WildBrain(Field& field, Monster& unit, OnDeath died, SendCmd send, const ISpawnInfoData& spawn, const Vector3& home)
      : FighterBrain(unit, std::move(died), send, spawn.sightRange),
        field_(field),
        send_(std::move(send)),
        spawn_(spawn),
        home_(home) {}

  // Once isAllowedTarget() has set isReturning_, the base class isn't run any more, so the unit
  // ignores enemies until goHome() has brought it back.
  void think(float deltaTime) override {
    if (unit_.IsDead() || field_.spawner().paused) return;
    leaveWall();
    if (isReturning_) return goHome();
    auto* before = unit_.mainTarget();
    FighterBrain::think(deltaTime);
    auto* target = unit_.mainTarget();
    // Compares with the target from before the base class ran, so that keeping a target doesn't
    // report it again on each call.
    if (target && target != before) target->onSetTarget();
    // The subtraction comes last, so time counts only while the unit has no target and stands
    // still. The next stroll starts 4 to 10 seconds after the last one has ended.
    if (target || unit_.isMovingToTarget() || (untilStroll_ -= deltaTime) > 0) return;
    auto& random = unit_.world().getRandom();
    untilStroll_ = 4 + 6 * random.NextFloat();
    // With a range of 4 and draws of 0.25 and 0.5, the angle is a quarter turn and the goal lies 2
    // from home along z. The path there may be at most 12 long, which rules out long detours
    // around obstacles.
    float angle = 2 * float(M_PI) * random.NextFloat(), away = spawn_.moveAroundRange * random.NextFloat();
    if (spawn_.moveAroundRange > 0)
      walk(home_ + Vector3{std::cos(angle) * away, 0, std::sin(angle) * away}, 3 * spawn_.moveAroundRange);
  }

 protected:
  // Not a pure question: a unit that has strayed too far drops everything and turns back,
  // whichever target was asked about.
  bool isAllowedTarget(Monster& target) override {
    // In an open field, only a few monsters choose the same player at once.
    bool isFree = &target == unit_.mainTarget() || target.canBeSetTarget();
    // Measures how far the unit itself is from home. With a pursuit range of 10 and a stroll range
    // of 4 it gives up beyond 14, so a fight that begins at the edge of a stroll still has the
    // full pursuit range.
    if (Vector3::Distance(unit_.getPos(), home_) <= spawn_.pursuitRange + spawn_.moveAroundRange)
      return isFree && !target.IsDead();
    isReturning_ = true;
    unit_.stopAll();
    return false;
  }

 private:
  // A dash may end inside a wall, from where no path leads out.
  void leaveWall() {
    auto pos = unit_.getPos();
    auto outside = unit_.canUseSkill() ? unit_.world().getNearestMovablePosFromImmovable(pos) : pos;
    if (outside != pos) unit_.stopMove(outside);
  }
  // Restores full health at home, so that players can't wear the monster down from a distance.
  void goHome() {
    if (unit_.mainTarget()) unit_.SetMainTarget(nullptr);  // notifies all players
    if (Vector3::Distance(unit_.getPos(), home_) > 1) {
      // Sent only while the unit stands still, so that the path isn't searched anew on each call.
      // The way home has no limit, since a pursuit may have led far away.
      if (!unit_.isMovingToTarget()) walk(home_, INFINITY);
      return;
    }
    isReturning_ = false;
    if (unit_.getCurHpRatio() >= 1) return;
    unit_.setCurHp(unit_.getMaxHp());
    field_.sendRecovery(unit_);
  }
  // Adds up the straight pieces between neighbouring points: points at x = 0, 3 and 7 give 3 + 4 =
  // 7.
  static float lengthOf(const NavPath& path) {
    float length = 0;
    for (int i = 1; i < path.paths.size(); ++i) length += Vector3::Distance(path.paths[i - 1], path.paths[i]);
    return length;
  }
  // Doesn't start if the path is longer than `maxLength`.
  void walk(const Vector3& pos, float maxLength) {
    if (!unit_.canMove() || !unit_.world().isMovable(pos)) return;
    // The command has to be created first, because it holds the path that is measured. If that is
    // too long, the command is dropped unsent.
    auto go = MoveToTargetCmd::create(unit_, SkillTarget(pos));
    if (lengthOf(*go->path) <= maxLength) send_(go);
  }

  Field& field_;
  const SendCmd send_;
  const ISpawnInfoData& spawn_;
  const Vector3 home_;
  // Seconds of standing idle that are left before the next stroll.
  float untilStroll_ = 3;
  bool isReturning_ = false;
};

}  // namespace

// --- absent bosses

RECORDS(BossBook, BossBook::Absence)

void BossBook::add(const Text& spawnInfoId, float seconds) {
  // Keeps at most one absence for each id, so that secondsLeft() can't find an outdated one.
  remove(spawnInfoId);
  auto& absence = *absences.add(make<Absence>());
  absence.spawnInfoId = spawnInfoId;
  absence.until = TimeUtil::GetCurrentUSec() + toUInt(seconds);
}
void BossBook::remove(const Text& spawnInfoId) {
  absences.removeIf([&](auto& absence) { return absence->spawnInfoId == spawnInfoId; });
}
uint32_t BossBook::secondsLeft(const Text& spawnInfoId) const {
  auto absence = absences.getIf([&](auto& one) { return one->spawnInfoId == spawnInfoId; });
  return absence ? TimeUtil::GetRemainUSec(absence->until) : 0;
}

// Lists the bosses of open fields and of WorldBoss dungeons. Those of other dungeons and those
// from spawnOnce() aren't remembered beyond their field.
BossBook* MonsterSpawner::bookFor(const Place& place) const {
  bool isShared = !field_.dungeon() || field_.data().type == BattleType::WorldBoss;
  return books_ && place.point->boss && !place.once && isShared ? &books_->open<BossBook>() : nullptr;
}

// --- spawning

MonsterSpawner::MonsterSpawner(Field& field, Books* books) : field_(field), books_(books) {
  auto add = [this](const Ref<const SpawnPointData>& point) {
    auto kind = point->spawnInfoData();
    if (!kind) return Logger::warning("Unknown monster " + point->spawnInfoId.str());
    auto& place = places_.emplace_back(Place{.point = point, .kind = kind});
    auto* book = bookFor(place);
    // With 90 seconds left in the book, the place becomes due 90 seconds from now. Otherwise
    // backAt stays 0, which means due at once and tells spawn() that this is a first appearance.
    if (auto seconds = book ? book->secondsLeft(point->spawnInfoId) : 0)
      place.backAt = GameTime::getGameTick() + GameTime::secToTicks(float(seconds));
  };
  for (auto& point : field.data().spawns) add(point);
  for (auto& boss : field.data().fieldBosses) add(boss);
}

// The loop holds references into places_, so nothing that it calls may add a place through
// spawnOnce().
void MonsterSpawner::advance() {
  int64_t now = GameTime::getGameTick();
  for (auto& place : places_) {
    // The mark of a dead boss stays until this call. Clearing its id at the same time keeps it
    // from being removed twice.
    if (place.unit == 0 && place.mark != 0) field_.simulation().removeEntity(std::exchange(place.mark, 0));
    if (place.unit == 0 && now >= place.backAt && (!field_.dungeon() || field_.dungeon()->maySpawn(*place.point)))
      spawn(place);
  }
}

void MonsterSpawner::spawn(Place& place) {
  auto& world = field_.simulation().world();
  auto id = MonsterIdGenerator::create(place.point->boss, place.point->monsterUid);  // clients know a boss by it
  auto info = MonsterGenerator::generateSpawn(0, id, *place.kind, place.level);
  if (!info) {
    // INT64_MAX stands for never. Without it, each advance() would try and log the same failure
    // again.
    place.backAt = INT64_MAX;
    return Logger::error("A monster has no race: " + place.point->spawnInfoId.str());
  }
  info->addStaticBufs(place.kind->buffs);
  auto pos = place.point->pos ? Vec3::ToVector3(*place.point->pos) : field_.data().getCenterPos().pos;
  bool isVip = field_.data().isVip(info->Id);  // on the side of the players, but doesn't fight
  // Flag 0 counts as unset for ordinary monsters, which then become Blue, but a VIP keeps it.
  int flag = isVip || place.point->teamFlag != 0 ? place.point->teamFlag : int(MonsterTeamFlagType::Blue);
  auto unit = world.createMonster(info, flag, pos, place.point->angle, nullptr);
  if (place.kind->legacyState != MonsterStateType::None)
    unit->addLegacyState({.uid = Uid::genUnique(), .type = place.kind->legacyState, .isGood = true});
  auto died = [this](Monster& dead, Monster* killer) { field_.onDied(dead, killer); };
  if (isVip)
    unit->setBrain(std::make_unique<IdleBrain>(*unit, died));
  else
    unit->setBrain(std::make_unique<WildBrain>(
        field_, *unit, died, [this](Ref<Cmd> cmd) { field_.simulation().addCmd(std::move(cmd)); }, *place.kind, pos));
  // Stored before the unit joins the world, so that a lookup by its id already finds the place.
  place.unit = unit->getUid();
  world.addEntity(unit, {.spawned = true});
  if (!place.point->boss) return;
  // Clients announce a boss that has just appeared. In an open field, the first one was there before the player, and
  // would otherwise be announced on each visit.
  bool isNew = field_.dungeon() || place.backAt != 0;
  auto mark = make<BossMark>(world, *unit, !field_.dungeon(), place.point->area,
                             isNew ? uint32_t(TimeUtil::GetCurrentUSec()) : 0);
  place.mark = mark->getUid();
  world.addEntity(mark, {.spawned = true});
}

void MonsterSpawner::onDied(Monster& unit) {
  constexpr float corpseTime = 5;
  auto place = std::ranges::find(places_, unit.getUid(), &Place::unit);
  if (place == places_.end()) return;
  unit.setSpawnKeepDuration(corpseTime);
  place->unit = 0;
  // Stays at never unless the monster respawns in this field, which is how isCleared() recognizes
  // a finished place.
  place->backAt = INT64_MAX;
  auto* book = bookFor(*place);
  bool respawns = !field_.dungeon() && !place->once && !place->point->respawnDisabled();
  // A world boss doesn't respawn within its dungeon, but goes on to be listed in the book, so that
  // the next dungeon waits for it.
  if (!respawns && !book) return;
  // Includes the time that the corpse lies there. With a respawn delay of 55 and a time scale of
  // 2, this is (5 + 55) / 2 = 30 seconds.
  float delay = (corpseTime + place->point->respawnDelay()) / field_.timeScale;
  if (respawns) place->backAt = GameTime::getGameTick() + GameTime::secToTicks(delay);
  if (book) book->add(place->point->spawnInfoId, delay);
}

// After onDied() the id is no longer in any place, so this returns false and spawnOf() returns
// null. Code that handles a death must ask before that.
bool MonsterSpawner::isBoss(const Monster& unit) const {
  auto place = std::ranges::find(places_, unit.getUid(), &Place::unit);
  return place != places_.end() && place->point->boss;
}

// A monster that is still waiting for its turn has a smaller backAt and keeps the area uncleared.
// An area without monsters counts as cleared.
bool MonsterSpawner::isCleared(int area) const {
  return std::ranges::none_of(places_, [&](auto& place) {
    return place.point->area == area && !field_.data().isVip(place.point->monsterUid) &&
           (place.unit != 0 || place.backAt != INT64_MAX);
  });
}

Ptr<const ISpawnInfoData> MonsterSpawner::spawnOf(const Monster& unit) const {
  auto place = std::ranges::find(places_, unit.getUid(), &Place::unit);
  return place == places_.end() ? nullptr : place->kind;
}

void MonsterSpawner::spawnOnce(const ISpawnInfoData& kind, int level, Ref<const SpawnPointData> point) {
  places_.push_back({.point = std::move(point), .kind = &kind, .level = level, .once = true});
}

// Starts from the level of `kind`, so calls don't add up: for level 20, raising by 3 and later by
// 5 gives 25.
void MonsterSpawner::raiseLevels(int levels) {
  for (auto& place : places_) place.level = place.kind->level + levels;
}

void MonsterSpawner::respawnBosses() {
  for (auto& place : places_) {
    if (!place.point->boss || place.unit != 0) continue;
    // The current tick rather than 0, so that spawn() treats the boss as new and has it announced.
    place.backAt = GameTime::getGameTick();
    if (auto* book = bookFor(place)) book->remove(place.point->spawnInfoId);
  }
}

// Returns INT64_MAX if the missing bosses never come back in this field.
int64_t MonsterSpawner::nextBossAt() const {
  int64_t next = 0;
  for (auto& place : places_)
    if (place.point->boss && place.unit == 0 && (next == 0 || place.backAt < next)) next = place.backAt;
  return next;
}

}  // namespace host
