/*
 * Checks how field objects store, expire, block cells and follow units. Tests either add an object
 * to the battle world through place() and advance it with step(), or call a local object directly
 * when the world doesn't need to know it. place() keeps a reference outside the world, so an
 * object can still be asked for its uid after the world has dropped it. The snapshot test covers
 * further entity kinds through the factory, without naming their classes.
 */
#include "KelvoBattleLib/battle/FieldObjects.h"

#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/protocol/RecordChecks.h"
#include "KelvoBattleLib/tables/units/MonsterStateTable.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace KelvoBattleLib {
namespace {

class FieldObjects : public WithBattle {
 protected:
  // Returns the same reference that the world gets, so that the caller can go on using the object
  // after its removal.
  template <class T>
  Ref<T> place(Ref<T> object) {
    world->addEntity(object, {.spawned = true});
    return object;
  }
  // Compares addresses, so another entity found under the same uid wouldn't count.
  bool isInWorld(const Ref<Entity>& entity) const { return world->findEntity(entity->getUid()) == entity.get(); }
};

// Presents an entity as a Record, which lets Layout::of() list the fields that its sync() passes
// on. The entity is only referenced and must outlive this wrapper.
struct Fields : Record {
  explicit Fields(Entity& e) : entity(e) {}
  void sync(ISynchronizer& s) override { entity.sync(s); }
  Entity& entity;
};

TEST_F(FieldObjects, RoundTripThroughSnapshots) {
  // Expected names, types and order of the fields that each kind adds after the position and
  // rotation. Renaming or reordering a field in a sync() makes the comparison fail.
  const struct {
    EntityType type;
    const char* stored;
  } kinds[] = {
      {EntityType::Chaos, "_uid:ulong, remainTime:float, dungeonId:string"},
      {EntityType::BossMark,
       "uid:ulong, bossType:RaceType, spawnTime:uint, despawnTime:uint, area:int, isFieldBoss:bool, "
       "spawnInfoId:string"},
      {EntityType::StartArea, "_uid:ulong, _collision:bool, _collider:RectBoundCollider"},
      {EntityType::TempObject, "_uid:ulong, remainTime:float, targetType:enum ItemType"},
      {EntityType::Flag, "_uid:ulong, _holder:ulong"},
      {EntityType::FlagGoalArea, "_uid:ulong, _collision:bool, _collider:RectBoundCollider"},
      {EntityType::EventShop,
       "m_uid:ulong, m_eventID:ulong, m_shopType:enum EventShopDefinition.ShopType, m_shopID:string, "
       "m_raceType:string, m_storeMenu:enum StoreMenuCategory, m_creatorID:ulong, m_startTime:uint, m_timeLeft:uint"},
      {EntityType::Storm, "_uid:ulong, _initRadius:float, _reduceSpeed:float, _spawnedTime:long"},
      {EntityType::SkyLightTower, "_uid:ulong, _type:string, _remainCount:int"},
  };
  for (auto& kind : kinds) {
    SCOPED_TRACE(format("{0}", kind.type));
    auto entity = EntityFactory::Create(kind.type, *world);
    Fields fields(*entity);
    EXPECT_EQ(Layout::of(fields), std::string("_pos:Vector3, _rot:float, ") + kind.stored);
    Filler filler;
    // Runs the entity's own sync() with the filler, so the snapshot below is made from the values
    // it supplies.
    fields.sync(filler);
    auto snapshot = Entity::Write(*entity);
    auto back = Entity::Read(snapshot, *world);
    ASSERT_TRUE(back);
    EXPECT_EQ(back->entityType(), kind.type);
    EXPECT_NE(back->getUid(), 0);
    // Writing the copy again compares all synced fields at once, including those without a getter.
    EXPECT_EQ(Entity::Write(*back), snapshot);
  }
}

TEST_F(FieldObjects, DespawnWhenTheirTimeIsUp) {
  auto gate = place(make<Chaos>(*world, "cave", 10.f));
  auto totem = place(make<TempObject>(*world, Vector3{1, 0, 2}, ItemType(5), 10.f));
  EXPECT_EQ(totem->getPos(), (Vector3{1, 0, 2}));
  // After 19 steps of 0.5 s, 0.5 s of the 10 s are left. The next step brings both objects to
  // exactly 0, as 0.5 has no rounding error in a float. The gate closes at 0, the totem stays.
  step(0.5f, 19);
  EXPECT_TRUE(isInWorld(gate));
  step(0.5f);
  EXPECT_FALSE(isInWorld(gate));
  EXPECT_TRUE(isInWorld(totem));  // despawns only below 0 seconds
  step(0.01f);
  EXPECT_FALSE(isInWorld(totem));
}

TEST_F(FieldObjects, LetEachCharacterInOnce) {
  Chaos gate(*world, "cave", 10);
  TempObject totem(*world, {}, ItemType(5), 10);
  // The second 7 is refused because the set already holds it. Each object has its own set, so 7 is
  // new again for the totem.
  auto enterTwice = [](auto& object) { return std::array{object.Enter(7), object.Enter(7), object.Enter(8)}; };
  EXPECT_EQ(enterTwice(gate), (std::array{true, false, true}));
  EXPECT_EQ(enterTwice(totem), (std::array{true, false, true}));
}

TEST_F(FieldObjects, BossMarkCopiesTheDataOfItsBoss) {
  // Stops the clock, so that the time read by the mark and the time read by the check below are
  // equal.
  FixedClock clock;
  auto& wolf = add("Wolf", 1, {3, 0, 1});
  // Without a keep duration the boss has no despawn time, which the mark stores as 0.
  EXPECT_EQ(BossMark(*world, wolf, true, 2, 77).despawnTime, 0);
  wolf.setSpawnKeepDuration(60.5f);
  BossMark mark(*world, wolf, true, 2, 77);
  // The time is in whole seconds: of 60.5 only 60 are added.
  EXPECT_EQ(mark.despawnTime, TimeUtil::GetCurrentUSec() + 60);
  EXPECT_EQ(mark.bossType, RaceType("Wolf"));
  EXPECT_EQ(mark.getPos(), wolf.getPos());
  EXPECT_EQ(mark.boss(), &wolf);
  // Removal clears the link that the mark shares with the wolf, so boss() gives null and no stale
  // pointer.
  world->removeEntity(wolf.Id());
  EXPECT_FALSE(mark.boss());
}

TEST_F(FieldObjects, AreasWithCollisionBlockTheirBorder) {
  // The size counts cells on each side of the centre, and its height of 9 is dropped. The border
  // is thus at x = 4, since 4 - 2 equals the size of 2.
  const Vector3 center{2, 0, 0}, size{2, 9, 1}, border{4, 0, 0};
  auto open = place(make<TeamStartArea>(*world, center, size, false));
  EXPECT_FALSE(open->collider());
  EXPECT_EQ(open->cells().size, (GridPos{2, 1}));
  EXPECT_TRUE(world->isMovable(border));
  auto closed = place(make<TeamStartArea>(*world, center, size, true));
  EXPECT_FALSE(world->isMovable(border));
  EXPECT_TRUE(world->isMovable(center));
  // The open area is still in the world at this point. It has no collider, so removing the closed
  // one is enough to free the border.
  world->removeEntity(closed->getUid());
  EXPECT_TRUE(world->isMovable(border));

  FlagGoalArea goal(*world, center, size, false);
  EXPECT_TRUE(goal.isInArea({4.1f, 0, 1}));
  // Positions count by whole cells: 4.4 is still in cell 4, which is 2 from the centre, while 5.1
  // is in cell 5 and too far.
  EXPECT_TRUE(goal.isInArea({4.4f, 0, 1}));
  EXPECT_FALSE(goal.isInArea({5.1f, 0, 1}));
}

TEST_F(FieldObjects, FlagFollowsItsHolder) {
  put<MonsterStateTable>("FlagHolder,,true\n");
  struct Proxy : IFlagProxy {
    // Pairs of old and new holder, in the order of the calls.
    std::vector<std::pair<uint64_t, uint64_t>> changes;
    void OnHolderChanged(uint64_t before, uint64_t now) override { changes.emplace_back(before, now); }
  } proxy;
  auto& hero = add("Crusader", 0, {3, 0, 1});
  auto flag = place(Flag::create(*world));
  flag->setProxy(&proxy);
  flag->Hold(hero.Id());
  step();
  EXPECT_EQ(flag->getPos(), Vector3::zero);  // the holder doesn't have the state FlagHolder yet
  hero.addLegacyState({.uid = 1, .type = MonsterStateType::FlagHolder});
  step();
  EXPECT_EQ(flag->getPos(), hero.getPos());

  flag->Drop({5, 0, 5});
  // Dropping also takes the state from the unit, and the flag then stays at the given place.
  EXPECT_FALSE(hero.checkState(MonsterStateType::FlagHolder));
  step();
  EXPECT_EQ(flag->getPos(), (Vector3{5, 0, 5}));
  flag->Hold(hero.Id());
  // The holder leaves the world with the flag in hand. The step must cope with a holder that can't
  // be found, and step and drop together may report only one change back to 0.
  world->removeEntity(hero.Id());
  step();
  flag->Drop({6, 0, 6});
  EXPECT_EQ(proxy.changes, (std::vector<std::pair<uint64_t, uint64_t>>{
                               {0, hero.Id()}, {hero.Id(), 0}, {0, hero.Id()}, {hero.Id(), 0}}));
}

}  // namespace
}  // namespace KelvoBattleLib
