/*
 * Checks that the second tap of a double tap is ignored only where a click has just made its own
 * node disappear. The window covers the button behind it, so clicks counts the taps that got
 * through.
 */
#include "engine/ui/StrayTap.h"

#include "engine/ui/Control.h"
#include "engine/ui/TestFinger.h"

namespace engine {
namespace {

// A window with a button that closes it, in front of another button.
struct StrayTapTest : FingerTest {
  StrayTapTest() {
    StrayTap::pause = 0.3;
    behind.onClick.add(behind, [this](Button&) { ++clicks; });
    close.onClick.add(close, [this](Button&) { window.setActive(false); });
  }
  Button& behind = addGraphic("behind", canvas.node(), {200, 200}).add<Button>();
  Node& window = addGraphic("window", canvas.node(), {400, 400});
  Button& close = addGraphic("close", window, {100, 100}).add<Button>();
  int clicks = 0;
};

TEST_F(StrayTapTest, DoubleTapClosesAWindowWithoutPressingWhatIsBehind) {
  tap(centre);
  EXPECT_FALSE(window.active());
  // About 14 units away, within the reach of 720 / 15 = 48; the later tap at 80 is beyond it.
  tap(centre + Vector2(10, 10));
  EXPECT_EQ(clicks, 0);
  tap(centre + Vector2(80, 0));
  EXPECT_EQ(clicks, 1) << "a tap on another place must count at once";

  window.setActive(true);
  tap(centre);
  engine.step(0.3f);
  tap(centre);
  EXPECT_EQ(clicks, 2) << "a player who has seen the window close may press what was behind it";
}

TEST_F(StrayTapTest, TapDuringTheLongFrameThatClosesTheWindowIsIgnored) {
  tap(centre);
  input().fingerDown(0, centre);
  // isLikely() subtracts the length of the current frame, so this half second doesn't use up the
  // pause of 0.3.
  engine.step(0.5f);
  input().fingerUp(0, centre);
  engine.step(fingerFrame);
  EXPECT_EQ(clicks, 0);
}

TEST_F(StrayTapTest, ButtonThatStaysCanBePressedRapidly) {
  window.setActive(false);
  for (int i = 0; i < 5; ++i) tap(centre);
  EXPECT_EQ(clicks, 5);
}

}  // namespace
}  // namespace engine
