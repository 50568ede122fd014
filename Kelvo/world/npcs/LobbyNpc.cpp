/*
 * Runs the life of a field NPC: its display, clicks on it and its use. init() stores the data and
 * places the node; after that onFrame() calls updateStatus(), which creates the model and HUD when
 * the NPC is first due to be shown and passes on changes of visibility. Show() and Hide()
 * therefore just set a flag that the next frame acts on. Unless a quest waits at the NPC, a click
 * selects it, sends the hero there, or both, as the table in roleOf() says. operate() runs the
 * handler from the same table once the hero uses the NPC.
 */
#include "Kelvo/world/npcs/LobbyNpc.h"

#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/control/SkillUseHandler.h"
#include "Kelvo/battle/hud/ChatBalloon.h"
#include "Kelvo/battle/hud/MainTargetHud.h"
#include "Kelvo/battle/hud/NpcHud.h"
#include "Kelvo/battle/proxies/TargetCircleEffect.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "Kelvo/core/GameObjectHolder.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/screens/items/gathering/HarvestManager.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/world/field/FieldSettingNpc.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "Kelvo/world/maps/FieldPopUps.h"
#include "Kelvo/world/npcs/NpcModel_CastleTowerPoint.h"
#include "Kelvo/world/npcs/NpcModel_Chr.h"
#include "Kelvo/world/npcs/NpcModel_Object.h"
#include "Kelvo/world/npcs/NpcModel_Resource.h"
#include "KelvoBattleLib/battle/units/Actions.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/fields/ResourceTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"

namespace Kelvo {

// What a click on the NPC does, and what the hero does there.
struct LobbyNpc::TypeActions {
  enum Tap { Go, Pick, PickAndGo };
  NpcType type;
  bool hasBox;  // has a PickingTarget for touches
  Tap tap;
  // Null if using the NPC does no more than start a waiting quest and turn the hero.
  void (LobbyNpc::*operate)(const Operation&);
};

const LobbyNpc::TypeActions& LobbyNpc::roleOf(NpcType type) {
  using enum TypeActions::Tap;
  // Stands for types without a row, such as QuestPoint: they get no touch box, and operate() finds
  // no handler for them.
  static constexpr TypeActions others{NpcType::None, false, Go, nullptr};
  static constexpr TypeActions roles[] = {
      {NpcType::Normal, true, Pick, nullptr},
      {NpcType::WarpPointIn, true, Go, &LobbyNpc::warp},
      {NpcType::Resource, true, Go, &LobbyNpc::gather},
      {NpcType::FishingPoint, false, Go, &LobbyNpc::gather},
      {NpcType::Operate, true, Go, nullptr},
      {NpcType::CastleBattleTowerPoint, false, Go, &LobbyNpc::buildTower},
      {NpcType::NpcShop, true, PickAndGo, &LobbyNpc::openShop},
      {NpcType::EventShop, true, PickAndGo, &LobbyNpc::openEventShop},
      {NpcType::Identify, true, PickAndGo, &LobbyNpc::openIdentify},
      {NpcType::Sell, true, PickAndGo, nullptr},
      {NpcType::FamilyShop, true, PickAndGo, &LobbyNpc::openFamilyShop},
  };
  auto* found = std::ranges::find(roles, type, &TypeActions::type);
  return found == std::end(roles) ? others : *found;
}

// Used if no model can be created, since the NPC can still be used without one.
class NullModel : public Component, public LobbyNpc::INpcModel {
 public:
  bool raytest(const Ray&) override { return false; }
  void setStatus(bool show) override { isActive_ = show; }
  bool isOperatable() override { return isActive_; }
  // The NPC then stays unusable until setStatus(true) arrives again. LobbyNpc::setStatus() sends
  // that only when the visibility changes, so the NPC must be hidden in between.
  void completeVisit(int, int) override { isActive_ = false; }
  void destroy() override { engine::destroy(*this); }
  Vector3 forward() const override { return Vector3::forward; }
  Live<Node> getModel() const override { return nullptr; }
  float getHeight() const override { return 1; }

 private:
  bool isActive_ = false;
};

// --- lifecycle

Live<LobbyNpc> LobbyNpc::create(Ref<const NpcPointData> npcpoint, Node& npcParent, Live<FieldSettingNpc> setting,
                                BattleStage&) {
  auto& made = createProxy<LobbyNpc>(npcpoint->id.str(), npcParent);
  made.init(std::move(npcpoint), setting);
  return made;
}

void LobbyNpc::init(Ref<const NpcPointData> point, Live<FieldSettingNpc> setting) {
  npcPoint_ = std::move(point);
  setting_ = setting;
  setPos(npcPoint_->pos);
  // An NPC made for a quest stays hidden until updateQuest() finds a quest that it fits.
  shouldShow_ = !npcPoint_->isForQuest();
  if (roleOf(npcPoint_->npcType).hasBox) PickingTarget::AddTo(node(), {0, 1.36f, 0}, {3, 3, 2}, *this);
  setHudPivot();
  // Without settings the NPC has no path to walk, and makeModel() returns null, which leads to a
  // NullModel.
  if (!setting_) return;
  setting_->init();
  setting_->show(shouldShow_);
  // An NPC with operation sequences doesn't set off by itself; fireTaskComplete() can start it on
  // the same path later.
  if (!npcPoint_->isForQuest() && setting_->npcOperSeqs.isEmpty())
    followPathAlone(setting_->getPathPoints(), setting_->aloneMoveType, setting_->aloneMoveSpeed * npcPoint_->speed);
}

void LobbyNpc::setHudPivot() {
  // A pivot that exists already is kept, so a second call adds nothing.
  if (node().findBelow("hudPivot")) return;
  auto row = Data::row<ChrTable>(npcPoint_->race);
  // A race without a row in the table gets a pivot at height 3.
  engine::create("hudPivot", &node()).setPos({0, row ? row->model().hudHeight : 3, 0});
}

void LobbyNpc::Reset() {
  // An NPC that was never shown has nothing to restore; doCreateModel() will set up its balloon
  // and HUD at the first showing.
  if (!model_) return;
  createHud();
  bindChatBalloon();
  model_->Reset();
}

// Can run twice, from destroy() and then from onDestroy(). Each handle is therefore cleared once
// its object has been released, which leaves nothing for the second call to do.
void LobbyNpc::releaseResources() {
  if (model_) model_->destroy();
  model_ = nullptr;
  destroyHud();
  if (baloon_) baloon_->destroy();
  baloon_ = nullptr;
  hideCircle();
}

void LobbyNpc::destroy() {
  Hide();
  // Comes before the release, while the model, the HUD and the settings can still be told to
  // disappear.
  setStatus(false);
  releaseResources();
  engine::destroy(node());
}

// --- visibility

void LobbyNpc::updateStatus() {
  bool show = shouldShow_ && !showingChild;
  // The model has to exist before setStatus() runs. That method passes a change on once, so a
  // model created afterwards would never learn that it should be visible.
  if (!model_ && show) doCreateModel();
  setStatus(show);
}

void LobbyNpc::setStatus(bool shouldShow) {
  if (shouldShow == showing_) {
    // The visibility hasn't changed, but a HUD that was deactivated elsewhere is switched on
    // again.
    if (showing_ && hud_ && !hud_->node().active()) hud_->setShouldShow(true);
    return;
  }
  showing_ = shouldShow;
  if (model_) {
    model_->setStatus(showing_);
    if (hud_) hud_->setShouldShow(showing_);
    // Follows the change to the model because isShow() asks the model for its state. A hidden NPC
    // thus loses its quest mark and its ring.
    setQuest(isShow() && isQuestNpc_, isReward_, questForNpc_);
  }
  if (setting_) setting_->show(showing_);
}

void LobbyNpc::doCreateModel() {
  model_ = makeModel();
  // As model_ is now set in any case, updateStatus() doesn't try to create a model again on each
  // frame.
  if (!model_) model_ = node().add<NullModel>();
  bindChatBalloon();
  // Needs model_: doCreateHud() hands the HUD to a tower model, and markQuest() does nothing
  // without a model.
  createHud();
}

Live<LobbyNpc::INpcModel> LobbyNpc::makeModel() {
  if (!setting_) return nullptr;
  switch (npcPoint_->npcType) {
    case NpcType::CastleBattleTowerPoint:
      return NpcModel_CastleTowerPoint::Create(*setting_, node(), {}, npcPoint_->angle);
    case NpcType::Resource:
    case NpcType::FishingPoint:
      return NpcModel_Resource::Create(*setting_, node(), {}, npcPoint_->angle);
    default:
      // An animation in the settings decides for a plain object; otherwise the NPC is shown as a
      // character.
      if (setting_->anim) return NpcModel_Object::Create(*setting_, setting_->anim, node());
      return NpcModel_Chr::createNpc(*setting_, node());
  }
}

void LobbyNpc::bindChatBalloon() {
  if (setting_ && setting_->hasBalloonText())
    NpcChatBalloonTrigger::AddTo(node(), *this, !setting_->idleChatBalloon.isEmpty());
}

void LobbyNpc::createHud() {
  if (setting_ && NpcHud::Check(*this)) doCreateHud();
}

void LobbyNpc::doCreateHud() {
  static const ResourcePath resrcPath("UI/Combat/NpcHud.template");
  if (!hud_) {
    // hud_ stays null here, and a later Reset() tries again.
    if (!AssetLoader::Instance || !MainUI::instance) return;
    hud_ = AssetLoader::Instance->LoadUI<NpcHud>(resrcPath, MainUI::hudRoot(), true);
    if (!hud_) return;
    hud_->init(*this);
    // The quest may have been set before there was a HUD, so the stored state is applied now.
    markQuest();
  }
  hud_->setShouldShow(true);
  if (auto* tower = dynamic_cast<NpcModel_CastleTowerPoint*>(model_.get())) tower->setHud(hud_);
}

void LobbyNpc::destroyHud() {
  if (hud_) {
    // Ends the following while the HUD still exists.
    UIFollowTarget::StopFollow(*hud_);
    hud_->destroy();
  }
  hud_ = nullptr;
}

Live<ChatBalloon> LobbyNpc::baloon() {
  static const ResourcePath chatBalloon("UI/ChatBalloon.template");
  if (!baloon_) {
    if (!AssetLoader::Instance || !MainUI::instance) return nullptr;
    baloon_ = AssetLoader::Instance->LoadUI<ChatBalloon>(chatBalloon, MainUI::chatBaloonRoot(), true);
    if (!baloon_) return nullptr;
    baloon_->node().setActive(false);
    baloon_->showTime = 4;  // short, since a greeting that is still visible would suppress the line after a talk
    baloon_->init();
  }
  // Checked on each call and not just at creation, so a balloon that no longer follows anything is
  // attached again. The function holds a Live handle instead of a bare this, and gives a zero
  // offset once the NPC is gone.
  if (!UIFollowTarget::ContainsFollowTargetHandler(*baloon_))
    UIFollowTarget::StartFollow(
        node(), [self = Live<LobbyNpc>(*this)] { return self ? self->getTagAddPos() : Vector3(); }, *baloon_);
  return baloon_;
}

void LobbyNpc::showCircle(const Text& circleType) {
  // Returns the previous ring to the pool, which would otherwise lose it when circle_ is
  // overwritten.
  hideCircle();
  circle_ = BattleResourcePool::Instance ? BattleResourcePool::Instance->allocTargetCircle(circleType) : nullptr;
  if (!circle_) return;
  circle_->target = node();
  circle_->showAlways = false;  // the circle comes from a pool, where another NPC may have set this
  if (GameObjectHolder::Instance) circle_->node().setParent(GameObjectHolder::Instance->tr.get(), false);
  circle_->node().setActive(true);
}

void LobbyNpc::hideCircle() {
  if (circle_ && BattleResourcePool::Instance) BattleResourcePool::Instance->freeTargetCircle(circle_);
  // Cleared even if the pool is gone, so that no ring of an old pool is kept.
  circle_ = nullptr;
}

void LobbyNpc::PickedNPC(bool show) {
  if (!circle_) showCircle("me");
  // setQuest() sets showAlways for the ring of a quest NPC, which therefore stays visible when the
  // selection moves on.
  if (circle_ && !circle_->showAlways) circle_->node().setActive(show);
}

Text LobbyNpc::doGetName(const NpcPointData& point) {
  // A gate is named after its destination: the field in arg, or the gate in resourceId if there is
  // one. This comes before dispName, which a gate therefore ignores.
  if (point.npcType == NpcType::WarpPointIn)
    return point.resourceId.isEmpty() ? FieldDescTool::buildFieldName(point.arg)
                                      : FieldDescTool::buildFieldWarpPointName(point.resourceId);
  if (!point.dispName.isEmpty()) return MonsterDescTool::BuildName(point.dispName);
  switch (point.npcType) {
    case NpcType::Resource:
      return ItemDescTool::BuildName(point.resourceId);
    case NpcType::CastleBattleTowerPoint:
      return MonsterDescTool::BuildCastleBattleTowerName(point.id);
    case NpcType::FishingPoint:
      return "";
    default:
      return MonsterDescTool::BuildName(point.race);
  }
}

// --- clicks

PickingTarget::TargetType LobbyNpc::getTargetType() const {
  using enum PickingTarget::TargetType;
  // All types but gates count as NPCShop, including people and resources.
  return npcPoint_->npcType == NpcType::WarpPointIn ? Portal : NPCShop;
}

bool LobbyNpc::isValid() const {
  auto type = npcPoint_->npcType;
  // Operate and QuestPoint are refused even while they are visible.
  return type != NpcType::Operate && type != NpcType::QuestPoint && isShow();
}

static void activate(const Ref<QuestInfo>& quest) {
  if (QuestManager::instance) QuestManager::instance->activateQuest(quest, false);
}

void LobbyNpc::onClick() {
  // A waiting quest takes the whole click: the NPC is neither selected nor approached here.
  if (questForNpc_) return activate(questForNpc_);
  auto tap = roleOf(npcPoint_->npcType).tap;
  auto ui = MainUI::instance;
  // For example, a NpcShop (PickAndGo) becomes the main target and the hero walks to it, a Normal
  // NPC (Pick) is just selected, and for a WarpPointIn (Go) the hero sets off without a selection.
  if (tap != TypeActions::Go) {
    if (auto target = ui ? ui->mainTargetHud() : nullptr) target->Set(Live<LobbyNpc>(*this));
    PickedNPC(true);
  }
  if (tap == TypeActions::Pick) return;
  if (auto control = ui ? ui->heroControlWidget() : nullptr) control->moveToNpc(*this);
}

// --- using the NPC

float LobbyNpc::operateDist() const { return setting_ && setting_->npcPoint ? setting_->npcPoint->operateDist : 0; }

void LobbyNpc::operate(Monster& heroMon, SkillUseHandler& useHandler, int questId, int taskIdx) {
  if (questForNpc_ && questId == 0) activate(questForNpc_);  // otherwise that quest has sent the hero here
  if (auto act = roleOf(npcPoint_->npcType).operate) (this->*act)({heroMon, useHandler, questId, taskIdx});
  // Also turns the hero where the type has no handler.
  if (auto hero = WorldProxy::instance ? WorldProxy::instance->hero() : nullptr; hero && setting_) setHeroDir(*hero);
}

void LobbyNpc::setHeroDir(Combatant& hero) {
  bool same = setting_ && setting_->chrDirType == ChrDirType::SameDirWithNpc;
  auto& monster = *hero.monster();
  // Without SameDirWithNpc the hero looks at the NPC: if he stands at x = 2 and the NPC at x = 5,
  // the direction is 3 along x.
  monster.setDir(same ? setting_->node().worldRot() * Vector3::forward : getPos() - hero.getPos());
  // The rotation was set on the battle unit, so it is copied to keep the hero's proxy in line with
  // it.
  hero.setRot(monster.getRot());
}

void LobbyNpc::warp(const Operation& by) {
  SoundPlayer::play("warppoint");
  auto popUp = MainUI::popups.warpField;
  if (!popUp) return;
  auto& fieldId = npcPoint_->arg;
  // No particular gate is named, so the pop-up gets just the field.
  if (npcPoint_->resourceId.isEmpty()) return popUp->Show(fieldId, "", false, false);
  auto field = Data::row<FieldTable>(fieldId);
  auto gate = field ? field->findNpc(npcPoint_->resourceId) : nullptr;
  // If the target field or its gate can't be found, no pop-up opens. The last argument tells
  // whether the hero came for a quest.
  if (gate) popUp->Show(fieldId, gate->id, true, by.questId != 0);
}

void LobbyNpc::gather(const Operation& by) {
  if (HarvestManager::instance && HarvestManager::instance->IsInCooltime(getUid())) return;
  // Fishing points pass without a row, since only the Resource type is looked up in this table.
  if (npcPoint_->npcType == NpcType::Resource && !Data::row<ResourceTable>(npcPoint_->resourceId)) return;
  by.useHandler.operate(operateTypeAt(*npcPoint_), by.hero, getUid(), by.questId, by.taskIdx);
}

void LobbyNpc::buildTower(const Operation& by) {
  by.useHandler.operate(operateTypeAt(*npcPoint_), by.hero, getUid(), by.questId, by.taskIdx);
}

static void open(MainUI::NpcService service, const NpcPointData& point) {
  if (MainUI::instance) MainUI::instance->ShowNpcService(service, point.id);
}

// A collector category takes precedence over the NPC type, here as well as in openEventShop().
void LobbyNpc::openShop(const Operation&) {
  using enum MainUI::NpcService;
  open(StoreMenuCategoryUtil::IsCollectorShop(npcPoint_->shopCategory) ? CollectorShop : NpcShop, *npcPoint_);
}

void LobbyNpc::openEventShop(const Operation&) {
  using enum MainUI::NpcService;
  open(StoreMenuCategoryUtil::IsCollectorShop(npcPoint_->shopCategory) ? CollectorShop : EventShop, *npcPoint_);
}

void LobbyNpc::openIdentify(const Operation&) { open(MainUI::NpcService::Identify, *npcPoint_); }
void LobbyNpc::openFamilyShop(const Operation&) { open(MainUI::NpcService::FamilyLeaveShop, *npcPoint_); }

}  // namespace Kelvo
