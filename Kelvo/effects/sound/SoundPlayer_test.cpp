/*
 * Tests effects, music and voices while time advances frame by frame. The tests on SoundPlayerTest
 * and HandlesTest use made-up clips, which have just a name and a length, and check which of them
 * are playing. Those on LoudnessTest play the sounds of a small world and measure the mixed
 * output, which also covers the mixer. They often let some tenths of a second pass between a
 * change and the measurement, so that fades can finish.
 */
#include "Kelvo/effects/sound/SoundPlayer.h"

#include "engine/play/Speaker.h"
#include "host/World.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/effects/sound/Soundtrack.h"
#include "Kelvo/KelvoTest.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"

namespace Kelvo {
namespace {

// Sets all volumes to 1, because the defaults differ: music starts at 0 and effects at 1.1.
struct SoundPlayerTest : KelvoTest {
  SoundPlayerTest() {
    sounds.setDefaultMusicVolume(1);
    sounds.setDefaultFxVolume(1);
    sounds.setDefaultVoiceVolume(1);
  }
  static Ref<SoundClip> clip(const char* name, float length) {
    auto made = make<SoundClip>(length);
    made->name = name;
    return made;
  }
  void frames(int count) {  // a tenth of a second each
    for (int i = 0; i < count; ++i) frame();
  }
  SoundPlayer& sounds = module<SoundPlayer>();
};

// Uses its own SfxHandles instead of the one inside the player. A `limit` of 0 means that the
// number of equal sounds isn't limited.
struct HandlesTest : SoundPlayerTest {
  SfxHandles handles{sounds};
  Live<SfxHandle> play(const char* name, int limit = 0, float length = 1, bool loop = false) {
    return handles.play({clip(name, length), 0, loop}, {limit}, {});
  }
};

TEST_F(HandlesTest, SameSoundNeedsAPauseAndHasALimit) {
  struct Case {
    int frame;
    const char* name;
    int limit;
    bool plays;
    int alreadyPlaying;  // sounds with this name
  };
  // The second "hit" comes in the same frame as the first and is refused, while "heal" has another
  // name and plays. At frame 2, the pause is long enough. A limit of 2 then lets a second "hit"
  // join the first, and a limit of 0 a third.
  const Case cases[] = {
      {0, "hit", 1, true, 0},  {0, "hit", 1, false, 1},
      {0, "heal", 1, true, 0}, {2, "hit", 1, true, 1},  // replaces the previous one
      {4, "hit", 2, true, 1},  {6, "hit", 0, true, 2},
  };
  int now = 0;
  for (auto& c : cases) {
    frames(c.frame - now);
    now = std::max(now, c.frame);
    EXPECT_EQ(handles.playCount(c.name), c.alreadyPlaying) << c.name << " at " << c.frame;
    EXPECT_EQ(bool(play(c.name, c.limit)), c.plays) << c.name << " at " << c.frame;
  }
  // Two seconds outlast the clips, which are one second long.
  frames(20);
  EXPECT_EQ(handles.playCount(), 0);
}

TEST_F(HandlesTest, ThirtyOneSoundAtOnceAndNoMore) {
  // Different names keep the pause between equal sounds from interfering, so only the total number
  // counts.
  for (int i = 0; i < 31; ++i) EXPECT_TRUE(play(std::to_string(i).c_str())) << i;
  EXPECT_FALSE(play("one more"));
  handles.stopAll();
  frames(1);
  EXPECT_EQ(handles.playCount(), 0);
  EXPECT_TRUE(play("one more"));
}

TEST_F(HandlesTest, HandleDoesNotAffectLaterSounds) {
  auto old = play("old", 0, 0.2f);
  // The clip lasts 0.2 seconds, so after 0.4 its handle must have become null.
  frames(4);
  EXPECT_FALSE(old);
  auto next = play("next", 0, 5, true);
  // Stopping through the expired handle must not reach "next", which may have taken its place. As
  // a loop, "next" would otherwise still play after this second.
  SfxHandle::StopSafe(old);
  frames(10);
  ASSERT_TRUE(next);
  next->Stop(false);  // loops stop even without `forced`
  frames(1);
  EXPECT_FALSE(next);

  auto once = play("once");
  once->Stop(false);
  // Half of the clip's second has passed. A sound that isn't a loop ignores the unforced stop and
  // plays to its end.
  frames(5);
  EXPECT_TRUE(once);
}

TEST_F(HandlesTest, FollowsTheSettings) {
  auto play = [&](const char* name) { return handles.play({clip(name, 9), 0, false, 0.5f}, {}, {}); };
  auto volume = [](auto& sound) { return sound->node().template get<SoundSource>()->volume; };
  sounds.setDefaultFxVolume(0.8f);
  auto quiet = play("quiet");
  // The setting of 0.8 times the sound's own volume of 0.5.
  EXPECT_FLOAT_EQ(volume(quiet), 0.4f);
  sounds.MuteSoundFx(true);
  EXPECT_FLOAT_EQ(volume(quiet), 0.4f) << "playing sounds must not be muted";
  auto muted = play("muted");
  EXPECT_EQ(volume(muted), 0);
  // Replaces the volume of each sound instead of multiplying it: "quiet" gets 0.6, not 0.3.
  handles.setVolume(0.6f);
  EXPECT_EQ(volume(quiet), 0.6f);
  EXPECT_EQ(volume(muted), 0.6f);
}

TEST_F(SoundPlayerTest, SoundtrackPlaysItsClipsInOrder) {
  // The null clip must be skipped. lastClipLoop has to be set after this call, because Set()
  // resets it.
  auto track = Soundtrack::PlaySoundTrack("Intro", {clip("begins", 0.5f), nullptr, clip("goes on", 0.5f)}, false);
  track->lastClipLoop = true;
  auto playingClips = [&] {
    std::string names;
    for (auto& source : sounds.node().getBelow<SoundSource>(false))
      if (source->isPlaying() && source->clip) names += source->clip->name.str();
    return names;
  };
  frames(1);
  EXPECT_EQ(playingClips(), "begins");
  for (int i = 0; i < 3; ++i) {
    // 0.6 seconds are longer than a clip, so the last clip has to start again between two checks.
    // Without lastClipLoop, "begins" would return.
    frames(6);
    EXPECT_EQ(playingClips(), "goes on") << i;
  }
  EXPECT_TRUE(Soundtrack::IsPlaying("Intro"));
  sounds.StopBgmAndAmbient();
  EXPECT_EQ(playingClips(), "");
  Soundtrack::PlaySoundTrack("Camp", {clip("one", 0.5f), clip("two", 0.5f)}, false);
  // After 1.2 seconds, the clips of 0.5 have played as "one", "two" and "one" again. A start with
  // "two" would end with "two" here.
  frames(12);
  EXPECT_EQ(playingClips(), "one") << "a new track must start with its first clip";
  // An empty list ends the running routine, and the current clip finishes by itself.
  Soundtrack::Get("Camp")->Set(empty, false);
  frames(12);
  EXPECT_EQ(playingClips(), "");
}

// Uses the sounds of the small world.
struct LoudnessTest : SoundPlayerTest {
  LoudnessTest() {
    host::loadWorld("build/world", "data/shields.json");
    module<AssetLoader>();
    speaker::setOpen(true);
    sounds.StopVoiceAll();  // another test may have left the shared mixer in a conversation
    // Lets the mixer's fade of 0.1 seconds finish before a test measures anything.
    loudness(2);
  }
  ~LoudnessTest() override { speaker::setOpen(false); }
  // Returns the total loudness of the next tenths of a second.
  double loudness(int tenths) {
    double sum = 0;
    for (int i = 0; i < tenths; ++i) {
      frame();
      // Room for a tenth of a second with two samples, left and right, for each step.
      std::vector<float> stereo(speaker::rate / 10 * 2);
      speaker::mix(stereo);
      for (float sample : stereo) sum += std::abs(sample);
    }
    // The average per tenth makes measurements of different lengths comparable.
    return sum / tenths;
  }
};

TEST_F(LoudnessTest, MusicButtonsAndAVoiceOverQuieterMusic) {
  EXPECT_EQ(loudness(5), 0);
  sounds.OnBattleStageInit(Data::row<FieldTable>("camp"));
  double music = loudness(20);
  EXPECT_GT(music, 0);
  EXPECT_TRUE(sounds.PlaySfx("btn", false));
  EXPECT_GT(loudness(1), 0);

  EXPECT_EQ(sounds.PlayQuestVoice({SoundPath("voice/camp/nobody")}, DialogType::Left), 0);
  loudness(1);
  EXPECT_GT(loudness(20), music * 0.8) << "a missing voice must not lower the music";
  SoundPath voice("voice/camp/innkeeper");
  EXPECT_GT(sounds.PlayQuestVoice({voice, voice}, DialogType::Left), 2);
  loudness(1);
  // Only the quieter mix is wanted here, without the voices, so that the music can be measured
  // alone.
  sounds.StopVoiceAll();  // the music becomes louder again only slowly
  sounds.enterQuestTalk();
  loudness(1);
  EXPECT_LT(loudness(20), music * 0.8);
  // No step is open, since StopVoiceAll() has reset the count and enterQuestTalk() doesn't add to
  // it. The end must restore the music all the same.
  sounds.EndQuestStep();

  sounds.setDefaultMusicVolume(0.25f);
  loudness(5);
  EXPECT_LT(loudness(20), music * 0.4) << "the option must also change music that is already playing";
  sounds.MuteMusic(true);
  loudness(5);
  EXPECT_EQ(loudness(5), 0);
}

TEST_F(LoudnessTest, MusicReturnsAfterConversationsAndCutScenes) {
  sounds.OnBattleStageInit(Data::row<FieldTable>("camp"));
  // Restarts the track, so that each measurement covers the same two seconds of it.
  auto musicFromStart = [&] {
    sounds.continueSoundTrack();
    return loudness(20);
  };
  double usual = musicFromStart();
  auto talk = [&] { EXPECT_GT(sounds.PlayQuestVoice({SoundPath("voice/camp/innkeeper")}, DialogType::Left), 0); };
  // Two steps are open now. StopVoiceAll() has to close both, or the music would stay quiet.
  talk();
  talk();
  sounds.StopVoiceAll();
  loudness(5);
  EXPECT_NEAR(musicFromStart(), usual, usual / 10) << "the player has skipped the conversation";
  talk();
  sounds.StopCurVoice(DialogType::Left);
  loudness(5);
  EXPECT_NEAR(musicFromStart(), usual, usual / 10);

  sounds.StopBgmAndAmbient();  // for a cut-scene
  loudness(1);
  EXPECT_EQ(loudness(5), 0);
  EXPECT_NEAR(musicFromStart(), usual, usual / 10);
}

TEST_F(LoudnessTest, VoicesOfOneDialogDoNotEndThoseOfAnother) {
  SoundPath voice("voice/camp/innkeeper");
  EXPECT_GT(sounds.PlayQuestVoice({voice}, DialogType::Left), 0);
  // The two dialog types use different voice players, so stopping the second must leave the first
  // one audible.
  EXPECT_GT(sounds.PlayQuestVoice({voice}, DialogType::RightTop), 0);
  sounds.StopCurVoice(DialogType::RightTop);
  EXPECT_GT(loudness(3), 0);
  sounds.MuteSoundVoice(true);
  loudness(1);
  EXPECT_EQ(loudness(3), 0);
  sounds.MuteSoundVoice(false);
  OptionManager::options().voice.set(0);
  EXPECT_EQ(sounds.PlayQuestVoice({voice}, DialogType::Left), 0);
}

TEST_F(LoudnessTest, MusicAndSoundsEndWithTheField) {
  sounds.OnBattleStageInit(Data::row<FieldTable>("camp"));
  // A looped effect doesn't end by itself, so the silence below shows that leaving the field stops
  // it.
  EXPECT_TRUE(sounds.PlaySfx("btn", true));
  EXPECT_GT(loudness(5), 0);
  FieldData silent;
  silent.id = "moor";
  sounds.OnBattleStageRelease(SceneType::Battle, &silent);
  sounds.OnBattleStageInit(&silent);
  loudness(1);
  EXPECT_EQ(loudness(5), 0);
}

}  // namespace
}  // namespace Kelvo
