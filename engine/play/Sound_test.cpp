/*
 * Checks sources, mixers and decoding, partly by time alone and partly by the samples that the
 * speaker mixes. Frames of 0.1 seconds advance the sources and pass their settings on, while
 * record() pulls samples and thereby advances what is heard. The two are independent, so tests
 * that compare positions record 0.1 seconds for each frame. Sound files are written to a temporary
 * folder and loaded through an archive, as assets are.
 */
#include <sndfile.h>
#include <unistd.h>

#include "engine/platform/Files.h"
#include "engine/play/Speaker.h"
#include "engine/scene/SceneTest.h"

namespace engine {
namespace {

struct SoundTest : SceneTest {
  // This clip has a length but no data, so it never gets a voice. Tests that listen replace it.
  SoundTest() { source.clip = make<SoundClip>(1.f); }
  ~SoundTest() override {
    speaker::setOpen(false);
    files::remove(folder);
  }
  void frames(int count) {
    for (int i = 0; i < count; ++i) frame();
  }
  // Writes and loads a file whose left samples rise from `first` to 0.5, and whose right samples are 0.25.
  Ref<SoundClip> file(const std::string& name, int format, int rate, float seconds, float first = 0.5f) {
    files::makeFolder(folder);
    SF_INFO info{.samplerate = rate, .channels = 2, .format = format};
    auto* out = sf_open((folder + name).c_str(), SFM_WRITE, &info);
    std::vector<float> samples;
    for (int i = 0, count = int(rate * seconds); i < count; ++i)
      samples.insert(samples.end(), {std::lerp(first, 0.5f, float(i) / float(count)), 0.25f});
    sf_writef_float(out, samples.data(), sf_count_t(samples.size() / 2));
    // Closing completes the file, so it must happen before loading.
    sf_close(out);
    return Archive::ofFolder(folder, "")->load<SoundClip>(name);
  }
  // Left samples have even indices and right ones odd indices. At 48000 frames per second, index
  // 4800 lies 0.05 seconds after the start.
  std::vector<float> record(float seconds) {
    std::vector<float> stereo(size_t(seconds * speaker::rate) * 2);
    speaker::mix(stereo);
    return stereo;
  }
  static float largestJump(const std::vector<float>& stereo) {
    float jump = 0;
    // Compares with the sample two places back, which belongs to the same ear.
    for (size_t i = 2; i < stereo.size(); ++i) jump = std::max(jump, std::abs(stereo[i] - stereo[i - 2]));
    return jump;
  }
  std::string folder = testing::TempDir() + "engine_sound" + std::to_string(getpid()) + "/";
  Node& node = create("source");
  SoundSource& source = node.add<SoundSource>();
};

TEST_F(SoundTest, PlaybackTimeAdvancesWithoutASpeaker) {
  frame();
  frameTime.timeScale = 0;  // sounds continue while game time is stopped
  source.play();
  frames(9);
  EXPECT_TRUE(source.isPlaying());
  EXPECT_NEAR(source.time(), 0.9f, 1e-5f);
  frame();
  EXPECT_FALSE(source.isPlaying());

  source.pitch = 2;
  source.playDelayed(0.3f);
  // The delay takes 3 frames regardless of the pitch, and one second at double speed takes 5, so
  // the eighth frame ends it.
  frames(7);
  EXPECT_TRUE(source.isPlaying());
  frame();
  EXPECT_FALSE(source.isPlaying());

  source.loop = true;
  source.play();
  frames(50);
  EXPECT_TRUE(source.isPlaying());
  node.setActive(false);
  node.setActive(true);
  // Deactivation stopped it, and playsAtOnce is false.
  EXPECT_FALSE(source.isPlaying());
}

TEST_F(SoundTest, ResumesAfterAPauseAndRestartsOtherwise) {
  source.play();
  frames(5);
  source.pause();
  frames(5);
  EXPECT_FALSE(source.isPlaying());
  // Continues at 0.5 because the source is paused. The next play() finds it playing and starts
  // again from 0.
  source.play();
  frames(2);
  EXPECT_NEAR(source.time(), 0.7f, 1e-5f);
  source.play();
  EXPECT_EQ(source.time(), 0);
  source.playsAtOnce = true;
  node.setActive(false);
  node.setActive(true);
  EXPECT_TRUE(source.isPlaying());
  source.clip = nullptr;
  source.play();
  EXPECT_FALSE(source.isPlaying());
}

TEST_F(SoundTest, SnapshotsFadeGroupVolumes) {
  auto archive = pack({{"main.mixer", R"({"groups": ["Music", "Voices"], "snapshots": [
      {"name": "Normal"}, {"name": "Talk", "volumes": {"Music": 0.2}}]})"}});
  auto mixer = archive->load<SoundMixer>("main.mixer");
  ASSERT_TRUE(mixer);
  mixer->fadeTo("Unheard", 0);
  EXPECT_EQ(mixer->volume("Music"), 1);
  mixer->fadeTo("Talk", 0);
  EXPECT_EQ(mixer->volume("Music"), 0.2f);
  EXPECT_EQ(mixer->volume("Voices"), 1);
  mixer->fadeTo("Normal", 0.4f);
  frames(1);
  // A quarter of the way from 0.2 to 1 is 0.4.
  EXPECT_NEAR(mixer->volume("Music"), 0.4f, 1e-5f);
  mixer->fadeTo("Talk", 0.2f);  // starts at the current volume
  frames(1);
  EXPECT_NEAR(mixer->volume("Music"), 0.3f, 1e-5f);
  frames(1);
  EXPECT_EQ(mixer->volume("Music"), 0.2f);
}

TEST_F(SoundTest, SpeakerAppliesTheSettingsOfTheSource) {
  speaker::setOpen(true);
  frame();
  for (auto [name, format] : {std::pair{"a.wav", SF_FORMAT_WAV | SF_FORMAT_PCM_16},
                              {"b.ogg", SF_FORMAT_OGG | SF_FORMAT_VORBIS},
                              {"c.flac", SF_FORMAT_FLAC | SF_FORMAT_PCM_16}}) {
    source.clip = file(name, format, 24000, 0.5f);
    ASSERT_TRUE(source.clip) << name;
    EXPECT_NEAR(source.clip->length(), 0.5f, 1e-3f);
    source.volume = 0.5f;
    source.play();
    frame();
    auto mixed = record(0.4f);
    // About 0.2 seconds into the sound, the file's 0.5 and 0.25 are halved by the volume.
    EXPECT_NEAR(mixed[20000], 0.25f, 0.01f) << name;
    EXPECT_NEAR(mixed[20001], 0.125f, 0.01f) << name;
    mixed = record(0.4f);  // the last 0.1 seconds, then silence
    EXPECT_NEAR(mixed[4000], 0.25f, 0.01f) << name;
    // Index 12000 is 0.125 seconds into this recording, just after the end. No frame is needed for
    // that, as the voice ends by itself.
    EXPECT_EQ(mixed[12000], 0) << name;
    source.stop();
  }

  // Near the listener, both ears hear the same volume. Further away it is lower, especially in the ear that faces away.
  source.volume = 1;
  source.spatial = 1;
  source.loop = true;
  // Facing along x, the listener has the source on its right, towards negative z.
  create("ear").add<SoundListener>().node().setRot(Quaternion::Euler(0, 90, 0));
  source.play();
  // At 0.5, less than minDistance, nothing changes. At 2, nearness is 0.5 and side is 0.6 * 0.5 =
  // 0.3: left gets 0.5 * 0.5 * 0.7 = 0.175, right 0.25 * 0.5 = 0.125.
  for (auto [distance, left, right] : {std::tuple(0.5f, 0.5f, 0.25f), {2.f, 0.175f, 0.125f}}) {
    node.setPos({0, 0, -distance});
    frame();
    auto mixed = record(1);
    EXPECT_NEAR(mixed[60000], left, 0.01f) << distance;
    EXPECT_NEAR(mixed[60001], right, 0.01f) << distance;
  }
  source.mute = true;
  frame();
  EXPECT_EQ(record(0.1f)[1001], 0);
  source.mute = false;
  frame();
  EXPECT_NE(record(0.1f)[1001], 0);
  source.mixer = make<SoundMixer>();
  source.mixer->snapshots = {{"Silent", {{"Music", 0.f}}}};
  source.group = "Music";
  frame();
  EXPECT_EQ(record(0.1f)[1001], 0);
  source.mixer = nullptr;
  frame();
  EXPECT_NE(record(0.1f)[1001], 0);
  source.stop();
  // No frame comes before this, since stop() reaches the voice directly.
  EXPECT_EQ(record(0.1f)[1001], 0);
}

// The volume of the file rises, which shows the position at which it plays.
TEST_F(SoundTest, SpeakerFollowsPausesAndDelays) {
  speaker::setOpen(true);
  source.clip = file("rise.wav", SF_FORMAT_WAV | SF_FORMAT_PCM_16, 48000, 1, 0);
  auto heard = [&] {  // left volume 0.05 seconds after the frame
    frame();
    return record(0.1f)[4800];
  };
  source.play();
  // The file rises by 0.5 in a second, so position 0.05 sounds like 0.025. The next recording is
  // 0.1 seconds further on.
  EXPECT_NEAR(heard(), 0.025f, 0.01f);
  EXPECT_NEAR(heard(), 0.075f, 0.01f);
  frame();
  source.pause();
  float pausedAt = source.time();
  // Gives the paused voice time to fade out before silence is expected.
  heard();
  EXPECT_EQ(heard(), 0);
  source.play();
  EXPECT_NEAR(heard(), pausedAt / 2 + 0.025f, 0.01f) << "the sound must continue where it was";
  source.setTime(0.8f);
  record(0.1f);  // the old position fades out
  // Position 0.8 + 0.05 gives 0.85 / 2 = 0.425.
  EXPECT_NEAR(heard(), 0.425f, 0.01f);
  source.playDelayed(0.3f);
  record(0.1f);
  // After one frame, 0.2 seconds of the delay remain.
  EXPECT_EQ(heard(), 0);
  source.pitch = 4;
  source.play();
  // At pitch 4, 0.05 seconds reach position 0.2, where the file has 0.1.
  EXPECT_NEAR(heard(), 0.1f, 0.01f);
}

TEST_F(SoundTest, MixerControlsWhatIsHeard) {
  speaker::setOpen(true);
  source.clip = file("a.wav", SF_FORMAT_WAV | SF_FORMAT_PCM_16, 48000, 1);
  auto mixer = make<SoundMixer>();
  mixer->groups = {"Voices"};
  mixer->snapshots = {{"Quiet", {{"Voices", 0.5f}}}};
  source.mixer = {mixer, "main.mixer"};
  source.group = "Voices";
  source.play();
  frame();
  // The first snapshot applies without a fade and halves the 0.5 of the file.
  EXPECT_NEAR(record(0.1f)[4800], 0.25f, 0.01f);
}

TEST_F(SoundTest, SoundWithOneChannelIsHeardInBothEars) {
  speaker::setOpen(true);
  files::makeFolder(folder);
  saveSound(folder + "mono.wav", std::vector<float>(24000, 0.5f), 24000, 1);
  source.clip = Archive::ofFolder(folder, "")->load<SoundClip>("mono.wav");
  source.play();
  frame();
  auto mixed = record(1);
  // Index 86400 is at 0.9 seconds. Samples mistaken for two channels would have ended after half a
  // second. The tolerance is wide because four bits per sample lose precision.
  for (int ear : {0, 1}) EXPECT_NEAR(mixed[86400 + ear], 0.5f, 0.05f) << "the sound lasts one second";
}

TEST_F(SoundTest, SoundsDoNotClick) {
  speaker::setOpen(true);
  source.clip = file("loop.wav", SF_FORMAT_WAV | SF_FORMAT_PCM_16, 48000, 0.1f, 0.4f);
  source.loop = true;
  source.play();
  frame();
  auto loop = record(1);
  EXPECT_NEAR(loop[0], 0.4f, 0.01f) << "a sound must start at full volume";
  // The file ends at 0.5 and starts again at 0.4, so a plain loop would jump by 0.1.
  EXPECT_LT(largestJump(loop), 0.01f);
  source.stop();

  auto clip = file("long.wav", SF_FORMAT_WAV | SF_FORMAT_PCM_16, 48000, 1);
  std::vector<SoundSource*> sources;
  for (int i = 0; i < 6; ++i) {
    sources.push_back(&create("one").add<SoundSource>());
    sources.back()->clip = clip;
    sources.back()->play();
  }
  frame();
  record(0.1f);
  // Cutting off the sum of 3 would give exactly 1.
  EXPECT_LT(record(0.02f)[0], 1) << "six times 0.5 must not be cut off";
  for (auto* one : sources) one->stop();
  auto stopped = record(0.05f);
  // The sounds must fade out in small steps, yet be silent within 0.05 seconds.
  EXPECT_LT(largestJump(stopped), 0.01f);
  EXPECT_EQ(stopped.back(), 0);
}

TEST_F(SoundTest, VoicesBeyondTheLimitContinueSilently) {
  speaker::setOpen(true);
  auto clip = file("a.wav", SF_FORMAT_WAV | SF_FORMAT_PCM_16, 8000, 0.5f);
  std::vector<SoundSource*> sources;
  for (int i = 33; i >= 0; --i) {  // the order in which they start must not matter
    auto& one = create("one").add<SoundSource>();
    one.clip = clip;
    one.volume = i < 32 ? 0 : 1;  // only the last two are audible
    one.priority = i;
    one.loop = i != 33;
    one.play();
    // Inserting at the front makes the index equal to the priority, although the sources start in
    // reverse.
    sources.insert(sources.begin(), &one);
  }
  frame();
  // The 32 silent sources have lower numbers and go first, so the two audible ones get no place.
  EXPECT_EQ(record(0.4f)[30000], 0);
  // Frees enough places for sources 32 and 33, without a frame in between.
  for (int i = 0; i < 10; ++i) sources[i]->stop();
  EXPECT_NE(record(0.05f)[1000], 0);
  // This is about 0.6 seconds after the start. Source 33 ended at 0.5 although it was muted for
  // most of that time; otherwise the sum would be 1.
  EXPECT_NEAR(record(0.2f)[15000], 0.5f, 0.01f);  // the one that doesn't loop has ended on time
}

TEST_F(SoundTest, LogsAWarningIfThereIsNoDevice) {
  // SDL's dummy driver opens without any hardware.
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  EXPECT_TRUE(speaker::open());
  engine.pause(true);
  engine.pause(false);
  speaker::close();
  EXPECT_FALSE(speaker::isOpen());
  setenv("SDL_AUDIODRIVER", "nowhere", 1);
  EXPECT_FALSE(speaker::open());
  EXPECT_EQ(log.take().size(), 1u);
  // The variable belongs to the process and would affect later tests.
  unsetenv("SDL_AUDIODRIVER");
}

TEST_F(SoundTest, ThrowsForDamagedFiles) {
  auto clip = file("a.wav", SF_FORMAT_WAV | SF_FORMAT_PCM_16, 8000, 0.1f);
  auto cut = clip->file();
  // Shorter than the 44 bytes of a plain WAV header.
  cut.resize(30);
  EXPECT_THROW(SoundClip{cut}, Error);
  EXPECT_THROW(SoundClip{Bytes()}, Error);
}

}  // namespace
}  // namespace engine
