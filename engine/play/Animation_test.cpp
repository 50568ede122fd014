/*
 * Plays clips on a small model with an arm and a hand, and checks the poses as well as the order
 * of events. The handlers append event names, and near-end names with "!", to one string, which
 * run() returns and empties, so each check sees only what happened since the last run. The
 * expected numbers rest on frames of 0.1 seconds.
 */
#include "engine/play/AnimationPlayer.h"
#include "engine/scene/SceneTest.h"

namespace engine {
namespace {

struct AnimationTest : SceneTest {
  AnimationTest() {
    player.onEvent.add(player, [this](AnimationPlayer&, AnimationEvent event) { story += event.name.str() + " "; });
    player.onNearEnd.add(player, [this](AnimationPlayer&, Text name) { story += name.str() + "! "; });
  }
  // Creates a clip that moves the hand from x = 0 to 10, with events at its start, middle and end.
  static Ref<AnimationClip> clip(float length, Wrap wrap) {
    auto clip = make<AnimationClip>();
    clip->length = length;
    clip->wrap = wrap;
    clip->tracks = {{"hand", AnimatedValue::Pos, Curve::line(0, 0, length, 10)}};
    clip->events = {{0, "start"}, {length / 2, "middle"}, {length, "end"}};
    return clip;
  }
  std::string run(int frames) {
    for (int i = 0; i < frames; ++i) frame();
    return std::exchange(story, {});
  }
  std::string story;
  // The order of these members matters: the hand needs the model, and the constructor's body needs
  // the player.
  Node& model = create("model");
  Node& hand = create("hand", &create("arm", &model));
  AnimationPlayer& player = model.add<AnimationPlayer>();
};

TEST_F(AnimationTest, DurationDependsOnTheSpeed) {
  player.add(clip(1, Wrap::Once), "wave");
  auto wave = player.state("wave");
  player.play("wave");
  wave->speed = 0.5f;
  EXPECT_EQ(run(9), "start ");
  // Ten frames at half speed make 0.5 seconds of the clip, which is where "middle" lies.
  EXPECT_EQ(run(1), "middle ");
  EXPECT_NEAR(wave->normalizedTime(), 0.5f, 1e-5f);
  EXPECT_NEAR(hand.pos().x, 5, 1e-4f);
  // Now 0.05 of the clip is left. This equals the near-end limit at half speed, and the small
  // tolerance in step() leaves the near end to the next frame, where it comes together with the
  // end.
  EXPECT_EQ(run(9), "");
  EXPECT_TRUE(player.isPlaying());
  EXPECT_EQ(run(1), "wave! end ");
  EXPECT_FALSE(player.isPlaying() || wave->enabled());
  EXPECT_EQ(wave->time(), 0);
  // The last pose stays on the model although the state's time is back at 0.
  EXPECT_EQ(hand.pos().x, 10);
  player.play("wave");
  EXPECT_EQ(run(20), "start middle wave! end ");
}

TEST_F(AnimationTest, LoopedAndClampedStatesKeepPlaying) {
  player.add(clip(0.4f, Wrap::Loop), "run");
  player.play("run");
  EXPECT_EQ(run(3), "start middle ");
  // The fourth frame reaches 0.4, wraps to 0 and raises "start" of the next loop at once; the
  // fifth gets to 0.1.
  EXPECT_EQ(run(2), "run! end start ");
  EXPECT_NEAR(player.state("run")->time(), 0.1f, 1e-5f);

  player.add(clip(0.4f, Wrap::Clamp), "die");
  player.play("die");
  EXPECT_FALSE(player.state("run")->enabled());
  run(3);
  // A clamped state stays enabled but raises these only once, although four more frames pass after
  // its end.
  EXPECT_EQ(run(5), "die! end ");
  EXPECT_TRUE(player.isPlaying());
  EXPECT_EQ(player.state("die")->normalizedTime(), 1);
  EXPECT_EQ(hand.pos().x, 10);
}

TEST_F(AnimationTest, StateWithoutClipLastsOneSecond) {
  EXPECT_FALSE(player.state("bow"));
  player.play("bow");
  player.queue("stand");
  // Possible before "stand" plays, since queue() has already created the state.
  player.state("stand")->wrap = Wrap::Loop;
  EXPECT_EQ(run(9), "");
  EXPECT_TRUE(player.state("bow")->enabled());
  EXPECT_EQ(run(1), "bow! ");
  // The queued state starts in the same frame in which "bow" ends.
  EXPECT_TRUE(player.state("stand")->enabled());
  run(30);
  EXPECT_TRUE(player.isPlaying());
  player.queue("bow");
  player.stopAll();
  run(1);
  EXPECT_FALSE(player.isPlaying()) << "the queue must be empty, too";

  player.play("bow");
  player.queue("stand");
  player.play("bow");
  // "bow" is already playing without a clip; the new one is bound to the model at once and moves
  // the hand from the next frame on.
  player.add(clip(1, Wrap::Once), "bow");  // loaded late
  run(5);
  EXPECT_NEAR(hand.pos().x, 5, 1e-4f);
  run(6);
  EXPECT_FALSE(player.isPlaying()) << "a new state must clear the queue";
}

TEST_F(AnimationTest, PlaysQueuedStatesUntilAnotherOneIsChosen) {
  player.add(clip(0.2f, Wrap::Once), "hit");
  player.add(clip(0.2f, Wrap::Loop), "stand");
  for (int i = 0; i < 2; ++i) {
    player.play("hit");
    player.queue("stand");
    player.play("hit");
    EXPECT_EQ(run(6), "start middle hit! end ");
    EXPECT_FALSE(player.isPlaying());
  }
  // Starting the queued "hit" clears the queue internally, and "stand" must survive this. Each
  // "hit" takes two frames, so "stand" starts in the fourth.
  player.play("hit");
  player.queue("hit");
  player.queue("stand");
  run(8);
  EXPECT_TRUE(player.state("stand")->enabled());
}

TEST_F(AnimationTest, CrossFadesBetweenStates) {
  auto still = make<AnimationClip>();
  still->wrap = Wrap::Loop;
  still->tracks = {{"hand", AnimatedValue::Pos, Curve{{{0, 0}}}}};
  auto raised = make<AnimationClip>(*still);
  raised->tracks = {{"hand", AnimatedValue::Pos, Curve{{{0, 8}}}}};
  player.add(still, "still");
  player.add(raised, "raised");

  player.crossFade("still", 0.4f);  // starts immediately, since there is nothing to fade from
  run(1);
  player.crossFade("raised", 0.4f);
  run(1);
  // The weight grows by 0.1 / 0.4 = 0.25 in each frame, and 8 * 0.25 = 2.
  EXPECT_NEAR(hand.pos().x, 2, 1e-4f);
  run(2);
  EXPECT_NEAR(hand.pos().x, 6, 1e-4f);
  player.crossFade("still", 0.4f);  // still visible by a quarter
  run(1);
  // "still" resumes at 0.25 and gets to 0.5, halfway between 8 and 0.
  EXPECT_NEAR(hand.pos().x, 4, 1e-4f);
  run(1);
  EXPECT_TRUE(player.state("raised")->enabled());
  run(1);
  EXPECT_FALSE(player.state("raised")->enabled());
  EXPECT_EQ(hand.pos().x, 0);
}

TEST_F(AnimationTest, FadesToAStateThatIsRequestedInEachFrame) {
  auto still = make<AnimationClip>();
  still->wrap = Wrap::Loop;
  still->tracks = {{"arm", AnimatedValue::Rot, {}, Curve{{{0, 0}}}}};
  auto turned = make<AnimationClip>(*still);
  turned->tracks = {{"arm", AnimatedValue::Rot, {}, Curve{{{0, 80}}}}};
  player.add(still, "still");
  player.add(turned, "turned");
  player.play("still");
  run(1);
  for (float angle : {20.f, 40.f, 60.f, 80.f}) {
    // From the second request on, "turned" is already the newest state, so the call returns early
    // and the weight goes on through 0.25, 0.5, 0.75 and 1.
    player.crossFade("turned", 0.4f);
    run(1);
    EXPECT_NEAR(hand.parent()->rot().eulerAngles().y, angle, 10) << "a turn must be blended, too";
  }
  EXPECT_FALSE(player.state("still")->enabled());
}

TEST_F(AnimationTest, QueuedStateFadesInFromTheLastPose) {
  player.add(clip(0.2f, Wrap::Once), "hit");
  auto still = make<AnimationClip>();
  still->tracks = {{"hand", AnimatedValue::Pos, Curve{{{0, 0}}}}};
  player.add(still, "still");
  player.play("hit");
  player.queue("still", 0.4f);
  run(2);
  EXPECT_TRUE(player.state("still")->enabled());
  // "still" has started with a weight of 0, so the hand remains where "hit" left it.
  EXPECT_EQ(hand.pos().x, 10);
  run(1);
  // A quarter of the way from 10 to 0.
  EXPECT_NEAR(hand.pos().x, 7.5f, 0.1f);
}

TEST_F(AnimationTest, ShortStateEndsTheStatesThatItFadesOver) {
  player.add(clip(0.4f, Wrap::Loop), "run");
  player.add(clip(0.2f, Wrap::Once), "hit");
  player.add(clip(0.4f, Wrap::Loop), "stand");
  player.play("run");
  run(1);
  player.crossFade("hit", 0.3f);
  player.queue("stand");
  // The first frame belongs to both states: "run" gets to its middle at 0.2, then "hit" raises its
  // start and middle. In the second, "hit" ends before its fade of 0.3 seconds is complete, and
  // must take "run" with it, or the queue would never continue.
  EXPECT_EQ(run(2), "middle start middle hit! end ");
  EXPECT_FALSE(player.state("run")->enabled());
  EXPECT_TRUE(player.state("stand")->enabled());
}

// Starts other states as soon as the clip activates its node.
struct Effect : Component {
  Live<AnimationPlayer> player;
  void onEnable() override {
    for (auto* name : {"a", "b", "c", "d", "e"}) player->crossFade(name, 1);
  }
};

TEST_F(AnimationTest, ActivatedNodeMayStartOtherStates) {
  for (auto wrap : {Wrap::Loop, Wrap::Once}) {
    auto shows = clip(0.3f, wrap);
    // The second track makes pose() go on after the activation has changed the list of playing
    // states.
    shows->tracks = {{"hand", AnimatedValue::Active, Curve::line(0, 0, 0.3f, 1.5f)}, {"arm", AnimatedValue::Pos}};
    hand.setActive(false);
    // The hand is inactive at this point, so the player is set before onEnable() uses it.
    hand.add<Effect>().player = player;
    player.add(shows, "shows");
    player.play("shows");
    run(4);
    EXPECT_TRUE(player.state("e")->enabled());
  }
}

TEST_F(AnimationTest, LoadsFromFilesAndPlaysWhenActivated) {
  auto archive = pack({{"grow.anim", R"({"length": 0.2, "tracks": [
      {"value": "Scale", "x": {"keys": [{"value": 3}]}, "y": {"keys": [{"value": 3}]}, "z": {"keys": [{"value": 3}]}},
      {"node": "hand", "value": "Active", "x": {"keys": [{"value": 0, "out": "inf"}, {"time": 1, "value": 1}]}},
      {"node": "arm", "value": "Rot", "y": {"keys": [{"value": 90}]}}]})"}});
  model.setActive(false);
  player.clips = {archive->load<AnimationClip>("grow.anim")};
  player.clip = "grow";
  // The second pass finds the state at 0.1 seconds, and activation must take it back to 0.
  for (int i = 0; i < 2; ++i) {
    model.setActive(true);
    EXPECT_TRUE(player.state("grow")->enabled());
    EXPECT_EQ(player.state("grow")->time(), 0);
    run(1);
    model.setActive(false);
  }
  EXPECT_EQ(model.scale(), Vector3::one * 3);
  // The infinite slope holds the value 0 until the key at time 1, so the hand never gets to 0.5.
  EXPECT_FALSE(hand.active());
  EXPECT_EQ(hand.parent()->rot(), Quaternion::Euler(0, 90, 0));
}

}  // namespace
}  // namespace engine
