#pragma once
#include "Kelvo/effects/EffectSpawner.h"

namespace Kelvo {

// Plays effects of a spawner at points and on nodes. Ignores effects without an object.
class EffectSpawnHelper {
 public:
  // Points are relative to `transform`.
  EffectSpawnHelper(EffectSpawner& spawner, Node& transform) : spawner_(spawner), transform_(transform) {}

  int SpawnEffect(const EffectId& effect, Live<IEffectHolder> holder, Live<IEffectTarget> target, uint64_t starterId);
  int SpawnEffect(const EffectId& effect, const Vector3& point, Live<IEffectTarget> target, uint64_t starterId,
                  bool cameraShakeOn);
  int SpawnEffect(const EffectId& effect, Node& parent, Live<IEffectTarget> target, uint64_t starterId,
                  bool cameraShakeOn);
  int SpawnEffect(Ref<EffectData> effect, const Vector3& point, Live<IEffectTarget> target, uint64_t starterId,
                  bool cameraShakeOn);
  void DestroyEffect(int id, bool rightNow);
  Live<Node> getEffObj(int id) const { return spawner_.getEffObj(id); }

 private:
  int play(const Ref<EffectData>& effect, Live<IEffectHolder> holder, Live<IEffectTarget> target, uint64_t starterId);

  EffectSpawner& spawner_;
  Node& transform_;
};

}  // namespace Kelvo
