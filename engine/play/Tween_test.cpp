/*
 * Drives tweens frame by frame through the scene fixture and checks the values they write, when
 * they end and whether their callbacks run. The fixture's number() animates one float linearly, so
 * that expected values follow from simple proportions, and done counts the callbacks. A frame()
 * without an argument advances game time by 0.1 s, and the expected numbers rest on that. The
 * easing curves are checked separately, without a scene.
 */
#include "engine/play/Tween.h"

#include "engine/scene/SceneTest.h"
#include "engine/ui/Canvas.h"

namespace engine {
namespace {

struct TweenTest : SceneTest {
  Tween number(float end, float seconds) {
    return tween([this] { return value; }, [this](float v) { value = v; }, end, seconds).ease(Ease::Linear);
  }
  float value = 0;
  int done = 0;
  Node& node = create("node");
};

TEST_F(TweenTest, EndsExactlyAfterDelayAndDuration) {
  number(10, 0.5f).delay(0.2f).onDone([this] { ++done; });
  // The delay takes two frames, so the third is 0.1 s into the tween: 1 + (10 - 1) * 0.1 / 0.5 =
  // 2.8. The seventh reaches the end, and the eighth shows that the callback isn't repeated.
  float expected[] = {1, 1, 2.8f, 4.6f, 6.4f, 8.2f, 10, 10};
  for (int i = 0; i < 8; ++i) {
    frame();
    if (i == 0) value = 1;  // start value, which is read after the delay
    EXPECT_NEAR(value, expected[i], 1e-5f) << i;
    EXPECT_EQ(done, i >= 6) << i;
  }
  frameTime.timeScale = 0;
  auto halted = number(0, 0.1f);
  for (int i = 0; i < 5; ++i) frame();
  EXPECT_TRUE(halted.isRunning());
}

TEST_F(TweenTest, StartsCountingInTheNextFrame) {
  node.name = "a";
  node.add<FrameProbe>();
  // The tween starts within the first frame, whose time doesn't count for it. After the second,
  // half of its 0.2 s have passed, which gives 5.
  Probe::acts["a.begin"] = [this](Probe&) { number(10, 0.2f); };
  frame();
  EXPECT_EQ(value, 0);
  frame();
  EXPECT_EQ(value, 5);
}

TEST_F(TweenTest, CanBeKilledOrFinishedEarly) {
  auto killed = number(10, 1).onDone([this] { ++done; });
  frame();
  killed.kill();
  frame();
  EXPECT_NEAR(value, 1, 1e-5f);
  EXPECT_EQ(done, 0);

  auto bound = tweenPos(node, {1, 2, 3}, 1).onDone([this] { ++done; });
  // Still in its delay when it is finished, so finishing has to skip that too.
  auto other = number(20, 1).delay(5).onDone([this] {
    ++done;
    number(30, 1);  // isn't finished by the same call
  });
  finishTweens(&node);
  EXPECT_EQ(node.pos(), (Vector3{1, 2, 3}));
  EXPECT_TRUE(other.isRunning());
  finishTweens();
  EXPECT_EQ(value, 20);
  EXPECT_EQ(done, 2);
  frame();
  EXPECT_GT(value, 20);
  EXPECT_FALSE(bound.isRunning());
}

TEST_F(TweenTest, EndsWithItsNodeAndDoesNotAffectOthersWhenItFails) {
  auto lost = tweenScale(node, Vector3::zero, 0.1f).onDone([this] { ++done; });
  // The setter throws, yet two frames leave one log entry, because the tween ends at its first
  // failure.
  tween([] { return 0; }, [](int) { throw Error("broken"); }, 5, 1);
  auto good = number(10, 0.1f);
  destroy(node);
  frame();
  frame();
  EXPECT_EQ(done, 0);
  EXPECT_FALSE(lost.isRunning());
  EXPECT_EQ(value, 10);
  EXPECT_EQ(log.take().size(), 1u);
}

TEST_F(TweenTest, TweensGraphicsPathsAndShakes) {
  auto& picture = node.add<Graphic>();
  auto& group = node.add<CanvasGroup>();
  tweenAlpha(picture, 0, 0.2f).ease(Ease::Linear);
  tweenAlpha(group, 0, 0.2f).ease(Ease::Linear);
  tweenSize(picture.rect(), {200, 50}, 0.2f).ease(Ease::Linear);
  frame();
  EXPECT_EQ(picture.colour, (Colour{1, 1, 1, 0.5f}));
  EXPECT_EQ(group.alpha, 0.5f);
  EXPECT_EQ(picture.rect().size(), (Vector2{150, 75}));

  auto& ship = create("ship");
  ship.setPos({5, 0, 0});
  auto& flag = create("flag", &ship);
  tweenWorldPos(flag, {7, 0, 0}, 0.1f);
  frame();
  EXPECT_EQ(flag.pos(), (Vector3{2, 0, 0}));

  for (auto type : {PathType::Linear, PathType::CatmullRom}) {
    auto& walker = create("walker");
    tweenPath(walker, {{0, 0, 3}, {4, 0, 3}}, type, 1.2f).ease(Ease::Linear);  // the sides are 3, 4 and 5 long
    for (int i = 1; i <= 12; ++i) {
      frame();
      // At 12 units in 12 frames, the fifth frame is 3 units along z and then 2 along x.
      if (type == PathType::Linear && i == 5) EXPECT_EQ(walker.pos(), (Vector3{2, 0, 3}));
      if (i == 6) EXPECT_GT(walker.pos().x, 2.5f);
    }
    EXPECT_EQ(walker.pos(), Vector3::zero);
  }
  auto& shaken = create("shaken");
  tweenShake(shaken, {0, 2, 0}, 0.2f);
  frame(0.05f);
  EXPECT_NE(shaken.pos().y, 0);
  EXPECT_EQ(shaken.pos().x, 0);
  frame(0.15f);
  EXPECT_EQ(shaken.pos(), Vector3::zero);
}

TEST(EaseTest, EveryEaseGoesFromZeroToOne) {
  for (auto& [name, number] : enumNames<Ease>().entries()) {
    auto ease = Ease(number);
    EXPECT_EQ(eased(ease, 0), 0) << name;
    EXPECT_EQ(eased(ease, 1), 1) << name;
    // Catches a curve that jumps right next to its ends, which the exact checks above would miss.
    EXPECT_NEAR(eased(ease, 0.0001f), 0, 0.01f) << name;
    EXPECT_NEAR(eased(ease, 0.9999f), 1, 0.01f) << name;
    if (name.starts_with("InOut")) EXPECT_NEAR(eased(ease, 0.5f), 0.5f, 0.01f) << name;
  }
  EXPECT_EQ(eased(Ease::InQuad, 0.5f), 0.25f);
  EXPECT_EQ(eased(Ease::OutQuad, 0.5f), 0.75f);
}

}  // namespace
}  // namespace engine
