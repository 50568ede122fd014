/*
 * Plays music and ambient clips on two separate players, both of which follow MusicVolume(). A
 * soundtrack hands its clips to PlayMusicBySoundtrack() and PlayAmbientBySoundtrack(), which do
 * nothing while music is muted. The ambient player is made when it is needed and destroyed by
 * StopAmbient(), whereas StopBgm() keeps the music player. Stopping leaves soundtrack_ set, so
 * continueSoundTrack() can start the same track again.
 */
#include "Kelvo/effects/sound/BGMusicPlayer.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/effects/sound/Soundtrack.h"

namespace Kelvo {

void SoundPlayer::makePlayer(Live<BGMusicPlayer>& player, const char* name) {
  if (player) return;
  player = BGMusicPlayer::Builder(node(), name);
  player->setMixerGroup(mixer_, "Bgm");
}

void SoundPlayer::applyMusic() {
  for (auto& player : {music_, ambient_})
    if (player) player->setVolume(MusicVolume());
}

void SoundPlayer::setDefaultMusicVolume(float volume) {
  defaultMusicVolume_ = volume;
  applyMusic();
}

void SoundPlayer::MuteMusic(bool mute) {
  muteMusic_ = mute;
  for (auto& player : {music_, ambient_})
    if (player) player->Mute(mute);
  applyMusic();
}

Live<BGMusicPlayer> SoundPlayer::PlayMusicBySoundtrack(const Ref<SoundClip>& clip, bool loop) {
  if (muteMusic_ || !clip || !music_) return nullptr;
  // A clip with the name of the current one leaves the player's loop and mute settings as they
  // are.
  if (music_->clipName() != clip->name) {
    music_->setLoop(loop);
    music_->Mute(false);
  }
  music_->Play(clip);
  return music_;
}

void SoundPlayer::PlayAmbientBySoundtrack(const Ref<SoundClip>& clip, float delay) {
  if (muteMusic_ || !clip) return;
  makePlayer(ambient_, "AmbientPlayer");
  ambient_->setLoop(false);
  ambient_->setVolume(MusicVolume());
  ambient_->Mute(false);
  ambient_->PlayDelayed(clip, delay);
}

void SoundPlayer::FadeOutMusic(float seconds) {
  if (music_) music_->Fade(seconds, BGMusicPlayer::FadeType::Out, music_->volume(), false);
}
void SoundPlayer::FadeMusic(float volume, float seconds) {
  if (music_) music_->FadeTo(volume, seconds);
}

void SoundPlayer::SetMusicVolumeRate(float rate, float seconds) { start(duck(rate, seconds)); }
// The volume drops at once, for example from 0.8 to 0.4 with a rate of 0.5. MusicVolume() is read
// again after the wait, so the fade ends at a setting that was changed meanwhile.
Routine SoundPlayer::duck(float rate, float duration) {
  for (auto& player : {music_, ambient_})
    if (player) player->setVolume(MusicVolume() * rate);
  co_await seconds(duration);
  for (auto& player : {music_, ambient_})
    if (player) player->FadeTo(MusicVolume(), 0.5f);
}

void SoundPlayer::StopAmbient() {
  if (ambient_) destroy(ambient_->node());
  ambient_ = nullptr;
}
void SoundPlayer::StopBgm() {
  if (music_) music_->Stop();
}
void SoundPlayer::StopBgmAndAmbient() {
  StopAmbient();
  StopBgm();
}

void SoundPlayer::continueSoundTrack() {
  if (soundtrack_) soundtrack_->Play();
}
bool SoundPlayer::IsPlayingMusic() const { return (music_ && music_->isPlay()) || (ambient_ && ambient_->isPlay()); }
// Compares names only, whether or not anything is audible. Without a soundtrack, just an empty
// name matches.
bool SoundPlayer::IsPlayingSoundtrack(const Text& trackName) const {
  return soundtrack_ ? soundtrack_->trackName() == trackName : trackName.isEmpty();
}

}  // namespace Kelvo
