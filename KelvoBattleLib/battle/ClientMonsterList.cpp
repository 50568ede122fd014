/*
 * Finds units by distance, arc, box or direction with a scan over the entities of the world. Most
 * queries build a position test and hand it to collect(), which runs it through eachTarget() and
 * then checks the relation and the test of the caller. Matches are added to the result without
 * clearing it, so several queries can fill one list, and a caller who wants a fresh result has to
 * pass an empty one.
 */
#include "KelvoBattleLib/battle/ClientMonsterList.h"

#include <cmath>

#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace KelvoBattleLib {

// With maxDist 10, a unit 9 ahead scores 9 - 10 = -1, one 3 to the side scores 3 - 0 = 3, and one
// 1 behind scores 1 + 10 = 11. The farthest one wins here, because it is straight ahead.
float DistDirEval::eval(const Monster& monster) const {
  float angle = Vector3::Angle(dir, monster.getPos() - basis);
  return Vector3::Distance(basis, monster.getPos()) - maxDist * (1 - angle / maxAngle);
}

// Tests the position first: that is the cheapest test, and most units fail it.
template <class IsThere, class Visit>
void ClientMonsterList::eachTarget(IsThere isThere, Visit visit) const {
  for (int i = 0; i < world_.getEntityCount(); ++i) {
    auto* monster = world_.getMonster(i);
    // The index covers entities of other kinds too, for which there is no Monster. The visitor
    // shouldn't add or remove entities, since that could shift the index.
    if (monster && isThere(*monster) && !monster->isInvalidTarget()) visit(*monster);
  }
}

// An empty test accepts all units.
static bool passes(MonsterTest test, Monster& monster) { return !test || test(monster); }

template <class IsThere>
void ClientMonsterList::collect(Monster& self, Relation relation, MonsterTest test, Monsters& result,
                                IsThere isThere) const {
  eachTarget(isThere, [&](Monster& monster) {
    // The relation is seen from self, and self isn't left out: it appears among its own friends if
    // the position fits. The test of the caller runs last, so it sees only units with the right
    // relation.
    if (self.getRelation(&monster) == relation && passes(test, monster)) result.add(&monster);
  });
}

// --- position tests

// Compares the squares first, because a square root is slow and most units are far away. The margin covers rounding, so
// that the result is always that of the exact distance.
static auto inRange(const Vector3& pos, float range) {
  // Copies its values, since it is used after this function has returned. For range 4.5 and radius
  // 0.5 the reach is 5: a unit at (4.9, 0.9) has the square 24.82 and passes, one at (4, 4) has 32
  // and needs no root. A negative reach has a positive square, but fails the second comparison.
  return [=](const Monster& monster) {
    constexpr float margin = 1.0001f;
    float reach = monster.getRadius() + range;
    auto way = monster.getPos() - pos;
    return way.sqrMagnitude() <= reach * reach * margin && way.magnitude() <= reach;
  };
}

static auto inBox(const Vector3& pos, const Vector3& dir, float width, float height) {
  return [=](const Monster& monster) {
    return MathHelper::pointInObb(dir, monster.getPos(), pos, width, height, monster.getRadius());
  };
}

bool ClientMonsterList::isNear2d(const Vector3& pos, const Monster& monster, float maxDist) {
  // Takes off the radius, so the edge of the unit counts: at distance 1.9 with radius 0.5, a
  // maxDist of 1.5 is enough.
  return maxDist >= MathHelper::CalcDist2D(pos, monster.getPos()) - monster.getRadius();
}

static auto nearEnough(const Vector3& pos, float maxDist) {
  // Written as a negation so that NaN also means no limit.
  return [=](const Monster& monster) { return !(maxDist > 0) || ClientMonsterList::isNear2d(pos, monster, maxDist); };
}

// --- queries

Monster* ClientMonsterList::getNearestEnemy(Monster& self, float maxDist, const List<RaceType>& races) {
  if (maxDist == 0) return nullptr;
  // Compares squares of distances between centres, without the radius. "Unlimited" therefore ends
  // at a square of 2^31, about 46341 units away.
  float best = maxDist > 0 ? maxDist * maxDist : 0x1p31f;
  Monster* nearest = nullptr;
  auto distSq = [&](const Monster& monster) { return MathHelper::CalcDist2DSq(monster.getPos(), self.getPos()); };
  // The limit shrinks with each enemy found, so farther units drop out before the costlier checks.
  // A nearer friend doesn't shrink it. Since the comparison is strict, a unit at exactly maxDist
  // isn't found, and of two equally near ones the first stays.
  eachTarget([&](const Monster& monster) { return distSq(monster) < best; },
             [&](Monster& monster) {
               if (!races.isEmpty() && !races.contains(monster.getInfo().raceType)) return;
               if (self.isEnemy(&monster)) nearest = &monster, best = distSq(monster);
             });
  return nearest;
}

Monster* ClientMonsterList::getMonsterByDistDir(Monster& self, const Vector3& dir, MonsterTest test, float maxDist,
                                                Relation relation) {
  // The list is a member, so its memory can be reused. The test must not call this method again,
  // because both calls would work on the same list.
  candidates_.clear();
  getAllMonsterList(self, test, maxDist, relation, candidates_);
  // Sealed units are left out only when looking for enemies.
  if (relation == Relation::Enemy)
    candidates_.removeIf([](const Ref<Monster>& monster) { return monster->checkState(MonsterStateType::Seal); });
  const DistDirEval score{dir, self.getPos(), maxDist};
  auto* best = candidates_.findMin([&](const Ref<Monster>& monster) { return score.eval(*monster); });
  auto* found = best ? best->get() : nullptr;
  // The pointer is taken out first; clearing then releases the references, so the list doesn't
  // keep units in memory between queries.
  candidates_.clear();
  return found;
}

// Neutral units don't count, but the member itself does if it is its own friend and in range. No
// unit is counted twice, because it has one relation to the member.
int ClientMonsterList::getCountOfMonsterInRange(Monster& member, MonsterTest test, const Vector3& pos, float range) {
  Monsters found;
  getFriendListInRange(member, test, pos, range, found);
  getEnemyListInRange(member, test, pos, range, found);
  return found.size();
}

void ClientMonsterList::getEnemyListInRange(Monster& self, MonsterTest test, const Vector3& pos, float range,
                                            Monsters& result) {
  collect(self, Relation::Enemy, test, result, inRange(pos, range));
}

void ClientMonsterList::getFriendListInRange(Monster& self, MonsterTest test, const Vector3& pos, float range,
                                             Monsters& result) {
  collect(self, Relation::Friend, test, result, inRange(pos, range));
}

void ClientMonsterList::getListInArc(Relation relation, Monster& self, MonsterTest test, const Vector3& pos,
                                     const Vector3& dir, float range, float angle, Monsters& result) {
  collect(self, relation, test, result, [&, isInRange = inRange(pos, range)](const Monster& monster) {
    // The angle is the full width of the arc: 90 accepts up to 45 degrees to either side of dir.
    return isInRange(monster) && std::abs(MathHelper::CalcAngle2D(dir, monster.getPos() - pos)) <= angle / 2;
  });
}

void ClientMonsterList::getEnemyListInBox(Monster& self, MonsterTest test, const Vector3& pos, const Vector3& dir,
                                          float width, float height, Monsters& result) {
  collect(self, Relation::Enemy, test, result, inBox(pos, dir, width, height));
}

void ClientMonsterList::getFriendListInBox(Monster& self, MonsterTest test, const Vector3& pos, const Vector3& dir,
                                           float width, float height, Monsters& result) {
  collect(self, Relation::Friend, test, result, inBox(pos, dir, width, height));
}

void ClientMonsterList::getAllMonsterList(const Vector3& pos, Monster& self, float maxDist, Relation relation,
                                          Monsters& result) {
  eachTarget(nearEnough(pos, maxDist), [&](Monster& monster) {
    // The relation by the rules of the field, which ignores the state Charm.
    if (world_.fieldData()->getRelation(self, monster) == relation) result.add(&monster);
  });
}

void ClientMonsterList::getAllMonsterList(Monster& self, MonsterTest test, float maxDist, Relation relation,
                                          Monsters& result) {
  collect(self, relation, test, result, nearEnough(self.getPos(), maxDist));
}

void ClientMonsterList::getAllMonsterListOutside(MonsterTest test, const Vector3& pos, float maxDist,
                                                 Monsters& result) {
  // Here a maxDist of 0 is a real distance and doesn't mean unlimited. No relation is checked, so
  // friends, enemies and neutral units are all returned.
  eachTarget([&](const Monster& monster) { return !isNear2d(pos, monster, maxDist); },
             [&](Monster& monster) {
               if (passes(test, monster)) result.add(&monster);
             });
}

}  // namespace KelvoBattleLib
