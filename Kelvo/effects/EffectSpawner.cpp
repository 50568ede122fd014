#include "Kelvo/effects/EffectSpawner.h"

namespace Kelvo {

bool EffectSpawner::effectSkip(uint64_t, bool) { return false; }
int EffectSpawner::Play(Live<IEffectHolder>, Live<IEffectTarget>, uint64_t, const EffectId&, bool) { return 0; }
int EffectSpawner::Play(Live<IEffectHolder>, Live<IEffectTarget>, uint64_t, Ref<EffectData>, bool) { return 0; }
List<int> EffectSpawner::PlayAll(Live<IEffectHolder>, Live<IEffectTarget>, uint64_t, const EffectPath&) { return {}; }
void EffectSpawner::update() {}
void EffectSpawner::destroy(int, Stop) {}
void EffectSpawner::destroyAll(Stop, bool) {}
Live<Node> EffectSpawner::getEffObj(int) const { return {}; }
List<Live<Node>> EffectSpawner::effObjs() const { return {}; }
void EffectSpawner::setTimeScale(float) {}
void EffectSpawner::setLayer(int) {}
Live<EffectMgr> EffectMgr::instance() { return {}; }
int EffectMgr::SpawnEffect(const EffectId&, Live<IEffectHolder>, Live<IEffectTarget>, uint64_t, bool) { return 0; }
int EffectMgr::SpawnEffect(const EffectId&, const Vector3&, Live<IEffectTarget>, uint64_t, bool) { return 0; }
int EffectMgr::SpawnEffect(const EffectId&, Node&, Live<IEffectTarget>, uint64_t, bool) { return 0; }
void EffectMgr::DestroyEffect(int, bool) {}
Live<Node> EffectMgr::getEffObj(int) const { return {}; }

}  // namespace Kelvo
