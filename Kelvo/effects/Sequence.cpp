/*
 * Plays a table row on a character: animation, facial expression, up to four sounds, and effects.
 * Start() does it all, and DoStart() leaves out the effects. The ids of effects and the handles of
 * sounds are collected so that Stop() can end them later; Stop() does not touch the animation.
 */
#include "Kelvo/effects/Sequence.h"

#include "engine/scene/Scene.h"
#include "Kelvo/battle/proxies/ClientProxy.h"
#include "Kelvo/core/scenes/SceneType.h"
#include "Kelvo/world/models/Character.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

Ref<Sequence> Sequence::create(const Text& name, Ptr<const Seq> row) {
  if (row) return make<Sequence>(name, row);
  Logger::error("seqdata is null: " + name);
  return nullptr;
}

void Sequence::Start(Character& chr, Live<IEffectTarget> target, const Ref<EffectData>& additional,
                     Live<ClientProxy> attacker, Callback<> onComplete) {
  // Nothing is started in this case, and onComplete is not called.
  if (target && target->isHidden()) return;
  DoStart(chr, std::move(onComplete));
  if (!chr.effectSpawner || equalsIgnoreCase(activeScene(), toText(SceneType::CreateScene))) return;
  // Without an attacker, the character counts as the starter of its own effects.
  uint64_t starterId = attacker ? attacker->starterId() : chr.starterId();
  if (seqdata->effPath) effects_.addAll(chr.effectSpawner->PlayAll(chr, target, starterId, *seqdata->effPath));
  PlayEffect(chr, target, starterId, additional);
}

// onComplete is handed to the animation, so it is dropped if the row has none. If both clamp and
// loop are set, clamp wins for the animation, but the sounds still loop.
void Sequence::DoStart(Character& chr, Callback<> onComplete) {
  auto& row = *seqdata;
  auto wrap = row.clamp ? Wrap::Clamp : row.loop ? Wrap::Loop : Wrap::Once;
  if (!row.ani.isEmpty())
    chr.PlayAnimation(row.ani, {row.aniType, row.playspeed, wrap, !playNow}, std::move(onComplete));
  chr.PlayFacialAnimation(row.facialani);
  PlaySound(chr, row.sound1, row.soundDelay1, row.loop);
  PlaySound(chr, row.sound2, row.soundDelay2, row.loop);
  PlaySound(chr, row.sound3, row.soundDelay3, row.loop);
  PlaySound(chr, row.sound4, row.soundDelay4, row.loop);
}

void Sequence::PlayEffect(Character& chr, Live<IEffectTarget> target, uint64_t starterId,
                          const Ref<EffectData>& effect) {
  if (effect && chr.effectSpawner) effects_.add(chr.effectSpawner->Play(chr, target, starterId, effect, false));
}

// Voices ignore delay and loop and leave no handle, so Stop() does not end them.
void Sequence::PlaySound(Character& chr, const SoundPath& path, float delay, bool loop) {
  auto player = SoundPlayer::Instance;
  if (!player || path.isAbsent()) return;
  if (path.isVoice()) {
    bool usePrev = path.path().view().find("ChrSelect") != std::string_view::npos;
    return player->PlayNomalVoice(path, usePrev, 0);
  }
  // Drops handles of sounds that no longer exist, so that the list does not grow with each replay.
  sounds_.removeIf([](auto& sound) { return !sound; });
  if (auto sound = player->PlaySfx3D(path, chr.soundPos(), delay, loop, 1, 1)) sounds_.add(sound);
}

// Both lists are emptied before their items are ended, so a second call finds nothing to do.
void Sequence::Stop(Character& chr, EffectSpawner::Stop how) {
  for (int id : std::exchange(effects_, empty))
    if (chr.effectSpawner) chr.effectSpawner->destroy(id, how);
  for (auto& sound : std::exchange(sounds_, empty))
    if (sound) sound->Stop(false);
}

// Looks at the character, not at this sequence, so an animation from elsewhere also makes it
// false.
bool Sequence::IsDone(const Character& chr) { return !chr.playingAni(); }

// A clip of 1 second at playspeed 0.5 lasts 2 seconds. An absent animation or an exception gives
// 0.
float Sequence::getAniLength(const Character& chr) const {
  try {
    return seqdata->ani.isAbsent() ? 0 : chr.getAniLength(seqdata->ani) / seqdata->playspeed;
  } catch (...) {
    Logger::exception();
    return 0;
  }
}

}  // namespace Kelvo
