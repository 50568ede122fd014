/*
 * Keeps at most one boundary effect, which Set() replaces for a new world. The effect is a
 * template stretched over the field, and onFrame() switches it on or off by the grid cell of the
 * hero. If the template can't be loaded, the instance stays but does nothing.
 */
#include "Kelvo/battle/widgets/BattleStageAreaEffect.h"

#include "engine/scene/Scene.h"
#include "Kelvo/assets/AssetLoader.h"
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"

namespace Kelvo {

void BattleStageAreaEffect::Set(Ref<BattleWorld> world, GetHeroPos getHeroPos) {
  if (instance) destroyNow(instance->node());
  instance = nullptr;
  auto field = world->fieldData();
  // Test battles get a boundary even if their field counts as open.
  if (!field || (field->isField() && field->type != BattleType::Test)) return;
  auto& made = create("BattleStageAreaEffect").add<BattleStageAreaEffect>();
  instance = made;
  made.init(std::move(world));
  made.getHeroPos_ = std::move(getHeroPos);
}

void BattleStageAreaEffect::init(Ref<BattleWorld> world) {
  world_ = std::move(world);
  auto original = AssetLoader::Instance
                      ? AssetLoader::Instance->LoadGameObject(ResourcePath(Text(resrcPath)), true, false)
                      : nullptr;
  if (!original) return;
  eff_ = copy(*original, &node());
  auto& field = *world_->fieldData();
  auto centre = field.getCenterPos();
  node().setWorldPos(centre.pos);
  node().setWorldRot(Quaternion::Euler(0, centre.rot, 0));
  eff_->setScale({float(field.sizex), 1, float(field.sizez)});
  // SetState() acts only on a change, so the copy has to start in step with state_.
  eff_->setActive(state_);
}

void BattleStageAreaEffect::SetState(bool state) {
  if (std::exchange(state_, state) != state && eff_) eff_->setActive(state);
}

void BattleStageAreaEffect::onFrame() {
  constexpr int near = 5;  // cells
  if (!eff_) return;
  auto pos = getHeroPos_ ? getHeroPos_() : std::nullopt;
  // Without a hero position the boundary is hidden.
  if (!pos) return SetState(false);
  auto cell = world_->convertToGridPos(*pos);
  // With a size of 20, cells 0 to 4 and 15 to 19 are at the edge.
  auto isAtEdge = [](int at, int size) { return at < near || at >= size - near; };
  SetState(isAtEdge(cell.X, world_->getGridWidth()) || isAtEdge(cell.Y, world_->getGridHeight()));
}

}  // namespace Kelvo
