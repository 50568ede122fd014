/*
 * Runs tweens, curve animations and screen effects on simulated frames and compares the nodes with
 * values worked out by hand. Most checks follow one pattern: configure a component, start it, let
 * some time pass and read the position, scale or opacity. Since the components only move on when a
 * frame runs, the tests decide exactly how far each animation gets, and a check placed before the
 * next frame sees the state right after a call.
 */
#include "engine/play/Particles.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/view/Camera.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/ui/motion/AlphaAnimation.h"
#include "Kelvo/ui/motion/AlphaTween.h"
#include "Kelvo/ui/motion/PositionTween.h"
#include "Kelvo/ui/motion/ScaleTween.h"
#include "Kelvo/ui/motion/UIHighlight.h"
#include "Kelvo/ui/motion/UILinkActionManager.h"
#include "Kelvo/ui/motion/UIParticleClip.h"
#include "Kelvo/ui/motion/WidgetFadeInEffect.h"
#include "Kelvo/ui/parts/Scissor.h"
#include "Kelvo/ui/parts/UIChildScalerWithAnchor.h"

namespace Kelvo {
namespace {

using EaseValue::Method;
using EaseValue::Style;

struct TweensTest : KelvoTest {
  // Runs frames of an eighth of a second, which a float holds exactly, so that sums such as 8 *
  // 0.125 meet an end time without rounding errors. Other amounts are rounded to whole frames, and
  // 0 runs none.
  void pass(float seconds) {
    for (int i = 0; i < std::lround(seconds * 8); ++i) frame(0.125f);
  }
  Node& node = create("node");
};

TEST_F(TweensTest, TweensThatRunOnceStopAtTheEnd) {
  PositionTween::Play(node, {}, {8, 0, 0}, 1, false, Method::Linear, Style::Once);
  auto position = node.get<PositionTween>();
  pass(0.5f);
  EXPECT_FLOAT_EQ(node.pos().x, 4);
  pass(1);
  EXPECT_EQ(node.pos().x, 8);
  EXPECT_FALSE(position->enabled());
  // Rewinding runs from e to s and is applied at once, so the node is at 8 before a frame has
  // passed.
  position->Play(true);
  EXPECT_EQ(node.pos().x, 8);
  pass(1.5f);
  EXPECT_EQ(node.pos().x, 0);

  auto& turning = node.add<RotateTween>();
  turning.e = {0, 80, 0};
  turning.duration = 1;
  turning.hideOnFinish = false;
  turning.Play();
  pass(1);
  frame(0.25f);  // beyond the end
  EXPECT_NEAR(node.rot().ToEulerAngles().y * 57.29578f, 80, 0.01f);
  turning.Play();
  // 0.875 of 80 degrees is 70. The next frame lies beyond the end and disables the tween without
  // turning the node further.
  pass(0.875f);
  frame(0.25f);
  EXPECT_NEAR(node.rot().ToEulerAngles().y * 57.29578f, 70, 0.01f);
  EXPECT_FALSE(turning.enabled());

  ScaleTween::Play(node, 1, 3, 1, false, Method::Linear, Style::Once);
  EXPECT_EQ(node.scale().x, 1);
  pass(2);
  // Changed by hand to show that the finished tween sets its scale again in the next frame.
  node.setScale(Vector3::one);
  pass(0.125f);
  EXPECT_EQ(node.scale().x, 3);  // keeps setting the final scale
  ScaleTween::Play(node, 1, 3, 1, true, Method::Linear, Style::Once);
  pass(1.125f);
  EXPECT_FALSE(node.active());
}

TEST_F(TweensTest, OtherStylesRepeat) {
  struct Case {
    Style style;
    float seconds, scale;
  };
  // The scale goes from 1 to 3 in 2 seconds. PingPong is back at 2 after 3 seconds and at 1 after
  // 4, while Loop and Clamp start again and are halfway after 3. Hiding is switched on, but these
  // styles go on past the first end.
  for (auto [style, seconds, scale] : {Case{Style::PingPong, 2, 3},
                                       {Style::PingPong, 3, 2},
                                       {Style::PingPong, 4, 1},
                                       {Style::Loop, 3, 2},
                                       {Style::Clamp, 3, 2}}) {
    ScaleTween::Play(node, 1, 3, 2, true, Method::Linear, style);
    pass(seconds);
    EXPECT_FLOAT_EQ(node.scale().x, scale) << toText(style) << " after " << seconds;
  }
  auto& turning = node.add<RotateTween>();
  turning.style = Style::Loop;
  turning.e = {0, 80, 0};
  pass(3);
  turning.setDuration(4);  // halfway through a turn
  // A frame without length applies the new duration but doesn't move on: half of 80 degrees is 40.
  frame(0);
  EXPECT_NEAR(node.rot().ToEulerAngles().y * 57.29578f, 40, 0.01f);
}

TEST_F(TweensTest, FadingIsRelativeToTheOpacityAndSkipsOtherTweens) {
  auto& part = create("part", &node).add<Image>();
  part.colour.a = 0.5f;
  auto& other = create("other", &node).add<Image>();
  // Its own tween stays idle, so a change of its opacity could only come from the parent's fade.
  other.node().add<AlphaTween>().autoPlay = false;
  frame();
  auto& fade = node.add<AlphaTween>();
  fade.startDelay = 1;
  fade.s = 0;
  fade.e = 1;
  int ends = 0;
  fade.Play([&] { ++ends; });
  // The delay takes 1 second and the fade 2. After 2 seconds the factor is 0.5, which gives 0.5 *
  // 0.5 = 0.25. After exactly 3 seconds the fade hasn't ended yet; the next frame ends it.
  pass(1);
  EXPECT_EQ(part.colour.a, 0);
  pass(1);
  EXPECT_FLOAT_EQ(part.colour.a, 0.25f);
  EXPECT_EQ(other.colour.a, 1);
  pass(1);
  EXPECT_EQ(ends, 0);
  pass(0.125f);
  EXPECT_EQ(ends, 1);
  EXPECT_FLOAT_EQ(part.colour.a, 0.5f);
  EXPECT_FALSE(node.active());

  node.setActive(true);
  // Has to follow the activation, which restarts the fade through autoPlay. Two seconds are one
  // second of delay and half of the fade.
  fade.setPauseAt(2);
  pass(5);
  EXPECT_FLOAT_EQ(part.colour.a, 0.25f);
  fade.startDelay = 0;
  fade.playTween();
  pass(2.125f);
  EXPECT_FLOAT_EQ(part.colour.a, 0.5f);
}

TEST_F(TweensTest, CurvesAnimateOpacityAndScale) {
  auto& image = node.add<Image>();
  // Inactive while the components are set up, so that they don't start before they have their
  // curves.
  node.setActive(false);
  auto& alpha = node.add<AlphaAnimation>();
  alpha.alphaCurve = Curve::line(0, 1, 2, 0);
  auto& size = node.add<ScaleAnimation>();
  size.animCurve = Curve::line(0, 1, 2, 3);
  size.style = Style::Loop;
  node.setScale({2, 2, 2});
  int ends = 0;
  alpha.onComplete.add(alpha, [&](AlphaAnimation&) { ++ends; });
  // The second run shows that the scale doesn't grow from run to run: after 1 second the curve is
  // at 2, which gives 2 * 2 = 4 both times.
  for (int run = 1; run < 3; ++run) {
    // Activation adds the length of the current frame to the time, so it is set to 0 first.
    frame(0);
    node.setActive(true);
    pass(1);
    EXPECT_FLOAT_EQ(image.colour.a, 0.5f);
    EXPECT_FLOAT_EQ(node.scale().x, 4);
    pass(1.125f);
    EXPECT_EQ(ends, run);
    EXPECT_EQ(image.colour.a, 0);
    EXPECT_FALSE(node.active());
  }
}

TEST_F(TweensTest, PartsSlideInNearestFirst) {
  auto& canvas = create("canvas").add<Canvas>();
  canvas.scale = 2;  // the screen is 640 x 360 canvas units
  frame();
  auto& effect = create("effect", &canvas.node()).add<WidgetFadeInEffect_FromSide>();
  Rect::of(effect.node());
  List<Live<Node>> parts = empty;
  for (auto& pos : {Vector2(-100, 0), Vector2(0, 0), Vector2(200, 0), Vector2(0, 100)}) {
    parts.add(create("part", &effect.node()));
    Rect::of(*parts.last()).setAnchoredPos(pos);
  }
  effect.fromSide = WidgetFadeInEffect_FromSide::FromSide::BothSide;
  effect.SetObjects(parts);
  effect.Play();
  auto away = [&](int i) { return parts[i]->pos().x; };
  // With BothSide, a part left of the middle starts 700 units further left and the others 700
  // further right: -100 becomes -800 and 200 becomes 900.
  EXPECT_FLOAT_EQ(away(0), -800);
  EXPECT_FLOAT_EQ(away(1), 700);
  EXPECT_FLOAT_EQ(away(2), 900);
  frame(0.01f);
  frame(0.05f);
  EXPECT_LT(away(1), 700);  // the nearest part starts first
  EXPECT_FLOAT_EQ(away(3), 700);
  frame(0.03f);
  EXPECT_LT(away(3), 700);  // then the one in the next line
  EXPECT_FLOAT_EQ(away(0), -800);
  frame(0.03f);
  EXPECT_GT(away(0), -800);
  EXPECT_FLOAT_EQ(away(2), 900);
  effect.Play();  // restarts it while it is playing
  effect.Stop();
  // Stopping returns the parts to their own places, even though the second Play() found them
  // shifted.
  EXPECT_FLOAT_EQ(away(0), -100);
  EXPECT_FLOAT_EQ(away(2), 200);

  auto& shrinking = create("shrinking", &canvas.node()).add<WidgetFadeInEffect_ScaleUp>();
  shrinking.SetObjects(parts);
  shrinking.Play();
  frame(0.01f);
  frame(0.2f);
  // These parts start in the order of the list: the first is done, the second is shrinking and the
  // fourth still waits at 1.3.
  EXPECT_EQ(parts[0]->scale().x, 1);
  EXPECT_LT(parts[1]->scale().x, 1.3f);
  EXPECT_EQ(parts[3]->scale().x, 1.3f);
  shrinking.Stop();
  EXPECT_EQ(parts[3]->scale().x, 1);
}

struct RecordingElement : UILinkActionElement {
  static inline std::string story;
  void actionPlay() override { story += node().name + " "; }
};

TEST_F(TweensTest, LinkedElementsPlayInOrderOfTheirDelay) {
  auto& manager = module<UILinkActionManager>();
  auto kind = UILinkActionManager::LinkUIType::Select_NoWear;
  auto add = [&](const char* name, float delay) -> RecordingElement& {
    auto& node = create(name);
    // Activation registers the element by its type and delay, so both must be set before it.
    node.setActive(false);
    auto& element = node.add<RecordingElement>();
    element.curType = kind;
    element.delayTime = delay;
    node.setActive(true);
    manager.registerUILink(element);  // registering it twice has no effect
    return element;
  };
  // Returns what has played since the last call and clears it.
  auto after = [&](float seconds) {
    pass(seconds);
    return std::exchange(RecordingElement::story, {});
  };
  manager.actionUILink(kind);  // nothing is registered yet
  auto& last = add("last", 0.5f);
  auto& second = add("second", 0.25f);
  add("first", -1);
  manager.actionUILink(kind);
  // No frame has passed: an element without a delay plays within actionUILink().
  EXPECT_EQ(after(0), "first ");
  EXPECT_EQ(after(0.375f), "second ");
  // Delays add up. The last element is due after 0.25 + 0.5 = 0.75 seconds, and only 0.625 have
  // passed.
  EXPECT_EQ(after(0.25f), "");
  EXPECT_EQ(after(0.375f), "last ");

  manager.actionUILink(kind);
  destroy(second.node());  // the others still play
  add("newcomer", 0.1f);
  // The newcomer isn't in the list that was copied at the start, so it first plays in the next
  // round.
  EXPECT_EQ(after(1), "first last ");
  last.node().setActive(false);
  manager.actionUILink(kind);
  EXPECT_EQ(after(1), "first newcomer ");
}

TEST_F(TweensTest, PulseAndShakeRestoreTheNode) {
  auto& pulse = node.add<UILinkAction_Scale>();
  pulse.animCurve.keys = {{0, 0, 0, 0.4f}, {0.5f, 0.2f, 0.4f, -0.4f}, {1, 0, -0.4f, 0}};
  node.setScale({2, 2, 2});
  pulse.ActionUI();
  pass(0.5f);
  // The key at 0.5 has the value 0.2, so the scale is 2 * (1 + 0.2) = 2.4. A restart that took
  // this as the original scale would reach 2.88.
  EXPECT_FLOAT_EQ(node.scale().x, 2.4f);
  pulse.ActionUI();  // restarts the pulse instead of adding a second one
  pass(0.5f);
  EXPECT_FLOAT_EQ(node.scale().x, 2.4f);
  pass(0.625f);
  EXPECT_EQ(node.scale().x, 2);

  auto& shake = node.add<UILinkAction_Shake>();
  shake.shakeOffset = {3, 0};
  node.setPos({5, 6, 7});
  shake.ActionUI();
  pass(0.25f);
  EXPECT_NE(node.pos().x, 5);
  EXPECT_NEAR(node.pos().x, 5, 3);
  EXPECT_EQ(node.pos().y, 6);
  // Deactivation stops the shake midway and must put the node back.
  node.setActive(false);
  EXPECT_EQ(node.pos().x, 5);
}

TEST_F(TweensTest, EffectsAdaptToTheRectsAroundThem) {
  module<AssetLoader>();
  UIHighlight::Set(node, true);  // ignored without a Rect
  EXPECT_EQ(node.childCount(), 0);
  auto& rect = Rect::of(node);
  rect.setSize({200, 50});
  // Switching it on again reuses the child, so the count stays at 1.
  for (bool on : {true, false, true}) {
    UIHighlight::Set(node, on);
    ASSERT_EQ(node.childCount(), 1);
    EXPECT_EQ(node.child(0).active(), on);
  }
  EXPECT_EQ(node.child(0).rect()->size(), Vector2(200, 50));

  auto& child = Rect::of(create("child", &node));
  child.setAnchoredPos({10, 10});
  child.node().add<UIChildScalerWithAnchor>();
  child.node().setActive(false);
  // The parent doubles its width and halves its height while the child is inactive. On activation
  // the child takes over both factors, so its position (10, 10) becomes (20, 5).
  rect.setSize({400, 25});
  child.node().setActive(true);
  EXPECT_EQ(child.node().scale(), Vector3(2, 0.5f, 1));
  EXPECT_EQ(child.anchoredPos(), Vector2(20, 5));

  node.add<Mask>();
  node.add<ScrollView>();
  auto& sparks = create("sparks", &node);
  auto material = make<Material>("Particle");
  sparks.add<ParticleRenderer>().materials.add(material);
  sparks.add<UIParticleClip>();
  auto corners = rect.worldCorners();
  auto cut = sparks.get<ParticleRenderer>()->ownMaterial();
  EXPECT_EQ(cut->get<Colour>("_ClipRect"), (Colour{corners[0].x, corners[0].y, corners[2].x, corners[2].y}));
  EXPECT_EQ(cut->get<float>("_UseClipRect"), 1);

  auto& camera = create("camera").add<Camera>();
  auto before = camera.worldToScreen({0.1f, 0.2f, 5});
  // The part left of the screen is cut off, which leaves a width of 0.5 - 0.1 = 0.4. The
  // projection has to make up for it, so that a point keeps its place on the screen.
  Scissor::SetScissorRect(camera, {-0.1f, 0, 0.5f, 1});
  EXPECT_FLOAT_EQ(camera.viewport.width, 0.4f);
  EXPECT_EQ(camera.viewport.x, 0);
  EXPECT_NEAR(camera.worldToScreen({0.1f, 0.2f, 5}).x, before.x, 0.01f);
}

}  // namespace
}  // namespace Kelvo
