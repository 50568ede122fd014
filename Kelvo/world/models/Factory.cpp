/*
 * Builds characters and vehicles from templates, puts the chosen parts on characters, and returns
 * models to the battle pool or destroys them. The base of a character is made at once; its parts
 * follow in the same call or in a coroutine over later frames, and both ways end with init and the
 * callback. The coroutines that build whole models hold a RunningTask, so a released factory lives
 * until the last of them has ended. Init supplies the loader, without which every load gives null.
 */
#include "Kelvo/world/models/Factory.h"

#include "engine/play/AnimationPlayer.h"
#include "engine/ResetAtStart.h"
#include "engine/scene/Scene.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "Kelvo/world/models/Character.h"
#include "Kelvo/world/models/Equipment.h"
#include "Kelvo/world/models/Outfit.h"
#include "Kelvo/world/models/StandInModel.h"
#include "Kelvo/world/models/Vehicle.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

namespace {

Live<Factory> instance;
// Paths already reported, so that a missing resource is logged once and not for each model that
// needs it.
Set<Text>& missing = resetAtStart(empty);

void logMissing(const ResourcePath& path, const std::string& line) {
  if (missing.add(path.path().str())) Logger::error(line);  // the path may be absent
}

bool isFacialAni(const EquipInfo& part) { return part.partType == PartType::FacialAni; }

}  // namespace

// Counts tasks that run over several frames. A released factory is destroyed when the last of them has ended.
class Factory::RunningTask {
 public:
  explicit RunningTask(Factory& factory) : factory_(&factory) { ++factory.runningTasks_; }
  ~RunningTask() {
    // The count also reaches 0 between tasks of a factory in use, hence the check of released_.
    // The node may be gone already, while the Ref keeps the factory object itself valid.
    if (--factory_->runningTasks_ == 0 && factory_->released_ && factory_->isAlive()) destroy(factory_->node());
  }
  // A copy would count down twice for one task.
  RunningTask(const RunningTask&) = delete;
  RunningTask& operator=(const RunningTask&) = delete;

 private:
  Ref<Factory> factory_;
};

Live<Factory> Factory::Instance() {
  if (!instance)
    for (auto& found : findAll<Factory>())
      if (!found->released_) instance = found;
  if (!instance) instance = create("Factory").add<Factory>();
  return instance;
}

void Factory::Init(Live<ILoader> loader) {
  auto factory = Instance();
  factory->loader_ = loader;
  keepAcrossScenes(factory->node());
}

void Factory::Release() {
  // Cleared first, so that Instance() provides another factory while the old one finishes its
  // tasks.
  auto old = std::exchange(instance, nullptr);
  if (!old) return;
  old->released_ = true;
  if (old->runningTasks_ == 0) destroyNow(old->node());
}

// --- models

Live<Node> Factory::CreateModel(Character& chr, const List<Ref<ItemSchema>>& items, bool loadAsync,
                                Callback<> onLoadCompleted) {
  Live<Node> model;
  if (chr.chrData) {
    model = DoCreateBase(*chr.chrData);
  } else {
    // A character without table data still gets a node with a player, so the steps below have a
    // model to work on.
    model = create("NullModel");
    model->add<AnimationPlayer>();
  }
  chr.setModel(model);
  if (loadAsync) {
    // The coroutine takes a Ref to the character and its own copy of the items, since it outlasts
    // this call.
    start(DoCreateModelAsync(&chr, items, std::move(onLoadCompleted)));
    return model;
  }
  DoCreateModel(chr, items);
  chr.init();
  if (onLoadCompleted) onLoadCompleted();
  return model;
}

Live<Node> Factory::DoCreateBase(const ChrData& data) {
  auto& row = data.model();
  auto [animation, mesh] = row.GetBaseModelPaths();
  // Models can share an animation template and differ in their mesh, so the mesh path is the key
  // if there is one. The pool is asked and filled under the same key.
  auto& key = mesh.isAbsent() ? animation : mesh;
  auto pool = BattleResourcePool::usePool ? BattleResourcePool::Instance : nullptr;
  if (pool)
    if (auto ready = pool->getAvailableInstanceWithoutCreate(key)) return ready;

  auto original = load(animation, false, true);
  if (!original) {
    logMissing(animation, toText(data.id) + " " + animation.path().str() + " is not exist");
    return StandInModel::create(data);
  }
  auto& root = create(toText(data.id));
  auto& body = copy(*original, &root);
  // The offset and scale of the row go on the body, so the root above it stays unmoved and
  // unscaled.
  body.setPos(Vec3::ToVector3(row.movePivot));
  body.setRot({});
  body.setScale(row.scale ? row.scale->ToVector3() : Vector3::one);
  auto holder = body.getBelow<SkinnedMeshHolder>(true);
  // A holder is added only if there is something for it to carry. A mesh path is one of these
  // cases, so holder[0] exists in the branch below.
  bool wears = (row.defaultmeshes && row.defaultmeshes->hasMeshs()) || !mesh.isAbsent() || row.defaultWeapon;
  if (holder.empty() && wears) holder.push_back(body.add<SkinnedMeshHolder>());
  if (!mesh.isAbsent()) {
    // The separate mesh replaces those that came with the template.
    holder[0]->ClearMesh();
    if (auto skin = load(mesh, false, true)) holder[0]->AddMesh(*skin);
  }
  if (pool) {
    auto& pooled = root.add<BattleResource>();
    pooled.Key = key;
    // Saved last, so that the stored state is the finished base, still without equipment.
    pooled.SaveInitialState();
  }
  return root;
}

void Factory::DoCreateModel(Character& chr, const List<Ref<ItemSchema>>& items) {
  if (!chr.chrData || chr.isStandIn()) return;
  auto parts = Outfit::choose(*chr.chrData, items, Outfit::Order::CostumesFirst);
  for (auto& part : parts) CreateEquipment(chr, part);
  // A chosen facial part has already been applied by CreateEquipment. Without one, the empty group
  // selects the default from the model's row.
  if (!parts.any(isFacialAni)) chr.changeFacialAni({});
}

Routine Factory::DoCreateModelAsync(Ref<Character> chr, List<Ref<ItemSchema>> items, Callback<> onLoadCompleted) {
  RunningTask work(*this);
  // The caller gets the model back and can finish its own setup before any part is put on.
  co_await nextFrame();
  if (chr->chrData && !chr->isStandIn()) {
    auto parts = Outfit::choose(*chr->chrData, items, Outfit::Order::BySlot);
    for (auto& part : parts) {
      // The character can be destroyed during any wait, so this is asked again after each one. In
      // that case neither init nor the callback runs.
      if (chr->isDestroyed()) co_return;
      co_await CreateEquipmentAsync(chr, part);
    }
    if (!chr->isDestroyed() && !parts.any(isFacialAni)) chr->changeFacialAni({});
  }
  if (chr->isDestroyed()) co_return;
  chr->init();
  if (onLoadCompleted) onLoadCompleted();
}

void Factory::DestroyModel(Character& chr) {
  // Done before pooling, so that the base goes back without the parts of this character.
  chr.ClearEquipments();
  if (!chr.model) return;
  if (chr.model->get<BattleResource>() && BattleResourcePool::Instance)
    BattleResourcePool::Instance->poolResource(chr.model);
  else
    destroy(*chr.model);
}

void Factory::RefreshEquipment(Character& chr, const List<Ref<ItemSchema>>& items) {
  // The base model is kept and only its parts are replaced, which is why init has to run again.
  chr.ClearEquipments();
  DoCreateModel(chr, items);
  chr.init();
}

// --- parts

// Returns whether the part has a template to load. Applies facial animations directly.
static bool isShown(Character& chr, const EquipInfo& part) {
  if (isFacialAni(part)) chr.changeFacialAni(part.facialAni);
  return !isFacialAni(part) && !part.resrcPath.isAbsent() && !chr.isStandIn();
}

static Ref<Equipment> putOn(Character& chr, const EquipInfo& part, const Ref<Node>& original) {
  auto equipment = make<Equipment>(part, original);
  chr.AddEquipment(equipment);
  return equipment;
}

Ref<Equipment> Factory::CreateEquipment(Character& chr, const EquipInfo& part) {
  if (!isShown(chr, part)) return nullptr;
  if (auto original = LoadResrc(part.resrcPath, true)) return putOn(chr, part, original);
  logMissing(part.resrcPath,
             "[Factory.CreateEquipment] equipment resources is not exist! " + part.resrcPath.path().str());
  return nullptr;
}

Routine Factory::CreateEquipmentAsync(Ref<Character> chr, EquipInfo part) {
  if (!isShown(*chr, part)) co_return;
  Ref<Node> original;
  // The lambda writes to a local of this coroutine, which stays alive during the wait. Without a
  // loader it is not called, and the null counts as missing.
  co_await LoadResrcAsync(part.resrcPath, true, [&original](Ref<Node> loaded) { original = loaded; });
  if (!original)
    logMissing(part.resrcPath, "equipment resources is not exist! " + part.resrcPath.path().str());
  else if (!chr->isDestroyed())
    putOn(*chr, part, original);
}

Ref<Node> Factory::load(const ResourcePath& path, bool checkTemplate, bool addToCache) {
  return loader_ ? loader_->LoadGameObject(path, checkTemplate, addToCache) : nullptr;
}

Ref<Node> Factory::LoadResrc(const ResourcePath& path, bool addToCache) { return load(path, true, addToCache); }

Routine Factory::LoadResrcAsync(ResourcePath path, bool addToCache, Callback<Ref<Node>> callback) {
  if (loader_) co_await loader_->LoadGameObjectAsync(path, true, addToCache, callback);
}

// --- mounts

Live<Vehicle> Factory::CreateVehicle(Ptr<const VehicleData> data, bool loadAsync, Node& parent,
                                     Callback<> onLoadCompleted) {
  auto& vehicle = create(data->id.str(), &parent).add<Vehicle>();
  vehicle.data = data;
  if (loadAsync) {
    start(DoCreateVehicleAsync(vehicle, std::move(onLoadCompleted)));
    return vehicle;
  }
  DoCreateVehicle(vehicle, load(data->model, false, true));
  if (onLoadCompleted) onLoadCompleted();
  return vehicle;
}

void Factory::DoCreateVehicle(Vehicle& vehicle, const Ref<Node>& original) {
  auto& data = *vehicle.data;
  if (!original) {
    logMissing(data.model, data.id.str() + " " + data.model.path().str() + " is not exist");
    return vehicle.setModel(StandInModel::create(data, vehicle.node()), 1, {});
  }
  auto& model = copy(*original, &vehicle.node());
  if (model.getBelow<SkinnedMeshHolder>(true).empty()) model.add<SkinnedMeshHolder>();
  vehicle.setModel(model, 1, {});
}

Routine Factory::DoCreateVehicleAsync(Live<Vehicle> vehicle, Callback<> onLoadCompleted) {
  RunningTask work(*this);
  co_await nextFrame();  // lets the caller set rotation and options first
  // The vehicle may have been destroyed during the wait, so it is checked here and again after
  // loading.
  if (!vehicle) co_return;
  Ref<Node> original;
  if (loader_)
    co_await loader_->LoadGameObjectAsync(vehicle->data->model, false, true,
                                          [&original](Ref<Node> loaded) { original = loaded; });
  if (!vehicle) co_return;
  DoCreateVehicle(*vehicle, original);
  // The model was copied only now, so it has to take over a layer that the caller gave the
  // vehicle's node in the meantime.
  setLayer(*vehicle->model, vehicle->node().layer);
  if (onLoadCompleted) onLoadCompleted();
}

}  // namespace Kelvo
