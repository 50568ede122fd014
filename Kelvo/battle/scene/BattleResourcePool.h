#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace engine {
class Material;
}

namespace Kelvo {

class TargetCircleEffect;
struct EffectData;

// On everything that comes from the pool.
class BattleResource : public Component {
 public:
  ResourcePath Key;  // where it goes back to
  void SaveInitialState();
  void RestoreInitialState();
};

// Effects, projectiles, circles and models that stand ready, so that a fight doesn't stall.
class BattleResourcePool : public Module<BattleResourcePool> {
 public:
  static inline bool usePool = true;
  static void SetEffectLOD(int lod);  // 0 to 3

  void reserve(const ResourcePath& key, int size, bool useLOD);
  Routine reserveAsync(ResourcePath key, int size, bool useLOD);
  // None when there is no such template.
  Live<Node> getAvailableInstance(const ResourcePath& key, int reserveSize);
  Live<Node> getAvailableInstance(const ResourcePath& key, const Vector3& pos);
  Live<Node> getAvailableInstance(const EffectData& effData, const Vector3& pos);
  Live<Node> getAvailableInstanceWithoutCreate(const ResourcePath& key);
  Live<Node> getNotPooledObject(Ref<EffectData> effData, const Vector3& pos);
  void poolResource(Live<Node> res);  // destroys what didn't come from here
  void SetClearOnBattleStageRelease(const ResourcePath& key, bool clear);

  // "me", "npc", "player", "enemy", "target" or "resource".
  Live<TargetCircleEffect> allocTargetCircle(const Text& type);
  void freeTargetCircle(Live<TargetCircleEffect> circle);

  Ref<Material> getMaterial(const MaterialPath& path);
  void reserveMaterial(const MaterialPath& path);
  Routine reserveMaterialAsync(MaterialPath path);
  Ref<Material> getAvailableMaterialBySrc(const Ref<Material>& src);
  void releaseAvailableMaterialBySrc(const Ref<Material>& src, Ref<Material> copy);

  Routine Init() override;
};

}  // namespace Kelvo
