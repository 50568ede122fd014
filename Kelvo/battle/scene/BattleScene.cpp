/*
 * Brings a battle up and tears it down. onPreLoad() checks the stage and its field, initializes
 * the modules, starts preloading and then creates the BattleController; onPostLoad() sets it
 * going. A step that can't continue ends in Fail(), which removes the controller and reports the
 * reason. On a reboot, destroy() keeps the old controller in prevBattleController until
 * ClearPrevController() is called.
 */
#include "Kelvo/battle/scene/BattleScene.h"

#include "engine/scene/Scene.h"
#include "Kelvo/battle/modes/BattleSceneParam.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleController.h"
#include "Kelvo/battle/scene/BattleResourcePoolHelper.h"
#include "Kelvo/battle/scene/BattleStage.h"
#include "Kelvo/battle/scene/BattleStageSelector.h"
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/core/scenes/LoadingUI.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/battle/TestController.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/login/ReconnectWindow.h"
#include "Kelvo/world/maps/MinimapListStore.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/log/StepTime.h"

namespace Kelvo {

static void check(std::string_view step) { StepTime::check("SceneLoader.Time", step); }

BattleScene::BattleScene() : minimapEntities_(make<MinimapListStore>()) {}
BattleScene::~BattleScene() = default;

Live<BattleScene> BattleScene::instance() {
  // Searched for on demand, so this also works before onPreLoad() has set it.
  if (!instance_) instance_ = find<BattleScene>();
  return instance_;
}

int64_t BattleScene::elapsedTicks() const { return battleController ? battleController->elapsedTicks() : 0; }

void BattleScene::Fail(const Text& reason) {
  Logger::warning(reason);
  if (auto scene = instance(); scene && scene->battleController) {
    // Released before its node is destroyed, as in destroy(). The controller may not exist yet,
    // since Fail() is also called before it is created.
    scene->battleController->Release(false);
    destroyNow(scene->battleController->node());
  }
  if (find<ReconnectWindow>())
    BattleStageSelector::fieldId = nullptr;  // the server sends the player back to the field
  else
    LoadingUI::Fail(reason);
}

Routine BattleScene::onPreLoad(Callback<> postloadCallback) {
  check("battlescene.sessionready");
  // Set before the first check, as Fail() finds the controller through it.
  instance_ = this;
  check("FindBattleSceneParam");
  auto stage = battleStage;
  auto fieldData = stage ? Data::row<FieldTable>(stage->fieldId) : nullptr;
  if (!fieldData) {
    Fail(stage ? "fieldData is null, fieldId:" + stage->fieldId : Text("battleStage is null"));
    co_return;
  }
  check("init battleparam");
  // Without a session the modules aren't initialized for this field, but loading goes on.
  if (Session::instance) co_await ModuleManager::OnBattleStageInitAsync(fieldData);
  check("ModuleManager.OnBattleStageInitAsync");
  auto reserving = BattleResourcePoolHelper::ReserveForField(fieldData, true);
  // The helper destroys itself when done, which turns the reference null and ends the wait. Other
  // fields continue while it is still loading.
  if (fieldData->isQuestDungeon()) co_await until([reserving] { return !reserving; });
  check("ReserveForField");
  // Checked again, because the stage may have been destroyed during the waits above.
  if (!stage) {
    Fail("battleStage is null " + fieldData->id);
    co_return;
  }
  auto mode = stage->sceneParam();
  if (!mode) mode = BattleController::createSceneParam(fieldData->type, stage->node());
  battleController = create("BattleController").add<BattleController>();
  check("BattleController");
  // Stays false in three cases: there is no mode, init() throws, or it ends without a world proxy.
  // All of them lead to the same Fail() below.
  bool stands = false;
  try {
    if (mode) co_await battleController->init(fieldData, mode);
    stands = bool(battleController->worldProxy());
  } catch (...) {
    Logger::exception("BattleController.init");
  }
  if (!stands) {
    Fail("Can't start the battle on " + fieldData->id);
    co_return;
  }
  check("BattleController.init");
  // The callback runs before the world is marked as inited.
  if (postloadCallback) postloadCallback();
  battleController->worldProxy()->setInited();
}

void BattleScene::onPostLoad() {
  unloadUnused();
  // There is no controller if onPreLoad() has failed.
  if (battleController) battleController->process();
}

void BattleScene::destroy(bool rebooting) {
  MYLOG::Log("BattleScene", format("destroy {0}", rebooting));
  // Must come before the assignment below, which would otherwise drop the reference to a
  // controller kept from an earlier reboot and leave its node behind.
  ClearPrevController();
  TestController::destroy();
  if (battleController) {
    // Both cases release the controller, but on a reboot its node outlives this scene object.
    battleController->Release(rebooting);
    if (rebooting)
      prevBattleController = battleController;
    else
      destroyNow(battleController->node());
  }
  destroyNow(node());
}

void BattleScene::ClearPrevController() {
  if (!prevBattleController) return;
  // The simulation and the field are needed only for the log, so either may be null.
  auto simulation = prevBattleController->simulation();
  auto field = simulation ? simulation->world().fieldData() : nullptr;
  MYLOG::Log("BattleScene", "ClearPrevController " + (field ? field->id : Text("null")));
  destroyNow(prevBattleController->node());
}

}  // namespace Kelvo
