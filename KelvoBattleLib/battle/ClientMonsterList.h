#pragma once
#include "KelvoBattleLib/battle/BattleWorld.h"

namespace KelvoBattleLib {

// Tells which of several units a player means who points somewhere: the lower, the better. Straight ahead a unit counts
// as maxDist nearer than it is, aside as far as it is, behind as farther.
struct DistDirEval {
  static constexpr float maxAngle = 90;
  Vector3 dir;
  Vector3 basis;  // where the player stands
  float maxDist = 0;
  float eval(const Monster& monster) const;
};

// Looks through all entities of the world for each question. Nobody finds pets, the dead, those about to go, and those
// that can't be seen.
class ClientMonsterList final : public IMonsterListHandler {
 public:
  explicit ClientMonsterList(BattleWorld& world) : world_(world) {}

  // A maximum of 0 finds none, one below has no end. Without races any will do.
  Monster* getNearestEnemy(Monster& self, float maxDist, const List<RaceType>& races) override;
  Monster* getMonsterByDistDir(Monster& self, const Vector3& dir, MonsterTest test, float maxDist,
                               Relation relation) override;
  int getCountOfMonsterInRange(Monster& member, MonsterTest test, const Vector3& pos, float range) override;

  // In these a unit's radius counts: its edge has to be in range.
  void getEnemyListInRange(Monster& self, MonsterTest test, const Vector3& pos, float range, Monsters& result) override;
  void getFriendListInRange(Monster& self, MonsterTest test, const Vector3& pos, float range,
                            Monsters& result) override;
  void getListInArc(Relation relation, Monster& self, MonsterTest test, const Vector3& pos, const Vector3& dir,
                    float range, float angle, Monsters& result) override;
  void getEnemyListInBox(Monster& self, MonsterTest test, const Vector3& pos, const Vector3& dir, float width,
                         float height, Monsters& result) override;
  void getFriendListInBox(Monster& self, MonsterTest test, const Vector3& pos, const Vector3& dir, float width,
                          float height, Monsters& result) override;

  // On the ground; without a maximum above 0 they find all.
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

  BattleWorld& world_;  // owns this
  Monsters candidates_;
};

}  // namespace KelvoBattleLib
