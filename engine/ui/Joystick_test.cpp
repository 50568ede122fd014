/*
 * Drives a joystick with simulated fingers and checks its direction, the places of its pad and
 * knob, and the number of taps and moves. finger() and lift() each pass one input to the engine
 * and then run a step, so the handlers have run before the next check. Offsets count from the
 * centre of the canvas, where the pad rests 100 to the left.
 */
#include "engine/ui/Joystick.h"

#include "engine/ui/TestFinger.h"

namespace engine {
namespace {

struct JoystickTest : FingerTest {
  JoystickTest() {
    stick.onTap.add(stick, [this](Joystick&) { ++taps; });
    stick.onMoved.add(stick, [this](Joystick&) { ++moves; });
    stick.pad = pad;
    stick.knob = create("knob", &pad.node()).add<Rect>();
    pad.node().setPos({-100, 0, 0});
    area.setActive(true);
  }
  // The flag is shared by all joysticks, so it would otherwise leak into the next test.
  ~JoystickTest() override { Joystick::fixedPlace = false; }
  void finger(int id, const Vector2& offset, bool down = false) {
    if (down)
      input().fingerDown(id, centre + offset);
    else
      input().fingerMove(id, centre + offset);
    engine.step(fingerFrame);
  }
  void lift(int id) {
    input().fingerUp(id, centre);
    engine.step(fingerFrame);
  }
  Node& inactive(Node& node) {
    node.setActive(false);
    return node;
  }
  // The area starts inactive, and the constructor activates it once pad and knob are set. The
  // order of these members matters, since the later ones are created from the earlier ones.
  Node& area = inactive(addGraphic("area", canvas.node(), {600, 400}));
  Joystick& stick = area.add<Joystick>();
  Rect& pad = create("pad", &area).add<Rect>();
  int taps = 0, moves = 0;
};

TEST_F(JoystickTest, MovesToTheTouchAndFollowsTheFinger) {
  finger(0, {50, 20}, true);
  EXPECT_EQ(pad.node().pos(), (Vector3{50, 20, 0}));
  // 50 above the press, with a radius of 100, gives half the full length. The next drag, 300 to
  // the right, is clamped to 1.
  finger(0, {50, 70});
  EXPECT_EQ(stick.direction(), (Vector2{0, 0.5f}));
  EXPECT_EQ(stick.knob->node().pos(), (Vector3{0, 50, 0}));
  finger(0, {350, 20});  // outside its own area
  EXPECT_EQ(stick.direction(), Vector2::right);
  lift(0);
  EXPECT_EQ(stick.direction(), Vector2::zero);
  EXPECT_EQ(pad.node().pos(), (Vector3{-100, 0, 0}));
  EXPECT_EQ(stick.knob->node().pos(), Vector3::zero);
  EXPECT_EQ(moves, 1);
  EXPECT_EQ(taps, 0);
  tap(centre);
  EXPECT_EQ(moves, 1);
  EXPECT_EQ(taps, 1);

  finger(0, {}, true);
  finger(0, {5, 0});
  EXPECT_FLOAT_EQ(stick.direction().x, 0.05f) << "the stick must follow the finger immediately";
  lift(0);
  EXPECT_EQ(moves, 1);
  EXPECT_EQ(taps, 2) << "a small movement must still count as a tap";
}

TEST_F(JoystickTest, RestingPositionDoesNotDependOnTheTouch) {
  for (bool isHeld : {false, true}) {
    if (isHeld) finger(0, {100, 0}, true);
    // The held pad sits 200 to the right of its resting place, which restsAt() has to take back
    // out.
    EXPECT_TRUE(stick.restsAt(centre + Vector2(-100, 0))) << isHeld;
    EXPECT_FALSE(stick.restsAt(centre + Vector2(100, 0))) << isHeld;
  }
}

TEST_F(JoystickTest, FixedPadDoesNotMoveToTheTouch) {
  Joystick::fixedPlace = true;
  finger(0, {-90, 0}, true);
  finger(0, {-70, 0});
  // The direction counts from the pad and not from the press: -70 is 30 to the right of -100.
  EXPECT_EQ(stick.direction(), (Vector2{0.3f, 0}));
  EXPECT_EQ(pad.node().pos(), (Vector3{-100, 0, 0}));
}

TEST_F(JoystickTest, PadReturnsToItsRestingPositionAfterARotation) {
  area.setActive(false);
  pad.setAnchors({0, 0}, {0, 0});
  pad.setAnchoredPos({80, 80});
  Rect::of(area).setSize({800, 600});  // the screen was rotated
  // No finger holds the stick, so this has to leave the pad where it is.
  stick.reset();
  area.setActive(true);
  finger(0, {50, 20}, true);
  lift(0);
  EXPECT_EQ(pad.anchoredPos(), (Vector2{80, 80}));

  area.setActive(false);
  auto& fresh = copy(area, &canvas.node());
  fresh.get<Joystick>()->reset();  // must not move a pad that was never touched
  EXPECT_EQ(fresh.child(0).rect()->anchoredPos(), (Vector2{80, 80}));
}

TEST_F(JoystickTest, IsReleasedByASecondFingerAndByReset) {
  finger(0, {}, true);
  finger(0, {50, 0});
  // The second press only releases the stick and doesn't take it over, so later drags and releases
  // of both fingers are ignored.
  finger(1, {0, 50}, true);
  EXPECT_EQ(stick.direction(), Vector2::zero);
  finger(0, {90, 0});
  finger(1, {0, 90});
  EXPECT_EQ(stick.direction(), Vector2::zero);
  lift(0);
  lift(1);
  EXPECT_EQ(taps + moves, 0);

  finger(0, {}, true);
  finger(0, {50, 0});
  area.setActive(false);
  EXPECT_EQ(stick.direction(), Vector2::zero);
}

}  // namespace
}  // namespace engine
