/*
 * Tests the animation helpers by stepping through frames of fixed length and comparing what
 * happened. Callbacks and footsteps append words to one shared text, so a single comparison checks
 * both their order and their number. The fixture clears that text, which keeps the tests
 * independent of each other.
 */
#include "Kelvo/ui/parts/AnimationCallback.h"

#include "engine/view/Renderer.h"
#include "Kelvo/effects/sound/SilentPlayer.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/ui/parts/AnimatedUVs.h"
#include "Kelvo/ui/parts/AnimationController.h"

namespace Kelvo {
namespace {

std::string story;

// Records the sound and the x coordinate of its position instead of playing it.
struct Steps : SilentPlayer {
  Live<SfxHandle> PlaySfx3D(const Text& soundId, const Vector3& pos, bool) override {
    story += format("{0}@{1} ", soundId, pos.x);
    return nullptr;
  }
};

struct AnimationHelpersTest : KelvoTest {
  AnimationHelpersTest() { story = ""; }
  Node& node = create("node");
  AnimationPlayer& player = node.add<AnimationPlayer>();
  std::string playing() {
    std::string names;
    for (auto& state : player.states())
      if (state->enabled()) names += state->name.str() + " ";
    return names;
  }
  static Ref<AnimationClip> clip(float length) {
    auto made = make<AnimationClip>();
    made->length = length;
    return made;
  }
};

TEST_F(AnimationHelpersTest, CallsBackShortlyBeforeAClipEnds) {
  player.add(clip(1), "hit");
  auto& callback = node.add<AnimationCallback>();
  // The next Set() replaces this callback before a frame passes, so its word must not appear.
  callback.Set(player, "hit", [] { story += "never "; });
  callback.Set(player, "hit", [&] {
    story += "hit ";
    callback.Set(player, "hit", [] { story += "again "; });
  });
  // Seven frames make 0.875 seconds and leave 0.125, which is still above the limit of 0.1. The
  // eighth frame triggers the callback.
  for (int i = 0; i < 7; ++i) frame(0.125f);
  EXPECT_EQ(story, "");
  frame(0.125f);
  EXPECT_EQ(story, "hit ");
  // The watch started inside the callback already counts the current frame, so eight more frames
  // are enough.
  for (int i = 0; i < 8; ++i) frame(0.125f);
  EXPECT_EQ(story, "hit again ");
  // At double speed the clip lasts 0.5 seconds. The watch starts at 0.125, so three more frames
  // reach the end.
  player.state("hit")->speed = 2;
  callback.Set(player, "hit", [] { story += "fast "; });
  for (int i = 0; i < 3; ++i) frame(0.125f);
  EXPECT_EQ(story, "hit again fast ");
  callback.Set(player, "hit", [] { story += "stopped "; });
  callback.Stop();
  callback.userInvoke(0.5f, [] { story += "replaced "; });
  callback.userInvoke(1, [] { story += "invoked "; });
  // Ten frames make 1.25 seconds, enough for both delays to pass, yet only the second callback may
  // run.
  for (int i = 0; i < 10; ++i) frame(0.125f);
  EXPECT_EQ(story, "hit again fast invoked ");
}

TEST_F(AnimationHelpersTest, PlaysTheFootstepsOfAClip) {
  SoundPlayer::Instance = create("sounds").add<Steps>();
  auto walk = clip(1);
  float time = 0.1f;
  // The events lie 0.1 seconds apart from 0.2 to 0.6. The numbers cover the plain name for 0,
  // several digits and a negative value.
  for (int number : {0, 3, 10, 11, -1}) walk->events.add({time += 0.1f, "footsound", number, ""});
  // An event with another name must not make a sound.
  walk->events.add({0.9f, "other", 5, ""});
  player.add(walk, "walk");
  node.add<AnimationCallback>();
  node.setPos({4, 0, 0});
  player.play("walk");
  for (int i = 0; i < 10; ++i) frame(0.125f);
  EXPECT_EQ(story, "run@4 run3@4 run10@4 run11@4 run-1@4 ");
}

TEST_F(AnimationHelpersTest, PlaysIdleClipsAfterwards) {
  auto& child = create("child", &node);
  // The clip must be set before the node is activated, because activation is what plays it.
  child.setActive(false);
  auto& controller = child.add<AnimationController>();
  controller.clip = "greet";
  child.setActive(true);
  EXPECT_EQ(playing(), "greet ");
  for (int i = 0; i < 12; ++i) frame(0.125f);
  EXPECT_EQ(playing(), "Stand_1 ");
  for (int i = 0; i < 12; ++i) frame(0.125f);
  EXPECT_EQ(playing(), "Stand_1 ") << "the idle clip must loop";
  player.stopAll();

  auto& loop = create("loop").add<AnimationObjectLoop>();
  // With the default rates of 30 and 20, draws below 20 choose clip 3, those from 20 to below 50
  // clip 2, and the rest clip 1.
  for (auto [draw, expected] : {std::pair(0.0f, 3), {10.0f, 3}, {20.0f, 2}, {49.9f, 2}, {50.0f, 1}, {100.0f, 1}})
    EXPECT_EQ(loop.choose(draw), expected);
  loop.objA = node;
  // A long countdown keeps random choices out of the next checks.
  loop.timeCheck = 100;
  frame();
  EXPECT_EQ(playing(), "Idle ");
  // Clip 3 queues the idle clip behind it, so after 1.5 seconds only that one is left.
  loop.playAnimation(3);
  for (int i = 0; i < 12; ++i) frame(0.125f);
  EXPECT_EQ(playing(), "Idle ");
  // The next frame takes the countdown below zero, which draws a new interval between 3 and 6
  // seconds.
  loop.timeCheck = 0;
  frame();
  EXPECT_GE(loop.timeCheck, 3);
  EXPECT_LE(loop.timeCheck, 6);
}

TEST_F(AnimationHelpersTest, ScrollsTexturesAndLocksRotationAxes) {
  auto& renderer = node.add<MeshRenderer>();
  renderer.materials = {make<Material>("Model")};
  auto& uvs = node.add<AnimatedUVs>();
  frame(0.25f);
  EXPECT_EQ(renderer.ownMaterial()->get<Material::Picture>("_MainTex").offset, Vector2(0.75f, 0));
  // The offset falls from 0.75 to 0.25 and then below zero, where it restarts at 1.
  frame(0.5f);
  frame(0.5f);
  EXPECT_EQ(uvs.uvOffset.x, 1);

  auto& parent = create("parent");
  auto& locked = create("locked", &parent).add<LockRotateElem>();
  // Only y is locked, so x keeps the 20 degrees of the parent while y becomes 90 instead of 45.
  locked.lockX = locked.lockZ = false;
  locked.angles = {0, 90, 0};
  parent.setRot(Quaternion::Euler(20, 45, 0));
  frame();
  auto angles = locked.node().worldRot().eulerAngles();
  EXPECT_NEAR(angles.x, 20, 0.01f);
  EXPECT_NEAR(angles.y, 90, 0.01f);
}

}  // namespace
}  // namespace Kelvo
