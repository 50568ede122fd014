/*
 * Drives the tutorial module through a test screen and checks which page is visible, which control
 * it marks and which progress is sent. A handler in the fixture answers the progress messages,
 * while page() and ring() read the outcome from the scene. Pages appear with a frame and
 * completions with a reply, so the tests run frames or wait before they check. The last two tests
 * use a map fixture instead and check when the first quest starts without the player.
 */
#include "Kelvo/quests/tutorial/TutorialMainWindow.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/world/maps/MapTest.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"

namespace Kelvo {
namespace {

using enum TutorialInfoType;

struct TutorialTest : ScreenTest {
  TutorialTest() {
    // Gathers the bits of all requests so far, so each reply holds the whole progress: bit 1 and
    // then bit 29 are answered with 2 and then 2 + 2^29.
    server.on<ChangeTutorialState>([this](auto& request) {
      auto reply = make<ChangeTutorialState::Result>();
      reply->tutorialState = passed_ |= request.tutorialStateType;
      return reply;
    });
    tutorials.ableCheckTutorialType();
  }
  // Returns the first page that is active in the scene, or an empty string if there is no window
  // or no such page.
  static std::string page() {
    auto window = find<TutorialMainWindow>();
    for (auto& element : window ? window->elementList : empty)
      for (auto& page : element->infoList)
        if (page->activeInScene()) return page->name;
    return "";
  }
  // Requires an open window with a marked page, since neither the window nor the list of linkers
  // is checked before use.
  static Node& ring() {
    return find<TutorialMainWindow>()->node().getBelow<TutorialActionLinker>(false).front()->node();
  }
  // Taps a fixed point rather than a control, then runs a frame so that page() sees the outcome.
  void turn() {
    tap(Vector2(20, 700));
    frame();
  }
  Callback<> noting(const char* word) {
    return [this, word] { told += word; };
  }

  TutorialMgr& tutorials = module<TutorialMgr>();
  Node& screen = PlainParts::addPart(canvas.node(), "screen", {}, {});
  std::string told;

 private:
  int64_t passed_ = 0;  // progress stored by the server
};

TEST_F(TutorialTest, EachPageHasItsBit) {
  // Marks a type without a bit of its own, which counts as passed even when the state is 0.
  constexpr int everybody = -1;
  struct {
    int type, bit;
    // Independent of the bit: type 58 can be completed with bit 49, yet opens no window.
    bool isShown;
  } cases[] = {{10, 1, true},   {38, 29, true},  {58, 49, false},  {59, everybody, false}, {99, everybody, false},
               {100, 50, true}, {107, 57, true}, {111, 61, false}, {112, everybody, false}};
  for (auto& [value, bit, isShown] : cases) {
    auto type = TutorialInfoType(value);
    // The reply to the case before has left its bits in the state.
    team->team->tutorialState = 0;
    EXPECT_EQ(tutorials.judgeTutorialPassed(type), bit == everybody) << value;
    tutorials.ShowTutorial(screen, type);
    EXPECT_EQ(tutorials.isCurTutorial(type), isShown) << value;
    tutorials.closeTutorialWindow(0);
    if (bit == everybody) continue;
    tutorials.tutorialInfoPassed(type);
    // Bits such as 49 don't fit an int, so the shifted one must have 64 bits. Type 10 has bit 1
    // and sends 2.
    EXPECT_EQ(sent<ChangeTutorialState>()->tutorialStateType, int64_t(1) << bit) << value;
    EXPECT_TRUE(wait([&] { return tutorials.judgeTutorialPassed(type); })) << value;
    tutorials.ShowTutorial(screen, type);
    EXPECT_FALSE(tutorials.isShowTutorial()) << value;
  }
  tutorials.ShowTutorial(screen, None);
  EXPECT_FALSE(tutorials.isShowTutorial());
}

// The screen below is drawn by a camera, the page without one.
TEST_F(TutorialTest, ShowsPagesInOrderAndMarksTheControls) {
  auto& eye = create("eye").add<Camera>();
  eye.orthographic = true;
  eye.node().setPos({50, 20, -10});
  canvas.mode = CanvasMode::Camera;
  canvas.camera = eye;
  auto& button = PlainParts::addPart(screen, "button", {300, -200}, {80, 40});
  TutorialInfoMagnet::add(button, Info_08_1, 1);
  // Lies far away at x = 5000, yet its step must still get a ring that can be tapped.
  TutorialInfoMagnet::add(PlainParts::addPart(screen, "unseen", {5000, 0}, {80, 40}), Info_08_1, 2);
  frame();

  tutorials.ShowTutorial(screen, Info_08);
  // The second call must not queue the type again, or a window would still be open at the end.
  for (int i = 0; i < 2; ++i) tutorials.ShowTutorial(screen, Info_08_1);
  tutorials.registerLinkAction(Info_08_1, 1, noting("weapon "));
  EXPECT_EQ(page(), "");
  frame();
  EXPECT_EQ(page(), "info_08");
  turn();
  EXPECT_EQ(page(), "info_08_1");
  turn();
  turn();  // has no effect, since this page waits for a click
  ASSERT_EQ(page(), "info_08_1.1");
  // Compares places on the screen, as the two nodes belong to differently drawn canvases and their
  // own coordinates don't match.
  EXPECT_LT(Vector2::Distance(screenPlace(ring()), screenPlace(button)), 1);
  tap(ring());
  EXPECT_EQ(told, "weapon ");
  ASSERT_EQ(page(), "info_08_1.2");
  // Step 1 is over by now, so a tap on the ring of step 2 must not run this action.
  tutorials.registerLinkAction(Info_08_1, 1, noting("late "));
  tap(ring());
  EXPECT_EQ(told, "weapon ");
  EXPECT_FALSE(tutorials.isShowTutorial());
  EXPECT_TRUE(wait([&] { return tutorials.judgeTutorialPassed(Info_08) && tutorials.judgeTutorialPassed(Info_08_1); }));
}

TEST_F(TutorialTest, SkipsWaitingPagesThatWereCompletedMeanwhile) {
  for (auto type : {Info_17, Info_18, Info_19}) tutorials.ShowTutorial(screen, type);
  // Completes Info_18 while it waits behind Info_17, so closing Info_17 must lead straight to
  // Info_19.
  team->team->tutorialState |= 1 << 18;
  tutorials.closeTutorialWindow(screen.instanceId() + 1);  // the id of another screen
  EXPECT_TRUE(tutorials.isCurTutorial(Info_17));
  tutorials.closeTutorialWindow(0);
  EXPECT_TRUE(tutorials.isCurTutorial(Info_19));
}

TEST_F(TutorialTest, HidingTheScreenClosesItsPagesUncompleted) {
  for (auto type : {Info_17, Info_18, Info_01}) tutorials.ShowTutorial(screen, type);
  screen.setActive(false);
  // The window counts frames after its screen is hidden, so one frame may not be enough to close
  // it.
  for (int i = 0; i < 30; ++i) frame();
  EXPECT_TRUE(tutorials.isCurTutorial(Info_01)) << "the page that starts the first quest must stay open";
  EXPECT_FALSE(tutorials.judgeTutorialPassed(Info_17) || tutorials.judgeTutorialPassed(Info_18));
}

TEST_F(TutorialTest, TextDoesNotCoverTheMarkedControl) {
  for (float y : {-150.f, 0.f, 100.f, 300.f}) {
    auto& button = PlainParts::addPart(screen, "button", {0, y}, {80, 40});
    TutorialInfoMagnet::add(button, Info_09_2, 1);
    tutorials.ShowTutorial(screen, Info_09_2);
    frame();
    turn();
    ASSERT_EQ(page(), "info_09_2.1");
    auto words = ring().parent()->parent()->findBelow("panel");
    // The page is drawn without a camera, hence the null one. The panel is looked up two levels
    // above the ring.
    EXPECT_FALSE(contains(*words->rect(), screenPlace(button), nullptr)) << y;
    // Closing doesn't complete the type, so the next height can show it again. The button must go
    // too, or two controls would be marked as step 1.
    tutorials.closeTutorialWindow(0);
    destroyNow(button);
  }
}

// The action set first is kept, and running it uses it up.
TEST_F(TutorialTest, TriggerRunsOnce) {
  tutorials.setTriggerTutorial(Info_09_2, noting("first "));
  tutorials.setTriggerTutorial(Info_09_2, noting("second "));
  for (int i = 0; i < 2; ++i) tutorials.activateTriggerTutorial(Info_09_2);
  EXPECT_EQ(told, "first ");
}

TEST_F(TutorialTest, NextCharacterHasItsOwnPages) {
  tutorials.ShowTutorial(screen, Info_02);
  tutorials.ShowTutorial(screen, Info_03);
  tutorials.setTriggerTutorial(Info_09_2, noting("old "));
  // Must drop the open page, the waiting Info_03 and the trigger, none of which may reach the
  // character that signs in next.
  Session::instance->Logout();
  EXPECT_FALSE(tutorials.isShowTutorial());
  signIn(8);
  tutorials.activateTriggerTutorial(Info_09_2);
  EXPECT_EQ(told, "");
  tutorials.ShowTutorial(screen, Info_02);
  EXPECT_TRUE(tutorials.isCurTutorial(Info_02));
  tutorials.closeTutorialWindow(0);
  EXPECT_FALSE(tutorials.isShowTutorial());
}

using FirstQuest = MapTest;

TEST_F(FirstQuest, StartsByItselfOnlyOnceOnADevice) {
  int started = 0;
  for (bool isRestarted : {false, true}) {
    // Imitates a restart: the new module has lost its fields, so the count can stay at 1 only if
    // the start is remembered outside it.
    if (isRestarted) ModuleManager::ReleaseModule<TutorialMgr>();
    auto& tutorials = module<TutorialMgr>();
    tutorials.linkAction_QuestStart = [&] { ++started; };
    for (int field = 0; field < 2; ++field) {
      tutorials.QuestAutoStart();
      frame();
      EXPECT_EQ(started, 1) << isRestarted << field;
    }
  }
}

TEST_F(FirstQuest, DoesNotStopAHeroThatIsAlreadyWorkingOnIt) {
  point("town", NpcType::Normal, "smith", {20, 0, 0});
  QuestTask task;
  task.type = QuestTaskType::VisitNpc;
  task.npcId = "town_smith";
  QuestManager quests;
  work(quests, task);
  // Makes sure that the hero really has a quest, without which the check below would prove
  // nothing.
  ASSERT_TRUE(quests.activeQuest());
  bool isClicked = false;
  auto& tutorials = module<TutorialMgr>();
  tutorials.linkAction_QuestStart = [&] { isClicked = true; };
  tutorials.QuestAutoStart();
  frame();
  EXPECT_FALSE(isClicked);
}

}  // namespace
}  // namespace Kelvo
