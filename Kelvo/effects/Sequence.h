#pragma once
#include "Kelvo/effects/EffectSpawner.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "KelvoBattleLib/tables/content/SeqTable.h"

namespace Kelvo {

class Character;
class ClientProxy;

// Animation of a model with its facial expression, sounds and effects.
class Sequence : public Object {
 public:
  // Logs an error and returns null if there is no row.
  static Ref<Sequence> create(const Text& name, Ptr<const Seq> row);
  Sequence(Text n, Ptr<const Seq> row) : name(std::move(n)), seqdata(row) {}

  const Text name;
  const Ptr<const Seq> seqdata;
  bool playNow = false;  // starts without blending

  // No-op if the target is hidden.
  void Start(Character& chr, Live<IEffectTarget> target, const Ref<EffectData>& additional, Live<ClientProxy> attacker,
             Callback<> onComplete);
  void DoStart(Character& chr, Callback<> onComplete);  // without effects
  void PlayEffect(Character& chr, Live<IEffectTarget> target, uint64_t starterId, const Ref<EffectData>& effect);
  void PlaySound(Character& chr, const SoundPath& path, float delay, bool loop);
  void Stop(Character& chr, EffectSpawner::Stop how);
  static bool IsDone(const Character& chr);
  float getAniLength(const Character& chr) const;  // in seconds, at the playback speed

 private:
  List<int> effects_ = empty;
  List<Live<SfxHandle>> sounds_ = empty;
};

}  // namespace Kelvo
