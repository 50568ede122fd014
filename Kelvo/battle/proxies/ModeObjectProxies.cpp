#include "Kelvo/battle/proxies/ModeObjectProxies.h"

#include "engine/view/StandIn.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/control/SkillUseHandler.h"
#include "Kelvo/battle/modes/DungeonModes.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/ModeObjectHuds.h"
#include "Kelvo/battle/proxies/ModeObjectModels.h"
#include "Kelvo/battle/proxies/TargetCircleEffect.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/items/ItemKindTables.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

// --- ModeObjectProxy

void ModeObjectProxy::init(Entity& entity, Ref<WorldProxy> worldProxy) {
  entity_ = &entity;
  worldProxy_ = std::move(worldProxy);
  if (auto pool = BattleResourcePool::Instance) model_ = pool->getAvailableInstance(resrcPath(), 1);
  // Reached without a pool as well as when the pool has no instance to give.
  if (!model_) {
    model_ = create("model");
    addStandIn(*model_, StandIn::Object, {0.75f, 0.6f, 0.4f});
  }
  model_->setParent(&node(), false);
  // An instance from the pool may still have the position and rotation of its last use.
  model_->setPos({});
  model_->setRot({});
  node().setWorldPos(getPos());
  node().setRot(Quaternion::Euler(0, entity.getRot(), 0));
  if (canBePicked()) PickingTarget::AddTo(node(), Vector3::up, Size, *this);
  // The order matters: onInit() needs the model, and the HUD comes last because its init() reads
  // the finished proxy.
  onInit();
  createHud();
}

void ModeObjectProxy::createHud() {
  auto root = MainUI::hudRoot();
  if (hudPath().empty() || !root || !AssetLoader::Instance) return;
  hud_ = AssetLoader::Instance->LoadUI<ModeObjectHud>(ResourcePath(hudPath()), root, true);
  if (!hud_) return;
  hud_->init(*this);
  if (worldProxy_->simul()->isPaused()) start(showHudAfterPause());
}

// Before the battle has begun, the HUD would invite the player to operate the object.
Routine ModeObjectProxy::showHudAfterPause() {
  // createHud() has already checked the HUD, but it can be gone after the wait, hence the second
  // check below.
  hud_->node().setActive(false);
  co_await until([simul = worldProxy_->simul()] { return !simul->isPaused(); });
  if (hud_) hud_->node().setActive(true);
}

void ModeObjectProxy::showCircle(const Text& circleType) {
  // Returns the former circle first, since circle_ can hold only one and the other would never get
  // back to the pool.
  hideCircle();
  circle_ = BattleResourcePool::Instance ? BattleResourcePool::Instance->allocTargetCircle(circleType) : nullptr;
  if (!circle_) return;
  circle_->target = node();
  circle_->node().setParent(&node(), false);
}

void ModeObjectProxy::hideCircle() {
  if (auto circle = std::exchange(circle_, nullptr)) BattleResourcePool::Instance->freeTargetCircle(circle);
}

void ModeObjectProxy::destroy() {
  // The circle is a child of this node and would be destroyed with it, although it belongs to the
  // pool.
  hideCircle();
  engine::destroy(node());
}

// The HUD belongs to the main screen, which outlives the battle.
void ModeObjectProxy::onDestroy() {
  // Clears the field first, so the HUD is destroyed only once.
  if (auto hud = std::exchange(hud_, nullptr)) hud->destroy();
}

// --- gates and flags

void ChaosProxy::onClick() { ChaosDungeonBattleSceneParam::GoToBattle(getUid()); }

void FlagProxy::operate(Monster& heroMon, SkillUseHandler& useHandler, int questId, int taskIdx) {
  // A hero who already carries a flag can't take another.
  if (heroMon.checkState(MonsterStateType::FlagHolder)) return;
  useHandler.operate(OperateType::CaptureFlag, heroMon, getUid(), questId, taskIdx);
}

void FlagProxy::OnHolderChanged(uint64_t oldHolder, uint64_t newHolder) {
  // The former holder lets go before the new one takes the flag. An id of 0 stands for no holder.
  if (auto former = worldProxy()->findCombatant(oldHolder)) former->HoldFlag(nullptr);
  // Stays null if the new holder has no combatant yet. The flag then remains visible on the ground
  // until onLateFrame() finds one.
  holder_ = worldProxy()->findCombatant(newHolder);
  if (holder_) holder_->HoldFlag(*this);
  model()->setActive(!holder_);
  if (hud()) hud()->setShouldShow(!holder_);
}

void FlagProxy::onLateFrame() {
  // There is no event when a snapshot changes the holder, or when the holder is added or removed after the flag.
  auto holder = entityAs<Flag>().holder();
  // Compares combatants rather than ids, which also notices late arrivals. If the holder is 7 but
  // has no combatant, both sides are null and nothing happens; once it appears they differ, and
  // the call is made with 0 and 7.
  if (worldProxy()->findCombatant(holder) != holder_) OnHolderChanged(holder_ ? holder_->getUid() : 0, holder);
  auto hand = holder_ ? holder_->rightHandBone() : nullptr;
  // Falls back to the entity's position if nobody holds the flag or the holder has no such bone.
  node().setWorldPos(hand ? hand->worldPos() : getPos());
}

// --- areas and towers

static void showSize(Live<Node> model, const RectBoundCollider& cells) {
  // The size counts cells on each side of the middle one, so 3 gives 2 * 3 + 1 = 7. Models without
  // an AreaModel keep their own size.
  if (auto plain = model->get<AreaModel>()) plain->setSize({2 * float(cells.size.X) + 1, 2 * float(cells.size.Y) + 1});
}

// The field lists the goal areas in the order of the sides.
void FlagGoalAreaProxy::onInit() {
  auto& area = entityAs<FlagGoalArea>();
  showSize(model(), area.cells());
  auto field = dynamic_cast<const GuildPvPData*>(area.world().fieldData().get());
  auto plain = model()->get<AreaModel>();
  // Only guild battles list goals by side, and only a plain model can be coloured. Otherwise the
  // template's colour stays.
  if (!field || !plain) return;
  // The index of the first goal inside this area is its side: if the goal at index 1 lies here,
  // the area gets the colour of side 1. Without a match the index is negative and the colour
  // stays.
  int side = field->flagGoalAreas().indexIf([&](auto& goal) { return area.isInArea(goal->pos); });
  if (side >= 0) plain->setColour(MonsterTeamFlagType::getColor(side));
}
void StartAreaProxy::onInit() { showSize(model(), entityAs<TeamStartArea>().cells()); }

void SkyLightTowerProxy::operate(Monster& heroMon, SkillUseHandler& useHandler, int questId, int taskIdx) {
  useHandler.operate(OperateType::CaptureSkyLightTower, heroMon, getUid(), questId, taskIdx);
}
void SkyLightTowerProxy::OnRemainCountChanged() {
  // Lets the HUD read GetRemainCountRate() again, as the slider doesn't follow the entity by
  // itself.
  if (hud()) hud()->Invalidate();
}
void SkyLightTowerProxy::Damage() { MYLOG::Log("SkyLightTower", "Damage by SkyLightTower"); }

// --- storms and objects on the ground

void StormProxy::onInit() {
  eff_ = model()->get<StormProxyEffect>();
  // Applies the radius at once, so the effect doesn't first appear at its template's size.
  onFrame();
}
void StormProxy::onFrame() {
  // The radius is read anew each frame, so the circle follows the storm as it shrinks. A model
  // without the effect component is left alone.
  if (eff_) eff_->SetRadius(entityAs<Storm>().radius());
}
void StormProxy::Damage() { Logger::log("Damage by Storm"); }

ResourcePath TempObjectProxy::resrcPath() const {
  auto row = Data::row<ItemTempObjectTable>(entityAs<TempObject>().getTargetType());
  // A type without a row yields an empty path, so callers must cope with that.
  return row ? ResourcePath(row->resourcePath) : ResourcePath();
}

void DropBoxProxy::onInit() {
  // Unlike the areas in cells, this adds no middle cell: a radius of 1.5 gives a square with sides
  // of 3.
  float width = 2 * entityAs<DropBox>().radius();
  if (auto plain = model()->get<AreaModel>()) plain->setSize({width, width});
}
void DropBoxProxy::Damage() { Logger::log("Damage by DropBox"); }

// --- creation by entity type

Live<ClientProxy> createModeObjectProxy(Entity& entity, WorldProxy& worldProxy, Node& parent) {
  struct Row {
    EntityType type;
    // Selects the component at run time, so a new kind of object needs only its class and a row
    // here.
    const ComponentClass* figure;
    std::string_view name;
  };
  static const Row rows[] = {
      {EntityType::Chaos, &componentClass<ChaosProxy>(), "[Chaos]{0}"},
      {EntityType::Flag, &componentClass<FlagProxy>(), "[Flag]{0}"},
      {EntityType::FlagGoalArea, &componentClass<FlagGoalAreaProxy>(), "[StartArea]{0}"},
      {EntityType::StartArea, &componentClass<StartAreaProxy>(), "[StartArea]{0}"},
      {EntityType::SkyLightTower, &componentClass<SkyLightTowerProxy>(), "[SkyLightTower]{0}"},
      {EntityType::Storm, &componentClass<StormProxy>(), "[Storm]{0}"},
      {EntityType::TempObject, &componentClass<TempObjectProxy>(), "[TempObject]{0}"},
      {EntityType::DropBox, &componentClass<DropBoxProxy>(), "[DropBox]{0}"},
  };
  for (auto& row : rows) {
    if (row.type != entity.entityType()) continue;
    // The name carries the entity's id, so the flag 42 becomes "[Flag]42".
    auto& node = create(format(row.name, entity.getUid()), &parent);
    // The cast is unchecked and holds only because each class in the table derives from
    // ModeObjectProxy. A new row must keep to that.
    auto& figure = static_cast<ModeObjectProxy&>(node.add(*row.figure));
    figure.init(entity, &worldProxy);
    return figure;
  }
  // Types without a row have no figure here, so the caller must accept null.
  return nullptr;
}

}  // namespace Kelvo
