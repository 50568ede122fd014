#include "Kelvo/battle/scene/BattleScene.h"

#include "Kelvo/battle/scene/BattleController.h"
#include "Kelvo/battle/scene/BattleStage.h"
#include "Kelvo/world/maps/MinimapListStore.h"

namespace Kelvo {

BattleScene::BattleScene() : minimapEntities_(make<MinimapListStore>()) {}
BattleScene::~BattleScene() = default;
Live<BattleScene> BattleScene::instance() { return {}; }
void BattleScene::StaticInit() {}
int64_t BattleScene::elapsedTicks() const { return 0; }
void BattleScene::destroy(bool) {}
void BattleScene::ClearPrevController() {}
Routine BattleScene::onPreLoad(Callback<>) { co_return; }
void BattleScene::onPostLoad() {}

}  // namespace Kelvo
