/*
 * Waits for a stage to appear among the root nodes of the loaded scenes, starts it with a battle
 * or for viewing only, and then destroys its own node. init() makes a selector unless one exists,
 * and the search runs as a routine from onBegin(). The static ids carry the request from one scene
 * to the next. The camera is set before the stage starts, because the stage may change it.
 */
#include "Kelvo/battle/scene/BattleStageSelector.h"

#include <algorithm>

#include "engine/scene/Scene.h"
#include "engine/view/Camera.h"
#include "Kelvo/assets/ResourceLoadHelper.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/battle/scene/BattleScene.h"
#include "Kelvo/battle/scene/BattleStage.h"
#include "Kelvo/core/Session.h"

namespace Kelvo {

// The scene of a stage that is shown without a battle.
struct ExploreScene : UnifiedSceneBase {
  SceneType sceneType() const override { return SceneType::Battle; }
  Routine onPreLoad(Callback<>) override { co_return; }
  void onPostLoad() override { setSceneLoaded(); }
};

void BattleStageSelector::init() {
  if (inst) return;
  inst = create("selector").add<BattleStageSelector>();
  keepAcrossScenes(inst->node());
}

void BattleStageSelector::stop() {
  if (inst) destroyNow(inst->node());
}

// Prefers the stage with the wanted fieldId, then one that is already active, then the first one
// found. The result can therefore be a stage of another field, and is null only if there are no
// stages at all.
Live<BattleStage> BattleStageSelector::GetBattleStage() {
  std::vector<Live<BattleStage>> stages;
  for (auto* root : sceneRoots())
    if (auto stage = root->get<BattleStage>()) stages.push_back(stage);
  if (stages.empty()) return nullptr;
  auto chosen = std::ranges::find_if(stages, [](auto& stage) { return stage->fieldId == fieldId; });
  if (chosen == stages.end()) chosen = std::ranges::find_if(stages, [](auto& stage) { return stage->node().active(); });
  if (chosen == stages.end()) chosen = stages.begin();
  for (auto& stage : stages) stage->node().setActive(false);
  (*chosen)->node().setActive(true);
  // The id is cleared only when a stage is found. Until then findStage() needs it to tell a stage
  // that is late from a scene without battles.
  fieldId = nullptr;
  return *chosen;
}

// A camera below the stage wins over those at the scene roots. Root nodes with a camera are
// switched off unless they hold the chosen one, and a battle camera is loaded only if neither
// place has one.
void BattleStageSelector::SetMainCamera(BattleStage& selected) {
  auto own = selected.node().getBelow<BattleCamera>(true);
  Live<BattleCamera> chosen = own.empty() ? nullptr : own.front();
  for (auto* root : sceneRoots()) {
    if (!root->get<Camera>()) continue;
    if (!chosen) chosen = root->get<BattleCamera>();
    root->setActive(chosen && &chosen->node() == root);
  }
  if (!chosen)
    if (auto made = ResourceLoadHelper::LoadByPath("misc/BattleCamera", true, nullptr))
      chosen = made->get<BattleCamera>();
  if (chosen) chosen->setVictoryTarget(nullptr);
  BattleCamera::instance = chosen;
}

void BattleStageSelector::onBegin() { start(findStage()); }

Routine BattleStageSelector::findStage() {
  co_await nextFrame();
  // All scenes of the field are loaded by now, so give up if the stage doesn't appear within 5 seconds.
  auto stage = GetBattleStage();
  for (int tries = 0; !stage && !fieldId.isAbsent() && tries < 50; ++tries) {
    // The wait counts real seconds, so the time scale of a battle doesn't stretch it.
    co_await realSeconds(0.1f);
    stage = GetBattleStage();
  }
  if (!stage && fieldId.isAbsent())
    ;  // the player is entering a scene without battles
  else if (!stage)
    BattleScene::Fail("There is no battle stage for " + fieldId);
  else if (auto explored = std::exchange(exploredFieldId, nullptr); !explored.isAbsent() && explored == stage->fieldId)
    explore(*stage);
  else if (!Session::IsReady())
    BattleScene::Fail("Not signed in, so there is no battle on " + stage->fieldId);
  else {
    SetMainCamera(*stage);
    BattleScene::battleStage = stage;
    stage->startStage();
  }
  destroy(node());
}

// The loading screen closes only when a scene reports that it is loaded.
void BattleStageSelector::explore(BattleStage& stage) {
  SetMainCamera(stage);
  stage.startExplore();
  // An existing manager is left with the scene it has, so the ExploreScene is made only when there
  // is none.
  if (UnifiedSceneManager::instance()) return;
  auto& node = create("ExploreScene");
  node.add<UnifiedSceneManager>().scene = node.add<ExploreScene>();
}

}  // namespace Kelvo
