/*
 * Checks which sounds and animations a sequence starts and stops. A fake player writes each call
 * into a shared text, which the tests compare as a whole, so the order of calls counts too.
 */
#include "Kelvo/effects/Sequence.h"

#include "Kelvo/effects/EffectTargetPos.h"
#include "Kelvo/effects/sound/SilentPlayer.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/world/models/ModelChecks.h"

namespace Kelvo {
namespace {

// Shared by all tests here, so the fixture clears it before each one.
std::string story;

// Sounds are recorded with name, delay and loop, voices with name and usePrev. A handle writes
// "cut" for a forced stop and "stop" otherwise.
struct Sounds : SilentPlayer {
  struct Sfx : SfxHandle {
    void Stop(bool forced) override { story += forced ? "cut " : "stop "; }
  };
  Live<SfxHandle> PlaySfx3D(const SoundPath& path, const Vector3&, float delay, bool loop, float, float) override {
    story += format("{0} {1} {2}, ", path.assetname(), delay, loop);
    return create("sfx").add<Sfx>();
  }
  void PlayNomalVoice(const SoundPath& path, bool usePrev, float) override {
    story += format("{0} {1}, ", path.assetname(), usePrev);
  }
};

// The sequence keeps a pointer to row, so a test can still change the row after seq has been
// created.
struct SequenceTest : KelvoTest {
  SequenceTest() {
    story.clear();
    SoundPlayer::Instance = create("sounds").add<Sounds>();
    row.ani = "hit";
  }
  ~SequenceTest() override { chr->destroy(); }
  ModelRows rows;
  Ref<Character> chr = Character::create(1, RaceType("Wolf"), empty, {});
  Seq row;
  Ref<Sequence> seq = Sequence::create("hit", &row);
};

// The third path contains "ChrSelect", so it is played as a voice with usePrev true. Only the two
// other sounds have handles, hence two stops, and the second Stop() adds none.
TEST_F(SequenceTest, PlaysItsSoundsUntilItIsStopped) {
  row.loop = true;
  row.sound1 = SoundPath("sfx/blow.wav");
  row.soundDelay1 = 0.5f;
  row.sound2 = SoundPath("sfx/echo.wav");
  row.soundDelay2 = 0.8f;
  row.sound3 = SoundPath("voice/ChrSelect/hello.wav");
  seq->Start(*chr, nullptr, nullptr, nullptr, {});
  EXPECT_EQ(story, "blow.wav 0.5 True, echo.wav 0.8 True, hello.wav True, ");
  story.clear();
  seq->Stop(*chr, EffectSpawner::Stop::Stop);
  seq->Stop(*chr, EffectSpawner::Stop::Stop);
  EXPECT_EQ(story, "stop stop ");
}

// The character stays in "idle", which shows that the animation is skipped along with the sound.
TEST_F(SequenceTest, DoesNothingOnAHiddenTarget) {
  row.sound1 = SoundPath("sfx/blow.wav");
  auto target = make<EffectTargetPos>(Vector3(), EffectTargetPos::Owner{.hidden = true});
  seq->Start(*chr, *target, nullptr, nullptr, {});
  EXPECT_EQ(story, "");
  EXPECT_EQ(chr->playingAni()->name, "idle");
}

// A length of 2 at half speed implies a clip of 1 second.
TEST_F(SequenceTest, ClampOverridesLoopAndSpeedChangesTheLength) {
  row.loop = row.clamp = true;
  row.playspeed = 0.5f;
  seq->DoStart(*chr, {});
  EXPECT_EQ(chr->playingAni()->wrap, Wrap::Clamp);
  EXPECT_EQ(chr->playingAni()->speed, 0.5f);
  EXPECT_EQ(seq->getAniLength(*chr), 2);
  row.ani = nullptr;
  EXPECT_EQ(seq->getAniLength(*chr), 0);
  EXPECT_FALSE(Sequence::create("fly", nullptr));
}

}  // namespace
}  // namespace Kelvo
