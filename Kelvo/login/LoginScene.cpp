#include "Kelvo/login/LoginScene.h"

#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

Routine LoginScene::onPreLoad(Callback<>) { co_await ModuleManager::AddDefaultModules(); }

void LoginScene::onPostLoad() { setSceneLoaded(); }

}  // namespace Kelvo
