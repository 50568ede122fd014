#pragma once
#include "engine/ResetAtStart.h"
#include "Kelvo/battle/scene/BattleResource.h"
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

class TargetCircleEffect;
struct EffectData;

// Keeps instances of effects, projectiles, target circles and models ready, so that a fight doesn't stutter.
class BattleResourcePool : public Module<BattleResourcePool> {
 public:
  // If false, nodes are created on each request and destroyed when returned.
  static inline bool& usePool = resetAtStart(true);
  static int EffectLOD() { return effectLOD_; }
  static void SetEffectLOD(int lod);  // 0 to 3

  void reserve(const ResourcePath& key, int size, bool useLOD);
  Routine reserveAsync(ResourcePath key, int size, bool useLOD);
  // These return null if the template doesn't exist.
  Live<Node> getAvailableInstance(const ResourcePath& key, int reserveSize);
  Live<Node> getAvailableInstance(const ResourcePath& key, const Vector3& pos);
  Live<Node> getAvailableInstance(const EffectData& effData, const Vector3& pos);
  Live<Node> getAvailableInstanceWithoutCreate(const ResourcePath& key);
  Live<Node> getNotPooledObject(Ref<EffectData> effData, const Vector3& pos);
  void poolResource(Live<Node> res);  // returns a node to the pool, or destroys it if it doesn't belong there
  void SetClearOnBattleStageRelease(const ResourcePath& key, bool clear);

  // The type is "me", "npc", "player", "enemy", "target" or "resource". Returns null for any other.
  Live<TargetCircleEffect> allocTargetCircle(const Text& type);
  void freeTargetCircle(Live<TargetCircleEffect> circle);

  Ref<Material> getMaterial(const MaterialPath& path);
  void reserveMaterial(const MaterialPath& path);
  Routine reserveMaterialAsync(MaterialPath path);
  Ref<Material> getAvailableMaterialBySrc(const Ref<Material>& src);
  void releaseAvailableMaterialBySrc(const Ref<Material>& src, Ref<Material> copy);

  Routine Init() override;
  void Release() override;
  void OnBattleStageRelease(SceneType next, Ptr<const FieldData> nextField) override;
  void OnLowMemory() override;

 private:
  BattleResourceContainer& containerOf(const ResourcePath& key);
  Ref<Node> templateOf(const ResourcePath& key);
  static Node& instantiate(const Node& original, const ResourcePath& key);
  void fill(const ResourcePath& key, const Node& original, int size, bool useLOD);
  Live<Node> take(const ResourcePath& key, int reserveSize, bool useLOD);
  void reserveHeroes();
  void clearMaterials();

  static inline int& effectLOD_ = resetAtStart(2);
  Dict<ResourcePath, Ref<BattleResourceContainer>> resources_ = empty;
  Set<ResourcePath> missing_ = empty;  // missing templates, which aren't looked up again on this field
  Dict<MaterialPath, Ref<Material>> materials_ = empty;
  Dict<Ref<Material>, List<Ref<Material>>> materialsBySrc_ = empty;
};

}  // namespace Kelvo
