/*
 * Shows a resource and switches its look between ready and not ready. Two inputs decide: isShow_,
 * set by setStatus, and cooltimeDone_, asked from HarvestManager. invalidateActivationState joins
 * them and changes the colour, the effect node and the renderer effect only when the joint state
 * changes. setStatus, isOperatable and a routine that runs once a second all get there through
 * doUpdateActivation.
 */
#include "Kelvo/world/npcs/NpcModel_Resource.h"

#include "engine/view/StandIn.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/scene/BattleController.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/items/gathering/HarvestManager.h"
#include "Kelvo/world/field/FieldSettingNpc.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/ResourceTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(NpcModel_Resource)

static Ref<Node> load(const ResourcePath& path) {
  return AssetLoader::Instance && !path.isEmpty() ? AssetLoader::Instance->LoadGameObject(path, true, true) : nullptr;
}

static Colour standInColour(const ResourceData& row) {
  switch (row.type) {
    case ResourceData::ResourceType::mine:
      return {0.6f, 0.62f, 0.7f};
    case ResourceData::ResourceType::fishing:
      return {0.35f, 0.6f, 0.85f};
    default:
      return {0.45f, 0.75f, 0.35f};
  }
}

Live<NpcModel_Resource> NpcModel_Resource::Create(FieldSettingNpc& npcSetting, Node& pivot, const Vector3& pos,
                                                  float angle) {
  auto& point = npcSetting.npcPoint;
  auto row = point ? Data::row<ResourceTable>(point->resourceId) : nullptr;
  if (!row) return nullptr;
  auto& made = createProxy<NpcModel_Resource>("res", pivot);
  made.npcPoint_ = point;
  made.node().setPos(pos);
  made.node().setRot({});
  made.node().setScale(Vector3::one);
  made.addModel(*row, angle);
  // Points of another type aren't polled; their state is refreshed only by calls such as setStatus
  // and isOperatable.
  if (point->npcType == NpcType::Resource) made.start(made.keepUpdated());
  return made;
}

void NpcModel_Resource::addModel(const ResourceData& row, float angle) {
  auto rotation = Quaternion::Euler(0, angle, 0);
  if (auto original = load(row.model)) {
    model_ = copy(*original, &node());
  } else {
    model_ = create("model", &node());
    addStandIn(*model_, StandIn::Object, standInColour(row));
  }
  model_->setRot(rotation);
  // Collected before the effect node is added and from the model alone, so setColor never tints
  // the effect.
  for (auto& renderer : model_->getBelow<Renderer>(true)) renderers_.add(renderer);
  // Hidden to match isShow_, which starts as false; setStatus(true) reveals it.
  model_->setActive(false);
  if (auto original = load(row.activeEff)) {
    activeEff_ = copy(*original, &node());
    activeEff_->setRot(rotation);
    activeEff_->setActive(false);
  }
}

Routine NpcModel_Resource::keepUpdated() {
  for (;;) {
    co_await seconds(1);
    doUpdateActivation();
  }
}

void NpcModel_Resource::doUpdateActivation() {
  // Outside a battle, or before the session is ready, the last answer stays. At first that is
  // false, so the resource isn't ready until it could be checked.
  if (BattleController::instance && Session::IsReady())
    cooltimeDone_ = !HarvestManager::instance || !HarvestManager::instance->IsInCooltime(npcPoint_->uid());
  invalidateActivationState();
}

void NpcModel_Resource::invalidateActivationState() {
  bool isReady = isShow_ && cooltimeDone_;
  // An optional without a value equals neither true nor false, so the first update is applied even
  // if the resource isn't ready.
  if (isReady == isActivated_) return;
  isActivated_ = isReady;
  setColor(isReady ? ActiveColor : InactiveColor);
  if (activeEff_) activeEff_->setActive(isReady);
  auto effects = RendererEffectManager::Instance;
  if (!model_ || !effects) return;
  if (!rendererEffects_) rendererEffects_ = effects->CreateGroup(renderers_);
  isReady ? effects->stop(rendererEffects_, "deactivated", {}) : effects->play(rendererEffects_, "deactivated", {});
}

void NpcModel_Resource::setColor(const Colour& color) {
  for (auto& renderer : renderers_) {
    if (!renderer) continue;
    for (auto& material : renderer->ownMaterials())
      if (material) material->set("_TintColor", color);
  }
}

bool NpcModel_Resource::raytest(const Ray& ray) {
  float distance = 0;
  return node().activeInScene() && Bounds{node().worldPos() + Vector3::up, bound}.hit(ray, distance);
}

void NpcModel_Resource::setStatus(bool show) {
  // The flag is stored even if there is no model, since the readiness depends on it too.
  if (show != std::exchange(isShow_, show) && model_) model_->setActive(show);
  doUpdateActivation();
}

bool NpcModel_Resource::isOperatable() {
  // Refreshed first, so that a cooldown that ended since the last poll counts at once.
  doUpdateActivation();
  return isActivated_ == true;
}

void NpcModel_Resource::onDestroy() {
  if (rendererEffects_) rendererEffects_->Destroy();
  rendererEffects_ = nullptr;
}

}  // namespace Kelvo
