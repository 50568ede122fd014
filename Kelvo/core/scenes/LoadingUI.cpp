/*
 * Shows the loading screen and carries the player from one scene to the next. setLoadingLevel
 * stores the target in static state and must come before the screen begins, since open and the
 * routines after it read the target from there. open removes the previous screen and battle and
 * chooses a picture and a tip. loadInternal then connects to a global server if needed, prepares
 * the data tables and loads the scene. Only if that worked does finish wait for the new scene,
 * fade out and destroy the screen.
 */
#include "Kelvo/core/scenes/LoadingUI.h"

#include <algorithm>

#include "engine/play/Particles.h"
#include "engine/ResetAtStart.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "Kelvo/assets/AssetBundleModule.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/scene/BattleScene.h"
#include "Kelvo/battle/scene/BattleStageSelector.h"
#include "Kelvo/core/data/DataModule.h"
#include "Kelvo/core/scenes/SceneLoader.h"
#include "Kelvo/core/scenes/UnifiedSceneBase.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/BackButtonHandler.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/tables/content/SceneTransitionTables.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/KelvoVersion.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/StepTime.h"
#include "TovakCoreLib/random/RandomPicks.h"

namespace Kelvo {

RECORDS(LoadingUI, LoadingUIDesc)

namespace {

struct Target {
  SceneType sceneType{};
  Text level = "Map_001";
  Ptr<const FieldData> fieldData;
  Text globalServerAddr;
};
// Kept outside the class because it is set before the screen that uses it exists.
Target& target = resetAtStart();
Live<LoadingUI> currentLoadingUI;  // the current loading screen

void check(std::string_view step) { StepTime::check("SceneLoader.Time", step); }
void log(std::string_view line) { MYLOG::Log("LoadingUI", line); }

}  // namespace

void LoadingUI::setLoadingLevel(SceneType sceneType, const Text& level, Ptr<const FieldData> fieldData,
                                const Text& globalServerAddr) {
  target = {sceneType, level, fieldData, globalServerAddr};
  if (currentLoadingUI)
    currentLoadingUI->stopAll();  // cancels loading the previous scene; the next loading screen replaces this one
}

void LoadingUI::onBegin() { start(open()); }

// During the fade-out the game already counts as visible, although the screen still exists.
bool LoadingUI::hidesGame() { return currentLoadingUI && !currentLoadingUI->fades_; }

Routine LoadingUI::open() {
  // Removes the previous loading screen, which would stay forever if its load failed or was replaced by this one.
  if (auto old = std::exchange(currentLoadingUI, this)) {
    if (old->canvasRoot) destroyNow(*old->canvasRoot);
    // Destroying the canvas may have destroyed the old screen as well, so the reference is tested
    // again.
    if (old) destroyNow(old->node());
  }
  ModuleManager::OnBattleStageRelease(target.sceneType, target.fieldData);
  if (auto battle = BattleScene::instance()) battle->destroy(false);
  // Both would otherwise disappear together with the old scene while this routine still needs
  // them. finish destroys them.
  if (canvasRoot) keepAcrossScenes(*canvasRoot);
  keepAcrossScenes(node());

  // setTransition stands first because it must run for every scene: it also sets the tip and
  // switches the views. A random image is only used for battles without a transition picture.
  if (!setTransition() && target.sceneType == SceneType::Battle && !imgs.isEmpty())
    GUIHelper::setSprite(sprite, TexturePath(Pick(imgs, RandomSelector::random())), true);
  co_await unloadUnused();
  co_await loadInternal();
}

// Looks up the row by the field's id for battles that have a field, and otherwise by the scene
// type, in lowercase. The row "select" serves as fallback. Returns whether a picture is shown; if
// not, the default view takes its place.
bool LoadingUI::setTransition() {
  Text id = toText(target.sceneType);
  if (target.sceneType == SceneType::Battle && target.fieldData) id = target.fieldData->id;
  if (label_front) label_front->setText("");
  auto row = Data::row<SceneTransitionTable>(lower(id));
  if (!row) row = Data::row<SceneTransitionTable>("select");
  bool shown = false;
  if (row) {
    bool common = false;
    // getRandomOne also sets common, which makes showTip leave out the tip.
    auto path = row->getRandomOne(common);
    shown = !path.isAbsent() && showPicture(path.path());
    showTip(*row, common);
  }
  SceneHelper::setActive(additionalView, shown);
  SceneHelper::setActive(defaultView, !shown);
  return shown;
}

// Returns false if the view, the loader or the asset is missing, which makes setTransition show
// the default view.
bool LoadingUI::showPicture(const Text& path) {
  if (!additionalView || !AssetLoader::Instance) return false;
  auto original = AssetLoader::Instance->LoadGameObject(ResourcePath(path), true, false);
  if (!original) return false;
  auto& picture = copy(*original, additionalView.get());
  picture.setScale(Vector3::one);
  picture.setPos({});
  if (auto image = picture.get<Image>()) {  // resizes only the image, not its children
    // The list is taken before the first move, since the children leave the picture and must be
    // put back after the resizing.
    auto children = picture.children();
    for (auto* child : children) child->setParent(additionalView.get(), true);
    GUIHelper::setNativeSizeWithScale(image, false);
    for (auto* child : children) child->setParent(&picture, true);
  }
  return true;
}

// Without a tip the label is emptied and its object hidden, so no text from before remains.
void LoadingUI::showTip(const SceneTransitionData& transition, bool common) {
  Text key = common ? Text() : transition.getRandomDesc();
  Text tip = key.isEmpty() ? Text() : LocalStringMgr::getString("loadingdescs", key);
  if (label_front) label_front->setText(tip);
  SceneHelper::setActive(labelObject, !tip.isEmpty());
}

void LoadingUI::setProgress(float r) {
  log(format("{0}", r));
  if (gauge) GUIHelper::setValue(gauge, r);
}

// Reports no result itself. The caller must check the connection and authGlobalServer_, which
// stays None if the login module or the client is missing.
Routine LoadingUI::ConnectToGlobalServer(Text globalServerAddr) {
  authGlobalServer_ = Answer::None;
  auto login = LoginModule::Instance;
  if (!login) co_return;
  co_await login->ConnectToGlobalServer(globalServerAddr);
  if (!GameClient::Instance()) co_return;

  auto request = make<AuthToGlobalServer>();
  request->teamId = Session::teamId();
  if (auto auth = login->gameServerAuth()) {
    request->localeType = auth->LocaleType;
    request->serverIdx = auth->ServerIdx;
  }
  request->clientver = VersionCheckModule::appVersion();
  request->packetver = KelvoVersion::packetver();
  request->datahash = KelvoVersion::DataHash();
  constexpr int timeoutMs = 10'000;
  NetMsgExtension::Request(request, *this, &LoadingUI::onAccepted, &LoadingUI::onRefused, timeoutMs);
  // Waits for the answer to replace the None set at the start. Without that reset, the answer to
  // an earlier attempt would end the wait at once.
  co_await until([this] { return authGlobalServer_ != Answer::None; });
}

void LoadingUI::onRefused(const ReqError& error) {
  authGlobalServer_ = Answer::Refused;
  // Without an error from the server, only the error type is known.
  auto reason = error.serverError ? error.serverError->msg : Text();
  Toast::ShowMsg(Toast::KeyWithParam("failed_to_auth_globalserver", {error.errType, reason}));
}

Routine LoadingUI::loadInternal() {
  co_await nextFrame();
  // Scenes on a global server use their own data folder. All others name the default folder, which
  // also switches back after a visit to a global server.
  Text dataSet = DataModule::defaultOverrideDir();
  if (!target.globalServerAddr.isEmpty()) {
    dataSet = DataModule::globalServerOverrideDir();
    co_await ConnectToGlobalServer(target.globalServerAddr);
    auto client = GameClient::Instance();
    // A lost connection and a missing or negative answer are treated alike: the pending field is
    // cleared and the player returns to the field.
    if (!client || !client->IsConnected(true) || authGlobalServer_ != Answer::Accepted) {
      BattleStageSelector::fieldId = nullptr;
      FieldBattleSceneParam::GoBackToField({});
      co_return;
    }
  }
  if (!DataModule::LoadOverrideDir(dataSet)) {
    moveBehindMessages();
    co_return;
  }
  check("loadInternal");
  if (AssetBundleModule::Instance) AssetBundleModule::Instance->GetBundleMgr()->PreSceneLoadProcess();
  setProgress(0);
  log("start");
  setProgress(0.1f);
  co_await nextFrame();

  // The login scene is loaded without the archives, so it can be reached even when they are
  // unavailable. Fail relies on this when it sends the player there.
  if (target.sceneType == SceneType::LoginScene)
    co_await loadBuiltIn();
  else
    co_await loadFromArchives();
  // After a failure loaded_ is still false, and finish must not wait for a scene that won't come.
  if (loaded_) co_await finish();
}

Routine LoadingUI::loadBuiltIn() {
  auto loading = loadScene(target.level);
  if (!loading) {
    Fail(target.level);
    co_return;
  }
  setProgress(0.3f);
  while (!loading->done()) {
    // The scene fills the gauge from 0.3 to 1: at a progress of 0.5 it shows 0.3 + 0.35 = 0.65.
    setProgress(0.3f + 0.7f * loading->progress());
    co_await nextFrame();
  }
  check("SceneManager.LoadSceneAsync");
  loaded_ = true;
}

Routine LoadingUI::loadFromArchives() {
  auto manager = AssetBundleModule::Instance ? AssetBundleModule::Instance->GetBundleMgr() : nullptr;
  if (!manager) {
    Fail(target.level);
    co_return;
  }
  // Bundle names are in lowercase while the level keeps its spelling: "Map_001" comes from
  // "map/map_001".
  Text bundle = "map/" + lower(target.level);
  co_await manager->LoadBundleAsync(bundle);
  check("LoadBundleAsync " + bundle.str());
  auto loading = manager->LoadLevelAsync(bundle, target.level, false);
  if (!loading) {
    Fail(bundle + "." + target.level);
    co_return;
  }
  setProgress(0.3f);
  co_await loading;
  check("LoadLevelAsync " + target.level.str());

  if (target.sceneType == SceneType::Battle) {  // a battle can't start without the scene that contains its stages
    // For "Map_001" this is the level "Map_001_battlestages" in the bundle
    // "map/map_001_battlestages".
    Text stages = target.level + "_battlestages";
    Text stageBundle = "map/" + lower(stages);
    co_await manager->LoadBundleAsync(stageBundle);
    auto loadingStages = manager->LoadLevelAsync(stageBundle, stages, true);
    if (!loadingStages) {
      Fail(stageBundle + "." + stages);
      co_return;
    }
    co_await loadingStages;
    check("SceneManager.LoadSceneAsync _battlestages");
  }
  // Set only after the stages have been loaded too, so a battle without them doesn't get to
  // finish.
  loaded_ = true;
}

// Doesn't end the routine that calls it, so callers must return afterwards. Once the player closes
// the message, the login scene is loaded.
void LoadingUI::Fail(const Text& what) {
  log("async is null " + what);
  // Cleared here as well, since there may be no current loading screen to do it.
  BattleStageSelector::fieldId = nullptr;
  if (currentLoadingUI) currentLoadingUI->moveBehindMessages();
  MessageWindow::ShowOk("errormsgs", "loadlevel failed " + target.level,
                        [](MessageWindowResultType) { SceneLoader::instance().Load(SceneType::LoginScene); });
}

// Clears the pending field, since the server may send the player here again, and moves the loading screen behind the
// error message.
void LoadingUI::moveBehindMessages() {
  BattleStageSelector::fieldId = nullptr;
  if (auto canvas = canvasRoot ? canvasRoot->get<Canvas>() : nullptr) canvas->order = -1000;
}

Routine LoadingUI::finish() {
  if (TestLoadingPause) co_await until([] { return BackButtonHandler::IsBackButtonPressed(); });
  log("loadingui step 1");
  BattleStageSelector::init();
  check("BattleStageSelector.init");
  setProgress(1);
  co_await nextFrame();

  // The manager is fetched anew each time, since it may not exist yet when the waiting begins.
  auto ready = [] {
    auto scene = UnifiedSceneManager::instance();
    return scene && scene->loadingCompleted();
  };
  while (!ready()) co_await seconds(0.1f);
  check("UnifiedSceneManager.instance");
  log("instance loading");
  check("elapsed");
  StepTime::end("SceneLoader.Time", true);

  // From here on hidesGame returns false.
  fades_ = true;
  if (destroySmooth && canvasRoot) {
    // Particles are switched off first, since the fade works only through the alpha of the canvas
    // group.
    if (additionalView && additionalView->active())
      for (auto& particles : additionalView->getBelow<Particles>(true)) particles->node().setActive(false);
    auto& group = SceneHelper::GetOrAddComponent<CanvasGroup>(*canvasRoot);
    for (float elapsed = 0; elapsed < 1;) {
      co_await nextFrame();
      elapsed += frameTime.delta;
      // The last frame can go past one second: 0.98 + 0.033 gives 1 - 1.013, which is negative and
      // is raised to 0.
      group.alpha = std::clamp(1 - elapsed, 0.f, 1.f);
    }
    co_await seconds(0.1f);
  }
  if (canvasRoot) destroyNow(*canvasRoot);
  co_await unloadUnused();
  // This node comes last, because the routine still runs on it until here.
  destroy(node());
}

// An id without a text shows the marker from getString, such as "loadingdescs@" and the id.
void LoadingUIDesc::Set(const Text& id) {
  if (label) label->setText(LocalStringMgr::getString("loadingdescs", id));
}

}  // namespace Kelvo
