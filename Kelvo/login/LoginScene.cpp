#include "Kelvo/login/LoginScene.h"

namespace Kelvo {

Routine LoginScene::onPreLoad(Callback<>) { co_return; }
void LoginScene::onPostLoad() {}

}  // namespace Kelvo
