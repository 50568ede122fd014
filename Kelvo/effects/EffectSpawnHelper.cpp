/*
 * Lets a spawner play effects at places that have no holder. A point or node is wrapped in a small
 * holder object, ids are looked up in the effect table, and all overloads meet in play(), which
 * returns -1 for data that is null or has no object.
 */
#include "Kelvo/effects/EffectSpawnHelper.h"

#include "Kelvo/effects/EffectTable.h"

namespace Kelvo {

namespace {

// Stands in for a unit at a fixed place. A request refers to its holder with a Live, which doesn't
// keep it alive, so kept() returns the object itself and the request stores that as an owning Ref.
class PosHolder final : public Object, public Living, public IEffectHolder, public IEffectStarter {
 public:
  PosHolder(Node& parent, const Vector3& startPos, uint64_t starterId, bool cameraShakeOn)
      : parent_(parent), startPos_(startPos), starterId_(starterId), cameraShakeOn_(cameraShakeOn) {}

  EffectPlace getSpawnArgs(const Text& attachto) const override { return placeAtPoint(attachto, parent_, startPos_); }
  // If the parent is gone, the start position is taken as a world position.
  Vector3 soundPos() const override { return parent_ ? parent_->toWorld(startPos_) : startPos_; }
  bool cameraShakeOn() const override { return cameraShakeOn_; }
  uint64_t starterId() const override { return starterId_; }
  Ref<Object> kept() override { return this; }

 private:
  const Live<Node> parent_;
  const Vector3 startPos_;
  const uint64_t starterId_;
  const bool cameraShakeOn_;
};

Ref<EffectData> find(const EffectId& effect) {
  // Null before the table has been loaded, which play() turns into -1.
  return EffectTable::instance ? EffectTable::instance->findEffectData(effect) : nullptr;
}

}  // namespace

int EffectSpawnHelper::play(const Ref<EffectData>& effect, Live<IEffectHolder> holder, Live<IEffectTarget> target,
                            uint64_t starterId) {
  return effect && !effect->eff.isEmpty() ? spawner_.Play(holder, target, starterId, effect) : -1;
}

int EffectSpawnHelper::SpawnEffect(const EffectId& effect, Live<IEffectHolder> holder, Live<IEffectTarget> target,
                                   uint64_t starterId) {
  return play(find(effect), holder, target, starterId);
}

int EffectSpawnHelper::SpawnEffect(const EffectId& effect, const Vector3& point, Live<IEffectTarget> target,
                                   uint64_t starterId, bool cameraShakeOn) {
  return SpawnEffect(find(effect), point, target, starterId, cameraShakeOn);
}

int EffectSpawnHelper::SpawnEffect(const EffectId& effect, Node& parent, Live<IEffectTarget> target, uint64_t starterId,
                                   bool cameraShakeOn) {
  // The default vector puts the effect at the origin of the parent. The local Ref keeps the holder
  // alive until the element has taken over its own.
  auto holder = make<PosHolder>(parent, Vector3(), starterId, cameraShakeOn);
  return play(find(effect), *holder, target, starterId);
}

int EffectSpawnHelper::SpawnEffect(Ref<EffectData> effect, const Vector3& point, Live<IEffectTarget> target,
                                   uint64_t starterId, bool cameraShakeOn) {
  auto holder = make<PosHolder>(transform_, point, starterId, cameraShakeOn);
  return play(effect, *holder, target, starterId);
}

void EffectSpawnHelper::DestroyEffect(int id, bool rightNow) {
  // Terminate reaches any effect with this id and may let it fade out, even with rightNow. Leave
  // passes over those without shouldBeDestroyed.
  spawner_.destroy(id, rightNow ? EffectSpawner::Stop::Terminate : EffectSpawner::Stop::Leave);
}

}  // namespace Kelvo
