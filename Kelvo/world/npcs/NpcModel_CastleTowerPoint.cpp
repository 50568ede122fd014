/*
 * Shows a tower point of a castle battle in the colour of the team that holds it. Create() copies
 * the template or, if there is none to copy, builds a plain tower, and then starts a routine that
 * reads the tower's state once a second. A change of owner switches the effects on the coloured
 * parts, while the colour in the HUD follows the building progress.
 */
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

// Builds a plain tower of stone, whose battlements have the colour of the team.
void NpcModel_CastleTowerPoint::addPlainTower() {
  constexpr float width = 1.5f, shaft = 0.7f * towerBound.y, floor = 0.15f * towerBound.y, merlon = 0.4f;
  auto addBlock = [&](const Vector3& place, const Vector3& size, const Colour& colour) -> MeshRenderer& {
    auto& block = engine::create("block", &node());
    block.setPos(place);
    block.setScale(size);
    return addStandIn(block, StandIn::Object, colour);
  };
  addBlock({}, {0.8f * width, shaft, 0.8f * width}, {0.62f, 0.6f, 0.58f});
  auto free = MonsterTeamFlagType::getColor(-1);
  teamColorRenderers.add(addBlock({0, shaft, 0}, {width, floor, width}, free));
  // Puts the battlements flush with the corners of the floor: (1.5 - 0.4) / 2 = 0.55, and 0.55 +
  // 0.2 is half the width.
  float edge = (width - merlon) / 2;
  for (float x : {-edge, edge})
    for (float z : {-edge, edge})
      teamColorRenderers.add(addBlock({x, shaft + floor, z}, {merlon, towerBound.y - shaft - floor, merlon}, free));
}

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
    made->addPlainTower();
  }
  made->npcPoint_ = npcSetting.npcPoint->Clone();
  // The tower state is looked up by this uid, so the copy has to carry the one of the setting.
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
  // invalidateTeamColor() uses the controller without a check of its own and relies on this one.
  if (BattleController::instance && Session::IsReady()) invalidateTeamColor();
}

void NpcModel_CastleTowerPoint::invalidateTeamColor() {
  auto siege = BattleController::instance->battleParam().as<CastleBattleParam>();
  auto state = siege ? siege->GetTowerState(npcPoint_->uid()) : nullptr;
  if (!state) return;
  // Until the tower is captured, it counts as free (-1), whatever its teamFlag says.
  int flag = state->state == CastleBattleTowerState::State::Captured ? state->teamFlag : -1;
  // exchange() stores the new flag and returns the old one, so the effects restart only on a
  // change.
  if (flag != std::exchange(teamFlag_, flag)) {
    if (auto effects = RendererEffectManager::Instance) {
      if (!rendererEffects_) rendererEffects_ = effects->CreateGroup(teamColorRenderers);
      effects->stop(rendererEffects_, {}, {});
      // Flag 2 plays "towerpoint_2", while -1 and flags above 3 play "towerpoint_empty".
      effects->play(rendererEffects_, flag >= 0 && flag <= 3 ? format("towerpoint_{0}", flag) : "towerpoint_empty", {});
    }
    if (isStandIn_)
      for (auto& part : teamColorRenderers)
        part->ownMaterial()->set(Material::mainColour, MonsterTeamFlagType::getColor(flag));
  }
  if (!hud_) return;
  // Uses teamFlag instead of flag, so the colour already moves towards the team that is building:
  // a rate of 0.25 takes it a quarter of the way.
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
  // Refreshes the colours as a side effect; the answer depends on isShow_ alone.
  doUpdateActivation();
  return isShow_;
}

void NpcModel_CastleTowerPoint::onDestroy() {
  if (rendererEffects_) rendererEffects_->Destroy();
  rendererEffects_ = nullptr;
}

}  // namespace Kelvo
