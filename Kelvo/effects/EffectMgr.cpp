/*
 * Plays effects for callers without a spawner of their own. Each overload first asks effectSkip()
 * whether the player's options hide the effect, and returns -1 if so. Otherwise it hands over to a
 * helper, built for the call around the shared spawner and this component's node.
 */
#include "Kelvo/effects/EffectMgr.h"

#include "Kelvo/core/Singleton.h"
#include "Kelvo/effects/EffectData.h"

namespace Kelvo {

static Singleton<EffectMgr> holder(SingletonFindOption::DontFind, SingletonCreateOption::CreateSimple);
Live<EffectMgr> EffectMgr::instance() { return holder.GetInstance(); }
bool EffectMgr::HasInstance() { return holder.HasInstance(); }

int EffectMgr::SpawnEffect(const EffectId& effect, Live<IEffectHolder> holder, Live<IEffectTarget> target,
                           uint64_t starterId, bool myEff) {
  // The check has to happen here: the spawner is created as the player's own, so its own check
  // would let everything through.
  return EffectSpawner::effectSkip(starterId, myEff) ? -1 : helper().SpawnEffect(effect, holder, target, starterId);
}

int EffectMgr::SpawnEffect(const EffectId& effect, const Vector3& point, Live<IEffectTarget> target, uint64_t starterId,
                           bool myEff) {
  // The point is relative to this component's node, and myEff becomes the cameraShakeOn of the
  // holder that the helper creates.
  return EffectSpawner::effectSkip(starterId, myEff) ? -1
                                                     : helper().SpawnEffect(effect, point, target, starterId, myEff);
}

int EffectMgr::SpawnEffect(const EffectId& effect, Node& parent, Live<IEffectTarget> target, uint64_t starterId,
                           bool myEff) {
  return EffectSpawner::effectSkip(starterId, myEff) ? -1
                                                     : helper().SpawnEffect(effect, parent, target, starterId, myEff);
}

int EffectMgr::SpawnEffect(Ref<EffectData> effect, const Vector3& point, Live<IEffectTarget> target, uint64_t starterId,
                           bool myEff) {
  // Takes the data as given, without looking it up in the table.
  return EffectSpawner::effectSkip(starterId, myEff) ? -1
                                                     : helper().SpawnEffect(effect, point, target, starterId, myEff);
}

}  // namespace Kelvo
