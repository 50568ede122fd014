#include "Kelvo/battle/scene/BattleResourcePool.h"

namespace Kelvo {

void BattleResource::SaveInitialState() {}
void BattleResource::RestoreInitialState() {}
void BattleResourcePool::SetEffectLOD(int) {}
void BattleResourcePool::reserve(const ResourcePath&, int, bool) {}
Routine BattleResourcePool::reserveAsync(ResourcePath, int, bool) { co_return; }
Live<Node> BattleResourcePool::getAvailableInstance(const ResourcePath&, int) { return {}; }
Live<Node> BattleResourcePool::getAvailableInstance(const ResourcePath&, const Vector3&) { return {}; }
Live<Node> BattleResourcePool::getAvailableInstance(const EffectData&, const Vector3&) { return {}; }
Live<Node> BattleResourcePool::getAvailableInstanceWithoutCreate(const ResourcePath&) { return {}; }
Live<Node> BattleResourcePool::getNotPooledObject(Ref<EffectData>, const Vector3&) { return {}; }
void BattleResourcePool::poolResource(Live<Node>) {}
void BattleResourcePool::SetClearOnBattleStageRelease(const ResourcePath&, bool) {}
Live<TargetCircleEffect> BattleResourcePool::allocTargetCircle(const Text&) { return {}; }
void BattleResourcePool::freeTargetCircle(Live<TargetCircleEffect>) {}
Ref<Material> BattleResourcePool::getMaterial(const MaterialPath&) { return {}; }
void BattleResourcePool::reserveMaterial(const MaterialPath&) {}
Routine BattleResourcePool::reserveMaterialAsync(MaterialPath) { co_return; }
Ref<Material> BattleResourcePool::getAvailableMaterialBySrc(const Ref<Material>&) { return {}; }
void BattleResourcePool::releaseAvailableMaterialBySrc(const Ref<Material>&, Ref<Material>) {}
Routine BattleResourcePool::Init() { co_return; }

}  // namespace Kelvo
