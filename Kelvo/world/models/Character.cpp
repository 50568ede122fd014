/*
 * Ties a unit to its visible model: creation, equipment, position, bones and effects. create()
 * makes the object and lets the Factory build the model; setModel() looks up the mesh holder and
 * the animation player, and init() collects the renderers and starts a sequence. Shadows, light
 * probes, bounds and renderer effects work on the renderers found by the last init(). Refresh()
 * changes the equipment, and destroy() ends everything. Many methods accept a missing model, since
 * creation can fail and destroy() clears it.
 */
#include "Kelvo/world/models/Character.h"

#include "engine/play/Particles.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/effects/looks/RendererEffectManager.h"
#include "Kelvo/effects/Sequence.h"
#include "Kelvo/ui/parts/AnimationCallback.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/world/models/Equipment.h"
#include "Kelvo/world/models/Factory.h"
#include "Kelvo/world/models/ModelViewerHelper.h"
#include "Kelvo/world/models/StandInModel.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/ItemSlotTypeUtil.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

Ref<Character> Character::create(const MonsterInfo& info, const CreateOptions& options) {
  return create(info.Id, info.raceType, info.items, options);
}

Ref<Character> Character::create(uint64_t selfId, const RaceType& raceType, const List<Ref<ItemSchema>>& items,
                                 const CreateOptions& options) {
  auto chr = make<Character>(selfId, raceType, options);
  auto root = Factory::Instance()->CreateModel(*chr, ItemSlotTypeUtil::RemoveStatEquipment(items), options.loadAsync,
                                               options.onLoadingCompleted);
  if (root && options.parent) root->setParent(options.parent.get(), false);
  if (root) {
    // The model is reset after it got its parent, so that it sits exactly at the parent's origin.
    root->setPos({});
    root->setRot({});
    root->setScale(Vector3::one);
  }
  chr->onPositionedUI_ = options.parent && options.parent->getAbove<ModelViewerHelper>();
  return chr;
}

// Without chrData this returns a row of default values, so callers needn't check for null.
const ChrModelData& Character::row() const {
  static const ChrModelData none;
  return chrData ? chrData->model() : none;
}

void Character::setModel(Live<Node> made) {
  model = made;
  if (!model) return MYLOG::Log("Character Model", "model is null");
  isStandIn_ = bool(model->get<StandInModel>());
  auto holders = model->getBelow<SkinnedMeshHolder>(true);
  skinnedMeshHolder_ = holders.empty() ? nullptr : holders.front();
  auto players = model->getBelow<AnimationPlayer>(true);
  // Without an animation player, height_ also keeps its earlier value, 0.5 at first.
  if (players.empty()) return;
  setAnimationPlayer(players.front());
  SceneHelper::GetOrAddComponent<AnimationCallback>(animComp_->node());  // plays the footsteps of the clips
  animComp_->stopAll();
  auto meshes = model->getBelow<SkinnedMeshRenderer>(true);
  // For example, a mesh 1.8 high on a model scaled by 2 gives 1.8 / 2 * 2 = 1.8, half of the
  // visible height of 3.6.
  height_ = meshes.empty() ? 0.5f : meshes.front()->bounds().size.y / 2 * model->scale().y;
}

void Character::init() {
  if (!model) return;
  bool shown = model->active();  // the owner may have hidden the model in the meantime
  model->setActive(false);
  // The model must be active from here until the bounds are computed, since calcBoundingBox()
  // skips an inactive one. The earlier state is restored afterwards.
  model->setActive(true);
  renderers_ = empty;
  for (auto& renderer : model->getBelow<Renderer>(true)) {
    bool seen = !renderer->node().get<Particles>();
    // Walks from the renderer up to the model. One inactive node on the way leaves the renderer
    // out. The model itself isn't checked.
    for (auto* at = &renderer->node(); seen && at != model.get(); at = at->parent().get()) seen = at->active();
    if (!seen) continue;
    renderer->ownMaterials();
    renderers_.add(renderer);
  }
  calcBoundingBox();
  if (!effectSpawner) effectSpawner = make<EffectSpawner>(myChr_, boss_);
  model->setActive(shown);

  // A sequence that is already playing is restarted on the completed model. Its name and priority
  // carry over, but not its target or callbacks. The priority is read before StopSequence(), and
  // `running` keeps the sequence alive.
  if (auto running = curSequence_) {
    int priority = curSeqPriority_;
    StopSequence(running->name, false, true);
    StartSequence(running->name, {.priority = priority});
    return;
  }
  if (!facialAniList_ && !row().facialAni.isEmpty()) changeFacialAni({});
  StartSequence(idleSeq_, {});
}

void Character::Refresh(const MonsterInfo&, const List<Ref<ItemSchema>>& items) {
  if (!model) return;
  // The effect group was made from the old renderers, and cached bones may belong to equipment
  // that is about to be replaced, so both go first.
  endRendererEffects();
  cachedBones_.clear();
  Factory::Instance()->RefreshEquipment(*this, ItemSlotTypeUtil::RemoveStatEquipment(items));
  // New equipment must take over the current visibility of the weapon.
  showEquipment(PartType::Weapon, showingWeapon_);
  showEquipment(PartType::Shield, showingWeapon_);
}

void Character::destroy() {
  if (isDestroyed()) return;
  // From here on isDestroyed() is true, so a repeated call returns at once. The callbacks are
  // dropped before the effects and the model end, so that nothing calls back into a body that is
  // half gone.
  setAlive(false);
  onChangeSequence_ = onComplete_ = {};
  nearEndSubscription_.end();
  eventSubscription_.end();
  endRendererEffects();
  if (effectSpawner) effectSpawner->destroyAll(EffectSpawner::Stop::Terminate, true);
  // The Factory gets the whole character, so the model is cleared after this call and not before.
  Factory::DestroyModel(*this);
  model = nullptr;
}

// --- equipment

void Character::AddEquipment(const Ref<Equipment>& equipment) {
  // Removing the same type first keeps at most one piece of each type in the list. Without a model
  // the piece is just stored.
  RemoveEquipment(equipment->partType());
  equipments_.add(equipment);
  if (!model) return;
  if (!equipment->skin()) {
    if (skinnedMeshHolder_) equipment->meshSet = skinnedMeshHolder_->Attach(equipment->data, *equipment->res);
    return;
  }
  if (!skinnedMeshHolder_)
    return Logger::error("no skinnedmesh holder but addequip " + toText(raceType) + " " + equipment->res->name);
  equipment->meshSet = skinnedMeshHolder_->AddMesh(*equipment->res);
  // The first skinned part becomes the base of the body. Its meshes take the place of those in the
  // holder's firstBody, which are removed. Later skinned parts are added beside it.
  if (firstBody_) return;
  firstBody_ = equipment;
  skinnedMeshHolder_->Remove(std::exchange(skinnedMeshHolder_->firstBody, equipment->meshSet));
}

void Character::RemoveEquipment(PartType partType) {
  equipments_.removeIf([partType](auto& equipment) {
    if (equipment->partType() != partType) return false;
    equipment->destroy();
    return true;
  });
}

void Character::RemoveEquipmentAll() {
  // The list is emptied before the loop, so that destroy() never runs while the member list is
  // being walked.
  for (auto& equipment : std::exchange(equipments_, empty)) equipment->destroy();
  // After ClearEquipments() the first part is no longer in the list, so it has to be destroyed
  // separately.
  if (auto first = std::exchange(firstBody_, nullptr)) first->destroy();
}

// Keeps firstBody_ but takes it out of the list, so GetEquipment() no longer finds it. As
// firstBody_ stays set, the next skinned part doesn't become the base.
void Character::ClearEquipments() {
  for (auto& equipment : std::exchange(equipments_, empty))
    if (equipment != firstBody_) equipment->destroy();
  if (firstBody_) firstBody_->Hide();
}

Ref<Equipment> Character::GetEquipment(PartType partType) const {
  auto* found = equipments_.find([partType](auto& equipment) { return equipment->partType() == partType; });
  return found ? *found : nullptr;
}

void Character::showEquipment(PartType partType, bool show) {
  if (auto equipment = GetEquipment(partType)) equipment->show(show);
}

// --- position and appearance

void Character::setPosition(const Vector3& pos) {
  if (model) model->setWorldPos(pos);
}

void Character::setRotation(const Quaternion& rot) {
  if (model) model->setWorldRot(rot);
}

Quaternion Character::getRotation() const { return model ? model->worldRot() : Quaternion(); }

void Character::look(const Vector3& pos) {
  auto way = pos - soundPos();
  // Without the height the body turns but doesn't tilt. A target straight above or below leaves no
  // direction, and the rotation stays.
  way.y = 0;
  if (way != Vector3::zero) look(Quaternion::LookRotation(way));
}

void Character::look(const Quaternion& rotation) {
  if (!pauseAni_) setRotation(rotation);
}

void Character::setLayer(int layer) {
  if (model) engine::setLayer(*model, layer);
}

void Character::setActive(bool active) {
  if (model) model->setActive(active);
}

void Character::showShadow(bool on) {
  // A renderer may have been destroyed with its equipment since init(), hence the check.
  for (auto& renderer : renderers_)
    if (renderer) renderer->hidesShadow = !on;
}

void Character::setLightProbe(bool on) {
  for (auto& renderer : renderers_)
    if (renderer) renderer->lightProbes = on;
}

bool Character::raytest(const Ray& ray) const {
  float distance = 0;
  // The box is the same for all models, whatever their size or scale: from the feet to 2 units
  // above them, and 1 unit to each side.
  return model && Bounds{soundPos() + Vector3::up, Vector3::one * 2}.hit(ray, distance);
}

Vector3 Character::topEffPos() const { return Vec3::ToVector3(row().topEffPos); }
float Character::headTopOffset() const { return row().hudHeight; }

// The bone is kept once found. The fallback to the model isn't kept, so the next call searches
// again.
Live<Node> Character::CenterBone() const {
  if (!centerBone_ && model) centerBone_ = model->findBelow(row().centerBone);
  return centerBone_ ? centerBone_ : model;
}

Live<Node> Character::findBone(const Text& name) const {
  if (!model) return nullptr;
  return cachedBones_.getOrAdd(name, [&] { return model->findBelow(name, true); });
}

// Computed only once, so that later animations don't change it.
void Character::calcBoundingBox() const {
  // An inactive model gets no bounds yet. bounds() then returns an empty box, and a later call
  // tries again.
  if (bounds_ || !model || !model->active()) return;
  // Starts with a cube of size 1 around the model's position, which the renderers then extend.
  Bounds box{{}, Vector3::one};
  for (auto& renderer : renderers_)
    if (renderer) {
      auto seen = renderer->bounds();
      box = box.with({seen.centre - model->worldPos(), seen.size});
    }
  bounds_ = box;
}

Bounds Character::bounds() const {
  calcBoundingBox();
  return bounds_.value_or(Bounds());
}

// --- effects

float Character::radius() const { return row().radius2; }
float Character::effectSize() const { return row().effectSize; }
Vector3 Character::soundPos() const { return model ? model->worldPos() : Vector3(); }

// Maps the name of a place to a parent node and an offset. With stayOn the offset is given as a
// height, otherwise as localAddPos. If hudHeight is 2, the body centre is (0, 1, 0): "center"
// gives the model and localAddPos (0, 1, 0), while "_center" gives the centre bone, height 1 and
// no localAddPos.
EffectPlace Character::getSpawnArgs(const Text& attachto) const {
  enum Parent { Root, Above, Centre };
  enum Offset { None, Body, Top };
  struct Row {
    std::string_view name;
    Parent parent;
    Offset offset;
    bool stayOn, isShadowBone;
  };
  static constexpr Row rows[] = {
      {"", Root, None, false, false},         {"center", Root, Body, false, false},
      {"bottom", Root, None, false, false},   {"top", Root, Top, false, false},
      {"shadow", Centre, None, false, true},  {"!center", Above, Body, true, false},
      {"!bottom", Above, None, true, false},  {"!top", Above, Top, true, false},
      {"_center", Centre, Body, true, false}, {"_bottom", Centre, None, true, false},
      {"_top", Above, Top, true, false},
  };
  for (auto& [name, parent, offset, stayOn, isShadowBone] : rows) {
    if (attachto.view() != name) continue;
    auto place = offset == Body ? bodyCenter() : offset == Top ? topEffPos() : Vector3();
    return {.parent = parent == Centre           ? CenterBone()
                      : parent == Above && model ? model->parent()
                                                 : model,
            .height = stayOn ? place.y : 0,
            .stayOn = stayOn,
            .isShadowBone = isShadowBone,
            .localAddPos = stayOn ? Vector3() : place};
  }
  // Names outside the table are taken as bones. If there is no such bone, the effect goes to the
  // body centre.
  if (auto bone = findBone(attachto)) return {.parent = bone};
  return {.parent = model, .localAddPos = bodyCenter()};
}

std::optional<Vector3> Character::getEffectTargetPos(const Text& targetPivot) const {
  if (!model) return std::nullopt;
  auto pos = model->worldPos();
  auto pivot = lower(targetPivot);
  if (pivot == "top") {
    pos += topEffPos();
  } else if (pivot == "_top") {
    // Takes just the height. With topEffPos (0.2, 1.8, 0), "top" also moves the position by 0.2 in
    // x, but "_top" doesn't.
    pos.y += topEffPos().y;
  } else if (pivot == "center" || pivot == "_center") {
    pos += bodyCenter();
  } else if (!pivot.empty() && pivot != "bottom" && pivot != "_bottom" && pivot != "shadow") {
    auto bone = findBone(pivot);
    pos = bone ? bone->worldPos() : pos + bodyCenter();
  }
  return pos + hitEffectOffset();
}

std::optional<Vector3> Character::getTrailPos(float rate, const Vector3& startPos, const Vector3& targetPos) const {
  // The rate runs backwards: 0 is the target and 1 the start. From x = 0 to a target at x = 10,
  // rate 0.25 gives 7.5.
  return Vector3::Lerp(targetPos, startPos, rate);
}

void Character::playRendererEffect(const Text& name, const Text& shaderKeyword) {
  auto manager = RendererEffectManager::Instance;
  if (!manager || !model) return;
  // The group is made on first use and then kept until endRendererEffects(), so it must be ended
  // whenever the renderers change.
  if (!rendererEffects_) rendererEffects_ = manager->CreateGroup(renderers_);
  manager->play(rendererEffects_, name, shaderKeyword);
}

void Character::stopRendererEffect(const Text& name, const Text& shaderKeyword) {
  if (rendererEffects_ && RendererEffectManager::Instance)
    RendererEffectManager::Instance->stop(rendererEffects_, name, shaderKeyword);
}

void Character::endRendererEffects() {
  if (auto effects = std::exchange(rendererEffects_, nullptr)) effects->Destroy();
}

}  // namespace Kelvo
