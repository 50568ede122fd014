/*
 * Tests the power-saving mode with a simulated clock, device and finger: when it starts and ends,
 * how it darkens, and what it shows. Two kinds of time are involved. The idle time comes from the
 * clock, which passSeconds advances, while darkening and the refresh of the signs follow the frame
 * time given to frame(). The fixture enters a field by hand, since the mode doesn't start by
 * itself elsewhere.
 */
#include "Kelvo/platform/BatterySaver.h"

#include "engine/platform/TestDevice.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/TestFinger.h"
#include "engine/view/Screen.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/login/LoginProcess.h"
#include "Kelvo/net/SyncedTickProvider.h"
#include "Kelvo/platform/BatterySaveModeOnUI.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {
namespace {

struct BatterySaverTest : KelvoTest {
  BatterySaverTest() {
    create("events").add<EventSystem>();
    module<AssetLoader>();
    module<BatterySaver>();
    saver->OnBattleStageInit(&field);
    // Differs from 15 and 30, so the tests can tell that the mode and the option really set the
    // rate.
    application().frameRate = 60;
  }
  // Advances the device's clock and runs a frame.
  void passSeconds(int seconds) {
    // Only the clock moves by this time; the frame itself isn't made longer, so the screen doesn't
    // darken by it.
    clock.AddTestTick(seconds * ticksPerSecond);
    frame();
  }
  static Live<BatterySaveModeOnUI> ui() { return find<BatterySaveModeOnUI>(); }
  static float shade() { return ui()->brightControl->colour.a; }

  TimeUtil::TestTickProvider clock;
  TestPlatform platform;
  FieldData field;
  // Refers to the module's static handle, which is filled only when the constructor creates the
  // module.
  Live<BatterySaver>& saver = BatterySaver::Instance;
};

TEST_F(BatterySaverTest, SavesPowerWhenTheScreenIsNotTouched) {
  passSeconds(300);
  EXPECT_FALSE(saver->saveMode());
  input().fingerDown(0, {5, 5});
  // The finger is down in this frame, so the idle time restarts at 301 seconds instead of starting
  // the mode. The next 300 are again not enough.
  passSeconds(1);
  input().fingerUp(0, {5, 5});
  passSeconds(300);
  EXPECT_FALSE(saver->saveMode());
  passSeconds(-1000);  // the clock has been set back
  passSeconds(0);
  EXPECT_FALSE(saver->saveMode());
  // The clock goes from -399 to 901 seconds, which is 600 after the last touch at 301.
  passSeconds(1300);
  ASSERT_TRUE(saver->saveMode());
  EXPECT_TRUE(ui());
  EXPECT_EQ(application().frameRate, 15);

  frame(9.9f);
  EXPECT_EQ(shade(), 0);
  // The 10 bright seconds end within this frame. It and the next one each take 0.25 off the
  // brightness, which leaves 0.5. Five more would take 1.25, but the limit of 0.2 keeps the shade
  // at 0.8.
  frame(0.5f);
  frame(0.5f);
  EXPECT_NEAR(shade(), 0.5f, 0.01f);
  for (int i = 0; i < 5; ++i) frame(0.5f);
  EXPECT_NEAR(shade(), 0.8f, 0.001f);

  // Leaving the mode must apply the player's option, here 30 frames per second, and not the 60
  // from before.
  settings().set("refreshRate", 0);
  saver->resetBatterSaver();
  EXPECT_FALSE(saver->saveMode());
  EXPECT_FALSE(ui());
  EXPECT_EQ(application().frameRate, 30);
  settings().set("refreshRate", 1);
  saver->setOptionEnabled(2);  // completely dark
  passSeconds(301);
  for (int i = 0; i < 20; ++i) frame(1);
  EXPECT_EQ(shade(), 1);
  // The pause itself changes nothing; the return from it ends the mode.
  engine.pause(true);
  EXPECT_TRUE(saver->saveMode());
  engine.pause(false);
  EXPECT_FALSE(saver->saveMode());
}

TEST_F(BatterySaverTest, StartsOnlyInFieldsAndIfEnabled) {
  saver->setOptionEnabled(0);
  passSeconds(1000);
  EXPECT_FALSE(saver->saveMode());
  saver->EnterSaveMode();
  EXPECT_TRUE(saver->saveMode());
  saver->setOptionEnabled(1);
  EXPECT_FALSE(saver->saveMode());
  // Still a battle but without a field, so even 1000 idle seconds don't start the mode.
  saver->OnBattleStageRelease(SceneType::Battle, nullptr);
  passSeconds(1000);
  EXPECT_FALSE(saver->saveMode());
  saver->EnterSaveMode();
  saver->OnBattleStageRelease(SceneType::Battle, &field);
  EXPECT_TRUE(saver->saveMode());
  saver->OnBattleStageRelease(SceneType::LoginScene, nullptr);
  EXPECT_FALSE(saver->saveMode());
}

TEST_F(BatterySaverTest, StopsDrawingTheMainScreen) {
  auto& node = create("main");
  MainUI::instance = node.add<MainUI>();
  // No uiCamera is set, so the canvas itself has to be switched off.
  auto canvas = MainUI::instance->mainCanvas = node.add<Canvas>();
  saver->EnterSaveMode();
  EXPECT_FALSE(canvas->isActiveAndEnabled());
  saver->resetBatterSaver();
  EXPECT_TRUE(canvas->isActiveAndEnabled());
}

TEST_F(BatterySaverTest, DoesntStartWhenTheClockIsCorrected) {
  module<SyncedTickProvider>();
  auto reply = make<TimeSync::Result>();
  // An hour is far beyond the idle limit, so the mode would start in the next frame if the
  // correction counted as idle time.
  reply->servertick = TimeUtil::NowTicks() + ticksPerHour;
  make<LoginProcess::EnterBattleState>()->OnMsg(reply);
  frame();
  EXPECT_FALSE(saver->saveMode());
}

TEST_F(BatterySaverTest, DraggingTheStarReturnsToTheGame) {
  // Landscape and portrait, since the finger's way is compared with a track length in pixels.
  for (auto [width, height] : {std::pair(1280, 720), {720, 1280}}) {
    screen.width = width;
    screen.height = height;
    saver->EnterSaveMode();
    frame();
    // 15 seconds, which is more than the 10 bright ones.
    for (int i = 0; i < 30; ++i) frame(0.5f);
    EXPECT_GT(shade(), 0);
    auto star = screenPlace(*ui()->starObj);
    float track = ui()->getStarMoveDistance();
    ASSERT_GT(track, 0);
    auto move = [&](float way) {
      input().fingerMove(0, star + Vector2(way, 0));
      frame();
    };
    input().fingerDown(0, star);
    frame();
    EXPECT_EQ(shade(), 0);
    move(-50);
    EXPECT_EQ(screenPlace(*ui()->starObj), star);
    move(track * 0.9f);
    EXPECT_NEAR(screenPlace(*ui()->starObj).x - star.x, track * 0.9f, 0.1f);  // follows the finger
    input().fingerUp(0, star + Vector2(track * 0.9f, 0));
    frame();
    frame();
    EXPECT_TRUE(saver->saveMode());
    EXPECT_EQ(screenPlace(*ui()->starObj), star);
    input().fingerDown(0, star);
    frame();
    // One pixel beyond the end, so that rounding can't leave the rate just below 1.
    move(track + 1);
    EXPECT_FALSE(saver->saveMode());
    input().releaseAll();
    frame();
  }
  // The screen is shared, so the next test needs its default size back.
  screen = {};
}

TEST_F(BatterySaverTest, ShowsTheStateOfTheDevice) {
  const struct {
    float level;
    // The levels lie on the limits or just below, where a wrong comparison would show.
    int bars;
  } cases[] = {{0.1f, 0}, {0.2f, 1}, {0.39f, 1}, {0.4f, 2}, {0.6f, 3}, {0.8f, 4}, {1, 4}};
  saver->EnterSaveMode();
  for (auto& row : cases) {
    platform.device->level = row.level;
    platform.device->charging = row.bars > 3 ? Charge::Full : Charge::Discharging;
    platform.device->reach = row.bars > 1 ? NetworkKind::Mobile : NetworkKind::Local;
    // Longer than the refresh interval of one second, so each row reaches the screen.
    frame(1.1f);
    auto& shown = *ui();
    // Counts only bars whose parents are active too. At 0.1 the first bar is itself active, but
    // its parent batteryNormal is hidden.
    EXPECT_EQ(shown.batteryBars.count([](auto& bar) { return bar->activeInScene(); }), row.bars) << row.level;
    EXPECT_EQ(shown.batteryRed->active(), row.bars == 0);
    EXPECT_EQ(shown.batteryCharging->active(), row.bars > 3);
    EXPECT_EQ(shown.netLTE->active(), row.bars > 1);
    EXPECT_EQ(shown.netWIFI->active(), row.bars <= 1);
  }
}

}  // namespace
}  // namespace Kelvo
