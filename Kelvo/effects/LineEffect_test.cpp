/*
 * Checks line effects, their named configurations and Shake by stepping frames and comparing
 * points, offsets and lifetimes. The fixture supplies a beam and a target at (20, 0, 0), and the
 * tests adjust the data before they create an effect. The frame counts fit frames of 0.1 seconds.
 */
#include "Kelvo/effects/LineEffect.h"

#include "engine/view/Renderer.h"
#include "Kelvo/battle/scene/BattleTime.h"
#include "Kelvo/effects/EffectsTest.h"
#include "Kelvo/effects/EffectTargetPos.h"
#include "Kelvo/effects/LineEffect2.h"
#include "Kelvo/effects/LineEffectManager.h"
#include "Kelvo/effects/Shake.h"

namespace Kelvo {
namespace {

using LineType = LineEffectConfig::LineType;

// lines() skips inactive renderers, so lines that went back to the pool no longer count. Only eff2
// has a path, hence one line per effect.
struct LineEffectTest : EffectsTest {
  static List<LineRenderer*> lines() {
    List<LineRenderer*> lines = empty;
    for (auto& line : findAll<LineRenderer>())
      if (line->isActiveAndEnabled()) lines.add(line.get());
    return lines;
  }
  LineEffectData data{.eff2 = ResourcePath("effect/beam.template")};
  const Ref<EffectTargetPos> target = make<EffectTargetPos>(Vector3(20, 0, 0), EffectTargetPos::Owner());
};

// With the target 20 away, the Static line has 21 points at a distance of 1. The trail of 8
// segments starts at 0.75 * 20 = 15 and advances by 5 / 8 = 0.625. The trail of length 0 has only
// its head, at 20, and get(1) past the end is expected to give 0.
TEST_F(LineEffectTest, FollowsThePathOfItsHolder) {
  const struct {
    LineType type;
    int length, points;
    float first, second;
  } cases[] = {{LineType::Static, 0, 21, 0, 1}, {LineType::Trail, 8, 9, 15, 15.625f}, {LineType::Trail, 0, 1, 20, 0}};
  for (auto& c : cases) {
    data.lineType = c.type;
    data.trailLength = c.length;
    data.rateLength = 0.25f;
    auto effect = LineEffect::create(nullptr, Vector3(), data, body, *target);
    ASSERT_EQ(lines().size(), 1);
    auto& points = lines()[0]->points;
    EXPECT_EQ(points.size(), c.points);
    EXPECT_NEAR(points[0].x, c.first, 1e-4f);
    EXPECT_NEAR(points.get(1).x, c.second, 1e-4f);
    destroyNow(effect->node());
    EXPECT_TRUE(lines().isEmpty());
  }
  EXPECT_FALSE(LineEffect::create(nullptr, Vector3(), {}, body, *target));
}

// No target is given, so the last point is the origin. The effect survives four frames and ends in
// the fifth, when 0.5 seconds are reached.
TEST_F(LineEffectTest, FollowsBothEndsUntilItsTimeIsOver) {
  data.lineType = LineType::LinkedStatic;
  data.duration = 0.5f;
  auto& hand = create("hand");
  auto effect = LineEffect::create(hand, {0, 1, 0}, data, body, nullptr);
  hand.setPos({5, 0, 0});
  frame();
  EXPECT_EQ(lines()[0]->points[0], Vector3(5, 1, 0));
  EXPECT_EQ(lines()[0]->points.last(), Vector3());
  for (int i = 0; i < 3; ++i) frame();
  EXPECT_TRUE(effect);
  frame();
  EXPECT_FALSE(effect);
  EXPECT_TRUE(lines().isEmpty());
}

// A line is created and destroyed together with the object of its effect.
TEST_F(LineEffectTest, BelongsToAnEffect) {
  auto effect = glow();
  effect->lineEffectData = data;
  effect->lineEffectData.duration = 0.5f;
  spawner->Play(body, *target, 0, effect);
  EXPECT_EQ(lines().size(), 1);
  // Two frames more than the line needs for its 0.5 seconds.
  for (int i = 0; i < 7; ++i) frame();
  EXPECT_TRUE(lines().isEmpty());
  EXPECT_FALSE(body.spawned->active());
}

// The body moves after create(). A still line keeps its first place at (0, 1, 0) and its way of
// (20, -1, 0), while the other starts anew from (5, 1, 0).
TEST_F(LineEffectTest, ConnectsAHolderToItsTarget) {
  auto effect = make<EffectData>();
  effect->lineEffectData = data;
  effect->pos = {0, 1, 0};
  body.place.parent = body.node();
  for (bool still : {false, true}) {
    effect->lineEffectData.still = still;
    body.node().setPos({});
    auto line = LineEffect2::create(effect, body, *target);
    body.node().setPos({5, 0, 0});
    frame();
    EXPECT_EQ(line->node().worldPos(), still ? Vector3(0, 1, 0) : Vector3(5, 1, 0));
    EXPECT_EQ(lines()[0]->points, (List<Vector3>{{}, still ? Vector3(20, -1, 0) : Vector3(15, -1, 0)}));
    destroy(line->node());
    frame();
    EXPECT_TRUE(lines().isEmpty());
  }
}

// "beam" is in both containers with different widths, so a width of 3 shows that cacheTable wins.
TEST_F(LineEffectTest, ManagerFindsLinesByName) {
  auto manager = LineEffectManager::Instance();
  manager->effects = {{"chain", {.width = 1}}, {"beam", {.width = 2}}};
  manager->cacheTable.set("beam", {.width = 3});
  EXPECT_EQ(manager->findConfig("chain")->width, 1);
  EXPECT_EQ(manager->findConfig("beam")->width, 3);
  EXPECT_FALSE(manager->findConfig("rope"));
}

// A duration of 0 ends the shake within play() itself, before any frame. The shake of 0.3 seconds
// is over after four frames and must leave no offset.
TEST_F(LineEffectTest, ShakesForAWhile) {
  auto& shake = create("shaken").add<Shake>();
  shake.play(2, 0);
  EXPECT_FALSE(shake.isPlaying());
  shake.play(2, 0.3f);
  frame();
  EXPECT_NE(shake.pos, Vector3());
  EXPECT_TRUE(shake.isPlaying());
  for (int i = 0; i < 3; ++i) frame();
  EXPECT_EQ(shake.pos, Vector3());
  EXPECT_FALSE(shake.isPlaying());
}

}  // namespace
}  // namespace Kelvo
