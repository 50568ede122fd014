/*
 * Starts the scene of a manager and passes it the events of the application. onBegin() picks the
 * scene and calls Load(), whose routine runs onPreLoad() and then onPostLoad(). The end of that
 * routine doesn't mark the scene as loaded: loadingCompleted() stays false until setSceneLoaded()
 * has been called.
 */
#include "Kelvo/core/scenes/UnifiedSceneBase.h"

#include "engine/Engine.h"
#include "engine/platform/Device.h"
#include "engine/scene/Scene.h"
#include "engine/view/Light.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/login/LoginModule.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(UnifiedSceneManager, SceneSettings)

void UnifiedSceneBase::onLeave(SceneType next) {
  UnifiedSceneManager::RunGC();
  bool signsOut = next == SceneType::LoginScene || next == SceneType::SelectScene;
  // Both scenes sign out, but the connections are closed only for LoginScene, and after the
  // logout.
  if (signsOut && Session::instance) Session::instance->Logout();
  if (next == SceneType::LoginScene && LoginModule::Instance) LoginModule::Instance->CloseConnections();
}

void UnifiedSceneBase::Load(Callback<> postloadCallback) {
  // Cleared first, so that a scene which is loaded again counts as unfinished until the next
  // setSceneLoaded().
  sceneLoaded_ = false;
  node().setActive(true);
  start(DoLoad(std::move(postloadCallback)));
}

Routine UnifiedSceneBase::DoLoad(Callback<> postloadCallback) {
  co_await onPreLoad(std::move(postloadCallback));
  onPostLoad();
}

void UnifiedSceneBase::setSceneLoaded(float timer) {
  if (timer == 0)
    sceneLoaded_ = true;
  else
    start(setLoadedLater(timer));
}

Routine UnifiedSceneBase::setLoadedLater(float timer) {
  co_await seconds(timer);
  sceneLoaded_ = true;
}

Live<UnifiedSceneManager> UnifiedSceneManager::instance() { return find<UnifiedSceneManager>(); }

void UnifiedSceneManager::onWake() {
  // Losing the focus and being paused both lead to PauseApplication(), so a scene must bear two
  // calls in a row.
  Engine::get().onPause.add(*this, [](UnifiedSceneManager& self, bool paused) {
    paused ? self.PauseApplication() : self.ResumeApplication();
  });
  Engine::get().onFocus.add(*this, [](UnifiedSceneManager& self, bool focused) {
    focused ? self.ResumeApplication() : self.PauseApplication();
  });
}

void UnifiedSceneManager::onBegin() {
  device().hideNavigationBar();
  if (!scene)
    if (auto below = node().getBelow<UnifiedSceneBase>(true); !below.empty()) scene = below.front();
  // The exchange empties the static callback, or the next manager would run it again. Without a
  // scene it stays there.
  if (scene) scene->Load(std::exchange(postLoadCallback, nullptr));
}

void UnifiedSceneManager::MoveTo(SceneType next) {
  if (scene) scene->onLeave(next);
}

void UnifiedSceneManager::RunGC() { unloadUnused(); }

void UnifiedSceneManager::PauseApplication() {
  if (scene) scene->PauseApplication();
}

void UnifiedSceneManager::ResumeApplication() {
  device().hideNavigationBar();
  if (scene) scene->ResumeApplication();
}

void SceneSettings::Apply() { environment.ambient = ambientColor; }

void SceneSettings::onWake() {
  if (!background.isEmpty()) loadScene(background, true);
  // Applied on pausing and on resuming alike, as the flag is ignored.
  Engine::get().onPause.add(*this, [](SceneSettings& self, bool) { self.Apply(); });
}

}  // namespace Kelvo
