/*
 * Tests the simulation from the parsing of team texts to whole battles: equal seeds, winners,
 * totals, skills, summons and fairness. The fixture loads the tables for each test and switches to
 * clocks per thread; its helpers turn a text into units and a battle into a comparable string.
 * Tests that need single steps or the units themselves drive a TeamBattle with a watcher of their
 * own instead of calling BalanceBattle::fight.
 */
#include "KelvoBattleLib/balance/BalanceBattle.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <thread>

#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "KelvoBattleLib/tables/ILoader.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Uses the game's own design data.
class Balance : public testing::Test {
 protected:
  Balance() {
    FileSystemDataProvider::addAssetBundleFolder(tableBundle, std::filesystem::absolute("data/table").string());
    Data::init();
    TeamBattle::usePerThreadClocks();
  }
  ~Balance() override { Data::use(nullptr); }

  static List<SpawnUnit> team(std::string_view text) { return BalanceTextParser::Read(text, "team"); }
  // Returns the result of a battle as text, for comparison.
  static std::string outcome(const BalanceBattle::Teams& teams, int seed) {
    auto result = BalanceBattle::fight(teams, {.seed = seed});
    auto text = format("{0} after {1}", result.winner, result.seconds);
    // Errors belong to the text, so that a battle that broke off can't equal one that ran through.
    for (auto& error : result.errors) text += " " + error.str();
    for (auto& one : result.fighters)
      text += format(" {0}:{1}/{2}/{3}/{4}", one.name, one.hp, one.dealt, one.taken, one.healed);
    return text;
  }

 private:
  // As a member it is constructed before the constructor's body and destroyed after the
  // destructor's, so it encloses the change of clocks.
  TimeUtil::TestTickProvider clockComesBack_;
};

TEST_F(Balance, SameSeedGivesTheSameBattleOnEveryThread) {
  BalanceBattle::Teams teams{team("race,Crusader\nlevel,10\ncount,2\n//\nrace,Saint\nlevel,10"),
                             team("race,Babarian\nlevel,11\n//\nrace,Archer\nlevel,11")};
  auto first = outcome(teams, 5);
  // If another seed gave the same text, the comparison below would prove nothing.
  EXPECT_NE(first, outcome(teams, 6));
  std::string again[4];
  std::vector<std::thread> threads;
  // Each thread writes to its own string, and the strings are read only after all joins, so no
  // lock is needed.
  for (auto& text : again) threads.emplace_back([&] { text = outcome(teams, 5); });
  for (auto& thread : threads) thread.join();
  EXPECT_THAT(again, testing::Each(first));
}

TEST_F(Balance, StrongerTeamWinsOnEitherSide) {
  auto strong = team("race,Crusader\nlevel,20\ncount,2"), weak = team("race,Crusader\nlevel,10\ncount,2");
  for (int seed : {1, 2}) {
    auto result = BalanceBattle::fight({strong, weak}, {.seed = seed});
    EXPECT_EQ(result.winner, 0);
    EXPECT_EQ(result.alive(1), 0);
    // Each of the 4 fighters that fell must be somebody's kill: with one survivor in the strong
    // team, that makes 3.
    EXPECT_EQ(result.fighters.sum([](auto& one) { return one.kills; }), 4 - result.alive(0));
    // With the sides swapped the winner must change as well, which shows that strength decides and
    // not the place.
    EXPECT_EQ(BalanceBattle::fight({weak, strong}, {.seed = seed}).winner, 1);
  }
  // One second is too short for a decision, so the time limit ends the battle without a winner.
  EXPECT_EQ(BalanceBattle::fight({strong, weak}, {.timeLimit = 1}).winner, -1);
}

TEST_F(Balance, ReportsWhatEachFighterDid) {
  std::string events;
  auto result = BalanceBattle::fight(
      {team("race,Crusader\nlevel,10\n//\nrace,Saint\nlevel,10"), team("race,DarkMage\nlevel,10\ncount,2")},
      {.seed = 3}, [&](float, const std::string& event) { events += event + "\n"; });
  for (const char* event : {" hits ", " recovers ", " damage over time in ", " is killed by "})
    EXPECT_THAT(events, HasSubstr(event));
  float dealt = 0, taken = 0, healed = 0;
  for (auto& one : result.fighters) {
    dealt += one.dealt;
    taken += one.taken;
    healed += one.healed;
    // Healing beyond the maximum counts in healed but not in hp. With 100 maxHp, 30 taken and 50
    // healed this gives 120, while the unit has 100. So it is only an upper bound, and exact just
    // for fighters that were never healed.
    float left = one.maxHp + one.healed - one.taken;  // if no healing was wasted
    EXPECT_LE(one.hp, left + 1) << one.name.str();
    if (one.healed == 0) EXPECT_NEAR(one.hp, left, 1) << one.name.str();
  }
  // Every hit is booked on both sides, so the sums agree except for rounding.
  EXPECT_NEAR(dealt, taken, 1);
  EXPECT_GT(healed, 0);
}

TEST_F(Balance, UnitsHaveTheItemsAndSkillsOfTheTeamFile) {
  struct : TeamBattle::Watcher {
    void onJoin(Monster& unit, int) override {
      attacks.push_back(unit.abilities().getAttackPower(AttributeType::Physical));
      // -1 stands for a unit that doesn't have exactly one skill. Only the third unit lists a
      // skill in its text, and it must have that one alone, at level 7.
      skills.push_back(unit.skillMgr.getSkills().size() == 1 ? unit.findSkill(3)->getSkillLevel() : -1);
    }
    void onDeath(Monster&, Monster*) override {}
    std::vector<float> attacks;
    std::vector<int> skills;
  } units;
  TeamBattle battle(0, units);
  // Nobody has to fight here: entering calls onJoin for each unit, which fills both lists.
  battle.enter({team("race,Crusader\n//\nrace,Crusader\nitem,type=Crusader_Weapon_02\n//\n"
                     "race,Crusader\nitem,type=Crusader_Weapon_02,strengthen=9\nskill,type=3,level=7"),
                empty},
               false);
  EXPECT_THAT(units.skills, ElementsAre(-1, -1, 7));
  // The attack power must rise from no weapon to a weapon, and again with the same weapon
  // strengthened by 9.
  EXPECT_LT(units.attacks[0], units.attacks[1]);
  EXPECT_LT(units.attacks[1], units.attacks[2]);
}

TEST_F(Balance, BossesUseAllTheirSkills) {
  for (const char* boss : {"Ashtail", "Stormsinger"}) {
    struct : TeamBattle::Watcher {
      void onDeath(Monster&, Monster*) override {}
    } nobody;
    TeamBattle battle(1, nobody);
    Set<int> used = empty;
    // Listens before the teams enter, so that no skill is missed.
    auto heard = battle.simulation()->world().events.onSkillActivated.listen(
        [&](Monster& unit, int type, const SkillTarget&, int) {
          // The opponents' skills are heard too and must not count.
          if (unit.getInfo().raceType == RaceType(boss)) used.add(type);
        });
    battle.enter({team("race,Babarian\nlevel,30\ncount,2"), team(format("race,{0}\nlevel,60", boss))});
    while (!battle.winner() && battle.seconds() < 60) battle.advance();
    // The set holds each skill once however often it is used, so equal sizes mean that none was
    // left out.
    EXPECT_EQ(used.size(), Data::table<SkillTable>()->GetSkills(RaceType(boss)).size()) << boss;
  }
}

TEST_F(Balance, AllUnitsFightABossAtOnce) {
  auto result = BalanceBattle::fight({team("race,Archer\nlevel,10\ncount,12"), team("race,HollowKing\nlevel,60")}, {});
  // Counts the archers that did no damage; a single one of the 12 left idle fails the test.
  EXPECT_EQ(result.fighters.count([](auto& one) { return one.team == 0 && one.dealt == 0; }), 0);
}

TEST_F(Balance, SummonedUnitsCanDie) {
  auto wolves = team("race,MossWolf\nlevel,10\ncount,10");
  auto result = BalanceBattle::fight({wolves, wolves}, {});
  // Summoned units are named after their race like the others, with a number behind it, hence the
  // test of the prefix. Once removed from the world they are given 0 hp by run.
  auto isFallenCub = [](auto& one) { return one.name.str().starts_with("wolfcub") && one.hp <= 0; };
  EXPECT_TRUE(result.fighters.any(isFallenCub));
}

TEST_F(Balance, EqualTeamsHaveEqualChances) {
  // The variable hides the fixture's method of the same name, which therefore needs its full name.
  auto team = Balance::team("race,Crusader\nlevel,10\n//\nrace,Archer\nlevel,10\ncount,2");
  constexpr int rounds = 200;
  int wins[2] = {};
  for (int seed = 0; seed < rounds; ++seed)
    if (int winner = BalanceBattle::fight({team, team}, {.seed = seed}).winner; winner >= 0) ++wins[winner];
  // The wins may differ by 40: 120 to 80 passes, 121 to 79 fails. Draws count for neither side.
  // The seeds are fixed, so the outcome doesn't vary from run to run.
  EXPECT_NEAR(wins[0], wins[1], rounds / 5);
}

TEST_F(Balance, ParsesTeamFilesAndReportsErrors) {
  auto units = team(
      "race, Crusader\nlevel\ncount,3\n//\r\n//\n race,Saint\nLEVEL,0\n break\n"
      "item,type=Crusader_Weapon_02,strengthen=5,grade=Num2\nskill,type=3,level=2,level=4\nbreak\ncount,x");
  // The empty section between the two separators counts as a unit. The last break ends the
  // reading, or "count,x" behind it would throw.
  ASSERT_EQ(units.size(), 3);
  EXPECT_EQ(units[0].racestr, "Crusader");
  EXPECT_EQ(units[0].level, 1);
  EXPECT_EQ(units[0].count, 3);
  // A space before the key isn't skipped, so " race" doesn't set the race, and " break" doesn't
  // end the reading. Case doesn't matter: LEVEL sets the level.
  EXPECT_TRUE(units[2].racestr.isEmpty());
  EXPECT_EQ(units[2].level, 0);
  EXPECT_EQ(units[2].itemlist[0].strengthen, 5);
  EXPECT_EQ(units[2].itemlist[0].optionSlotNum, OptionSlotNum::Num2);
  // Of two values for the same key, the later one wins.
  EXPECT_EQ(units[2].skilllist[0].level, 4);

  // Each wrong text becomes the second line, which the message has to name.
  for (std::string wrong : {"count,x", "level,1.5", "item,type=Nothing", "item,strengthen=256", "skill,type"}) try {
      team("race,Saint\n" + wrong);
      ADD_FAILURE() << wrong;
    } catch (const Error& error) {
      EXPECT_THAT(std::string(error.message()), HasSubstr("team:2"));
    }
  EXPECT_THAT(
      validateTeam(team("\xEF\xBB\xBFrace,Crusader\n//\nrace,Cruseder\n//\nrace,Saint\nskill,type=999,level=256"),
                   "team"),
      ElementsAre("team:3: unknown race Cruseder", "team:6: Saint has no skill 999",
                  "team:6: a skill can't have the level 256"));
  EXPECT_THAT(validateTeam(team("rcae,Crusader"), "team"),
              ElementsAre("team:1: unknown key \"rcae\"", "team: the team is empty"));
}

// On the screen, the teams wait until the player starts the battle, and can be restarted any number of times.
TEST_F(Balance, BattleIsTheSameAfterWaitingOrAnEarlierBattle) {
  TeamBattle::Teams teams{team("race,Crusader\nlevel,10\ncount,2\n//\nrace,Saint\nlevel,10"),
                          team("race,Babarian\nlevel,11\n//\nrace,Archer\nlevel,11")};
  struct : TeamBattle::Watcher {
    void onDeath(Monster&, Monster*) override {}
  } nobody;
  TeamBattle battle(5, nobody);
  auto& world = battle.simulation()->world();
  auto fight = [&](int stepsBefore) {
    // The units of the previous round have to go first, or they would take part in the next
    // battle.
    for (auto& unit : world.all<Monster>()) world.removeEntity(unit->getUid());
    battle.enter(teams, false);
    // During these steps the units stand in the world without fighting, as setFighting comes only
    // afterwards.
    for (int i = 0; i < stepsBefore; ++i) battle.advance();
    for (auto& unit : world.all<Monster>()) TeamBattle::setFighting(*unit, true);
    int steps = 0;
    // The limit keeps a battle that never ends from hanging the test; the line below needs a
    // winner.
    for (; !battle.winner() && steps < 10'000; ++steps) battle.advance();
    auto text = format("{0} after {1}", *battle.winner(), steps);
    for (auto& unit : world.all<Monster>()) text += format(" {0}", unit->getCurHp());
    return text;
  };
  auto first = fight(0);
  auto result = BalanceBattle::fight(teams, {.seed = 5});
  // Only the winner is compared, since one text counts steps and the other result has seconds.
  EXPECT_THAT(first, testing::StartsWith(format("{0} after ", result.winner)));
  EXPECT_EQ(fight(0), first);
  EXPECT_EQ(fight(47), first);
}

TEST(BalanceGrid, PositionsSpiralAroundTheStart) {
  BalanceGrid grid;
  grid.Init({10, 0, 0});
  // Each call of GetPos moves on to the next place: first the start, then the eight places around
  // it, 3 apart.
  for (Vector3 step :
       {Vector3(), {0, 0, 3}, {3, 0, 3}, {3, 0, 0}, {3, 0, -3}, {0, 0, -3}, {-3, 0, -3}, {-3, 0, 0}, {-3, 0, 3}})
    EXPECT_EQ(grid.GetPos(), (Vector3{10, 0, 0} + step));
}

}  // namespace
}  // namespace KelvoBattleLib
