/*
 * Checks the searches, area numbers, minimap conversion, PK rule and shared path data of
 * FieldData. FieldDataTest holds an empty field, which each test fills through npc() and spawn();
 * onLoaded() isn't called, so table rows put in later take effect at once. SharedGridTest also
 * replaces the binary provider, to count loads and to decide which files exist.
 */
#include "KelvoBattleLib/tables/fields/FieldData.h"

#include <thread>

#include "KelvoBattleLib/battle/path/PathFinder.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/ILoader.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "TovakCoreLib/log/LogLines.h"
#include "TovakCoreLib/math/Vector2.h"

namespace KelvoBattleLib {
namespace {

// Each point is an object of its own behind a Ref, so the references that npc() and spawn() return
// stay valid while the lists grow.
struct FieldDataTest : WithTables {
  NpcPointData& npc(const char* id, NpcType type, float x, float z = 0) {
    auto& point = asMutable(field.npcs.add(make<NpcPointData>()));
    point.id = id, point.npcType = type, point.pos = {x, 50, z};
    return point;
  }
  SpawnPointData& spawn(const char* infoId, int area, float x) {
    auto& point = asMutable(field.spawns.add(make<SpawnPointData>()));
    point.spawnInfoId = infoId, point.area = area, point.pos = Vec3(x, 0, 0);
    return point;
  }
  FieldData field;
};

TEST_F(FieldDataTest, CountsItsAreas) {
  constexpr int none = std::numeric_limits<int>::max();
  EXPECT_EQ(field.areaNum(), 1);
  EXPECT_TRUE(field.isLastArea(0));
  EXPECT_EQ(field.getNextArea(0), none);
  EXPECT_FALSE(field.getBoss());

  // The areas are out of order and have gaps, so neither the last spawn nor the number of spawns
  // gives the right answers.
  spawn("f.A", 0, 0), spawn("f.B", 5, 0).boss = true, spawn("f.C", 2, 0);
  EXPECT_EQ(field.areaNum(), 6);
  EXPECT_FALSE(field.isLastArea(4));
  EXPECT_TRUE(field.isLastArea(5));
  EXPECT_EQ(field.getNextArea(0), 2);
  EXPECT_EQ(field.getNextArea(5), none);
  EXPECT_EQ(field.getBoss()->spawnInfoId, "f.B");
  // A spawn in area 0 isn't enough: getAreaData() searches the list of areas, which is empty.
  EXPECT_FALSE(field.getAreaData(0));
}

TEST_F(FieldDataTest, FindsNpcsAndWarpPoints) {
  // This point has the right argument but the wrong type, and an empty id. Neither
  // findWarpPointIn() nor findNpc("") may return it.
  npc("", NpcType::WarpPointOut, 0).arg = "town";
  EXPECT_FALSE(field.findWarpPointIn("town"));
  auto* in = &npc("in", NpcType::WarpPointIn, 0);
  in->arg = "town";
  EXPECT_EQ(field.findWarpPointIn("town").get(), in);
  EXPECT_TRUE(field.hasWarpPointOut());
  EXPECT_FALSE(field.findNpc(""));
  EXPECT_EQ(field.findNpc("in").get(), in);

  EXPECT_EQ(field.createNewNpcId("npc"), "npc01");
  // Takes all numbers with two digits, so the next id needs a third.
  for (int i = 1; i < 100; ++i) npc(format("npc{0:00}", i).c_str(), NpcType::Normal, 0);
  EXPECT_EQ(field.createNewNpcId("npc"), "npc100");
}

TEST_F(FieldDataTest, FindsTheNearestPointOfAKind) {
  put<SpawnInfoTable>("f,Wolf\nf,Bear\n");
  auto &far = npc("far", NpcType::Resource, 9), &near = npc("near", NpcType::Resource, 3);
  // As far away as "near", but later in the list, so it must lose.
  npc("equal", NpcType::Resource, -3);
  far.resourceId = "ore";
  EXPECT_EQ(field.getNearestResource({}, "").get(), &near);
  EXPECT_EQ(field.getNearestResource({}, "ore").get(), &far);
  EXPECT_FALSE(field.getNearestResource({}, "wood"));

  auto &other = npc("other", NpcType::QuestPoint, 1), &serving = npc("serving", NpcType::QuestPoint, 8);
  // Task 1 of quest 4 is served by this point, task 3 isn't. For task 1 it wins at distance 8 over
  // the other point at distance 1.
  serving.questId = 4, serving.taskTo = 2;
  EXPECT_EQ(field.getNearestQuest({}, NpcType::QuestPoint, 4, 1).get(), &serving);
  EXPECT_EQ(field.getNearestQuest({}, NpcType::QuestPoint, 4, 3).get(), &other);
  EXPECT_FALSE(field.getNearestQuest({}, NpcType::Operate, 4, 1));

  // There is no row for f.Ghost. That spawn is the nearest, but only the search without a race may
  // find it.
  auto &unknown = spawn("f.Ghost", 0, 1), &wolf = spawn("f.Wolf", 0, 2), &bear = spawn("f.Bear", 0, 3);
  EXPECT_EQ(field.getNearestMonster({}, RaceType()).get(), &unknown);
  EXPECT_EQ(field.getNearestMonster({}, RaceType("Bear")).get(), &bear);
  EXPECT_EQ(field.getNearestMonster({}, {RaceType("Bear"), RaceType("Wolf")}).get(), &wolf);
  EXPECT_FALSE(field.getNearestMonster({}, RaceType("Ghost")));
}

TEST_F(FieldDataTest, ConvertsPositionsToTheMinimapAndBack) {
  // The scales multiply to 2 * 0.5 = 1, and the offsets from the origin are 13 - 10 = 3 and 24 -
  // 20 = 4. The turn by 90 degrees makes (4, -3) of (3, 4).
  field.minimapX = 10, field.minimapY = 20, field.minimapRot = 90, field.minimapScale = 2;
  auto place = field.calcMinimapPosition({13, 7, 24}, 0.5f);
  EXPECT_NEAR(place.x, 4, 1e-5);
  EXPECT_NEAR(place.y, -3, 1e-5);
  auto back = field.calcWorldPosition(Vector2{place.x, place.y}, 0.5f);
  EXPECT_NEAR(back.x, 13, 1e-5);
  // The height of 7 can't come back from a flat map.
  EXPECT_EQ(back.y, 0);
  EXPECT_NEAR(back.z, 24, 1e-5);
}

TEST_F(FieldDataTest, DetectsAreasWherePlayersCanKillEachOther) {
  field.id = "f";
  field.type = BattleType::Field;
  EXPECT_FALSE(field.isPKArea());
  put<FieldInfoTable>("f,,,TRUE\n");
  EXPECT_TRUE(field.isPKArea());
  put<FieldInfoTable>("f\n");
  EXPECT_FALSE(field.isPKArea());
  // The row still says no, so this shows that pkMode alone is enough.
  field.pkMode = true;
  EXPECT_TRUE(field.isPKArea());
}

// --- collision and path data

struct SharedGridTest : FieldDataTest {
  SharedGridTest() {
    field.id = "f";
    // Only the binary provider is replaced; the others stay as they were.
    auto providers = before;
    providers.binary = [this](std::string_view bundle, std::string_view path) {
      EXPECT_EQ(path, "f.bytes");
      ++(bundle.ends_with("collisiondata") ? gridLoads : mapLoads);
      // An empty result counts as a missing file. The map never has one, and the grid has none
      // until a test fills it.
      return bundle.ends_with("collisiondata") ? grid : std::vector<uint8_t>();
    };
    Data::setProviders(providers);
  }
  // The provider refers to this fixture, so it must not stay in place after the fixture is gone.
  ~SharedGridTest() override { Data::setProviders(before); }
  DataProviders before = Data::providers();
  std::vector<uint8_t> grid;
  std::atomic<int> gridLoads = 0, mapLoads = 0;
  LogLines log;
};

TEST_F(SharedGridTest, IsLoadedOnceForAllWorlds) {
  EXPECT_FALSE(field.GetSharedCollisionData());
  EXPECT_FALSE(field.GetSharedCollisionData());
  EXPECT_EQ(gridLoads, 2);  // a missing file is looked for again

  CollisionData made;
  made.init(8, 8);
  made.setData(3, 3, CollisionData::Blocked);
  grid = made.Save();
  std::vector<std::thread> worlds;
  std::array<Ref<PathFinder>, 4> finders;
  // Each thread writes only its own element, so the array needs no lock.
  for (auto& finder : finders)
    worlds.emplace_back([&] { finder = field.GetSharedPathFinder(field.GetSharedCollisionData()); });
  // The counters and finders are compared only after all threads have ended.
  for (auto& world : worlds) world.join();
  // Two failed loads from above plus a single one for all four threads.
  EXPECT_EQ(gridLoads, 3);
  EXPECT_EQ(mapLoads, 1);
  for (auto& finder : finders) EXPECT_EQ(finder, finders[0]);

  List<GridPos> path;
  // The file of the precompute map is missing, so the map was computed.
  EXPECT_TRUE(finders[0]->GetPath({0, 0}, {7, 7}, path, false));
  field.ClearSharedDatas();
  EXPECT_TRUE(field.GetSharedCollisionData());
  // After the clearing, the grid is loaded once more: 3 + 1.
  EXPECT_EQ(gridLoads, 4);
}

}  // namespace
}  // namespace KelvoBattleLib
