#include "engine/play/TimelinePlayer.h"
#include "engine/scene/SceneTest.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {
namespace {

std::string story;

struct TellingClip : TimelineClip {
  Live<Node> target;
  Text word = "";
  FIELDS(base<TimelineClip>(this), target, word)
  void onBuild(TimelineTrack&) override { story += word.str() + "+" + target->name + " "; }
  void onEnter(TimelineTrack&) override { story += word.str() + "> "; }
  void onLeave(TimelineTrack&) override { story += word.str() + "< "; }
  void onJump(TimelineTrack&, float) override { throw Error("broken"); }
};
RECORDS(TellingClip)

struct Listener : Component, MarkerReceiver {
  void onMarker(TimelinePlayer& from, TimelineMarker& marker) override {
    story += dynamic_cast<SignalMarker&>(marker).signal.str() + "@" + std::to_string(from.time()).substr(0, 3) + " ";
  }
};

struct TimelineTest : SceneTest {
  TimelineTest() {
    addTimelineClasses({&recordType<TellingClip>()});
    stage.add<Listener>();
    player.onStopped.add([] { story += "stopped "; });
    story.clear();
  }
  void set(std::string_view tracks) {
    pack({{"assets/data/scene.timeline", R"({"frameRate": 10, "tracks": )" + std::string(tracks) + "}"}});
    player.timeline = loadAsset<Timeline>("scene.timeline");
    ASSERT_TRUE(player.timeline);
  }
  std::string run(int frames) {
    for (int i = 0; i < frames; ++i) frame();
    return std::exchange(story, {});
  }
  // Members are initialised in this order, so a parent must precede the nodes and components built
  // on it.
  Node& stage = create("stage");
  Node& camera = create("camera", &create("cameras", &stage));
  TimelinePlayer& player = stage.add<TimelinePlayer>();
};

// Clips a and b meet at 0.3, and the camera is active from 0.2 to 0.5. The marker "lost" goes to a
// node without a listener, so it must not show up in any story.
constexpr std::string_view scene = R"([
    {"clips": [{"class": "TellingClip", "start": 0, "length": 0.3, "word": "a", "target": "cameras/camera"},
               {"class": "TellingClip", "start": 0.3, "length": 0.2, "word": "b", "target": "."},
               {"class": "ActivationClip", "start": 0.2, "length": 0.3, "node": "cameras/camera"}],
     "markers": [{"class": "SignalMarker", "time": 0, "signal": "start"},
                 {"class": "SignalMarker", "time": 0.25, "signal": "middle"},
                 {"class": "SignalMarker", "time": 0.5, "signal": "end"},
                 {"class": "SignalMarker", "time": 0.1, "signal": "lost", "receiver": "cameras"}]}])";

TEST_F(TimelineTest, RunsClipsAndMarkersAtTheirTimes) {
  set(scene);
  EXPECT_EQ(player.length(), 0.5f);
  EXPECT_EQ(player.timeline->frameRate, 10);
  player.play();
  EXPECT_EQ(run(1), "a+camera b+stage a> start@0.1 ");
  EXPECT_FALSE(camera.active());
  EXPECT_EQ(run(1), "");
  EXPECT_TRUE(camera.active());
  // Covers 0.3 and 0.4: a ends as b begins, and the marker at 0.25 is sent in the first frame past
  // it.
  EXPECT_EQ(run(2), "a< b> middle@0.3 ");
  EXPECT_TRUE(player.isPlaying());
  EXPECT_EQ(run(1), "b< end@0.5 stopped ");
  EXPECT_FALSE(player.isPlaying() || camera.active());
  EXPECT_EQ(player.time(), player.length());

  // Playing from the end starts over, but builds nothing again, as the timeline is the same.
  player.play();
  EXPECT_EQ(run(1), "a> start@0.1 ");
  player.stop();
  EXPECT_EQ(run(9), "a< stopped ");
  EXPECT_EQ(player.time(), 0);
}

TEST_F(TimelineTest, HoldsItsEndUntilItIsStopped) {
  set(scene);
  player.holdsEnd = player.realTime = true;
  frameTime.timeScale = 0;
  frame();
  player.play();
  // Clip b lasts to the end of the timeline and is held, so "b<" has to wait until the
  // deactivation stops the player.
  EXPECT_EQ(run(9), "a+camera b+stage a> start@0.1 a< b> middle@0.3 end@0.5 ");
  EXPECT_FALSE(player.isPlaying());
  EXPECT_TRUE(camera.active());
  stage.setActive(false);
  EXPECT_EQ(run(1), "b< stopped ");
  player.playsAtOnce = true;
  stage.setActive(true);
  EXPECT_EQ(run(1), "a> start@0.1 ");
}

TEST_F(TimelineTest, ActivatedNodeMayStopTheTimeline) {
  // Is enabled by the activation clip at 0.2, and so stops the player in the middle of evaluate().
  // The marker of that frame must then be dropped, although its time has come.
  struct Stopper : Component {
    void onEnable() override { Live<TimelinePlayer>(node().parent()->get<TimelinePlayer>())->stop(); }
  };
  set(R"([{"clips": [{"class": "ActivationClip", "start": 0.2, "length": 1, "node": "end"},
                     {"class": "TellingClip", "length": 1, "word": "a", "target": "."}],
           "markers": [{"class": "SignalMarker", "time": 0.2, "signal": "late"}]}])");
  auto& end = create("end", &stage);
  end.setActive(false);
  end.add<Stopper>();
  player.play();
  EXPECT_EQ(run(5), "a+stage a> a< stopped ");
  EXPECT_EQ(player.time(), 0);
}

TEST_F(TimelineTest, SetTimeRepeatsClipsAndMarkers) {
  set(scene);
  player.setTime(0.25f);
  player.play();
  // The first frame takes the time to 0.35: clip a is passed over, but the marker at 0.25 is still
  // sent, since setTime() puts the limit just before it.
  EXPECT_EQ(run(1), "a+camera b+stage b> middle@0.3 ");
  player.setTime(0);
  player.evaluate();
  // evaluate() leaves b and enters a at once, while the marker waits for the next frame.
  EXPECT_EQ(run(1), "b< a> start@0.1 ");
  player.setTime(0.05f);  // the clip that throws doesn't stop the rest
  EXPECT_EQ(run(1), "");
  EXPECT_EQ(log.take().size(), 1u);
  EXPECT_EQ(run(2), "middle@0.2 a< b> ");
}

TEST_F(TimelineTest, LastsUntilItsLastMarker) {
  set(R"([{"markers": [{"class": "SignalMarker", "time": 0.3, "signal": "end"}]}])");
  player.play();
  // Without clips, the marker alone must keep the player running for these two frames.
  EXPECT_EQ(run(2), "");
  EXPECT_EQ(run(1), "end@0.3 stopped ");
}

// Returns a WAV file with one second of silence.
std::string wav() {
  std::string file = "RIFF....WAVEfmt ", samples(8000, '\x80');
  auto number = [&](uint32_t n, int bytes) {
    for (int i = 0; i < bytes; ++i) file += char(n >> 8 * i);
  };
  // PCM header: 16 bytes, type 1, one channel, 8000 frames and 8000 bytes per second, 1 byte per
  // frame, 8 bits per sample. Such samples are unsigned, so silence is 0x80.
  for (auto [n, bytes] : {std::pair{16u, 4}, {1, 2}, {1, 2}, {8000, 4}, {8000, 4}, {1, 2}, {8, 2}}) number(n, bytes);
  file += "data";
  number(8000, 4);
  return file + samples;
}

TEST_F(TimelineTest, PlaysSoundsOnSourcesThatCanBeReplaced) {
  pack({{"assets/data/hello.wav", wav()}});
  set(R"([{"name": "voice", "source": "cameras", "clips": [{"class": "SoundPart", "start": 0.2, "sound": "hello.wav"}]},
          {"clips": [{"class": "SoundPart", "start": 0.2, "sound": "hello.wav"}]},
          {"name": "none"}])");
  auto& speaker = camera.parent()->add<SoundSource>();
  auto& tracks = player.tracks();
  ASSERT_EQ(tracks.size(), 3u);
  EXPECT_EQ(tracks[0]->source(), Live(speaker));
  EXPECT_TRUE(tracks[1]->hasSound());
  EXPECT_FALSE(tracks[1]->source());
  EXPECT_FALSE(tracks[2]->hasSound());

  player.play();
  run(5);
  // Five frames make 0.5 s, and the clip starts at 0.2.
  EXPECT_NEAR(speaker.time(), 0.3f, 1e-4f);
  EXPECT_TRUE(tracks[1]->source()->isPlaying());
  auto& other = create("other").add<SoundSource>();
  tracks[0]->setSource(other);
  EXPECT_FALSE(speaker.isPlaying());
  EXPECT_NEAR(other.time(), 0.3f, 1e-4f);
  // The next frame adds 0.1, so the clip is then at 0.8 - 0.2 = 0.6.
  player.setTime(0.7f);
  run(1);
  EXPECT_NEAR(other.time(), 0.6f, 1e-4f);
  other.volume *= 0.5f;  // scaling the volume in each frame doesn't add up
  run(1);
  EXPECT_EQ(other.volume, 1);
  player.stop();
  EXPECT_FALSE(other.isPlaying());
}

TEST_F(TimelineTest, MovesModels) {
  pack({{"assets/data/walk.anim", R"({"wrap": "Clamp", "length": 0.2, "tracks": [
      {"node": "camera", "x": {"keys": [{"out": 10}, {"time": 0.2, "value": 2, "in": 10}]}}]})"}});
  set(R"([{"clips": [{"class": "MotionClip", "length": 0.5, "node": ".", "animation": "walk.anim"}]}])");
  player.play();
  run(1);
  // The keys 0 and 2 with slopes of 10 per second form a straight line over 0.2 s, so x is 1 after
  // 0.1 s.
  EXPECT_NEAR(camera.pos().x, 1, 1e-4f);
  frameTime.timeScale = 0;
  run(2);
  EXPECT_NEAR(camera.pos().x, 1, 1e-4f) << "the scene must halt with the game";
  frameTime.timeScale = 1;
  run(2);
  EXPECT_NEAR(camera.pos().x, 2, 1e-4f);
  loadAsset<AnimationClip>("walk.anim")->wrap = Wrap::Loop;
  // The time is now 0.4 s, exactly two rounds of the animation, so it begins again at 0.
  run(1);
  EXPECT_NEAR(camera.pos().x, 0, 1e-4f);
}

}  // namespace
}  // namespace engine
