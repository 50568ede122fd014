/*
 * Tests the queries with wolves placed at chosen points around a hero. Results become a text of x
 * and z coordinates, so one table can check both which units are found and their order, which here
 * is the order in which they were added. Many positions lie just inside or outside a limit, so
 * moving a unit or changing a radius can turn several cases around.
 */
#include "KelvoBattleLib/battle/ClientMonsterList.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/battle/BattleChecks.h"

namespace KelvoBattleLib {
namespace {

using enum Relation;
using Monsters = IMonsterListHandler::Monsters;

// Every unit has a radius of 0.5.
class MonsterQueries : public WithBattle {
 protected:
  MonsterQueries() : WithBattle(Authority::Client) {}
  Monster& enemy(float x, float z = 0) { return add("Wolf", 1, {x, 0, z}); }
  static std::string at(const Monsters& units) {
    std::string text;
    for (auto& unit : units) text += format("{0},{1} ", unit->getPos().x, unit->getPos().z);
    return text;
  }
  // The base class has created the world by the time these members are initialized.
  Monster& hero = add("Crusader");
  IMonsterListHandler& list = *world->monsterList;
};

TEST_F(MonsterQueries, FindTheNearestEnemy) {
  auto &wolf = enemy(0, 3), &same = enemy(3);
  enemy(9), add("Crusader", 0, {1, 0, 0});
  EXPECT_EQ(list.getNearestEnemy(hero, 0, {}), nullptr);
  // Both wolves are exactly 3 away, which isn't below the limit. With 3.01 both qualify and the
  // first one wins the tie. The Crusader at distance 1 is nearer, but a friend.
  EXPECT_EQ(list.getNearestEnemy(hero, 3, {}), nullptr);
  EXPECT_EQ(list.getNearestEnemy(hero, 3.01f, {}), &wolf);
  EXPECT_EQ(list.getNearestEnemy(hero, -1, {}), &wolf);
  wolf.setCurHp(0);
  EXPECT_EQ(list.getNearestEnemy(hero, -1, {RaceType("Wolf")}), &same);
  EXPECT_EQ(list.getNearestEnemy(hero, -1, {RaceType("Crusader")}), nullptr);
}

TEST_F(MonsterQueries, FilterByPositionAndRelation) {
  // Far from the origin, so it shows which queries measure from the given position and which from
  // the hero. From here the wolf at (-1, 0) is 9.06 - 0.5 = 8.56 away and within 8.6, the one at
  // (2, 0) with 8.72 isn't.
  hero.setPos({0, 0, -9});
  enemy(1).setCurHp(0);  // dead units are skipped, and so are pets
  addPet(enemy(2));
  enemy(0, 5), enemy(4, 4), enemy(-4, 4.2f), enemy(4.9f, 0.9f), enemy(7.5f), enemy(-1);
  const Vector3 right{1, 0, 0}, ahead{0, 0, 1};
  // The wolf at (4, 4) stands at exactly 45 degrees: an arc of 90 includes it, one of 89 reaches
  // only to 44.5. The wolf at (-4, 4.2) is at about 43.6 and stays in both. Outside of 5, the wolf
  // at (0, 5) is missing because its edge is only 4.5 away.
  const struct {
    const char* name;
    std::function<void(Monsters&)> ask;
    const char* found;
  } cases[] = {
      {"range, to the edge", [&](auto& r) { list.getEnemyListInRange(hero, {}, {}, 4.5f, r); },
       "2,0 0,5 4.9,0.9 -1,0 "},
      {"range, tested",
       [&](auto& r) { list.getEnemyListInRange(hero, [](Monster& m) { return m.getPos().x < 0; }, {}, 9, r); },
       "-4,4.2 -1,0 "},
      {"arc", [&](auto& r) { list.getListInArc(Enemy, hero, {}, {}, ahead, 9, 90, r); }, "0,5 4,4 -4,4.2 "},
      {"narrow arc", [&](auto& r) { list.getListInArc(Enemy, hero, {}, {}, ahead, 9, 89, r); }, "0,5 -4,4.2 "},
      {"box", [&](auto& r) { list.getEnemyListInBox(hero, {}, {}, right, 1, 7, r); }, "2,0 4.9,0.9 "},
      {"wide box", [&](auto& r) { list.getEnemyListInBox(hero, {}, {}, right, 1.2f, 7.1f, r); }, "2,0 4.9,0.9 7.5,0 "},
      {"box of friends", [&](auto& r) { list.getFriendListInBox(hero, {}, {}, right, 99, 99, r); }, "0,-9 "},
      {"all", [&](auto& r) { list.getAllMonsterList({}, hero, 1.5f, Enemy, r); }, "2,0 -1,0 "},
      {"all, from the unit", [&](auto& r) { list.getAllMonsterList(hero, {}, 8.6f, Enemy, r); }, "-1,0 "},
      {"friends", [&](auto& r) { list.getAllMonsterList(hero, {}, 0, Friend, r); }, "0,-9 "},
      {"outside", [&](auto& r) { list.getAllMonsterListOutside({}, {}, 5, r); }, "0,-9 4,4 -4,4.2 7.5,0 "},
  };
  for (auto& c : cases) {
    // Needs a new list for each case, since the queries only add to it.
    Monsters found;
    c.ask(found);
    EXPECT_EQ(at(found), c.found) << c.name;
  }
  add("Crusader", 2, {2, 0, 0});  // neutral, so it isn't counted
  EXPECT_EQ(list.getCountOfMonsterInRange(hero, {}, {}, 4.5f), 4);
}

TEST_F(MonsterQueries, FindTheUnitThatAPlayerPointsAt) {
  auto &behind = enemy(0, -1), &aside = enemy(3), &ahead = enemy(0, 9);
  EXPECT_EQ(list.getMonsterByDistDir(hero, {0, 0, 1}, {}, 10, Enemy), &ahead);
  EXPECT_EQ(list.getMonsterByDistDir(hero, {0, 0, 1}, [&](Monster& m) { return &m != &ahead; }, 10, Enemy), &aside);
  // With maxDist 1 only the wolf behind is near enough, 1 - 0.5 = 0.5 away, so it is chosen in
  // spite of its direction.
  EXPECT_EQ(list.getMonsterByDistDir(hero, {0, 0, 1}, {}, 1, Enemy), &behind);
  EXPECT_EQ(list.getMonsterByDistDir(hero, {0, 0, 1}, [](Monster&) { return false; }, 10, Enemy), nullptr);
}

}  // namespace
}  // namespace KelvoBattleLib
