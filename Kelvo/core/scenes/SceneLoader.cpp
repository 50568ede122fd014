/*
 * Leaves the current scene and brings up the loading screen, which then loads the destination
 * itself. LoadBattle looks up the field and chooses between Reboot, which stays on the map, and
 * Load, which goes through the loading scene. BattleStageSelector::fieldId holds the pending field
 * across both ways, and loadingKey_ tells what this loader is already loading. Each way ends by
 * destroying the loader's node, so callers must fetch the loader through instance() for every
 * request.
 */
#include "Kelvo/core/scenes/SceneLoader.h"

#include "engine/platform/Services.h"
#include "engine/scene/Scene.h"
#include "Kelvo/assets/AssetBundleModule.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/battle/scene/BattleScene.h"
#include "Kelvo/battle/scene/BattleStageSelector.h"
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/core/scenes/LoadingUI.h"
#include "Kelvo/core/scenes/UnifiedSceneBase.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/effects/looks/CameraBlendingTransition.h"
#include "Kelvo/platform/BatterySaver.h"
#include "Kelvo/ui/controls/DragHandler.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/log/StepTime.h"

namespace Kelvo {

// The loader goes away after each load, so the remembered reference may be empty. Then an existing
// loader is looked up before a new one is created. The new one must outlive the scene change that
// it starts.
SceneLoader& SceneLoader::instance() {
  static Live<SceneLoader> live;
  if (!live) live = find<SceneLoader>();
  if (!live) {
    live = create("SceneLoader").add<SceneLoader>();
    keepAcrossScenes(live->node());
    tryParseEnum(activeScene(), true, live->currentSceneType_);  // stays None if the scene is a map
  }
  return *live;
}

// Destroys a loader that has nothing to load, so that it isn't reused in another scene.
void SceneLoader::destroyIfIdle() {
  if (loadingKey_.isAbsent()) destroy(node());
}

void SceneLoader::LoadBattle(const Text& fieldId, const Text& globalServerAddr) {
  auto& pending = BattleStageSelector::fieldId;
  if (pending == fieldId) {
    Logger::warning("LoadBattle is duplicated: " + fieldId);
    return destroyIfIdle();
  }
  auto field = Data::row<FieldTable>(fieldId);
  if (!field) {
    Logger::error("There is no field " + fieldId);
    return destroyIfIdle();
  }
  // Must be set before Load, which drops any pending field that differs from its own key.
  pending = fieldId;
  bool sameMap = loadingKey_.isAbsent() && field->map == activeScene();  // not if it is about to leave this map
  Logger::log(format("SceneLoader.LoadBattle {0} {1}", sameMap ? "Reboot" : "Load", fieldId));
  if (sameMap)
    Reboot(SceneType::Battle, field);
  else
    Load(SceneType::Battle, field, globalServerAddr);
}

void SceneLoader::Reboot(SceneType next, Ptr<const FieldData> nextField) {
  if (auto camera = BattleCamera::instance ? BattleCamera::instance->cam() : nullptr)
    CameraBlendingTransition::Show({camera}, 1.5f, false);
  ++loadCount;
  DragHandler::clearAll();
  ModuleManager::OnBattleStageRelease(next, nextField);
  if (auto battle = BattleScene::instance()) battle->destroy(true);
  // Runs after the old battle is destroyed, and looks for the stage of the field that LoadBattle
  // has stored.
  BattleStageSelector::init();
  destroy(node());
}

// Counts repeated requests too, but starts only one routine for the same key. For the field "camp"
// on the map "Valley", the key is "camp" and the level "Valley". Without a field, both are the
// name of the scene type.
void SceneLoader::Load(SceneType scene, Ptr<const FieldData> fieldData, const Text& globalServerAddr) {
  if (BatterySaver::Instance) BatterySaver::Instance->resetBatterSaver();
  ++loadCount;
  Text name = toText(scene);
  Text key = fieldData && !fieldData->id.isEmpty() ? fieldData->id : name;
  if (key == loadingKey_) return;
  loadingKey_ = key;
  DragHandler::clearAll();  // dragged and edited objects belong to the old scene
  if (BattleStageSelector::fieldId != key) BattleStageSelector::fieldId = nullptr;  // cancels a pending battle
  BattleStageSelector::stop();  // it would find a stage on the map that is about to be left
  Text level = fieldData ? fieldData->map : name;
  MYLOG::Log("SceneLoader", format("SceneLoader.Load1 {0} {1}", name, level));
  StepTime::start("SceneLoader.Time");
  start(Load_internal(scene, level, fieldData, globalServerAddr));
}

// The texts are taken by value because the routine goes on after Load has returned. The part
// before the first co_await already runs during that call.
Routine SceneLoader::Load_internal(SceneType scene, Text level, Ptr<const FieldData> fieldData, Text globalServerAddr) {
  Text fieldId = fieldData ? fieldData->id : "none";
  services().crashes->setKey("SceneLoader.Load_internal", format("{0} {1} {2}", scene, level, fieldId));
  MYLOG::Log("SceneLoader", "SceneLoader.Load_internal2 " + level);
  if (auto manager = UnifiedSceneManager::instance()) manager->MoveTo(scene);
  // Keeps the old type as the previous one: from LoginScene to SelectScene, PrevSceneType becomes
  // LoginScene.
  PrevSceneType = std::exchange(currentSceneType_, scene);
  if (auto battle = BattleScene::instance()) battle->destroy(false);
  MYLOG::Log("SceneLoader", "SceneLoader.Load_internal3 " + level);
  Ref<AsyncOp> loading;
  if (auto archives = AssetBundleModule::Instance ? AssetBundleModule::Instance->GetBundleMgr() : nullptr) {
    // Must come before the loading scene is loaded, since that scene takes its destination from
    // here.
    LoadingUI::setLoadingLevel(scene, level, fieldData, globalServerAddr);
    co_await archives->LoadBundleAsync("map/loadingscene");
    loading = archives->LoadLevelAsync("map/loadingscene", "loadingscene", false);
  }
  // Reached without archives, and also if they return no operation for the loading scene.
  if (!loading) loading = loadScene(toText(SceneType::LoginScene));  // the login scene is part of the program
  co_await loading;
  // From here on only BattleStageSelector::fieldId reveals that a field is still being loaded.
  destroy(node());
}

}  // namespace Kelvo
