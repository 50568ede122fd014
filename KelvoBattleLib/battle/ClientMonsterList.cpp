#include "KelvoBattleLib/battle/ClientMonsterList.h"

#include <cmath>

#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace KelvoBattleLib {

float DistDirEval::eval(const Monster& monster) const {
  float angle = Vector3::Angle(dir, monster.getPos() - basis);
  return Vector3::Distance(basis, monster.getPos()) - maxDist * (1 - angle / maxAngle);
}

template <class Visit>
void ClientMonsterList::eachTarget(Visit visit) const {
  for (int i = 0; i < world_.getEntityCount(); ++i) {
    auto& entity = *world_.getEntity(i);
    if (!entity.isMonster()) continue;
    auto& monster = static_cast<Monster&>(entity);
    if (!monster.isInvalidTarget()) visit(monster);
  }
}

template <class Test>
void ClientMonsterList::collect(Monster& self, Relation relation, Monsters& result, Test test) const {
  eachTarget([&](Monster& monster) {
    if (self.getRelation(&monster) == relation && test(monster)) result.add(&monster);
  });
}

// --- what is asked of each

static bool passes(MonsterTest test, Monster& monster) { return !test || test(monster); }

static auto inRange(MonsterTest test, const Vector3& pos, float range) {
  return [=](Monster& monster) {
    return passes(test, monster) && Vector3::Distance(monster.getPos(), pos) <= monster.getRadius() + range;
  };
}

static auto inBox(MonsterTest test, const Vector3& pos, const Vector3& dir, float width, float height) {
  return [=](Monster& monster) {
    return passes(test, monster) &&
           MathHelper::pointInObb(dir, monster.getPos(), pos, width, height, monster.getRadius());
  };
}

bool ClientMonsterList::isNear2d(const Vector3& pos, const Monster& monster, float maxDist) {
  return maxDist >= MathHelper::CalcDist2D(pos, monster.getPos()) - monster.getRadius();
}

static bool isNearEnough(const Vector3& pos, const Monster& monster, float maxDist) {
  return !(maxDist > 0) || ClientMonsterList::isNear2d(pos, monster, maxDist);
}

// --- the questions

Monster* ClientMonsterList::getNearestEnemy(Monster& self, float maxDist, const List<RaceType>& races) {
  if (maxDist == 0) return nullptr;
  float best = maxDist > 0 ? maxDist * maxDist : 0x1p31f;
  Monster* nearest = nullptr;
  eachTarget([&](Monster& monster) {
    if (!races.isEmpty() && !races.contains(monster.getInfo().raceType)) return;
    float dist = MathHelper::CalcDist2DSq(monster.getPos(), self.getPos());
    if (dist < best && self.isEnemy(&monster)) nearest = &monster, best = dist;
  });
  return nearest;
}

Monster* ClientMonsterList::getMonsterByDistDir(Monster& self, const Vector3& dir, MonsterTest test, float maxDist,
                                                Relation relation) {
  candidates_.clear();
  getAllMonsterList(self, test, maxDist, relation, candidates_);
  if (relation == Relation::Enemy)
    candidates_.removeIf([](const Ref<Monster>& monster) { return monster->checkState(MonsterStateType::Seal); });
  const DistDirEval score{dir, self.getPos(), maxDist};
  auto* best = candidates_.findMin([&](const Ref<Monster>& monster) { return score.eval(*monster); });
  auto* found = best ? best->get() : nullptr;
  candidates_.clear();
  return found;
}

int ClientMonsterList::getCountOfMonsterInRange(Monster& member, MonsterTest test, const Vector3& pos, float range) {
  Monsters found;
  getFriendListInRange(member, test, pos, range, found);
  getEnemyListInRange(member, test, pos, range, found);
  return found.size();
}

void ClientMonsterList::getEnemyListInRange(Monster& self, MonsterTest test, const Vector3& pos, float range,
                                            Monsters& result) {
  collect(self, Relation::Enemy, result, inRange(test, pos, range));
}

void ClientMonsterList::getFriendListInRange(Monster& self, MonsterTest test, const Vector3& pos, float range,
                                             Monsters& result) {
  collect(self, Relation::Friend, result, inRange(test, pos, range));
}

void ClientMonsterList::getListInArc(Relation relation, Monster& self, MonsterTest test, const Vector3& pos,
                                     const Vector3& dir, float range, float angle, Monsters& result) {
  collect(self, relation, result, [&, isInRange = inRange(test, pos, range)](Monster& monster) {
    return isInRange(monster) && std::abs(MathHelper::CalcAngle2D(dir, monster.getPos() - pos)) <= angle / 2;
  });
}

void ClientMonsterList::getEnemyListInBox(Monster& self, MonsterTest test, const Vector3& pos, const Vector3& dir,
                                          float width, float height, Monsters& result) {
  collect(self, Relation::Enemy, result, inBox(test, pos, dir, width, height));
}

void ClientMonsterList::getFriendListInBox(Monster& self, MonsterTest test, const Vector3& pos, const Vector3& dir,
                                           float width, float height, Monsters& result) {
  collect(self, Relation::Friend, result, inBox(test, pos, dir, width, height));
}

void ClientMonsterList::getAllMonsterList(const Vector3& pos, Monster& self, float maxDist, Relation relation,
                                          Monsters& result) {
  eachTarget([&](Monster& monster) {
    // as the field sees it, whatever state the unit is in
    if (world_.fieldData()->getRelation(self, monster) == relation && isNearEnough(pos, monster, maxDist))
      result.add(&monster);
  });
}

void ClientMonsterList::getAllMonsterList(Monster& self, MonsterTest test, float maxDist, Relation relation,
                                          Monsters& result) {
  collect(self, relation, result,
          [&](Monster& monster) { return isNearEnough(self.getPos(), monster, maxDist) && passes(test, monster); });
}

void ClientMonsterList::getAllMonsterListOutside(MonsterTest test, const Vector3& pos, float maxDist,
                                                 Monsters& result) {
  eachTarget([&](Monster& monster) {
    if (!isNear2d(pos, monster, maxDist) && passes(test, monster)) result.add(&monster);
  });
}

}  // namespace KelvoBattleLib
