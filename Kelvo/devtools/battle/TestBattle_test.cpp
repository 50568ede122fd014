/*
 * Plays the test battle scene through its buttons and keys. `open` loads the scene and waits for
 * the hero, after which the tests tap buttons, step the engine by hand and read the simulation
 * directly. One test holds the fight on screen against the same fight computed without a screen,
 * the other tries the shortcuts and then enters the real game to check that nothing of the test
 * battle remains.
 */
#include <gmock/gmock.h>

#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/scene/BattleTime.h"
#include "Kelvo/devtools/battle/BalanceTeamControl.h"
#include "Kelvo/devtools/battle/TestController.h"
#include "Kelvo/effects/EffectSpawner.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/PlayTest.h"
#include "KelvoBattleLib/balance/BalanceBattle.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"

namespace Kelvo {
namespace {

struct TestBattleTest : PlayTest {
  void open() {
    loadScene("TestBattle");
    // The hero is set near the end of the start, when the world and its proxy exist, so the tests
    // may use both from here on.
    ASSERT_TRUE(wait([] { return TestGame::instance && TestGame::instance->hero; })) << lastLines();
  }
  static BattleWorld& world() { return TestGame::instance->simul->world(); }
  // Advances the battle without waiting in real time.
  void run(float seconds) {
    for (float passed = 0; passed < seconds; passed += 0.1f) engine.step(0.1f);
  }
  // Some shortcuts react to the press and others to the release, so each needs a frame of its own.
  // The frames last a millisecond, so that hardly any battle time passes.
  void strike(Key key) {
    input().keyDown(key);
    engine.step(0.001f);
    input().keyUp(key);
    for (int i = 0; i < 2; ++i) engine.step(0.001f);
  }
  // Asks the world anew on each call, since creating and clearing units changes the list.
  static List<Ref<Monster>> team(int idx) {
    auto units = world().all<Monster>();
    units.removeIf([=](auto& unit) { return unit->teamFlag != TeamBattle::flagOf(idx); });
    return units;
  }
};

TEST_F(TestBattleTest, EndsLikeTheSameFightWithoutAScreen) {
  open();
  // Nobody shoots, since a projectile's flight takes a little longer if its target has a figure to aim at.
  auto& files = find<BalanceMonsterSpawn>()->teamFiles;
  // `files` refers to the array in the component, so this assignment redirects the buttons to the
  // new files.
  files = {blankDevice.folder + "/black.txt", blankDevice.folder + "/white.txt"};
  engine::files::write(files[0], "race,Crusader\nlevel,10\ncount,2");
  engine::files::write(files[1], "race,Babarian\nlevel,10\n//\nrace,SwordMaster\nlevel,10");
  BalanceBattle::Result expected;
  std::thread([&] {  // a thread has its own clock and random numbers
    expected = BalanceBattle::fight({BalanceTextParser::ReadFile(files[0]), BalanceTextParser::ReadFile(files[1])},
                                    {.seed = TestGame::instance->seed});
  })
      .join();
  // The winner serves as an index below, so a fight without one has to stop the test here.
  ASSERT_GE(expected.winner, 0);
  // The rounds differ in the wait before the fight, 0 and 1 seconds, and in the frame length, 0.21
  // and 0.5 seconds. Both must end with the same HP, because the battle advances in fixed steps
  // whatever the frame rate.
  for (int round = 0; round < 2; ++round) {
    tap(*seen("Canvas/Create"));
    run(round);
    tap(*seen("Canvas/Fight"));
    std::vector<float> hp, expectedHp;
    auto subscription =
        world().events.onFrameEnd.listen([&] {  // checked after each step, since a frame may run several
          bool isOver = world().isAllDead(TeamBattle::flagOf(0)) || world().isAllDead(TeamBattle::flagOf(1));
          // Records the HP only at the first step after which a team is dead. Later steps could
          // still change it.
          if (!isOver || !hp.empty()) return;
          for (int idx : {0, 1})
            for (auto& unit : team(idx)) hp.push_back(std::max(unit->getCurHp(), 0.f));
        });
    // The limit of 600 frames allows 126 seconds in the first round and 300 in the second, then
    // the comparison fails instead of hanging.
    for (int i = 0; i < 600 && hp.empty(); ++i) engine.step(round ? 0.5f : 0.21f);
    for (auto& fighter : expected.fighters) expectedHp.push_back(fighter.hp);
    EXPECT_EQ(hp, expectedHp);
    // With two teams, 1 - winner is the loser. Its figure on screen must have died as well as its
    // unit.
    auto fallen = TestGame::instance->worldProxy->findCombatant(team(1 - expected.winner)[0].get());
    EXPECT_TRUE(fallen && fallen->isDead());
  }
  tap(*seen("Canvas/Clear"));
  engine.step(0.1f);
  // The hero isn't part of either team and stays.
  EXPECT_EQ(TestGame::instance->worldProxy->combatants().size(), 1);
  EXPECT_EQ(world().getEntityCount(), 1);
}

TEST_F(TestBattleTest, KeyboardShortcutsWorkOnlyInTheTestBattle) {
  open();
  tap(*seen("Canvas/Create"));
  engine.step(0.1f);
  strike(Key::LeftBracket);
  EXPECT_FLOAT_EQ(BattleTime::timeScale(), 0.9f);
  // Space turns the scale of 0.9 into 0, and the second press sets it to 1 rather than back to
  // 0.9.
  strike(Key::Space);
  auto before = TestGame::instance->simul->elapsedTicks();
  run(1);
  EXPECT_EQ(TestGame::instance->simul->elapsedTicks(), before);
  strike(Key::Space);
  EXPECT_EQ(BattleTime::timeScale(), 1);
  for (auto key : {Key::U, Key::Y, Key::Y, Key::I, Key::E}) strike(key);
  run(0.2f);
  EXPECT_TRUE(world().TestNoDecreaseHp);
  EXPECT_TRUE(EffectSpawner::disableEffect);

  auto archer = team(1).last(), crusader = team(0).first();
  int used = 0;
  auto subscription = world().events.onSkillActivated.listen([&](Monster& unit, int, auto&, int runId) {
    EXPECT_LT(runId, 0);
    // Counts the archer's skills only, though the check of the run id covers every unit.
    used += &unit == archer.get();
  });
  // The click makes the archer the selected unit, so Z uses its skill 0 and not the hero's. It may
  // have to walk into range first, hence the wait of up to 100 steps.
  TestGame::instance->worldProxy->findCombatant(archer.get())->onClick();
  strike(Key::Z);
  for (int i = 0; i < 100 && !used; ++i) engine.step(0.1f);
  EXPECT_EQ(used, 1) << lastLines();
  EXPECT_EQ(crusader->getCurHp(), crusader->getMaxHp());
  strike(Key::Digit2);
  EXPECT_TRUE(archer->IsDead());
  EXPECT_FALSE(crusader->IsDead());
  EXPECT_TRUE(TestGame::instance->worldProxy->findCombatant(archer.get())->isDead());
  subscription = {};

  loadScene("LoginScene");  // all archives are already on the device
  for (auto* button : {"Btn_SelectLogin", "Btn_PlatformGuest", "Btn_SelectGameServer", "Clothes/Item_00",
                       "Btn_ShowNamePopup", "Input"})
    press(button);
  type("Ann");
  press("Btn_Confirm");
  ASSERT_TRUE(wait([] { return bool(seen("SelectWindow")); }));
  press("Btn_Confirm");
  ASSERT_TRUE(wait([] { return hero() != nullptr; })) << lastLines(80);
  // Leaving the scene destroys the test game, which takes its field out of the table and restores
  // the global settings.
  EXPECT_FALSE(TestGame::instance);
  EXPECT_FALSE(Data::row<FieldTable>(Text(TeamBattle::fieldId)));
  EXPECT_FALSE(EffectSpawner::disableEffect || VersionCheckModule::testGame);
  ASSERT_TRUE(TestController::instance);
  // The controller exists in the real game too, but its node is inactive. It gets no frames, so
  // Space changes nothing below.
  EXPECT_FALSE(TestController::instance->node().active());
  strike(Key::Space);
  EXPECT_EQ(BattleTime::timeScale(), 1);
  EXPECT_TRUE(wait([] { return isIn("camp") && seen("MainMenuWindow"); }));
}

}  // namespace
}  // namespace Kelvo
