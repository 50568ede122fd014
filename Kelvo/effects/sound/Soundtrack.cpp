/*
 * Runs the one shared soundtrack, a component below the sound player's node that is renamed for
 * each new track. The PlaySoundTrack() overloads fill it through Set() or SetFieldData() and then
 * call Play(), which starts the routine play(). The routine starts the music once and then checks
 * in each frame whether the next ambient clip is due. The sounds themselves come from the players
 * of SoundPlayer, so Stop() only ends the routine.
 */
#include "Kelvo/effects/sound/Soundtrack.h"

#include "engine/play/ShowRandom.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(Soundtrack)

static Live<Soundtrack> shared;  // kept when the scene changes

// Needs an existing SoundPlayer, which callers check first. Renaming the shared soundtrack means
// that Get() no longer finds it by its former name.
static Soundtrack& sharedNamed(const Text& name) {
  if (!shared) shared = create(name.str(), &SoundPlayer::Instance->node()).add<Soundtrack>();
  shared->node().name = name.str();
  return *shared;
}

Live<Soundtrack> Soundtrack::Get(const Text& trackName) {
  return shared && shared->trackName() == trackName ? shared : nullptr;
}
bool Soundtrack::IsPlaying(const Text& trackName) {
  return SoundPlayer::Instance && SoundPlayer::Instance->IsPlayingSoundtrack(trackName);
}

Live<Soundtrack> Soundtrack::PlaySoundTrack(const FieldData& field) {
  if (!SoundPlayer::Instance) return nullptr;
  auto& track = sharedNamed(field.id);
  track.SetFieldData(field);
  track.Play();
  return track;
}

Live<Soundtrack> Soundtrack::PlaySoundTrack(const Text& trackName, List<Ref<SoundClip>> clips, bool random) {
  if (!SoundPlayer::Instance) return nullptr;
  auto& track = sharedNamed(trackName);
  track.Set(std::move(clips), random);
  track.Play();
  return track;
}

Live<Soundtrack> Soundtrack::PlaySoundTrack(const Text& trackName, const List<SoundPath>& paths, bool random) {
  if (!SoundPlayer::Instance) return nullptr;
  List<Ref<SoundClip>> clips = empty;
  // Missing clips may be null here, because Set() drops them.
  for (auto& path : paths) clips.add(SoundPlayer::Instance->getAudio(path, false));
  return PlaySoundTrack(trackName, std::move(clips), random);
}

Live<Soundtrack> Soundtrack::PlaySoundTrack(const Text& trackName, const List<Text>& paths, bool random) {
  List<SoundPath> sounds = empty;
  for (auto& path : paths) sounds.add(SoundPath(path.view()));
  return PlaySoundTrack(trackName, sounds, random);
}

// Resets lastClipLoop too, so callers set that afterwards. A running routine isn't stopped: it
// goes on with the new list, or ends if the list is empty.
void Soundtrack::Set(List<Ref<SoundClip>> clips, bool random) {
  bgmTrack_ = nullptr;
  bgmLoop_ = false;
  ambientInterval_ = 0;
  ambientIndex_ = -1;
  randomPlay_ = random;
  ambientTracks_ = empty;
  lastClipLoop = false;
  for (auto& clip : clips)
    if (clip) ambientTracks_.add(clip);
}

void Soundtrack::SetFieldData(const FieldData& field) {
  Set(empty, true);
  bgmLoop_ = field.bgmLoop;
  ambientInterval_ = field.ambientInterval;
  auto& sounds = *SoundPlayer::Instance;
  if (!field.bgmid.isEmpty()) {
    bgmTrack_ = sounds.getAudio(field.bgmid, false);
    if (!bgmTrack_) Logger::log(format("[SoundTrack] BGM Not found =======> {0}", field.bgmid));
  }
  for (auto& id : field.ambients)
    if (auto clip = sounds.getAudio(id, false)) ambientTracks_.add(clip);
}

void Soundtrack::Play() {
  // Ends the former routine first; otherwise, two of them would take turns starting clips on the
  // same ambient player.
  Stop();
  ambientIndex_ = -1;
  SoundPlayer::Instance->StopBgmAndAmbient();
  SoundPlayer::Instance->SetSoundtrack(*this);
  playing_ = start(play());
}

void Soundtrack::Stop() {
  if (playing_) stop(playing_);
  playing_ = nullptr;
}

Routine Soundtrack::play() {
  if (bgmTrack_) SoundPlayer::Instance->PlayMusicBySoundtrack(bgmTrack_, bgmLoop_);
  if (ambientTracks_.isEmpty()) co_return;
  double next = soundTime();
  // The first ambient clip waits for the interval if the music loops, or else for the end of the
  // music. With an interval of 20 seconds and music of 60, that is after 20 or 60 seconds. Without
  // music, it starts at once.
  if (bgmTrack_) next += bgmLoop_ ? ambientInterval_ : bgmTrack_->length();
  for (; !ambientTracks_.isEmpty(); co_await nextFrame()) {
    if (soundTime() < next) continue;
    auto& track = ambientTracks_[nextAmbient()];
    if (SoundPlayer::Instance) SoundPlayer::Instance->PlayAmbientBySoundtrack(track, 0);
    // The interval counts from the end of the clip: 20 seconds and a clip of 5 give 25.
    next = soundTime() + ambientInterval_ + track->length();
  }
  Logger::log("ambientTracks.Count == 0");
}

// Needs at least one clip. In order, three clips give 0, 1, 2, 0, or with lastClipLoop 0, 1, 2, 2.
// A random choice may repeat a clip.
int Soundtrack::nextAmbient() {
  int count = ambientTracks_.size();
  if (randomPlay_) return ambientIndex_ = showRandom().Next(count);
  if (lastClipLoop && ambientIndex_ == count - 1) return ambientIndex_;
  return ambientIndex_ = (ambientIndex_ + 1) % count;
}

void Soundtrack::onEnable() {
  // A component in a scene only passes on its name and paths; the shared soundtrack does the
  // playing.
  if (playOnAwake && !clipPaths.isEmpty()) PlaySoundTrack(trackName(), clipPaths, playRandom);
}

}  // namespace Kelvo
