#pragma once
#include "Kelvo/effects/EffectSpawnHelper.h"

namespace Kelvo {

// Plays effects that don't belong to a unit. Set `myEff` for the player's own effects, which are always shown.
class EffectMgr : public Component {
 public:
  static Live<EffectMgr> instance();  // created on first use, and destroyed with its scene
  static bool HasInstance();

  int SpawnEffect(const EffectId& effect, Live<IEffectHolder> holder, Live<IEffectTarget> target, uint64_t starterId,
                  bool myEff);
  int SpawnEffect(const EffectId& effect, const Vector3& point, Live<IEffectTarget> target, uint64_t starterId,
                  bool myEff);
  int SpawnEffect(const EffectId& effect, Node& parent, Live<IEffectTarget> target, uint64_t starterId, bool myEff);
  int SpawnEffect(Ref<EffectData> effect, const Vector3& point, Live<IEffectTarget> target, uint64_t starterId,
                  bool myEff);
  void DestroyEffect(int id, bool rightNow) { helper().DestroyEffect(id, rightNow); }
  Live<Node> getEffObj(int id) const { return effectSpawner->getEffObj(id); }

  const Ref<EffectSpawner> effectSpawner = make<EffectSpawner>(true, false);
  void onFrame() override { effectSpawner->update(); }

 private:
  EffectSpawnHelper helper() { return {*effectSpawner, node()}; }
};

}  // namespace Kelvo
