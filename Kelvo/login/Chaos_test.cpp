/*
 * Plays the game against a test server while input, pauses and lost connections arrive at random
 * or at awkward moments. Each test enters the game, disturbs it, then waits for a state that
 * proves recovery. The random tests collect their steps in a string, which is printed on failure
 * to show what led there.
 */
#include <algorithm>
#include <random>

#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/core/scenes/LoadingUI.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/login/ReconnectWindow.h"
#include "Kelvo/platform/BatterySaver.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"
#include "Kelvo/ui/windows/MessageWindow.h"

namespace Kelvo {
namespace {

// Reads an environment variable: SEED=7 selects another random sequence, and TURNS=300 a longer one.
int setting(const char* name, int otherwise) {
  // A value that isn't a number becomes 0 through atoi, so TURNS=x runs no turns.
  auto* value = std::getenv(name);
  return value ? std::atoi(value) : otherwise;
}

struct ChaosTest : PlayTest {
  // Gives 0 to count - 1; count must not be 0, because of the modulo.
  int pick(size_t count) { return int(random() % count); }
  std::mt19937 random{unsigned(setting("SEED", 1))};
};

// Presses random buttons, and sometimes loses the connection. There must always be a button to press, and no error.
TEST_F(ChaosTest, RandomInputCausesNoErrors) {
  enter();
  // Discards the lines logged while entering, so that the check in the loop sees only those of the
  // turns.
  log.take();
  std::string way;
  for (int turn = 0, turns = setting("TURNS", 60); turn < turns; ++turn) {
    // Save mode is left by dragging the star 500 units to the right, before buttons are looked
    // for.
    if (BatterySaver::Instance->saveMode()) {
      way += "star ";
      auto star = screenPlace(*seen("star"));
      drag(star, star + Vector2(500, 0));
    }
    std::vector<Live<Node>> buttons;
    // The condition refills the list at each check, so the buttons used below are those of the
    // last one.
    ASSERT_TRUE(wait([&] { return !(buttons = pressable()).empty(); })) << way << pathAt(middle) << "\n" << lastLines();
    // Back and drag each have a chance of 1 in 10, a cut 1 in 30 (1/10 * 1/3), and a tap the
    // remaining 23 in 30.
    if (int what = pick(10); what == 0) {
      way += "back ";
      type(Key::Back);
    } else if (what == 1) {
      way += "drag ";
      drag(Vector2(float(pick(1280)), float(pick(720))), Vector2(float(pick(1280)), float(pick(720))));
    } else if (what == 2 && pick(3) == 0) {
      way += "cut ";
      // Runs on the server's loop, later than this line. The id is therefore read now, and the
      // team is looked up there, as it may be gone by then.
      server->loop.post([this, id = Session::teamId()] {
        if (auto* player = server->findTeam(id)) player->Close();
      });
    } else {
      auto& button = *buttons[pick(buttons.size())];
      way += button.name + " ";
      tap(*findable(button));
    }
    // The condition never holds, so this just lets 0.05 seconds of play pass before the log is
    // read.
    wait([] { return false; }, 0.05f);
    for (auto& line : log.take()) ASSERT_FALSE(line.starts_with("E ")) << way << "\n" << line;
  }
  // Input may be locked for a while during the last action, but the lock must end.
  EXPECT_TRUE(wait([] { return !CustomRaycaster::IsLocked(); })) << way;
}

TEST_F(ChaosTest, FightContinuesAfterAReconnect) {
  enter();
  EXPECT_TRUE(FieldBattleSceneParam::GoToBattle("forest", false, {}, {}));
  ASSERT_TRUE(wait([] { return isIn("forest"); })) << lastLines(80);
  press("autoBattle");
  wait([] { return false; }, 2);
  LoginModule::Instance->gameClient->Disconnect(DisconnectType::ByError);
  ASSERT_TRUE(wait([] { return bool(find<ReconnectWindow>()); }));
  EXPECT_TRUE(wait([] { return !find<ReconnectWindow>() && isIn("forest"); })) << lastLines(80);
  EXPECT_FALSE(MessageWindow::isMessageWindowActive());
  press("autoBattle");
}

// The loaded field has no battle then, which must not cause an error message.
TEST_F(ChaosTest, ReconnectsIfAFieldIsLoadedTooEarly) {
  enter();
  LoadingUI::TestLoadingPause = true;
  EXPECT_TRUE(FieldBattleSceneParam::GoToBattle("forest", false, {}, {}));
  // Waits for the gap in which the scene is active but has no hero yet; the connection is lost
  // inside it.
  ASSERT_TRUE(wait([] { return activeScene() == "forest" && !hero(); })) << lastLines(80);
  wait([] { return false; }, 0.5f);
  LoginModule::Instance->gameClient->Disconnect(DisconnectType::ByError);
  ASSERT_TRUE(wait([] { return bool(find<ReconnectWindow>()); }));
  LoadingUI::TestLoadingPause = false;
  type(Key::Back);
  EXPECT_TRUE(wait([] { return !find<ReconnectWindow>() && isIn("forest"); })) << lastLines(80);
  EXPECT_FALSE(MessageWindow::isMessageWindowActive());
}

// Whatever happens to the connection, the hero returns to a field.
TEST_F(ChaosTest, RecoversFromLostConnections) {
  enter();
  std::string way;
  for (int turn = 0, turns = setting("TURNS", 4); turn < turns; ++turn) {
    auto& client = *LoginModule::Instance->gameClient;
    switch (pick(4)) {
      case 0:
        way += "cut ";
        client.Disconnect(DisconnectType::ByError);
        break;
      case 1:
        way += "pause ";
        engine.onPause.raise(true);
        wait([] { return false; }, 0.2f);
        engine.onPause.raise(false);
        break;
      case 2:
        // Like a pause, but the connection is lost while the game is paused, so recovery must work
        // after resuming.
        way += "sleep ";
        engine.onPause.raise(true);
        client.Disconnect(DisconnectType::ByError);
        wait([] { return false; }, 0.2f);
        engine.onPause.raise(false);
        break;
      case 3:
        way += "travel ";
        FieldBattleSceneParam::GoToBattle(isIn("camp") ? "forest" : "camp", false, {}, {});
        // Waits 0 to 0.9 seconds, so that the cut hits different stages of the journey.
        wait([] { return false; }, float(pick(10)) / 10);
        client.Disconnect(DisconnectType::ByError);
        break;
    }
    wait([] { return false; }, float(pick(10)) / 10);
    // All three must hold at the same moment: a closed window alone could also mean that
    // reconnecting hasn't begun.
    ASSERT_TRUE(wait([&] { return !find<ReconnectWindow>() && hero() && client.IsConnected(false); }))
        << way << lastLines(80);
    ASSERT_FALSE(MessageWindow::isMessageWindowActive()) << way;
  }
}

}  // namespace
}  // namespace Kelvo
