/*
 * Implements the scene with empty bodies: instance returns an empty reference, and onPreLoad
 * finishes without using its callback.
 */
#include "Kelvo/battle/BattleScene.h"

namespace Kelvo {

Live<BattleScene> BattleScene::instance() { return {}; }
void BattleScene::destroy(bool) {}
Routine BattleScene::onPreLoad(Callback<>) { co_return; }
void BattleScene::onPostLoad() {}

}  // namespace Kelvo
