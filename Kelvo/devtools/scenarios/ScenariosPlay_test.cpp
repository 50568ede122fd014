/*
 * Plays scenarios in a game connected to a test server and checks what they leave in the team, the
 * field and the console. The fixture creates a scenario from its component class, starts it with a
 * time scale and returns it while it is still running. A test that starts one must therefore wait
 * until IsTesting() is false before it looks at the results. The tests call enter() before
 * anything else, since the scenarios act on the hero and the team of the session.
 */
#include <iostream>

#include "Kelvo/devtools/scenarios/BattleScenarios.h"
#include "Kelvo/devtools/scenarios/ButtonScenarios.h"
#include "Kelvo/devtools/scenarios/CharacterScenarios.h"
#include "Kelvo/devtools/scenarios/TestScenarioConsole.h"
#include "Kelvo/PlayTest.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"

namespace Kelvo {
namespace {

// Plays the story and then auto battle, with a new character.
class TestScenario_WholeGame : public AllRaceSimulation {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override {
    co_await Prepare(context, config);
    // Read before the story is played, so the row shows the power that the character starts with
    // and not what he gains on the way.
    int power = battlePower();
    co_await SubTest<TestScenario_Quest>(context, config);
    int quest = teamInfo()->quest->mainQuestId();
    // Taken between the story and the battles, so that expGain leaves out the experience earned by
    // quests.
    int64_t before = teamInfo()->team->exp;
    co_await SubTest<TestScenario_MoveToAutoBattleField>(context, config);
    co_await SubTest<TestScenario_AutoBattle>(context, config);
    // The level and the deaths are read only now, after the battles, while the other numbers were
    // saved earlier. The order of the values must match header().
    AddRow(format("{0},{1},{2},{3},{4},{5}", context->raceType, teamInfo()->level(), quest,
                  teamInfo()->team->exp - before, context->died, power));
  }

 protected:
  Text header() const override { return "raceType,level,quest,expGain,dieCount,battlePower"; }
};

struct TestersPlay : PlayTest {
  // The other tests need cheats that the server accepts; PlayersTest passes false to have one
  // refused.
  explicit TestersPlay(bool areManagers = true) : PlayTest({.managers = areManagers}) {}
  using Scenario = TestScenarioBase;

  template <class T>
  static Scenario& begin(const Scenario::Contexts& contexts, int timeScale = 10) {
    return begin(componentClass<T>(), contexts, timeScale);
  }
  // For types known only at run time, such as the tours that a test loops over.
  static Scenario& begin(const ComponentClass& type, const Scenario::Contexts& contexts, int timeScale = 10) {
    auto& scenario = Scenario::Create(type);
    auto config = make<Scenario::Config>();
    // With a time scale of 1 the slider still exists, but the toggle is off.
    config->AddToggle("SetTimeScale", timeScale > 1);
    config->AddSlider("TimeScale", 1, 10, timeScale);
    Scenario::Start(scenario, contexts, config);
    return scenario;
  }
  static std::string said(const Scenario& scenario) {
    std::string lines;
    for (auto& line : scenario.console()->logs()) lines += format("{0} {1}\n", line->type, line->msg);
    return lines;
  }
};

struct PlayersTest : TestersPlay {
  PlayersTest() : TestersPlay(false) {}
};

TEST_F(PlayersTest, RefusedCheatEndsTheRunWithAnError) {
  enter();
  auto context = make<Scenario::Context>();
  context->testLevel = 5;
  auto& scenario = begin<TestScenario_GetReady>({context}, 1);
  EXPECT_TRUE(wait([&] { return !scenario.IsTesting(); }));
  // The message must be the last one, so nothing may be logged after the refused cheat.
  EXPECT_EQ(scenario.console()->logs().last()->msg, R"(the server refused CheatPoint {"type":"Level","count":5})");
}

TEST_F(TestersPlay, NewCharacterPlaysTheFirstQuest) {
  enter();
  auto context = make<Scenario::Context>();
  context->raceType = RaceType("Saint");
  context->testQuestEnd = 2;
  auto& scenario = begin<TestScenario_SimulateMainQuestAllRace>({context});
  EXPECT_TRUE(wait([&] { return !scenario.IsTesting(); }, 90)) << said(scenario) << lastLines(80);
  EXPECT_EQ(hero()->getInfo().raceType, context->raceType);
  EXPECT_EQ(Session::getTeamInfo()->quest->mainQuestId(), 2);
  EXPECT_GT(context->battlePower, 0);
  // begin() ran the scenario at a time scale of 10, and its end has to restore the normal speed.
  EXPECT_EQ(frameTime.timeScale, 1);
}

TEST_F(TestersPlay, HeroGoesToMonstersOfHisLevel) {
  enter();
  auto place = Data::table<FieldTable>()->FindSpawnPointForAutoBattleField(Session::getTeamInfo()->level());
  auto& scenario = begin<TestScenario_MoveToAutoBattleField>({make<Scenario::Context>()}, 1);
  ASSERT_TRUE(wait([&] { return !scenario.IsTesting(); })) << said(scenario);
  // Waits again, because the scenario may end before the hero arrives; a distance below 1 from the
  // spawn point counts as there.
  EXPECT_TRUE(wait([&] {
    Vector3 pos;
    inField([&](auto&, Monster& hero) { pos = hero.getPos(); });
    return Vector3::Distance(pos, Vec3::ToVector3(*place.spawn->pos)) < 1;
  }));
}

TEST_F(TestersPlay, ToursFindAllTheirButtons) {
  enter();
  constexpr int grown = 30;  // high enough to unlock everything that the tours click
  Session::getTeamInfo()->team->level = grown;
  // The server's team is changed in the server's own loop, not directly from the test. The ID is
  // read here, before the function is posted.
  server->loop.post([this, id = Session::teamId()] { server->findTeam(id)->team->team->level = grown; });
  for (auto* tour : {&componentClass<TestScenario_SkillWindow>(), &componentClass<TestScenario_Store>(),
                     &componentClass<TestScenario_InfTowerDungeon>()}) {
    auto& scenario = begin(*tour, {make<Scenario::Context>()});
    EXPECT_TRUE(wait([&] { return !scenario.IsTesting(); }, 100)) << said(scenario);
    // These words mark a button that wasn't found and a wait that ran out. A disabled button is
    // logged with another word and is accepted here.
    for (auto* trouble : {"nullbtn", "expired"})
      EXPECT_EQ(said(scenario).find(trouble), std::string::npos) << said(scenario);
  }
}

TEST_F(TestersPlay, MeasuresFightsOnlyAtLevelsWithMonsters) {
  enter();
  auto& scenario = Scenario::Create(componentClass<TestScenario_SimulateAutoBattleAllRace>());
  auto contexts = scenario.CreateTestContexts(scenario.CreateTestConfig());
  // Without this check an empty list would pass, as the loop below would have nothing to test.
  ASSERT_FALSE(contexts.isEmpty());
  for (auto& context : contexts)
    EXPECT_TRUE(Data::table<FieldTable>()->FindSpawnPointForAutoBattleField(context->testLevel).field);
}

// Takes many minutes: --gtest_also_run_disabled_tests --gtest_filter='*WholeGame*'
TEST_F(TestersPlay, DISABLED_TheWholeGameWithEachRace) {
  enter();
  Scenario::Contexts contexts = empty;
  for (auto race : Data::table<ChrTable>()->heroDatas) {
    // Each race gets its own context, and one run goes through them all.
    auto context = contexts.add(make<Scenario::Context>());
    context->raceType = race;
    context->testSkipTutorial = true;
    context->testLevel = 9;
    context->testTime = 180;
    context->testQuestEnd = 10;
    context->autoUseItems = {ItemType(4397), ItemType(4398), ItemType(7811)};
  }
  auto& scenario = begin<TestScenario_WholeGame>(contexts);
  EXPECT_TRUE(wait([&] { return !scenario.IsTesting(); }, 3600)) << lastLines(200);
  // The results are printed for reading; the test itself only requires that the run ends in time.
  std::cout << scenario.GetResultTxt() << said(scenario);
}

}  // namespace
}  // namespace Kelvo
