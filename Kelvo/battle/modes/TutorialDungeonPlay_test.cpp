/*
 * Plays the tutorial dungeon through the real screen, with simulated fingers and keys against a
 * test server. One test goes through the lessons in order, including a lost connection between the
 * areas, and the other has the way out refused once. Each step waits for something visible before
 * the next input, because the lessons advance on their own time.
 */
#include "engine/ui/Joystick.h"
#include "engine/ui/Label.h"
#include "engine/view/Light.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/control/HeroSkillBtn.h"
#include "Kelvo/battle/modes/BattleSceneParam.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"

namespace Kelvo {
namespace {

struct TutorialDungeonPlay : PlayTest {
  TutorialDungeonPlay() : PlayTest({}, false) {}

  // Waits until the node shows this text.
  bool reads(const char* node, const char* category, const char* key) {
    // The node may not be on screen yet, so a missing one counts as not matching and the wait goes
    // on.
    return wait([=] {
      auto box = seen(node);
      return box && box->get<Label>()->text() == LocalStringMgr::getString(category, key);
    });
  }
  bool learns(const char* lesson) { return reads("lesson/text", "tutorial", lesson); }
  // Attacks twice a second.
  void fightUntil(const std::function<bool()>& isSo) {
    // Each round taps the basic attack, then gives the condition half a second to come true; if it
    // doesn't, the outer wait starts another round.
    auto hasAttacked = [&] {
      for (auto& button : MainUI::heroControlWidget()->heroSkillBtns)
        if (button && button->slotUIUnlock == ShortcutSlotIdx::SkillSlotDefAttack) tap(screenPlace(button->node()));
      return wait(isSo, 0.5f);
    };
    EXPECT_TRUE(wait(hasAttacked)) << lastLines();
  }
};

TEST_F(TutorialDungeonPlay, LeadsThroughItsLessonsToTheCamp) {
  enter("", false);
  EXPECT_TRUE(isIn("tutorial"));
  EXPECT_FALSE(seen("heroControlWidget")) << "the opening must hide the screen";
  // Skips the opening. The key must not also bring up the question whether to close the game,
  // which is checked below.
  type(Key::Back);
  ASSERT_TRUE(learns("move")) << lastLines();
  EXPECT_FALSE(seen("ExitConfirmWindow"));
  EXPECT_LT(environment.ambient.r, 0.7f) << "it must look like night";
  ASSERT_TRUE(wait([] { return !WorldProxy::instance->simul()->isPaused(); })) << lastLines();

  auto stick = screenPlace(MainUI::heroControlWidget()->joystick->node());
  input().fingerDown(0, stick);
  // Lets a frame pass between touching and dragging, so that the joystick sees the touch first.
  engine.step(fingerFrame);
  input().fingerMove(0, stick + Vector2(0, 80));
  ASSERT_TRUE(learns("attack")) << lastLines();
  input().fingerUp(0, stick + Vector2(0, 80));

  rushes = true;
  fightUntil([] { return WorldProxy::instance->sceneParam()->curArea() == 1; });
  // Closes the connection from the server's own loop; the id is fetched beforehand, on the test's
  // side.
  server->loop.call([&, id = Session::teamId()] { server->findTeam(id)->Close(); });
  // The old hero must be gone first, or the skill lesson from before the break could satisfy the
  // next check.
  ASSERT_TRUE(wait([] { return !hero(); }));
  ASSERT_TRUE(learns("skill")) << "must return there without the opening\n" << lastLines();
  EXPECT_TRUE(wait([] { return SoundPlayer::Instance->IsPlayingMusic(); }, 10));
  // The closing cut-scene hides the screen, which ends the fight.
  fightUntil([] { return !seen("heroControlWidget"); });
  EXPECT_TRUE(wait([] { return isIn("camp") && seen("heroControlWidget"); })) << lastLines();
  EXPECT_EQ(Session::getTeamInfo()->level(), 1);
}

TEST_F(TutorialDungeonPlay, PlayerCanSkipItAgainAfterARefusal) {
  enter("", false);
  auto skip = [&](const char* to) {
    server->loop.call([&, id = Session::teamId()] { server->accounts.character(id)->team->savedFieldId = to; });
    for (auto* button : {"Btn_Skip", "Btn_Yes"}) press(button);
  };
  skip("nowhere");
  // The refusal must have arrived before the second try, since the mode ignores further requests
  // while one is pending.
  ASSERT_TRUE(reads("Toast/Room/Root/Text", "errormsgs", "UnknownError"));
  skip("camp");
  EXPECT_TRUE(wait([] { return isIn("camp"); })) << lastLines();
}

}  // namespace
}  // namespace Kelvo
