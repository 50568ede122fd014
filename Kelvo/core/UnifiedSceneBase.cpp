/*
 * Defines members of the scene base, the scene manager and the scene settings with bodies that do
 * nothing.
 */
#include "Kelvo/core/UnifiedSceneBase.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(UnifiedSceneManager, SceneSettings)

void UnifiedSceneBase::onLeave(SceneType) {}
void UnifiedSceneBase::Load(Callback<>) {}
void UnifiedSceneBase::setSceneLoaded(float) {}
// The co_return makes this a coroutine, so the caller gets a proper routine that merely has no
// steps.
Routine UnifiedSceneBase::DoLoad(Callback<>) { co_return; }
Routine UnifiedSceneBase::preLoad(Callback<>) { co_return; }
Routine UnifiedSceneBase::setLoadedLater(float) { co_return; }
// Gives an empty handle, so callers have to test it before use.
Live<UnifiedSceneManager> UnifiedSceneManager::instance() { return {}; }
void UnifiedSceneManager::MoveTo(SceneType) {}
void UnifiedSceneManager::RunGC() {}
void UnifiedSceneManager::PauseApplication() {}
void UnifiedSceneManager::ResumeApplication() {}
void UnifiedSceneManager::onBegin() {}
void UnifiedSceneManager::onEnable() {}
void UnifiedSceneManager::onPause(bool) {}
void SceneSettings::Apply() {}
void SceneSettings::onEnable() {}

}  // namespace Kelvo
