/*
 * Tests how the world updates, adds, removes and finds entities, tracks blocked cells, reports
 * events and stays independent of other worlds. Thing appends a note to one shared string for each
 * call it gets, and stepped() clears that string before it runs one update. A test can thus
 * compare the exact order of calls as text, such as "5 10 +7". What a Thing does in an update is
 * set through its fields before the step.
 */
#include "KelvoBattleLib/battle/BattleWorld.h"

#include <gmock/gmock.h>

#include <thread>

#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Runs a callback of the test in each update, and records all calls from the world.
struct Thing : Entity {
  Thing(BattleWorld& world, uint64_t uid, std::string& notes) : Entity(world), uid(uid), notes(notes) {}
  EntityType entityType() const override { return EntityType::TempObject; }
  uint64_t getUid() const override { return uid; }
  const IDynamicCollider* collider() const override { return blocked.get(); }
  bool shouldDespawn() const override { return leaves; }
  void onAddedToWorld() override { notes += format("+{0} ", uid); }
  void onRemovedFromWorld() override {
    // The note comes before the throw, so a failed removal shows up in the text as well.
    notes += format("-{0} ", uid);
    if (failsToLeave) throw Error("stuck");
    Entity::onRemovedFromWorld();
  }
  void update(float, int64_t) override {
    // Written before act runs, so whatever act adds or removes is noted behind the uid of the
    // entity that caused it.
    notes += format("{0} ", uid);
    if (act) act();
  }
  uint64_t uid;
  std::string& notes;
  std::function<void()> act;
  Ref<RectBoundCollider> blocked;
  bool leaves = false, failsToLeave = false;
};

class World : public WithBattle {
 protected:
  Thing& thing(uint64_t uid) {
    auto made = make<Thing>(*world, uid, notes);
    things.push_back(made);
    world->addEntity(made, {});
    return *made;
  }
  // Drops the notes that thing() left when it added entities, so the result covers this update
  // alone.
  std::string stepped() {
    notes.clear();
    step();
    return notes;
  }
  std::string notes;
  std::vector<Ref<Thing>> things;  // keeps removed entities in memory
};

TEST_F(World, UpdatesInUidOrderWhileEntitiesAreAddedAndRemoved) {
  auto &first = thing(10), &second = thing(20);
  thing(30), thing(5);
  EXPECT_EQ(stepped(), "5 10 20 30 ");

  // Runs during the turn of 10. The new 7 sorts before 10 and has to wait for the next update,
  // while 15 is still ahead and gets its turn in this one. 20 goes before its turn, 5 after it.
  first.act = [&] { thing(7), thing(15), world->removeEntity(20), world->removeEntity(5); };
  EXPECT_EQ(stepped(), "5 10 +7 +15 -20 -5 15 30 ");
  first.act = [&] { world->removeEntity(10); };
  first.leaves = true;  // has no effect, since the entity removes itself before
  // Now 7 has its turn, and "-10" appears once although the entity also asks to leave.
  EXPECT_EQ(stepped(), "7 10 -10 15 30 ");
  EXPECT_TRUE(second.IsRemovedFromWorld());
  // A uid that is already gone gives null, not an error.
  EXPECT_EQ(world->removeEntity(10), nullptr);
}

TEST_F(World, ContinuesWhenAnEntityThrows) {
  auto &failing = thing(1), &leaving = thing(2), &stuck = thing(3);
  thing(4);
  failing.act = [] { throw Error("broken"); };
  // Entity 1 also wants to leave, but its update throws, so it isn't asked and stays. Entity 3
  // throws while it leaves and is gone all the same, as the next update shows with "1 4".
  failing.leaves = leaving.leaves = stuck.leaves = stuck.failsToLeave = true;
  EXPECT_EQ(stepped(), "1 2 -2 3 -3 4 ");
  EXPECT_THAT(takeErrors(), ElementsAre("entity.update: broken", "shouldDespawn: stuck"));
  // An exception that isn't an Error is caught and reported in the same way.
  failing.act = [] { throw std::runtime_error("foreign"); };
  EXPECT_EQ(stepped(), "1 4 ");
  EXPECT_THAT(takeErrors(), ElementsAre("entity.update: foreign"));

  LogLines log;
  auto& last = thing(5);
  last.failsToLeave = true;
  // Outside an update the failure goes to the log instead. The caller still gets the entity, and
  // the world no longer finds it.
  EXPECT_EQ(world->removeEntity(5), &last);
  EXPECT_THAT(log.take(), ElementsAre(HasSubstr("stuck")));
  EXPECT_EQ(world->findEntity(5), nullptr);
}

TEST_F(World, RejectsUnitsThatWereAddedBefore) {
  Ref<Monster> unit(&add("Wolf"));
  EXPECT_THROW(world->addEntity(unit, {}), Error);
  EXPECT_EQ(world->findMonster(unit->getUid()), unit.get());
  world->removeEntity(unit->getUid());
  // A unit can't come back even after its removal. Both rejected calls leave the world as it was:
  // the unit is still found after the first, and still absent after the second.
  EXPECT_THROW(world->addEntity(unit, {}), Error);
  EXPECT_EQ(world->findMonster(unit->getUid()), nullptr);
}

TEST_F(World, ReplacesEntityWithTheSameUid) {
  thing(1);
  // Notes whether the world can already find the entity at the moment of the event. The expected
  // text fixes the order: the old entity leaves, the event is sent while the uid is still free,
  // then the new entity hears that it was added.
  auto added = world->events.onEntityAdded.listen(
      [&](Entity& entity, const EntitySpawn&) { notes += world->findEntity(entity.getUid()) ? "there " : "new "; });
  notes.clear();
  auto& next = thing(1);
  EXPECT_EQ(notes, "-1 new +1 ");
  EXPECT_EQ(world->findEntity(1), &next);
  EXPECT_EQ(world->getEntityCount(), 1);
}

TEST_F(World, TracksCellsBlockedByEntities) {
  auto& gate = thing(1);
  const Vector3 place = world->convertToScreenPos({4, 4});
  EXPECT_TRUE(world->isMovable(place));
  gate.blocked = make<RectBoundCollider>(GridPos{4, 4}, GridPos{0, 0}, true);
  // The collider of a Thing is a plain field, so the test has to report the change to the world
  // itself.
  world->onColliderChanged(gate);
  EXPECT_FALSE(world->isMovable(place));
  world->removeEntity(1);
  world->onColliderChanged(gate);  // has no effect after the removal
  EXPECT_TRUE(world->isMovable(place));

  auto& unit = add("Wolf");
  unit.SetCollision({4, 4}, {1, 1});
  EXPECT_FALSE(world->isMovable(place));
  // Death frees the cells without a call to removeEntity.
  world->onDead(unit);
  EXPECT_TRUE(world->isMovable(place));
  unit.SetCollision({4, 4}, {1, 1});
  world->destroy();
  EXPECT_TRUE(world->isMovable(place));
}

TEST_F(World, FindsPathsAroundWalls) {
  // Three cells at x = 0.5 form the wall. The straight line from start to end runs at z = 0.5
  // through the middle one, so the path needs more than one point.
  block({{0.5f, 0, 1.5f}, {0.5f, 0, 0.5f}, {0.5f, 0, -0.5f}});
  List<Vector3> path;
  EXPECT_TRUE(world->buildPath3({-3, 0, 0.5f}, {4, 0, 0.5f}, path));
  EXPECT_GT(path.size(), 1);
  for (auto& point : path) EXPECT_TRUE(world->isMovable(point));
  EXPECT_FALSE(world->isMovable(Vector3{0.5f, 0, 0.5f}));
}

TEST_F(World, ContainsTheNpcsOfItsField) {
  for (const char* id : {"smith", "guard"}) {
    auto& point = asMutable(field.npcs.add(make<NpcPointData>()));
    point.id = id;
    point.pos = {3, 0, 4};
  }
  // The points have to be in the field before this call, because the world gets one entity for
  // each of them.
  start(Authority::Client);
  EXPECT_EQ(world->getEntityCount(), 2);
  uint64_t uid = field.npcs[0]->uid();
  EXPECT_EQ(world->findNpcData(uid).get(), field.npcs[0].get());
  EXPECT_EQ(world->findEntity(uid)->getPos(), (Vector3{3, 0, 4}));
  // An NPC is an entity but not a Monster, and a unit has no NPC data: the two lookups don't
  // overlap.
  EXPECT_EQ(world->findMonster(uid), nullptr);
  EXPECT_FALSE(world->findNpcData(add("Crusader").getUid()));
}

TEST_F(World, IsAllDeadIgnoresPetsAndSummonedUnits) {
  // A team without units counts as dead.
  EXPECT_TRUE(world->isAllDead(1));
  auto& wolf = add("Wolf", 1);
  addPet(wolf);
  add("Wolf", 1).setSummonSkill("Wolf.3");
  add("Crusader", 0);
  EXPECT_FALSE(world->isAllDead(1));
  wolf.setCurHp(0);
  // The pet and the summoned wolf still live in team 1, but neither counts. The Crusader belongs
  // to team 0.
  EXPECT_TRUE(world->isAllDead(1));
  EXPECT_FALSE(world->isAlive(wolf));
}

TEST_F(World, FindsPetsAndBosses) {
  auto &hero = add("Crusader"), &pet = addPet(hero);
  EXPECT_EQ(world->findMyPet(hero.getUid()), &pet);
  // The search leads from the owner to the pet, not back.
  EXPECT_EQ(world->findMyPet(pet.getUid()), nullptr);
  EXPECT_EQ(world->findBoss(), nullptr);
  auto info = infoOf("Wolf");
  // The uid alone makes this wolf a boss; the rest of its data is that of a plain one.
  info->Id = Uid::genMon(EntityIdFlag::Boss);
  EXPECT_EQ(&add(info, 1), world->findBoss());
}

TEST_F(World, DeathFromServerSetsTheDespawnDelay) {
  auto &wolf = add("Wolf"), &hero = add("Crusader"), &pet = addPet(hero);
  for (auto* unit : {&wolf, &hero, &pet}) {
    world->deadFromServer(*unit, false);
    EXPECT_TRUE(unit->isServerDead());
  }
  EXPECT_EQ(wolf.getSpawnKeepDuration(), 5);
  EXPECT_EQ(pet.getSpawnKeepDuration(), 1);
  EXPECT_EQ(hero.getSpawnKeepDuration(), -1);
}

TEST_F(World, NotifiesCallbacksThatAreAddedOrRemovedMeanwhile) {
  struct Callback : IWorldEventCallback {
    std::function<void()> act;
    int revived = 0;
    void onMonsterRevive(Monster&) override {
      ++revived;
      if (act) act();
    }
  } first, second, late;
  auto& unit = add("Wolf");
  auto firstHeard = world->events.addEventCallback(first), secondHeard = world->events.addEventCallback(second);
  Subscription lateHeard;
  // During the first event this callback ends its own subscription, adds another callback and
  // throws. None of this may keep the others from being called: "second" hears both events, and so
  // does "late", which joined in the middle of the first.
  first.act = [&] {
    firstHeard.end();
    lateHeard = world->events.addEventCallback(late);
    throw Error("deaf");
  };
  LogLines log;
  world->events.onMonsterRevive(unit);
  EXPECT_THAT(log.take(), ElementsAre(HasSubstr("deaf")));
  world->events.onMonsterRevive(unit);
  EXPECT_EQ(first.revived, 1);
  EXPECT_EQ(second.revived, 2);
  EXPECT_EQ(late.revived, 2);
  // Releases the world while two subscriptions are still active, so they end later without it.
  world = nullptr;
}

// Two worlds on the same field, each with its own authority, seed and units.
TEST_F(World, IsIndependentOfWorldsOnOtherThreads) {
  // Returns a text that depends on the random numbers and the authority of its world: the random
  // keep durations decide how many units are left after each update, and the authority can change
  // who controls the movement. The ids are set by hand, so they are equal in each run.
  auto fight = [this](Authority authority, int seed) {
    auto own = make<BattleWorld>(&field, seed, BattleWorld::Options{.authority = authority});
    std::string result;
    for (int i = 1; i <= 50; ++i) {
      auto info = infoOf("Crusader");
      info->Id = i;
      auto unit = own->createMonster(info, i % 2, {}, 0, nullptr);
      own->addEntity(unit, {});
      unit->setSpawnKeepDuration(own->getRandom().NextFloat());
      own->update(0.1f, i, PerfCounter::null());
      result += format("{0}{1} ", own->getEntityCount(), unit->controlOwner_Move());
    }
    return result;
  };
  std::string server, client;
  std::thread other([&] { server = fight(Authority::Server, 1); });
  client = fight(Authority::Client, 2);
  other.join();
  // The runs on two threads at once have to give the same text as runs one after the other. If the
  // worlds shared a random generator, the counts would differ.
  EXPECT_EQ(server, fight(Authority::Server, 1));
  EXPECT_EQ(client, fight(Authority::Client, 2));
  // Shows that the text does react to seed and authority; otherwise the comparisons above would
  // prove little.
  EXPECT_NE(server, client);
}

}  // namespace
}  // namespace KelvoBattleLib
