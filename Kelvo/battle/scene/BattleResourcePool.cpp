/*
 * Hands out nodes copied from templates and takes them back for reuse, with one container for each
 * path. Requests go through take(), which reuses a returned node or lets templateOf() and fill()
 * make a new one. fill() marks its nodes with their path, and poolResource() reads that mark to
 * find the container again. Paths whose template failed to load stay in missing_ until the stage
 * is released. Materials are cached by path, and spare copies are kept by their source.
 * OnBattleStageRelease() drops what belongs to one field, except for containers flagged to outlive
 * it.
 */
#include "Kelvo/battle/scene/BattleResourcePool.h"

#include "engine/view/Material.h"
#include "Kelvo/assets/AssetBundleModule.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/TargetCircleEffect.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/effects/EffectTable.h"
#include "Kelvo/effects/PoolingEffect.h"
#include "Kelvo/world/models/Factory.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/log/Stopwatch.h"

namespace Kelvo {

// --- level of detail

void BattleResourcePool::SetEffectLOD(int lod) {
  // Values outside the range are clamped: 5 becomes 3 and -1 becomes 0. Containers hold only
  // unused nodes, so the effects shown on combatants are visited separately below.
  effectLOD_ = std::clamp(lod, 0, 3);
  if (Instance)
    for (auto [key, container] : Instance->resources_) container->SetEffectLOD();
  if (!WorldProxy::instance) return;
  for (auto [uid, combatant] : WorldProxy::instance->combatants()) {
    auto body = combatant ? combatant->character() : nullptr;
    if (!body || !body->effectSpawner) continue;
    for (auto& effect : body->effectSpawner->effObjs())
      if (effect) BattleResourceContainer::SetEffectLOD(*effect);
  }
}

// --- preloading

BattleResourceContainer& BattleResourcePool::containerOf(const ResourcePath& key) {
  // A container exists from the first mention of its path, even while it is empty. take() depends
  // on this, as it reserves the full number only for a path without a container.
  return *resources_.getOrAdd(key, [] { return make<BattleResourceContainer>(); });
}

Ref<Node> BattleResourcePool::templateOf(const ResourcePath& key) {
  // Without an AssetLoader the path isn't recorded as missing, so it can still load later. After a
  // failed load, further calls return null without asking the loader again.
  if (key.isEmpty() || missing_.has(key) || !AssetLoader::Instance) return nullptr;
  auto original = AssetLoader::Instance->LoadGameObject(key, true, true);
  if (!original) missing_.add(key);
  return original;
}

Node& BattleResourcePool::instantiate(const Node& original, const ResourcePath& key) {
  Stopwatch watch;
  auto& made = copy(original);
  made.name = key.assetname().str();
  // Only the copying is timed, not the loading of the template. Exactly 50 ms is still accepted in
  // silence.
  if (double time = watch.milliseconds(); time > 50)
    Logger::warning(format("resource load slow {0} {1}", int(time), key));
  return made;
}

// Tops the container up to size rather than adding size nodes: with size 3 and one unused node,
// two are made. Nodes in use don't count.
void BattleResourcePool::fill(const ResourcePath& key, const Node& original, int size, bool useLOD) {
  auto& container = containerOf(key);
  for (int missing = size - container.Count(); missing > 0; --missing) {
    auto& made = instantiate(original, key);
    auto& marker = made.add<BattleResource>();
    marker.Key = key;
    // Saved before anyone can change the node, because take() restores this state on each reuse.
    marker.SaveInitialState();
    container.put(made);
    if (useLOD) BattleResourceContainer::SetEffectLOD(made);
  }
}

void BattleResourcePool::reserve(const ResourcePath& key, int size, bool useLOD) {
  // The count is compared before templateOf() is called, so a container that is full enough costs
  // no load.
  if (!usePool || key.isEmpty() || containerOf(key).Count() >= size) return;
  if (auto original = templateOf(key)) fill(key, *original, size, useLOD);
}

// The path is passed by value, since the routine may go on after the caller's argument is gone.
// fill() counts again after the load, so two overlapping requests for 3 nodes end with 3, not 6,
// if none is taken meanwhile.
Routine BattleResourcePool::reserveAsync(ResourcePath key, int size, bool useLOD) {
  if (!usePool || key.isEmpty() || missing_.has(key) || !AssetLoader::Instance) co_return;
  if (containerOf(key).Count() >= size) co_return;
  struct Loaded : Object {
    Ref<Node> original;
  };
  // Shared by the callback and the routine, so that the callback has a valid place to write to
  // even if the routine no longer exists.
  auto loaded = make<Loaded>();
  co_await AssetLoader::Instance->LoadGameObjectAsync(
      key, true, true, Callback<Ref<Node>>([loaded](Ref<Node> original) { loaded->original = original; }));
  if (loaded->original)
    fill(key, *loaded->original, size, useLOD);
  else
    missing_.add(key);
}

// --- taking and returning nodes

// The first request for a path creates `reserveSize` instances.
Live<Node> BattleResourcePool::take(const ResourcePath& key, int reserveSize, bool useLOD) {
  // Nodes made here get no BattleResource, which is why poolResource() destroys them later.
  if (!usePool) {
    auto original = templateOf(key);
    return original ? Live<Node>(instantiate(*original, key)) : nullptr;
  }
  if (key.isEmpty() || missing_.has(key)) return nullptr;
  // A container that was emptied by OnLowMemory(), or created by SetClearOnBattleStageRelease(),
  // doesn't get reserveSize nodes. It is refilled one by one below.
  if (!resources_.has(key)) reserve(key, reserveSize, useLOD);
  auto& container = containerOf(key);
  auto taken = container.take();
  if (!taken) {
    // The container can fail to give a node although it counts some. Asking for one more than the
    // count makes exactly one: with 2 counted, the target is 3.
    if (auto original = templateOf(key)) fill(key, *original, container.Count() + 1, useLOD);
    taken = container.take();
  }
  if (!taken) return nullptr;
  // What the last user changed is reset before the node becomes active and its effect starts.
  // Callers must set their own scale after take(), or this would overwrite it.
  if (auto marker = taken->get<BattleResource>()) marker->RestoreInitialState();
  taken->setActive(true);
  if (auto effect = taken->get<PoolingEffect>()) effect->startEffect();
  return taken;
}

Live<Node> BattleResourcePool::getAvailableInstance(const ResourcePath& key, int reserveSize) {
  return take(key, reserveSize, false);
}

Live<Node> BattleResourcePool::getAvailableInstance(const ResourcePath& key, const Vector3& pos) {
  // With 2, the first request for a path leaves one node in reserve.
  auto taken = take(key, 2, false);
  if (taken) taken->setWorldPos(pos);
  return taken;
}

Live<Node> BattleResourcePool::getAvailableInstance(const EffectData& effData, const Vector3& pos) {
  auto taken = take(effData.eff, 1, true);
  if (!taken) return nullptr;
  taken->setWorldPos(pos);
  taken->setRot(Quaternion::Euler(effData.rot));
  taken->setScale(effData.scale);
  return taken;
}

Live<Node> BattleResourcePool::getAvailableInstanceWithoutCreate(const ResourcePath& key) {
  // Looks the container up without creating it. An empty one would keep the next ordinary request
  // from reserving its full number.
  auto* container = resources_.find(key);
  return usePool && container && (*container)->Count() > 0 ? take(key, 1, false) : nullptr;
}

Live<Node> BattleResourcePool::getNotPooledObject(Ref<EffectData> effData, const Vector3& pos) {
  auto original = effData ? templateOf(effData->eff) : nullptr;
  if (!original) return nullptr;
  // The holder carries the position and the effect data, and the copy below it is reset to no
  // offset, no rotation and scale 1, whatever the template says. Neither has a BattleResource, so
  // poolResource() would destroy the holder.
  auto& holder = create(effData->name.str());
  holder.setWorldPos(pos);
  holder.add<EffectDataHolder>().effectData = effData;
  auto& effect = instantiate(*original, effData->eff);
  effect.setParent(&holder, false);
  effect.setPos({});
  effect.setRot({});
  effect.setScale(Vector3::one);
  BattleResourceContainer::SetEffectLOD(effect);
  return holder;
}

void BattleResourcePool::poolResource(Live<Node> res) {
  if (!res) return;
  auto marker = res->get<BattleResource>();
  if (!marker) return destroy(*res);
  // The container may have been removed since the node was taken, for example by a stage release.
  // Then a new one is created with the default flag.
  auto& container = containerOf(marker->Key);
  container.put(*res);
  // Nodes that outlive the stage are kept below this module; the others are destroyed with the scene.
  res->setParent(container.NeedClearOnBattleStageRelease ? nullptr : &node(), false);
}

void BattleResourcePool::SetClearOnBattleStageRelease(const ResourcePath& key, bool clear) {
  // The flag is read when a node is returned, so it must be set before that to keep the node below
  // this module.
  containerOf(key).NeedClearOnBattleStageRelease = clear;
}

Live<TargetCircleEffect> BattleResourcePool::allocTargetCircle(const Text& type) {
  static const Dict<Text, ResourcePath> targetCircleResources = {
      {"me", ResourcePath("Effect/TargetCircle/TargetCircleMe")},
      {"npc", ResourcePath("Effect/TargetCircle/TargetCircleNpc")},
      {"player", ResourcePath("Effect/TargetCircle/TargetCirclePlayer")},
      {"enemy", ResourcePath("Effect/TargetCircle/TargetCircleEnemy")},
      {"target", ResourcePath("Effect/TargetCircle/TargetCircleMainTarget")},
      {"resource", ResourcePath("Effect/TargetCircle/TargetCircleResource")},
  };
  // An unknown type gives an empty path, for which take() returns null.
  auto circle = getAvailableInstance(targetCircleResources.get(type), 1);
  return circle ? circle->get<TargetCircleEffect>() : nullptr;
}

void BattleResourcePool::freeTargetCircle(Live<TargetCircleEffect> circle) {
  if (circle) poolResource(circle->node());
}

// --- materials

Ref<Material> BattleResourcePool::getMaterial(const MaterialPath& path) {
  if (path.isEmpty()) return nullptr;
  if (auto known = materials_.get(path)) return known;
  // A failed load isn't remembered here, unlike for nodes, so each call tries again.
  auto material = AssetLoader::Instance ? AssetLoader::Instance->LoadMaterial(path, true) : nullptr;
  if (material) materials_.set(path, material);
  return material;
}

void BattleResourcePool::reserveMaterial(const MaterialPath& path) {
  if (usePool) getMaterial(path);
}

Routine BattleResourcePool::reserveMaterialAsync(MaterialPath path) {
  reserveMaterial(path);
  co_return;
}

Ref<Material> BattleResourcePool::getAvailableMaterialBySrc(const Ref<Material>& src) {
  if (!src) return nullptr;
  auto* spares = materialsBySrc_.find(src);
  // A spare leaves the list when it is handed out, so two users don't share it. It comes back as
  // its last user left it, while a new copy has the values of the source.
  return spares && !spares->isEmpty() ? spares->takeLast() : src->copy();
}

void BattleResourcePool::releaseAvailableMaterialBySrc(const Ref<Material>& src, Ref<Material> copy) {
  if (src && copy) materialsBySrc_.getOrAdd(src).add(copy);
}

void BattleResourcePool::clearMaterials() {
  materials_.clear();
  materialsBySrc_.clear();
}

// --- lifecycle

Routine BattleResourcePool::Init() {
  if (EffectTable::instance && AssetBundleModule::Instance)
    EffectTable::instance->init(AssetBundleModule::Instance->GetBundleMgr());
  reserveHeroes();
  co_return;
}

void BattleResourcePool::reserveHeroes() {
  auto table = Data::table<ChrTable>();
  if (!table) return;
  for (auto& race : table->heroDatas) {
    // Caught for each race, so that one broken model doesn't stop the others from loading.
    try {
      auto row = table->Get(race);
      auto paths = row->model().GetBaseModelPaths();
      auto& key = paths.mesh.isAbsent() ? paths.animation : paths.mesh;
      if (key.isAbsent()) continue;
      // Must come before poolResource(), which would otherwise leave the model in the scene, to be
      // destroyed with it.
      SetClearOnBattleStageRelease(key, false);
      if (auto factory = Factory::Instance()) poolResource(factory->DoCreateBase(*row));
    } catch (...) {
      Logger::exception(format("Failed to preload the model of {0}", race));
    }
  }
}

void BattleResourcePool::Release() {
  // The containers don't own their nodes in the scene, so these are destroyed before the entries
  // are dropped.
  for (auto [key, container] : resources_) container->Clear();
  resources_.clear();
  clearMaterials();
}

void BattleResourcePool::OnBattleStageRelease(SceneType, Ptr<const FieldData>) {
  for (auto [key, container] : resources_) {
    if (!container->NeedClearOnBattleStageRelease) continue;
    container->Clear();
    resources_.remove(ResourcePath(key));
  }
  // Gives templates that were missing on this field another chance on the next one.
  missing_.clear();
  clearMaterials();
}

void BattleResourcePool::OnLowMemory() {
  Logger::warning(format("BattleResourcePool.OnLowMemory() {0} {1}", resources_.size(), materials_.size()));
  // Empties the kept containers too, but leaves their entries and thus their flags. Nodes in use
  // aren't touched.
  for (auto [key, container] : resources_) {
    Logger::log(format("{0} {1}", key, container->Count()));
    container->Clear();
  }
  for (auto [path, material] : materials_) Logger::log(toText(path));
  for (auto [src, spares] : materialsBySrc_) Logger::log(src->name);
  clearMaterials();
}

}  // namespace Kelvo
