#pragma once
#include "KelvoBattleLib/battle/BattleWorld.h"

namespace KelvoBattleLib {

// Scores the units that a player may mean when pointing in a direction; the lowest score wins. A unit straight ahead
// counts as maxDist nearer than it is, one at a right angle as far as it is, one behind as farther.
struct DistDirEval {
  static constexpr float maxAngle = 90;
  Vector3 dir;
  Vector3 basis;  // position of the player
  float maxDist = 0;
  float eval(const Monster& monster) const;
};

// Searches all entities of the world in each query. Skips pets, dead or hidden units, and units about to despawn.
class ClientMonsterList final : public IMonsterListHandler {
 public:
  explicit ClientMonsterList(BattleWorld& world) : world_(world) {}

  // A maxDist of 0 finds no unit, below 0 it is unlimited. An empty "races" accepts all.
  Monster* getNearestEnemy(Monster& self, float maxDist, const List<RaceType>& races) override;
  Monster* getMonsterByDistDir(Monster& self, const Vector3& dir, MonsterTest test, float maxDist,
                               Relation relation) override;
  int getCountOfMonsterInRange(Monster& member, MonsterTest test, const Vector3& pos, float range) override;

  // These add the radius of a unit to the range: its edge has to be inside.
  void getEnemyListInRange(Monster& self, MonsterTest test, const Vector3& pos, float range, Monsters& result) override;
  void getFriendListInRange(Monster& self, MonsterTest test, const Vector3& pos, float range,
                            Monsters& result) override;
  void getListInArc(Relation relation, Monster& self, MonsterTest test, const Vector3& pos, const Vector3& dir,
                    float range, float angle, Monsters& result) override;
  void getEnemyListInBox(Monster& self, MonsterTest test, const Vector3& pos, const Vector3& dir, float width,
                         float height, Monsters& result) override;
  void getFriendListInBox(Monster& self, MonsterTest test, const Vector3& pos, const Vector3& dir, float width,
                          float height, Monsters& result) override;

  // These measure distances on the ground. If maxDist isn't above 0, they return all units.
  void getAllMonsterList(const Vector3& pos, Monster& self, float maxDist, Relation relation,
                         Monsters& result) override;
  void getAllMonsterList(Monster& self, MonsterTest test, float maxDist, Relation relation, Monsters& result) override;
  void getAllMonsterListOutside(MonsterTest test, const Vector3& pos, float maxDist, Monsters& result) override;

  static bool isNear2d(const Vector3& pos, const Monster& monster, float maxDist);

 private:
  template <class IsThere, class Visit>
  void eachTarget(IsThere isThere, Visit visit) const;
  template <class IsThere>
  void collect(Monster& self, Relation relation, MonsterTest test, Monsters& result, IsThere isThere) const;

  BattleWorld& world_;  // owns this object
  Monsters candidates_;
};

}  // namespace KelvoBattleLib
