#include <iostream>

#include "Kelvo/devtools/scenarios/BattleScenarios.h"
#include "Kelvo/devtools/scenarios/CharacterScenarios.h"
#include "Kelvo/devtools/scenarios/TestScenarioConsole.h"
#include "Kelvo/PlayTest.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"

namespace Kelvo {
namespace {

// All that there is, with a new character.
class TestScenario_WholeGame : public AllRaceSimulation {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override {
    co_await Prepare(context, config);
    int power = battlePower();
    co_await SubTest<TestScenario_Quest>(context, config);
    int quest = teamInfo()->quest->mainQuestId();
    co_await SubTest<TestScenario_MoveToAutoBattleField>(context, config);
    co_await SubTest<TestScenario_AutoBattle>(context, config);
    AddRow(format("{0},{1},{2},{3},{4}", context->raceType, teamInfo()->level(), quest, context->died, power));
  }

 protected:
  Text header() const override { return "raceType,level,quest,died,battlePower"; }
};

struct TestersPlay : PlayTest {
  TestersPlay() : PlayTest({.managers = true}) {}
  using Scenario = TestScenarioBase;

  template <class T>
  T& begin(const Scenario::Contexts& contexts, int timeScale = 10) {
    auto& scenario = dynamic_cast<T&>(Scenario::Create(componentClass<T>()));
    auto config = make<Scenario::Config>();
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

// Takes many minutes: --gtest_also_run_disabled_tests --gtest_filter='*WholeGame*'
TEST_F(TestersPlay, DISABLED_TheWholeGameWithEachRace) {
  enter();
  Scenario::Contexts contexts = empty;
  for (auto race : Data::table<ChrTable>()->heroDatas) {
    if (auto* only = getenv("RACE"); only && race.rtype() != only) continue;
    auto context = contexts.add(make<Scenario::Context>());
    context->raceType = race;
    context->testSkipTutorial = true;
    context->testLevel = 9;
    context->testTime = 180;
    context->testQuestEnd = 110;
    context->autoUseItems = {ItemType(4397), ItemType(4398), ItemType(7811)};
  }
  auto& scenario = begin<TestScenario_WholeGame>(contexts);
  float most = getenv("MOST") ? float(atof(getenv("MOST"))) : 3600;
  EXPECT_TRUE(wait([&] { return !scenario.IsTesting(); }, most)) << lastLines(200);
  std::cout << scenario.GetResultTxt() << said(scenario) << (getenv("LINES") ? lastLines(atoi(getenv("LINES"))) : "");
}

}  // namespace
}  // namespace Kelvo
