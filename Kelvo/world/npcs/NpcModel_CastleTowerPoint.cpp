#include "Kelvo/world/npcs/NpcModel_CastleTowerPoint.h"

#include "engine/view/StandIn.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/hud/NpcHud.h"
#include "Kelvo/battle/scene/BattleController.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/world/field/FieldSettingNpc.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(NpcModel_CastleTowerPoint)

Live<NpcModel_CastleTowerPoint> NpcModel_CastleTowerPoint::Create(FieldSettingNpc& npcSetting, Node& pivot,
                                                                  const Vector3& pos, float angle) {
  static const ResourcePath resrcPath("Gadget/CastleTowerPoint.template");
  if (!npcSetting.npcPoint) return nullptr;
  auto original = AssetLoader::Instance ? AssetLoader::Instance->LoadGameObject(resrcPath, true, false) : nullptr;
  auto& node = original ? copy(*original, &pivot) : engine::create("CastleTowerPoint", &pivot);
  auto made = node.get<NpcModel_CastleTowerPoint>();
  if (!made) made = node.add<NpcModel_CastleTowerPoint>();
  if (!original) {
    made->isStandIn_ = true;
    auto& body = engine::create("body", &node);
    body.setScale({1.5f, towerBound.y, 1.5f});
    made->teamColorRenderers.add(addStandIn(body, StandIn::Object, MonsterTeamFlagType::getColor(-1)));
  }
  made->npcPoint_ = npcSetting.npcPoint->Clone();
  made->npcPoint_->setUid(npcSetting.npcPoint->uid());
  node.setPos(pos);
  node.setRot(Quaternion::Euler(0, angle, 0));
  node.setScale(Vector3::one);
  made->start(made->keepUpdated());
  return made;
}

Routine NpcModel_CastleTowerPoint::keepUpdated() {
  for (;;) {
    co_await seconds(1);
    doUpdateActivation();
  }
}

void NpcModel_CastleTowerPoint::doUpdateActivation() {
  if (BattleController::instance && Session::instance && Session::instance->IsReady()) invalidateTeamColor();
}

void NpcModel_CastleTowerPoint::invalidateTeamColor() {
  auto siege = BattleController::instance->battleParam().as<CastleBattleParam>();
  auto state = siege ? siege->GetTowerState(npcPoint_->uid()) : nullptr;
  if (!state) return;
  int flag = state->state == CastleBattleTowerState::State::Captured ? state->teamFlag : -1;
  if (flag != std::exchange(teamFlag_, flag)) {
    if (auto effects = RendererEffectManager::Instance) {
      if (!rendererEffects_) rendererEffects_ = effects->CreateGroup(teamColorRenderers);
      effects->stop(rendererEffects_, {}, {});
      effects->play(rendererEffects_, flag >= 0 && flag <= 3 ? format("towerpoint_{0}", flag) : "towerpoint_empty", {});
    }
    if (isStandIn_)
      teamColorRenderers[0]->ownMaterial()->set(Material::mainColour, MonsterTeamFlagType::getColor(flag));
  }
  if (!hud_) return;
  auto from = MonsterTeamFlagType::getColor(-1), to = MonsterTeamFlagType::getColor(state->teamFlag);
  hud_->setColor(mix(from, to, state->buildingRate));
}

bool NpcModel_CastleTowerPoint::raytest(const Ray& ray) {
  float distance = 0;
  return node().activeInScene() && Bounds{node().worldPos() + Vector3::up, towerBound}.hit(ray, distance);
}

void NpcModel_CastleTowerPoint::setStatus(bool show) {
  isShow_ = show;
  doUpdateActivation();
}

bool NpcModel_CastleTowerPoint::isOperatable() {
  doUpdateActivation();
  return isShow_;
}

void NpcModel_CastleTowerPoint::onDestroy() {
  if (rendererEffects_) rendererEffects_->Destroy();
  rendererEffects_ = nullptr;
}

}  // namespace Kelvo
