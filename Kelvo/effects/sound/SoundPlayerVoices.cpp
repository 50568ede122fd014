/*
 * Keeps separate voice players for dialogs, skills, normal lines and NPCs, so that one kind
 * doesn't interrupt another. Apart from the method for tools, the play methods get their clips
 * from voice() and play nothing when it returns null. Dialog steps also switch the mixer to
 * "QuestTalk". openQuestSteps_ counts them, and the mixer returns to "Normal" when the last one
 * ends or StopVoiceAll() is called.
 */
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/effects/sound/VoicePlayer.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/presentation/SoundTables.h"

namespace Kelvo {

SoundPlayer::Voices SoundPlayer::makeVoices(const char* name, int count, const char* group) {
  Voices voices;
  for (int i = 1; i <= count; ++i) {
    auto& made = VoicePlayer::Builder(node(), format(name, i));
    made.setMixerGroup(mixer_, group);
    voices.push_back(made);
  }
  return voices;
}

void SoundPlayer::applyVoices() {
  for (auto* voices : {&questVoices_, &skillVoices_, &normalVoices_, &npcVoice_})
    for (auto& player : *voices) {
      player->Mute(muteVoice_);
      player->setVolume(SoundVoiceVolume());
    }
}

void SoundPlayer::setDefaultVoiceVolume(float volume) {
  defaultVoiceVolume_ = volume;
  applyVoices();
}
void SoundPlayer::MuteSoundVoice(bool mute) {
  muteVoice_ = mute;
  applyVoices();
}

bool SoundPlayer::areVoicesEnabled() {
  return OptionManager::options().downloadvoice.get() != 0 && OptionManager::options().voice.get() != 0;
}

// Returns null if the player has disabled voices, or the clip is missing.
Ref<SoundClip> SoundPlayer::voice(const SoundPath& path) {
  return !path.isEmpty() && areVoicesEnabled() ? SoundClips::load(path) : nullptr;
}

void SoundPlayer::PlayNomalVoice(const SoundPath& path, bool usePrev, float delay) {
  auto clip = voice(path);
  if (!clip || normalVoices_.empty()) return;
  // Adds 1 unless `usePrev` is set, and wraps around: with five players, 4 is followed by 0.
  lastNormal_ = (lastNormal_ + !usePrev) % int(normalVoices_.size());
  normalVoices_[size_t(lastNormal_)]->Play(clip, false, 1, delay);
}

void SoundPlayer::PlaySkillVoice(const SoundPath& path) {
  auto clip = voice(path);
  if (!clip || skillVoices_.empty()) return;
  constexpr float oneBlow = 0.5f;  // seconds in which a skill with several targets plays its voice only once
  int count = int(skillVoices_.size());
  // lastSkill_ is the index of the next player, so the previous one is a step back. Adding `count`
  // keeps the remainder from being negative: with three players, both 0 and 3 lead to 2.
  auto before = skillVoices_[size_t((lastSkill_ + count - 1) % count)]->node().get<SoundSource>();
  if (before->isPlaying() && before->clip->name == clip->name && before->time() < oneBlow) return;
  lastSkill_ %= count;
  skillVoices_[size_t(lastSkill_++)]->Play(clip, false, 1, 0);
}

float SoundPlayer::PlayNpcBoolVoice(const SoundPath& path) {
  auto clip = voice(path);
  if (!clip || npcVoice_.empty()) return 0;
  npcVoice_[0]->Play(clip, false, 1, 0);
  return clip->length();
}

// --- dialogs

Live<VoicePlayer> SoundPlayer::questVoice(DialogType type) const {
  if (questVoices_.empty()) return nullptr;
  bool small = type == DialogType::RightTop || type == DialogType::RightTop_;
  // Needs three players. Dialogs in different places use different ones, so they can speak at the
  // same time.
  return questVoices_[type == DialogType::Balloon ? 2 : small ? 1 : 0];
}

float SoundPlayer::PlayQuestVoice(const List<SoundPath>& paths, DialogType type) {
  if (paths.isEmpty() || !areVoicesEnabled()) return 0;
  float length = 0;
  // The first line interrupts the player, and the later ones are queued. A missing clip adds 0 to
  // the length.
  for (int i = 0; i < paths.size(); ++i) length += PlayVoice(paths[i], type, i > 0);
  // If no line has a clip, no step is opened and other sounds keep their volume.
  if (length > 0) {
    enterQuestTalk();
    ++openQuestSteps_;
  }
  return length;
}

float SoundPlayer::PlayVoice(const SoundPath& path, DialogType type, bool attach) {
  auto clip = voice(path);
  auto player = questVoice(type);
  if (!clip || !player) return 0;
  // The table holds percentages: 80 plays the clip at 0.8. A clip without a row plays at 1.
  auto row = Data::row<VoiceClipVolumeTable>(path.assetname());
  player->Play(clip, attach, row ? float(row->clipVolume) / 100 : 1, 0);
  return clip->length();
}

void SoundPlayer::EndQuestStep() {
  // An end without an open step takes the count to -1, and exitQuestTalk() sets it back to 0.
  if (--openQuestSteps_ <= 0) exitQuestTalk();
}

void SoundPlayer::StopCurVoice(DialogType type) {
  if (auto player = questVoice(type)) player->Stop();
  EndQuestStep();
}

void SoundPlayer::StopVoiceAll() {
  // Skill and NPC voices play on.
  for (auto* voices : {&questVoices_, &normalVoices_})
    for (auto& player : *voices) player->Stop();
  exitQuestTalk();
}

void SoundPlayer::enterQuestTalk() {
  if (mixer_) mixer_->fadeTo("QuestTalk", 0);
}
void SoundPlayer::exitQuestTalk() {
  // Forgets steps that haven't ended. Otherwise, the next conversation would need extra ends
  // before the mixer returns to normal.
  openQuestSteps_ = 0;
  if (mixer_) mixer_->fadeTo("Normal", 0.1f);
}

// --- tools

int SoundPlayer::PlayNomalVoiceByTool(const SoundPath& path, float volume) {
  auto clip = path.isEmpty() ? nullptr : SoundClips::load(path);
  if (!clip || normalVoices_.empty()) return -1;
  lastNormal_ = (lastNormal_ + 1) % int(normalVoices_.size());
  normalVoices_[size_t(lastNormal_)]->Play(clip, false, volume, 0);
  return lastNormal_;
}

void SoundPlayer::StopNormalVoiceByTool(int player) {
  if (player >= 0 && player < int(normalVoices_.size())) normalVoices_[size_t(player)]->Stop();
}
bool SoundPlayer::isNormalVoicePlayingByTool(int player) const {
  return player >= 0 && player < int(normalVoices_.size()) && normalVoices_[size_t(player)]->isPlay();
}

}  // namespace Kelvo
