/*
 * Converts between grid cells and world positions, hands the stage's colours to the mood settings,
 * and starts the stage with a battle or just for viewing. Both ways of starting go through
 * setMood(), which also makes this stage the current instance. startStage() creates the battle
 * scene, whereas startExplore() fills the stage with figures from the field table.
 */
#include "Kelvo/battle/scene/BattleStage.h"

#include "engine/scene/Scene.h"
#include "Kelvo/battle/modes/BattleSceneParam.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/battle/scene/BattleScene.h"
#include "Kelvo/effects/looks/MoodConfig.h"
#include "Kelvo/world/field/FieldSettings.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/log/StepTime.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

RECORDS(BattleStage)

static void check(std::string_view step) { StepTime::check("SceneLoader.Time", step); }

Live<BattleSceneParam> BattleStage::sceneParam() const {
  auto found = node().getBelow<BattleSceneParam>(true);
  return found.empty() ? nullptr : found.front();
}

float BattleStage::worldAngle() const { return node().worldRot().eulerAngles().y; }
PosRot BattleStage::getCenterPos() const { return {worldCenter(), worldAngle()}; }

// With the default size of 12 by 20, worldMin() is (-6, 0, -10), so cell (0, 0) becomes (-5.5, 0,
// -9.5) before it is rotated and moved to the centre.
Vector3 BattleStage::convertToScreenPos(int x, int y) const {
  Vector3 local = worldMin() + Vector3{float(x) + 0.5f, 0, float(y) + 0.5f};
  return MathHelper::RotateVector(local, -worldAngle()) + worldCenter();
}

// Undoes convertToScreenPos() in reverse order, with the opposite rotation. A position off the
// stage isn't rejected here, so the result can lie outside the grid.
GridPos BattleStage::convertToGridPos(const Vector3& pos) const {
  Vector3 local = MathHelper::RotateVector(pos - worldCenter(), worldAngle()) - worldMin();
  return {toInt(local.x), toInt(local.z)};
}

Live<FieldSettingArea> BattleStage::findArea(int area) const {
  for (auto& found : node().getBelow<FieldSettingArea>(true))
    if (found->data && found->data->area == area) return found;
  return nullptr;
}

void BattleStage::setMood() {
  instance = this;
  auto mood = MoodConfig::instance();
  if (!mood) return;
  mood->rimColors = rimColors;
  mood->ambientLight = ambientLight;
  mood->applyAmbient = applyAmbientLight;
}

void BattleStage::startStage() {
  check("battlestage.start");
  for (auto* child : node().children())
    if (lower(child->name) == "timeline")
      for (auto* timeline : child->children()) timeline->setActive(false);
  check("clear timeline");
  setMood();
  check("data.init");
  // The node is kept across scenes, so a later stage can find its manager here and doesn't make a
  // second one.
  if (!UnifiedSceneManager::instance()) {
    auto& battle = create("BattleScene");
    auto& manager = battle.add<UnifiedSceneManager>();
    manager.scene = battle.add<BattleScene>();
    keepAcrossScenes(battle);
  }
  check("loadbattlescene");
}

static void standThere(const SpawnPointData& point, Node& stage) {
  auto body = Character::create(0, point.race(), {}, {.parent = stage});
  if (!body) return;
  body->setPosition(Vec3::ToVector3(point.pos));
  body->setRotation(Quaternion::Euler(0, point.angle, 0));
}

void BattleStage::startExplore() {
  setMood();
  check("data.init");
  // BattleStageSelector::explore() has just chosen this camera, so it has to be switched off after
  // that choice, not before.
  if (BattleCamera::instance) BattleCamera::instance->node().setActive(false);
  auto field = Data::row<FieldTable>(fieldId);
  if (!field) return;
  for (auto& spawn : field->spawns) standThere(*spawn, node());
  for (auto& boss : field->fieldBosses) standThere(*boss, node());
  for (auto& npc : field->npcs)
    if (auto figure = LobbyNpc::create(npc, node(), nullptr, *this)) figure->Show();
}

}  // namespace Kelvo
