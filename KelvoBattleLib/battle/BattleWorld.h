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

// Range queries over the units of a world. The functions that return lists append to "result", in the order of the
// world.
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

// World of one field during one battle: all entities, sorted by uid, and the data that they share. The base class has
// the walkable cells.
class BattleWorld : public Object, public WorldGrid {
 public:
  struct Options {
    Authority authority = Authority::Client;
    bool useSharedCollision = true;  // true shares the grid and path finder of the field, false loads separate ones
    bool useSharedPathFinder = true;
    bool isOpen = false;  // all cells are walkable, and no grid is loaded
  };
  BattleWorld(Ptr<const FieldData> field, int seed, Options options);
  ~BattleWorld() override;

  Authority authority() const { return options_.authority; }
  bool isServer() const { return authority() == Authority::Server; }
  const Ref<Link<BattleWorld>>& link() const { return link_; }

  BattleWorldEvents events;
  std::unique_ptr<IMonsterListHandler> monsterList;  // by default a ClientMonsterList, which searches all units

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
  // All entities of this class, in the order of uids. A loop may add and remove entities, since this is a copy.
  template <class T>
  List<Ref<T>> all() const {
    List<Ref<T>> found = empty;
    for (auto& entry : entities_)
      if (auto entity = entry.entity.template as<T>()) found.add(entity);
    return found;
  }
  // Access by index, in the same order, without a copy. Entities may add or remove others, so loops must read the count
  // in each step.
  int getEntityCount() const { return int(entities_.size()); }
  const Ref<Entity>& getEntity(int i) const { return entities_.at(i).entity; }
  Monster* getMonster(int i) const { return entities_.at(i).monster; }  // null if the entity isn't a unit

  // Creates a unit for this world without adding it.
  Ref<Monster> createMonster(Ref<MonsterInfo> info, int teamFlag, const Vector3& pos, float rot, Monster* owner);
  Ref<Monster> createMonster(const Monster& copied, const Vector3& pos, float rot);

  bool isAlive(const Monster& monster) const;
  bool isAlive(const Projectile& projectile) const;
  bool isAllDead(int teamFlag) const;
  void deadFromServer(Monster& monster, bool immidiately);
  void onDead(Monster& monster);           // frees the cells that the unit blocked
  void onColliderChanged(Entity& entity);  // call it when an entity has gained, replaced or lost its collider

  void startArea();
  void onBattleStart();
  void onBattleEnd();
  int getWinTeamFlag() const { return winTeamFlag_; }  // -1 if there is no winner yet
  void setWinTeamFlag(int teamFlag) { winTeamFlag_ = teamFlag; }
  static Vec3 getForward(int team) { return {team == 1 ? 1.0f : -1.0f, 0, 0}; }

  Ptr<const FieldData> fieldData() const { return fieldData_; }
  bool isField() const;
  int getSeed() const { return seed_; }
  MersenneTwister& getRandom() { return *random_; }
  void resetSeed(int seed);
  // Always seeded with 0 and only read by index, so client and server get the same number for the same index.
  MersenneTwister& getRandomByPosition() { return *randomByPosition_; }
  bool TestNoDecreaseHp = false;  // while true, units lose no HP
  PerfCounter& perf() const { return *pf_; }

 private:
  struct Entry {
    uint64_t uid;
    Ref<Entity> entity;
    Monster* monster;  // the same object, or null if it isn't a unit
  };
  void initGrids();
  size_t indexOf(uint64_t uid) const;  // index in entities_, or where the uid would be inserted
  const Entry* find(uint64_t uid) const;
  struct Iteration;
  template <class Visit>
  void forEach(Visit visit);
  template <class Step>
  void guarded(Entity& entity, std::string_view where, Step step);
  void notifyAll(std::string_view what, void (Entity::*hook)());
  void erase(uint64_t uid, const Entity& entity);
  void leave(uint64_t uid, Entity& entity);

  Ref<Link<BattleWorld>> link_ = make<Link<BattleWorld>>(*this);
  const Options options_;
  const Ptr<const FieldData> fieldData_;
  std::vector<Entry> entities_;  // sorted by uid
  int activeIterations_ = 0;  // iterations in progress; removed entities stay in removedEntities_ until all have ended
  std::vector<Ref<Entity>> removedEntities_;
  int seed_ = 0;
  std::unique_ptr<MersenneTwister> random_;
  std::unique_ptr<MersenneTwister> randomByPosition_;
  PerfCounter* pf_ = nullptr;
  int winTeamFlag_ = -1;
};

}  // namespace KelvoBattleLib
