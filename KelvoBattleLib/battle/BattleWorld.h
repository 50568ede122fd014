#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "KelvoBattleLib/battle/Authority.h"
#include "KelvoBattleLib/battle/BattleWorldEvents.h"
#include "KelvoBattleLib/battle/path/WorldGrid.h"
#include "KelvoBattleLib/tables/fields/FieldTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace TovakCoreLib {
class MersenneTwister;
class PerfCounter;
}  // namespace TovakCoreLib

namespace KelvoBattleLib {

struct FieldData;

using MonsterTest = FunctionRef<bool(Monster&)>;

// Answers range questions about the units of a world; the host brings it. What it finds is added to the result, in the
// order of the world.
class IMonsterListHandler {
 public:
  using Monsters = List<Ref<Monster>>;
  virtual ~IMonsterListHandler() = default;
  virtual Monster* getNearestEnemy(Monster& self, float maxDist, const List<RaceType>& races) = 0;
  virtual Monster* getMonsterByDistDir(Monster& self, const Vector3& dir, MonsterTest test, float maxDist,
                                       Relation relation) = 0;
  virtual int getCountOfMonsterInRange(Monster& member, MonsterTest test, const Vector3& pos, float range) = 0;
  virtual void getEnemyListInRange(Monster& self, MonsterTest test, const Vector3& pos, float range,
                                   Monsters& result) = 0;
  virtual void getFriendListInRange(Monster& self, MonsterTest test, const Vector3& pos, float range,
                                    Monsters& result) = 0;
  virtual void getListInArc(Relation relation, Monster& self, MonsterTest test, const Vector3& pos, const Vector3& dir,
                            float range, float angle, Monsters& result) = 0;
  virtual void getEnemyListInBox(Monster& self, MonsterTest test, const Vector3& pos, const Vector3& dir, float width,
                                 float height, Monsters& result) = 0;
  virtual void getFriendListInBox(Monster& self, MonsterTest test, const Vector3& pos, const Vector3& dir, float width,
                                  float height, Monsters& result) = 0;
  virtual void getAllMonsterList(const Vector3& pos, Monster& self, float maxDist, Relation relation,
                                 Monsters& result) = 0;
  virtual void getAllMonsterList(Monster& self, MonsterTest test, float maxDist, Relation relation,
                                 Monsters& result) = 0;
  virtual void getAllMonsterListOutside(MonsterTest test, const Vector3& pos, float maxDist, Monsters& result) = 0;
};

// The world of one field during one battle: all entities in the order of their uid, and what they share. Where they can
// walk is in its base.
class BattleWorld : public Object, public WorldGrid {
 public:
  struct Options {
    Authority authority = Authority::Client;
    bool useSharedCollision = true;  // the field's grid and path finder, or own ones
    bool useSharedPathFinder = true;
  };
  BattleWorld(Ptr<const FieldData> field, int seed, Options options);
  ~BattleWorld() override;

  Authority authority() const { return options_.authority; }
  bool isServer() const { return authority() == Authority::Server; }
  const Ref<Link<BattleWorld>>& link() const { return link_; }

  BattleWorldEvents events;
  std::unique_ptr<IMonsterListHandler> monsterList;

  // --- entities

  void addEntity(Ref<Entity> entity, const EntitySpawn& spawn);
  Ref<Entity> removeEntity(uint64_t uid);
  void update(float deltaTime, int64_t now, PerfCounter& pf);
  void destroy();

  Entity* findEntity(uint64_t uid) const;
  Monster* findMonster(uint64_t uid) const;
  Ref<MonsterLink> findMonsterLink(uint64_t uid) const;
  Monster* findMyPet(uint64_t ownerUid) const;
  Monster* findBoss() const;
  Ptr<const NpcPointData> findNpcData(uint64_t uid) const;
  // By place in the order of uids. Calls may change the world: ask for the count anew at each step.
  int getEntityCount() const { return int(entities_.size()); }
  const Ref<Entity>& getEntity(int i) const { return entities_.at(i).entity; }
  Monster* getMonster(int i) const { return entities_.at(i).monster; }  // none when it is anything else

  // Made for this world, but not yet in it.
  Ref<Monster> createMonster(Ref<MonsterInfo> info, int teamFlag, const Vector3& pos, float rot, Monster* owner);
  Ref<Monster> createMonster(const Monster& copied, const Vector3& pos, float rot);

  bool isAlive(const Monster& monster) const;
  bool isAlive(const Projectile& projectile) const;
  bool isAllDead(int teamFlag) const;
  void deadFromServer(Monster& monster, bool immidiately);
  void onDead(Monster& monster);           // its cells are free again
  void onColliderChanged(Entity& entity);  // it has one now, or none any more

  void startArea();
  void onBattleStart();
  void onBattleEnd();
  int getWinTeamFlag() const { return winTeamFlag_; }  // -1 for none yet
  void setWinTeamFlag(int teamFlag) { winTeamFlag_ = teamFlag; }
  static Vec3 getForward(int team) { return {team == 1 ? 1.0f : -1.0f, 0, 0}; }

  Ptr<const FieldData> fieldData() const { return fieldData_; }
  bool isField() const;
  int getSeed() const { return seed_; }
  MersenneTwister& getRandom() { return *random_; }
  void resetSeed(int seed);
  // Always of seed 0, and only read by position: the same place gives the same number on each side.
  MersenneTwister& getRandomByPosition() { return *randomByPosition_; }
  bool TestNoDecreaseHp = false;  // nobody loses HP
  PerfCounter& perf() const { return *pf_; }

 private:
  struct Entry {
    uint64_t uid;
    Ref<Entity> entity;
    Monster* monster;  // the same, if it is one
  };
  void initGrids();
  size_t placeOf(uint64_t uid) const;  // in entities_, or where it would stand
  const Entry* find(uint64_t uid) const;
  struct Walk;
  template <class Visit>
  void forEach(Visit visit);
  template <class Step>
  void guarded(Entity& entity, std::string_view where, Step step);
  void tellAll(std::string_view what, void (Entity::*hook)());
  void erase(uint64_t uid, const Entity& entity);
  void leave(uint64_t uid, Entity& entity);

  Ref<Link<BattleWorld>> link_ = make<Link<BattleWorld>>(*this);
  const Options options_;
  const Ptr<const FieldData> fieldData_;
  std::vector<Entry> entities_;  // by uid
  int walks_ = 0;                // that are under way
  std::vector<Ref<Entity>> leaving_;
  int seed_ = 0;
  std::unique_ptr<MersenneTwister> random_;
  std::unique_ptr<MersenneTwister> randomByPosition_;
  PerfCounter* pf_ = nullptr;
  int winTeamFlag_ = -1;
};

}  // namespace KelvoBattleLib
