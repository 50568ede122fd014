/*
 * Creates the players for music, ambient sounds and voices, and starts sound effects. Requests by
 * id look up a row of the sound table; like requests by path, they then get the clip from the
 * cache clips_ and end in sfx_.play. The cache ages in onFrame. During a cut-scene,
 * volumeControlWithTimeline collects the sources of its tracks, and onLateFrame scales their
 * volume until endControlWithTimeline forgets them.
 */
#include "Kelvo/effects/sound/SoundPlayer.h"

#include "engine/play/TimelinePlayer.h"
#include "Kelvo/effects/sound/BGMusicPlayer.h"
#include "Kelvo/effects/sound/Soundtrack.h"
#include "Kelvo/effects/sound/VoicePlayer.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/presentation/SoundTables.h"

namespace Kelvo {

Routine SoundPlayer::Init() {
  mixer_ = loadAsset<SoundMixer>("KelvoAudioMixers.mixer");
  makePlayer(music_, "BgmPlayer");
  makePlayer(ambient_, "AmbientPlayer");
  questVoices_ = makeVoices("QuestVoice_{0}", 3, "QuestVoice");
  skillVoices_ = makeVoices("SkillVoice_{0}", 5, "SkillVoice");
  normalVoices_ = makeVoices("NormalVoice_{0}", 5, "NormalVoice");
  npcVoice_ = makeVoices("NpcBool", 1, "NpcBool");
  co_return;
}

void SoundPlayer::OnBattleStageInit(Ptr<const FieldData> field) {
  // Without a field, no soundtrack is started and a running one is stopped, as in the tutorial.
  if (field && field->type != BattleType::TutorialDungeon)
    Soundtrack::PlaySoundTrack(*field);
  else if (soundtrack_)
    soundtrack_->Stop();  // the tutorial begins with cut-scenes, which have their own sounds
}

void SoundPlayer::OnBattleStageRelease(SceneType, Ptr<const FieldData>) { sfx_.stopAll(); }

// The time in the cache passes only through this call; without it, no clip would ever expire.
void SoundPlayer::onFrame() { clips_.step(frameTime.delta); }

// --- settings

void SoundPlayer::setDefaultFxVolume(float volume) {
  defaultFxVolume_ = volume;
  // Reaches the sounds that are already playing; later ones ask for the volume when they begin.
  sfx_.setVolume(volume);
}

void SoundPlayer::MuteSoundFx(bool mute) { muteFx_ = mute; }

// --- effects

static Ptr<const SoundData> rowOf(const Text& soundId) {
  auto row = Data::row<SoundTable>(soundId);
  // A row without a path counts as missing, so callers need to check only for null.
  return row && !row->path.isAbsent() ? row : nullptr;
}

Ref<SoundClip> SoundPlayer::getAudio(const SoundPath& path, bool useCache) {
  // Without the cache, the clip is neither stored nor is the time of a stored one extended.
  return useCache ? clips_.get(path) : SoundClips::load(path);
}
Ref<SoundClip> SoundPlayer::getAudio(const Text& soundId, bool useCache) {
  auto row = rowOf(soundId);
  return row ? getAudio(row->path, useCache) : nullptr;
}
void SoundPlayer::reserveSound(const Text& soundId) {
  if (auto row = rowOf(soundId)) reserveSound(row->path);
}

Live<SfxHandle> SoundPlayer::PlaySfx(const Text& soundId, bool loop) {
  auto row = rowOf(soundId);
  if (!row) return nullptr;
  return PlaySfx2D(clips_.get(row->path), row->checkplaycount, int(row->count), row->delay, loop, 1, 1);
}

Live<SfxHandle> SoundPlayer::PlaySfx(const SoundPath& path, float delay, bool loop, float volume, float pitch) {
  return PlaySfx2D(clips_.get(path), false, 1, delay, loop, volume, pitch);
}

Live<SfxHandle> SoundPlayer::PlaySfx2D(const Ref<SoundClip>& clip, bool checkPlayCount, int count, float delay,
                                       bool loop, float volume, float pitch) {
  // A count below 1 is raised to 1, since 0 would mean unlimited: a checked count of 0 allows one
  // sound, while an unchecked one passes 0 on purpose.
  return sfx_.play({clip, delay, loop, volume, pitch}, {checkPlayCount ? std::max(count, 1) : 0}, {});
}

Live<SfxHandle> SoundPlayer::PlaySfx3D(const Text& soundId, const Vector3& pos, bool) {
  auto row = rowOf(soundId);
  if (!row || !clips_.get(row->path)) return nullptr;
  return PlaySfx3D(row->path, pos, 1, false, 1, 1);
}

Live<SfxHandle> SoundPlayer::PlaySfx3D(const SoundPath& path, const Vector3& pos, float delay, bool loop, float volume,
                                       float pitch) {
  return PlaySfx3D(clips_.get(path), pos, delay, loop, volume, pitch);
}

Live<SfxHandle> SoundPlayer::PlaySfx3D(const Ref<SoundClip>& clip, const Vector3& pos, float delay, bool loop,
                                       float volume, float pitch) {
  // The empty limit leaves only the total number of sounds and the pause between two starts of the
  // same clip as restrictions.
  return sfx_.play({clip, delay, loop, volume, pitch}, {}, pos);
}

// --- cut-scenes

void SoundPlayer::volumeControlWithTimeline(TimelinePlayer& timeline) {
  if (!timeline.isPlaying()) return;
  // Releases the sources of an earlier timeline first, so that none is listed twice and scaled
  // twice per frame. A timeline that isn't playing has already returned above and leaves the
  // earlier one in control.
  endControlWithTimeline();
  for (auto& track : timeline.tracks()) {
    if (!track->hasSound()) continue;
    // A track without a source gets a temporary one. Its node is remembered, because
    // endControlWithTimeline() must destroy these nodes but not the sources that tracks brought
    // along.
    if (!track->source()) {
      auto& made = create("TempAudioSource", &node());
      track->setSource(made.add<SoundSource>());
      timelineNodes_.push_back(made);
    }
    timelineSources_.push_back(track->source());
  }
}

void SoundPlayer::endControlWithTimeline() {
  for (auto& made : timelineNodes_)
    if (made) destroy(*made);
  timelineNodes_.clear();
  timelineSources_.clear();
}

// Applied each frame, since the timeline resets the volume of its sounds.
void SoundPlayer::onLateFrame() {
  // Relies on that reset: at a voice volume of 0.5, a source left alone would fall to 0.5, 0.25
  // and so on.
  for (auto& source : timelineSources_)
    if (source) source->volume *= SoundVoiceVolume();
}

}  // namespace Kelvo
