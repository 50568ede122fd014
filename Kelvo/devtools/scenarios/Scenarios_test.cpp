/*
 * Checks how scenarios run, fail, stop and log, on a bare canvas with a server that answers cheats
 * by itself. Most tests put a coroutine into a static function, which a small scenario runs, and
 * step the engine until it ends. They then compare the console's lines, the commands that reached
 * the server, and a story to which steps and buttons append words in the order in which they
 * happen. Steps and story are shared by all instances, so the fixture clears the story at the
 * start and drops the steps at the end.
 */
#include <gmock/gmock.h>

#include <future>

#include "engine/net/TestServer.h"
#include "engine/platform/Files.h"
#include "engine/ui/Plain.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/devtools/scenarios/BattleScenarios.h"
#include "Kelvo/devtools/scenarios/ButtonScenarios.h"
#include "Kelvo/devtools/scenarios/CharacterScenarios.h"
#include "Kelvo/devtools/scenarios/TestScenarioConsole.h"
#include "Kelvo/devtools/scenarios/WanderingScenarios.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/platform/ErrorReportModule.h"
#include "Kelvo/screens/options/OptionSlider.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "KelvoBattleLib/messages/server/CheatItemMessages.h"
#include "KelvoBattleLib/messages/server/CheatMessages.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/SmallWorld.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"

namespace Kelvo {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

// Runs the steps that a test has set.
struct TestScenario_Steps : TestScenarioBase {
  // Static, because scenarios are created from their component class, and a test has no access to
  // the instance that SubTest() makes.
  static inline std::function<Routine(TestScenario_Steps&)> steps;
  static inline std::string story;
  Routine DoTest(Ref<Context>, Ref<Config>) override {
    if (steps) co_await steps(*this);
    // Reached only if the steps return normally; a failing step leaves the story without this
    // word.
    story += "done ";
  }
  void OnStop() override { story += "stop "; }
};
// Runs the steps one level deeper, to show whether a failure inside a subtest also ends the
// scenario around it.
struct TestScenario_Whole : TestScenarioBase {
  Routine DoTest(Ref<Context> context, Ref<Config> config) override {
    co_await SubTest<TestScenario_Steps>(context, config);
    TestScenario_Steps::story += "whole ";
  }
};

struct ScenarioTest : ScreenTest {
  using Config = TestScenarioBase::Config;
  ScenarioTest() {
    TestScenario_Steps::story.clear();
    server.on<CheatServerCommand>([](auto& request) {
      auto reply = make<CheatServerCommand::Result>();
      // The reply appears in the console, so a command "timescale" shows up there as "did
      // timescale".
      reply->msg = "did " + request.cmd.str();
      return reply;
    });
  }
  ~ScenarioTest() override {
    // The running coroutine may come from the function in steps, so it is stopped before that
    // function is destroyed.
    TestScenarioBase::Stop(true);
    TestScenario_Steps::steps = nullptr;
    frame();
  }
  template <class T = TestScenario_Steps>
  TestScenarioBase& begin(std::function<Routine(TestScenario_Steps&)> steps = {}) {
    // Set before Start(), so that the coroutine finds them whenever it first runs. Without an
    // argument the scenario has no steps and just ends.
    TestScenario_Steps::steps = std::move(steps);
    auto& scenario = TestScenarioBase::Create(componentClass<T>());
    TestScenarioBase::Start(scenario, {make<TestScenarioBase::Context>()}, make<Config>());
    return scenario;
  }
  bool ends(TestScenarioBase& scenario) {
    return wait([&] { return !scenario.IsTesting(); });
  }
  // Leaves out the details of a line, which only the test of the log file looks at.
  static std::vector<std::string> said(const TestScenarioBase& scenario) {
    std::vector<std::string> lines;
    for (auto& line : scenario.console()->logs()) lines.push_back(format("{0} {1}", line->type, line->msg));
    return lines;
  }
  Button& button(const char* name) {
    auto& made = create(name, &canvas.node()).add<Button>();
    GUIHelper::AddButtonHandler(made, made, [](Button& self) { TestScenario_Steps::story += self.node().name + " "; });
    return made;
  }
  // Calls the handler directly, without any pointer input.
  static void press(Button& button) { button.node().get<ButtonHandler>()->onClick(); }
};

// --- options

TEST_F(ScenarioTest, OptionsKeepTheChoicesOfTheTester) {
  auto config = make<Config>();
  // Called twice, as when a scenario sets up its options again for a config that the tester has
  // already changed.
  auto add = [&] {
    config->AddToggle("Level", true);
    config->AddSlider("Level", 1, 5, 3);  // ignored, since the name is taken
    config->AddSlider("Strengthen", 1, 15, 0);
    config->AddMultiSelect("Levels", List<int>{30, 60});
    config->AddSingleSelect("One", List<int>{1, 2});
  };
  add();
  // Options are found by name and type together. "Level" is a toggle, so no slider is found and
  // the result is 0, not 3.
  EXPECT_EQ(config->GetSlider("Level"), 0);
  EXPECT_EQ(config->GetSingleSelected<int>("One"), 0);
  // The values are stored as int, and reading them as Text makes std::any_cast throw. That needs a
  // selected value, and in a multiple selection all are selected at first.
  EXPECT_ANY_THROW(config->GetMultiSelecteds<Text>("Levels"));

  auto& window =
      *copy(addPlain<TestConfigWindow>(*make<Node>(""), "options").node(), &canvas.node()).get<TestConfigWindow>();
  Ref<Config> confirmed;
  window.Show(config, [&](const Ref<Config>& chosen) { confirmed = chosen; });
  // The widgets follow the order of the options: 0 is the toggle, 1 the slider and 2 the row for
  // the levels.
  ASSERT_EQ(window.widgets().size(), 3);  // a single selection has no widget
  auto& slider = *window.widgets()[1]->get<OptionSlider>();
  EXPECT_EQ(slider.tmp_label->text(), "Strengthen : 0");
  // The default of 0 is below the minimum of 1, and showing the slider must not change it.
  EXPECT_EQ(config->GetSlider("Strengthen"), 0);
  // Limited to the maximum: 20 becomes 15, which is also what the config keeps.
  slider.setValue(20);
  EXPECT_EQ(slider.tmp_label->text(), "Strengthen : 15");
  window.widgets()[0]->get<TabMenu>()->OnClick();
  // The first toggle in the row stands for 30, so this click leaves only 60 selected.
  window.widgets()[2]->getBelow<TabMenu>(false)[0]->OnClick();
  press(*window.Btn_Confirm);
  EXPECT_EQ(confirmed, config);
  EXPECT_FALSE(window.node().active());

  add();
  EXPECT_FALSE(config->GetToggle("Level"));
  EXPECT_EQ(config->GetSlider("Strengthen"), 15);
  EXPECT_EQ(config->GetMultiSelecteds<int>("Levels"), List<int>{60});
}

TEST_F(ScenarioTest, SimulationsTryEachRaceWithAllLevelsAndGear) {
  useSmallWorld();
  auto& scenario = TestScenarioBase::Create(componentClass<TestScenario_SimulateBattlePowerAllRace>());
  auto config = scenario.CreateTestConfig();
  auto contexts = scenario.CreateTestContexts(config);
  int races = Data::table<ChrTable>()->heroDatas.size();
  // Two levels and three grades of gear for each race, which makes 6 contexts per race.
  ASSERT_EQ(contexts.size(), races * 2 * 3);  // the small world has no levels above 60
  // Gear changes fastest and race slowest. Index 4 = 1 * 3 + 1 is the second level with the second
  // grade of gear, and index 6 is where the second race begins.
  EXPECT_EQ(contexts[4]->testLevel, 60);
  EXPECT_EQ(contexts[4]->testCheatItemStrenthen, 5);
  EXPECT_EQ(contexts[6]->raceType, Data::table<ChrTable>()->heroDatas[1]);
  EXPECT_EQ(contexts[0]->testTime, 180);
  for (auto& race : config->Get("Chrs", TestConfigWindow::ConfigType::MultiSelect)->list) race->selected = false;
  // Creating the config again keeps the races deselected, so there is nothing left to combine.
  EXPECT_TRUE(scenario.CreateTestContexts(scenario.CreateTestConfig()).isEmpty());
  // This scenario was never started, so the test removes its node itself.
  destroyNow(scenario.node());
}

// --- steps

TEST_F(ScenarioTest, FailingStepStopsTheWholeScenario) {
  const struct {
    const char* error;
    std::function<Routine(TestScenario_Steps&)> step;
  } cases[] = {
      {"Btn is null", [](auto& self) { return self.Click(nullptr, 0); }},
      {"Input is null", [](auto& self) { return self.Input(nullptr, "Ann"); }},
      {"expired ClickBtns canvas/nowhere", [](auto& self) { return self.ClickBtns(true, 5, 0, {"canvas/nowhere"}); }},
      {"expired WaitForScene Battle", [](auto& self) { return self.WaitForScene(SceneType::Battle); }},
      {"expired WaitForBattleStage",
       [](auto& self) { return self.WaitForBattleStage(30, [](auto&) { return true; }); }},
      {"expired the moon", [](auto& self) { return self.WaitFor("the moon", [] { return false; }); }},
  };
  for (auto& [error, step] : cases) {
    auto& scenario = begin<TestScenario_Whole>(step);
    // Moves the engine on by 70 in total, which outlasts the waits in these cases, such as the 30
    // given to WaitForBattleStage().
    for (int i = 0; i < 70; ++i) engine.step(1);
    EXPECT_FALSE(scenario.IsTesting()) << error;
    EXPECT_THAT(said(scenario), Contains(std::string("Error ") + error));
    EXPECT_TRUE(scenario.console()->Btn_Close->node().active());
    // The subtest must be gone too, not only the scenario that started it.
    EXPECT_FALSE(find<TestScenario_Steps>());
  }
  // Neither "done" nor "whole" was added in any case, so the error passed through SubTest() and
  // ended both coroutines.
  EXPECT_EQ(TestScenario_Steps::story, "");
  EXPECT_TRUE(server.take<CheatServerCommand>().empty());  // OnEnd() isn't called
}

TEST_F(ScenarioTest, MissingButtonOnlyEndsItsListUnlessItIsAwaited) {
  for (auto* name : {"First", "Last"}) button(name);
  auto& scenario = begin([](auto& self) {
    // With false as the first argument a missing button isn't waited for. The list ends there, so
    // "Last" isn't clicked, but the steps return normally and "done" follows. A path that is
    // listed twice is clicked twice.
    return self.ClickBtns(false, 0, 0, {"canvas/First", "canvas/First", "canvas/nowhere", "canvas/Last"});
  });
  EXPECT_TRUE(ends(scenario));
  EXPECT_EQ(TestScenario_Steps::story, "First First done ");
  // The last line is the server's reply to the command that a scenario sends when it ends
  // normally.
  EXPECT_THAT(said(scenario),
              ElementsAre("Log TestScenario_Steps", "Error nullbtn canvas/nowhere", "Log did timescale"));
}

TEST_F(ScenarioTest, StoppedRunReportsItsResults) {
  // A promise accepts only one value, so a second report would make set_value() throw.
  std::promise<std::string> sent;
  TestServer inbox([&](auto& request) {
    sent.set_value(request);
    return TestServer::Response{TestServer::ok("")};
  });
  VersionCheckModule::testGame = true;
  auto& info = module<VersionCheckModule>().serverstatus->ServerInfo;
  info = make<ServerInfoStatus>();
  info->ErrorReportUrl = inbox.url("errors");
  module<ErrorReportModule>();
  TestScenario_Steps::steps = [](auto& self) {
    self.AddResult("Crusader,60,1234");
    // Never ends by itself, so the result can only be reported because the run is stopped.
    return self.WaitFor("the moon", [] { return false; });
  };
  auto config = make<Config>();
  config->AddToggle("SendReport", true);
  TestScenarioBase::Start(TestScenarioBase::Create(componentClass<TestScenario_Steps>()),
                          {make<TestScenarioBase::Context>()}, config);
  // Gives the steps a frame to add their result before the run is stopped.
  frame();
  TestScenarioBase::Stop(false);
  TestScenarioBase::Stop(true);  // doesn't report them again
  auto report = sent.get_future();
  // Asks without blocking, so that the engine keeps running while the report is on its way.
  ASSERT_TRUE(wait([&] { return report.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }));
  auto text = report.get();
  EXPECT_THAT(text, HasSubstr("TestScenario_Steps_"));
  EXPECT_THAT(text, HasSubstr("result.txt"));
  VersionCheckModule::testGame = false;
}

TEST_F(ScenarioTest, SendsCheats) {
  team->team->level = 5;
  auto& scenario = begin([](auto& self) { return self.CheatPoint(RewardType::Level, 5); });
  EXPECT_TRUE(ends(scenario));
  EXPECT_TRUE(server.take<CheatPoint>().empty());  // the character already has this level
  // Discards the command sent at the end of the first run; otherwise it could be mistaken for the
  // one expected below.
  server.take<CheatServerCommand>();
  auto& other = begin([](auto& self) { return self.CheatServer("one two three four"); });
  auto request = sent<CheatServerCommand>();
  EXPECT_TRUE(ends(other));
  ASSERT_TRUE(request);
  // The text is split at its spaces: "one" is the command, and "two" and "three" are its first
  // arguments.
  EXPECT_EQ(format("{0} {1} {2}", request->cmd, request->arg0, request->arg1), "one two three");
}

// --- buttons

struct TestScenario_Tour : ButtonTour {
  Routine Tour() override { return ClickBtns(false, 0, 0, {"canvas/Refuses", "canvas/Works"}); }
};

TEST_F(ScenarioTest, TourLogsDisabledButtonsAndStopsBeforeItsEnd) {
  auto& refuses = button("Refuses");
  GUIHelper::SetInteractable(Live<Button>(refuses), false);
  button("Works");
  auto& scenario = begin<TestScenario_Tour>();
  EXPECT_TRUE(ends(scenario));
  // Unlike a missing button, a disabled one doesn't end the list: it is logged, and the tour goes
  // on to the next.
  EXPECT_EQ(TestScenario_Steps::story, "Works ");
  // The tour is over, so another click on the disabled button must not add a line to its log.
  press(refuses);
  EXPECT_THAT(said(scenario), ElementsAre("Log TestScenario_Tour", "Error Refuses disabled canvas/Refuses"));
  // No command arrives, because a tour doesn't get as far as the normal end of a scenario, which
  // would send one.
  EXPECT_TRUE(server.take<CheatServerCommand>().empty());
}

TEST_F(ScenarioTest, RecorderLogsPathsUntilItIsStopped) {
  auto& works = button("Works");
  auto& scenario = begin<TestScenario_Recorder>();
  // The run ends at once, but the recorder goes on listening for clicks until Stop() is called.
  EXPECT_TRUE(ends(scenario));
  press(works);
  TestScenarioBase::Stop(false);
  // Comes after Stop(), so the log below has only one line for two clicks.
  press(works);
  EXPECT_THAT(said(scenario), ElementsAre("Log TestScenario_Recorder", "Log did timescale", "Log \"@canvas/Works\""));
}

// --- the log

TEST_F(ScenarioTest, FileHasAllLinesAndTheScreenTheLastOnes) {
  auto& first = begin();
  EXPECT_TRUE(ends(first));
  auto console = first.console();
  for (int i = 0; i < 100; ++i) console->Log(format("line {0}", i), "here\r\nthere\n", LogType::Warning);
  engine::log(LogType::Warning, "a warning");
  engine::log(LogType::Error, "a fault");
  EXPECT_EQ(console->logs().size(), 100);
  EXPECT_EQ(said(first).front(), "Warning line 1");
  EXPECT_EQ(said(first).back(), "Error a fault");
  EXPECT_TRUE(ends(begin()));  // the next scenario destroys this console, which closes its file
  EXPECT_FALSE(console);
  auto folder = files::dataFolder() + "/testlogs/";
  std::string all;
  for (auto& name : files::list(folder)) all += files::readText(folder + name.str());
  EXPECT_THAT(all, HasSubstr("Warning,\"line 0\",\"here///there///\"\n"));
  EXPECT_THAT(all, Not(HasSubstr("a warning")));
}

// --- skills and quests

TEST_F(ScenarioTest, SkillsAreLearnedInTheOrderOfTheirUse) {
  useSmallWorld();
  using Upgrade = TestScenario_UpgradeSkill;
  const struct {
    const char* race;
    int skill, priority;
  } cases[] = {
      {"Crusader", 4, 80'000},  // second among the wanted skills
      {"Crusader", 2, 8'000},   // required for the skill above
      {"Crusader", 1, 1},      {"Babarian", 4, 90'000}, {"Saint", 3, 3},
  };
  // The first wanted skill gets 90'000 and the second 80'000. A required skill gets a tenth of the
  // one that needs it, 80'000 / 10 = 8'000, so it ranks above the remaining skills, whose results
  // here equal their types, 1 and 3.
  for (auto& [name, type, priority] : cases) {
    RaceType race(name);
    SkillData skill;
    skill.raceType = race;
    skill.skillType = type;
    EXPECT_EQ(Upgrade::CalcPriority(race, Upgrade::settingsOf(race), skill), priority) << name << type;
  }
}

TEST_F(ScenarioTest, ReadsQuestIdsFromNames) {
  auto& scenario = dynamic_cast<TestScenario_Field&>(TestScenarioBase::Create(componentClass<TestScenario_Field>()));
  // The ID is the number after "_q_f" times 100 plus the number that follows: f12_3 gives 12 * 100
  // + 3 = 1203. If either number is missing or isn't numeric, the result is 0, which means no
  // quest.
  for (auto& [name, quest] : std::map<const char*, int>{
           {"innkeeper", 0}, {"scout_q_f1_3", 103}, {"a_q_f12_3_b", 1203}, {"a_q_f3", 0}, {"a_q_fx_3", 0}})
    EXPECT_EQ(scenario.parseQuestId(name), quest) << name;
  useSmallWorld();
  for (auto& field : Data::table<FieldTable>()->fields)
    for (auto& npc : field->npcs)
      if (int quest = scenario.parseQuestId(npc->id)) EXPECT_TRUE(Data::row<QuestTable>(quest)) << npc->id.str();
  destroyNow(scenario.node());
}

}  // namespace
}  // namespace Kelvo
