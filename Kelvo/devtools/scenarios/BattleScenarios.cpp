/*
 * Scenarios that send a character to a field with monsters, let it fight by auto battle, and
 * repeat this for combinations of race, level and item strengthening. CreateTestConfig offers the
 * options, CreateTestContexts turns the chosen ones into contexts, and DoTest runs with one
 * context. The context is also the shared state: auto battle counts deaths in it, and the
 * simulation that called it as a subtest writes them into its result row. The simulations first
 * run Prepare, since they need a character that is in battle and equipped.
 */
#include "Kelvo/devtools/scenarios/BattleScenarios.h"

#include "engine/ui/Control.h"
#include "Kelvo/battle/control/AutoBattleWindow.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/widgets/DieHelpPopUp.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/console/ConsoleCommands.h"
#include "Kelvo/devtools/scenarios/CharacterScenarios.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/tasks/FrameTime.h"

namespace Kelvo {

// --- moving to a field

Routine TestScenario_MoveToAutoBattleField::DoTest(Ref<Context>, Ref<Config>) {
  co_await CheatPoint(RewardType::WarpPoint, 20);
  auto place = Data::table<FieldTable>()->FindSpawnPointForAutoBattleField(teamInfo()->level());
  // Without a fitting field the scenario ends with a warning and the hero stays where he is.
  if (!place.field) {
    Log(format("no open field has monsters for level {0}", teamInfo()->level()), LogType::Warning);
    co_return;
  }
  if (WorldProxy::getFieldId() != place.field->id) {
    FieldBattleSceneParam::GoToBattle(place.field->id, true, {}, {});
    // Waits for this very field, so a stage that is still up from before doesn't end the wait. The
    // id is captured by value.
    co_await WaitForBattleStage(30, [id = place.field->id](auto& field) { return field.id == id; });
  }
  if (place.spawn->pos) ConsoleCommands::moveHero(Vec3::ToVector3(*place.spawn->pos));
}

// --- auto battle

Ref<TestScenarioBase::Config> TestScenario_AutoBattle::CreateTestConfig() {
  auto config = TestScenarioBase::CreateTestConfig();
  config->AddSlider("TestTime", 3, 10, 3);
  return config;
}

TestScenarioBase::Contexts TestScenario_AutoBattle::CreateTestContexts(const Ref<Config>& config) {
  auto context = make<Context>();
  // Minutes become seconds, the unit in which Play adds up frame times: 3 gives 180.
  context->testTime = config->GetSlider("TestTime") * 60;
  return {context};
}

Routine TestScenario_AutoBattle::DoTest(Ref<Context> context, Ref<Config>) {
  auto rewards = Session::onApplyReward.listen(*context, &Context::OnReward);
  co_await Play(context);
}

static Live<TabMenu> autoBattle() {
  auto control = MainUI::heroControlWidget();
  return control ? control->autoBattle : nullptr;
}
// False also when there is no button at all, so callers can't tell this from auto battle being
// off. Press then returns without doing anything.
static bool isOn() { return autoBattle() && autoBattle()->selected(); }

// In fields with several kinds of monsters, a window asks which ones to fight. All of them are selected.
Routine TestScenario_AutoBattle::Press() {
  if (!autoBattle()) co_return;
  // The click toggles, so Press serves to switch auto battle on as well as off. Callers check isOn
  // first.
  autoBattle()->OnClick();
  auto places = WindowManager::get<AutoBattleWindow>(false);
  if (places && places->isOpened(false)) co_await Click(places->m_btnConfirm, 1);
}

Routine TestScenario_AutoBattle::Play(Ref<Context> context) {
  co_await CheatPoint(RewardType::Crystal, 1000);  // reviving costs crystals
  if (!isOn()) co_await Press();
  double lastFight = frameTime.sinceStart;
  for (float elapsed = 0; elapsed < float(context->testTime);) {
    constexpr double maxPeaceTime = 20;
    // The clock for peace stands still while auto battle is on or no world is loaded. If it was
    // last on at second 100 and every press since then failed to keep it on, the scenario fails
    // just after second 120.
    if (isOn() || !WorldProxy::instance) lastFight = frameTime.sinceStart;
    if (frameTime.sinceStart - lastFight > maxPeaceTime) {
      fail("there are no monsters here; \"test movetoautobattlefield\" goes to a field that has some");
      co_return;
    }
    auto popUp = MainUI::popups.dieHelp;
    if (WorldProxy::instance && popUp && popUp->isActive()) {
      Log("Player Died", LogType::Assert);
      ++context->died;
      auto team = teamInfo();
      context->failedLevel = team ? team->level() : 0;
      context->failedQuestId = team && team->quest ? team->quest->mainQuestId() : 0;
      co_await Revive();
      co_await WaitFor("the revival", [popUp] { return !popUp || !popUp->isActive(); });
      // The time spent dead must not count as peace, or a slow revival could end the scenario as a
      // failure.
      lastFight = frameTime.sinceStart;
    } else if (WorldProxy::instance && !isOn()) {
      co_await Press();
    }
    co_await nextFrame();
    // Only the frame awaited above is added, so time spent in the waits for a revival doesn't
    // shorten the test.
    elapsed += frameTime.delta;
  }
  // A press while auto battle is off would switch it on again, hence the check.
  if (isOn()) co_await Press();
}

// --- all races

Ref<TestScenarioBase::Config> AllRaceSimulation::CreateTestConfig() {
  auto config = QuestingScenario::CreateTestConfig();
  config->AddSlider("TestTime", 3, 10, 3);
  config->AddMultiSelect("Chrs", Data::table<ChrTable>()->heroDatas);
  config->AddMultiSelect("Levels", levels());
  config->AddMultiSelect("Strengthens", List<int>{0, 5, 10});
  return config;
}

static int highestLevel() {
  return Data::table<LevelTable>()->GetMaxLevel(Data::table<GameParameters>()->monsterExpTableId);
}

List<int> AllRaceSimulation::levels() const {
  List<int> levels{30, 60, 90, 120, 130};
  // Drops levels that characters can't reach. With a highest level of 100, 30, 60 and 90 remain.
  levels.removeIf([highest = highestLevel()](int level) { return level > highest; });
  return levels;
}

TestScenarioBase::Contexts AllRaceSimulation::CreateTestContexts(const Ref<Config>& config) {
  Contexts contexts = empty;
  // Builds one context for each combination: two races, three levels and three strengthenings give
  // 18. If nothing is selected in one of the lists, there are no contexts.
  for (auto race : config->GetMultiSelecteds<RaceType>("Chrs"))
    for (int level : config->GetMultiSelecteds<int>("Levels"))
      for (int strengthen : config->GetMultiSelecteds<int>("Strengthens")) {
        auto context = contexts.add(make<Context>());
        context->raceType = race;
        context->equip = context->testCheatEquips = context->testSkipTutorial = true;
        context->testLevel = level;
        context->testTime = config->GetSlider("TestTime") * 60;
        context->testCheatItemStrenthen = uint8_t(strengthen);
        context->autoUseItems = {ItemType::HPPotion_ALL, ItemType::MPPotion_ALL, ItemType::CooltimeReduce_3};
      }
  return contexts;
}

Routine AllRaceSimulation::OnStart(Contexts contexts, Ref<Config> config) {
  // The header is added before any context runs, so it stands above the rows.
  AddResult(header());
  co_await WaitFor("Session", [] { return Session::HasInstance(); });
  co_await QuestingScenario::OnStart(contexts, config);
}

Routine AllRaceSimulation::Prepare(Ref<Context> context, Ref<Config> config) {
  co_await SubTest<TestScenario_CreateChr>(context, config);
  // Any field will do here, but the new character has to be in battle before the cheat and the
  // equipping follow.
  co_await WaitForBattleStage(60, [](auto&) { return true; });
  co_await CheatServer("nofatigue");
  co_await SubTest<TestScenario_GetReady>(context, config);
}

void AllRaceSimulation::AddRow(const Text& row) {
  Logger::log(row);
  AddResult(row);
}

Routine TestScenario_SimulateBattlePowerAllRace::DoTest(Ref<Context> context, Ref<Config> config) {
  co_await Prepare(context, config);
  AddRow(
      format("{0},{1},{2},{3}", context->raceType, context->testCheatItemStrenthen, context->testLevel, battlePower()));
  co_await CheatServer("nofatigue");
}

// A small world may have no monsters for these levels. Then only the highest level that has some is tested.
List<int> TestScenario_SimulateAutoBattleAllRace::levels() const {
  auto hasNoMonsters = [](int level) {
    return !Data::table<FieldTable>()->FindSpawnPointForAutoBattleField(level).field;
  };
  auto levels = AllRaceSimulation::levels();
  levels.removeIf(hasNoMonsters);
  // Runs only if no listed level is left, and stops at the first hit. If the highest level is 20
  // and only 18 and below have monsters, the result is just 18. With no monsters at all the list
  // stays empty.
  for (int level = highestLevel(); levels.isEmpty() && level > 0; --level)
    if (!hasNoMonsters(level)) levels.add(level);
  return levels;
}

Routine TestScenario_SimulateAutoBattleAllRace::DoTest(Ref<Context> context, Ref<Config> config) {
  co_await Prepare(context, config);
  // Power and exp are read before the fight, because fighting can change both. The row then holds
  // the exp gained: 500 before and 1700 after give 1200.
  int power = battlePower();
  int64_t before = teamInfo()->team->exp;
  co_await SubTest<TestScenario_MoveToAutoBattleField>(context, config);
  co_await SubTest<TestScenario_AutoBattle>(context, config);
  AddRow(format("{0},{1},{2},{3},{4},{5}", context->raceType, context->testCheatItemStrenthen, context->testLevel,
                teamInfo()->team->exp - before, context->died, power));
  co_await CheatServer("nofatigue");
}

}  // namespace Kelvo
