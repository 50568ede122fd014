/*
 * Shows one Monster of the battle simulation: its model, HUD, speech balloon, target circle and
 * selection. create() builds the component and calls init(), which can run again later to refresh
 * the same figure, so its steps reuse what already exists. Visibility comes together in showBody()
 * from several flags. Models, HUDs and circles are borrowed from pools, so releaseResources() has
 * to restore and return them before the node is destroyed.
 */
#include "Kelvo/battle/proxies/Combatant.h"

#include "engine/view/Renderer.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/control/SkillTargetingEffect.h"
#include "Kelvo/battle/control/SkillUseHandler.h"
#include "Kelvo/battle/hud/ChatBalloon.h"
#include "Kelvo/battle/hud/CombatantHudPool.h"
#include "Kelvo/battle/modes/BattleSceneParam.h"
#include "Kelvo/battle/proxies/CombatantChatBalloonTrigger.h"
#include "Kelvo/battle/proxies/TargetCircleEffect.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleController.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "Kelvo/battle/scene/PathIndicator.h"
#include "Kelvo/core/GameObjectHolder.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/effects/Sequence.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/motion/TweenData.h"
#include "Kelvo/ui/text/LevelText.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/maps/MinimapWidget.h"
#include "Kelvo/world/models/Vehicle.h"
#include "KelvoBattleLib/tables/content/SocialTables.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

Live<Combatant> Combatant::create(Ref<Monster> monster, Ref<WorldProxy> worldProxy, bool myChr, Node& parent) {
  auto& made = createProxy<Combatant>(format("[{0}]{1}", monster->getInfo().raceType, monster->teamName()), parent);
  // Set before init(), which needs it through isUser().
  made.worldProxy_ = std::move(worldProxy);
  made.tweenData_ = made.node().get<TweenData>();
  made.init(std::move(monster), myChr);
  // The player's own unit can't be picked. The box is taken from the model, so this has to follow
  // init().
  if (!myChr && made.character_ && made.character_->model) {
    auto box = made.character_->bounds();
    PickingTarget::AddTo(*made.character_->model, box.centre, box.size, made);
  }
  CombatantChatBalloonTrigger::AddTo(made);
  return made;
}

// Puts a monster into this figure, for the first time or again. Without a monster or its info it
// stops early and builds no model or HUD.
void Combatant::init(Ref<Monster> monster, bool myChr) {
  monster_ = std::move(monster);
  isMyTeam_ = myChr;
  if (!monster_ || !monster_->info()) return Logger::warning("monsterInfo or monster is null");
  // The figure may have shown a death that the monster no longer has.
  if (isDead_ && !monster_->IsDead()) resetDeath();
  node().name = format("[{0}][{1}]", monster_->getInfo().raceType, getUid());
  // Attached effects may follow a bone of the present model, so they are let go before it changes.
  notifyDisappeared();

  removeAliveEffects();
  setAlpha(1);  // restores the materials before the model changes
  createModel();
  // The highlight is an effect on the model's renderers, so it is applied again after the model
  // was refreshed.
  if (isSelected_) highlight(true);
  if (!isDead_) createAliveEffects();
  stop(forced_);
  setPos(monster_->getPos());
  setRot(monster_->getRot());
  InvalidateTimeScale();
  createHud();
  if (myChr && !pathIndic_) pathIndic_ = PathIndicator::create(*this);
  InvalidateAlpha();
  // Loops over a copy, so that changes to the states during addState don't disturb it.
  for (auto& state : List(monster_->states.getAllState())) addState(*state, false);
  onDotChanged();
  // Only a boss gets its targeting effects prepared for all its active skills.
  if (monster_->boss())
    for (auto& skill : monster_->skillMgr.getActiveSkills()) createTargetingEff(*skill);
}

void Combatant::createModel() {
  auto& info = monster_->getInfo();
  auto battle = BattleController::instance;
  // The battle mode may replace the unit's equipment; without a mode, its own items are used.
  auto items =
      battle && battle->sceneParam() ? battle->sceneParam()->GetOverrideItems(isMyTeam_, *monster_) : info.items;
  if (character_) {
    character_->Refresh(info, items);
  } else {
    // A unit without active skills stands in the lobby pose instead of the fighting idle.
    bool fights = !monster_->skillMgr.getActiveSkills().isEmpty();
    character_ = Character::create(info.Id, info.raceType, items,
                                   {.myChr = isMyTeam_,
                                    .boss = monster_->boss(),
                                    .parent = node(),
                                    .preferIdleSeq = fights ? "idle" : "LobbyAni_stand"});
    if (character_) character_->SetMoveSeq("move", 30);
  }
  // Skeletons name this bone differently. The figure's own node is the last resort, so the bone is
  // never empty afterwards.
  rightHandBone_ = node().findBelow("Bip01 R Hand");
  if (!rightHandBone_) rightHandBone_ = node().findBelow("Bone_Rhand");
  if (!rightHandBone_) rightHandBone_ = node();
  riderHip_ = node().findBelow("Bip01");
  // Applies the current hidden state to the model that was just made or refreshed.
  if (!isUser()) showBody();
  if (hud_ && HUDVisibleManager::Instance) HUDVisibleManager::Instance->subscribe(hud_);
}

// Gates get no HUD. An existing one is only refreshed, so that repeated init() calls don't take
// more from the pool.
void Combatant::createHud() {
  if (monster_->getInfo().monsterType == MonsterType::Gate) return;
  if (hud_) return hud_->Invalidate();
  if (!CombatantHudPool::Instance) return;
  using enum CombatantHud::HudType;
  hud_ = CombatantHudPool::Instance->Get(monster_->isPlayer() ? Player : Monster);
  if (!hud_) return;
  hud_->setEnabled(true);  // the pooled HUD may still be disabled from its previous unit
  hud_->init(*this);
}

// --- queries

bool Combatant::isUser() const { return worldProxy_ && monster_ && worldProxy_->isHero(monster_.get()); }

// A display name from the spawn row comes first, then the team name for players, and the name
// built from the race for others.
Text Combatant::getName() const {
  if (!monster_) return "";
  auto& info = monster_->getInfo();
  auto spawn = info.spawnInfoId.isEmpty() ? nullptr : Data::row<SpawnInfoTable>(info.spawnInfoId);
  if (spawn && !spawn->dispName.isEmpty()) return MonsterDescTool::BuildName(RaceType(spawn->dispName));
  return monster_->isPlayer() ? info.teamName : MonsterDescTool::BuildName(info.raceType);
}

float Combatant::modelScale() const { return character_ && character_->model ? character_->model->scale().x : 1; }
Vector3 Combatant::centerPos() const { return character_ ? character_->centerPos() : Vector3(); }

// Offset above the figure for its HUD and balloon. A vehicle's height replaces the model's, which
// grows with its scale: a hudHeight of 2 at scale 1.5 gives 3.
Vector3 Combatant::getAddPos() const {
  if (vehicle_ && vehicle_->data) return {0, vehicle_->data->hudHeight, 0};
  auto row = monster_ ? monster_->getInfo().data() : nullptr;
  return {0, row ? modelScale() * row->model().hudHeight : 0, 0};
}

Quaternion Combatant::getRotation() const { return character_ ? character_->getRotation() : Quaternion(); }

// A negative direction means no steering, in which case only walking to a target counts as moving.
bool Combatant::moving() const {
  return monster_ && monster_->canMove() && (monster_->getMoveDir() >= 0 || monster_->isMovingToTarget());
}

bool Combatant::IsPlayerActive() const {
  // The option hides only players and pets that aren't the player's own; monsters remain visible.
  bool other = monster_ && !isMyTeam_ && (monster_->isPlayer() || monster_->isPet());
  return !other || !OptionManager::Instance || !OptionManager::Instance->IsHidePlayer();
}

EffectPlace Combatant::getSpawnArgs(const Text& attachto) const {
  return character_ ? character_->getSpawnArgs(attachto) : EffectPlace();
}
std::optional<Vector3> Combatant::getEffectTargetPos(const Text& targetPivot) const {
  return character_ ? character_->getEffectTargetPos(targetPivot) : std::nullopt;
}
Vector3 Combatant::getHitEffectPos() const { return character_ ? character_->hitEffectOffset() : Vector3(); }

void Combatant::SetPathData(Live<IPathData> pathData) {
  if (pathIndic_) pathIndic_->SetPathData(pathData);
}

// --- visibility

void Combatant::showBody() {
  bool seen = isShown_ && IsPlayerActive();
  // The sheep stands in for the character, so the two are never shown together.
  if (character_) character_->showModel(seen && !sheep_);
  if (sheep_) sheep_->showModel(seen);
  if (vehicle_) vehicle_->showModel(seen);
}

void Combatant::setShown(bool shown) {
  isShown_ = shown;
  // The HUD follows only this flag, while the body also depends on the option to hide other
  // players.
  if (hud_) hud_->activate(shown);
  showBody();
}

void Combatant::appear() {
  isDisappeared_ = false;
  // A delayed disappear() may still be waiting and would hide the figure again.
  stop(leaving_);
  if (monster_) setPos(monster_->getPos());
  show();
  InvalidateAlpha();
}

// Returns false if there is no visible model to hide. Attached effects are told in either case.
bool Combatant::disappear(float delay) {
  notifyDisappeared();
  for (auto& skin : node().getBelow<SkinnedMeshRenderer>(true)) skin->updatesUnseen = true;
  if (!character_ || !character_->model || !character_->model->active()) return false;
  isDisappeared_ = true;
  if (delay > 0)
    leaving_ = start(disappearAfter(delay));
  else
    hide();
  return true;
}

Routine Combatant::disappearAfter(float delay) {
  co_await seconds(delay);
  hide();
}

void Combatant::notifyDisappeared() {
  // The list is emptied before the calls, so an OnDisapear that changes it can't upset the loop.
  for (auto& one : std::exchange(attached_, {}))
    if (one) one->OnDisapear(*this);
}

void Combatant::releaseResources() {
  // Lets the clean-up run only once, however often it is called.
  if (std::exchange(isReleased_, true)) return;
  if (baloon_) baloon_->destroy();
  if (vehicle_) vehicle_->destroy();
  if (monster_) {
    // Another figure may have taken over the monster by now, and its link must stay.
    if (monster_->getProxy<Combatant>() == this) monster_->setProxy(nullptr);
    auto menu = WindowManager::get<MainMenuWindow>(false);
    if (menu && menu->minimap) menu->minimap->RemoveEntity(*monster_);
  }
  ClearTargetCircle();
  if (pathIndic_) pathIndic_->destroy();
  for (auto [skillType, marker] : targetingEffects_)
    if (marker) engine::destroy(marker->node());
  if (hud_) hud_->destroy();
  hud_ = nullptr;
  removeSheep();
  if (!character_) return;
  setAlpha(1);  // the model returns to the pool
  // The next user of the pooled model must not inherit a hidden shadow.
  character_->showShadow(true);
  character_->destroy();
  character_ = nullptr;
}

void Combatant::destroy() {
  if (isReleased_) return;
  // Pooled parts have to leave before the node, or they would be destroyed along with it.
  releaseResources();
  engine::destroy(node());
}

// --- chat

Live<ChatBalloon> Combatant::baloon() {
  auto root = MainUI::chatBaloonRoot();
  // Made at first use and kept for later. The result is null if there is no character, chat root
  // or loader yet, so callers test it.
  if (baloon_ || !character_ || !root || !AssetLoader::Instance) return baloon_;
  static const ResourcePath path("UI/ChatBalloon.template");
  baloon_ = AssetLoader::Instance->LoadUI<ChatBalloon>(path, root, true);
  if (!baloon_) return nullptr;
  baloon_->init();
  auto centre = character_->CenterBone();
  // Asked for anew while following, so the balloon's height changes when the unit mounts a
  // vehicle. The handle covers a balloon that outlasts its unit.
  auto above = [self = Live<Combatant>(*this)] { return self ? self->getAddPos() : Vector3(); };
  UIFollowTarget::StartFollow(centre ? *centre : node(), above, *baloon_);
  return baloon_;
}

void Combatant::SetChat(const Text& text) {
  if (isDead_) return;
  if (auto balloon = baloon()) balloon->Show(text);
}

void Combatant::showEmotion(Ptr<const EmotionData> data) {
  if (!data || !character_) return;
  // Emoticons appear in the balloon; other emotions are animations of the model.
  if (data->type == EmotionData::Type::Emoticon) {
    if (auto balloon = baloon()) balloon->showEmoticon(data->path, data->timePerFrame, data->w, data->h);
    return;
  }
  Logger::log(format("showEmotion:{0}", data->ani));
  character_->StartSequence(data->ani, {.priority = 30, .showWeapon = false});
  emotion_ = data->ani;
  // Holds the unit in place for the length of the animation, but only if it really started. This
  // check relies on emotion_ being set just above.
  if (IsPlayingAnim(AnimState::Emotion))
    monster_->setMoveDelay(character_->GetSequence(data->ani)->getAniLength(*character_));
}

// An emotion is active only while its animation plays, which may be missing, refused or interrupted.
bool Combatant::IsPlayingAnim(AnimState state) const {
  bool emotion = !emotion_.isEmpty() && character_ && character_->CurSequence() == emotion_;
  // Only Emotion and Idle can match; a question for another state yields false.
  return state == (emotion ? AnimState::Emotion : AnimState::Idle);
}

void Combatant::HoldFlag(Live<FlagProxy> flag) {
  if (!character_) return;
  if (flag)
    character_->StartSequence("LobbyStand", {.priority = 30});
  else
    character_->StopSequence("LobbyStand", false, true);
}

// --- selection

Text Combatant::getTagName() const { return format("{0} {1}", levelText(monster_ ? monster_->Level() : 0), getName()); }

PickingTarget::TargetType Combatant::getTargetType() const {
  return monster_ && monster_->isPlayer() ? PickingTarget::TargetType::Player : PickingTarget::TargetType::NPC;
}

// Clicking a figure makes it the hero's main target through the skill handler. The highlight isn't
// set here but by selectCombatant().
void Combatant::onClick() {
  auto* hero = worldProxy_ ? worldProxy_->heroMonster() : nullptr;
  auto handler = MainUI::skillUseHandler();
  if (hero && handler) handler->SetMainTarget(*hero, monster_.get());
}

void Combatant::selectCombatant(bool select) {
  // Remembered so that init() can highlight a refreshed model again.
  isSelected_ = select;
  highlight(select);
}

void Combatant::highlight(bool on) {
  if (!character_) return;
  if (on)
    character_->playRendererEffect("selected", "_HIGHLIGHT_MODE");
  else
    character_->stopRendererEffect("selected", "_HIGHLIGHT_MODE");
}

// Names the circle by side: AI units on the player's side share the hero's "me", other allies get
// "player", and anyone else is an "enemy".
Text Combatant::ownCircle() const {
  if (isUser()) return "me";
  if (!worldProxy_ || !worldProxy_->isOnMySide(*this)) return "enemy";
  return monster_->getInfo().isAI() ? "me" : "player";
}

void Combatant::ShowTargetCircle(bool show) {
  if (!hasTargetCircle()) addTargetCircle(ownCircle());
  // Uses an index and a copy of the handle, so the loop stays valid if OnShow adds to the list.
  for (size_t i = 0; i < attached_.size(); ++i)
    if (auto one = attached_[i]) one->OnShow(show);
}

Live<TargetCircleEffect> Combatant::addTargetCircle(const Text& circleType) {
  auto circle = BattleResourcePool::Instance ? BattleResourcePool::Instance->allocTargetCircle(circleType) : nullptr;
  if (!circle) return nullptr;
  // Attaching it lets ShowTargetCircle() and notifyDisappeared() reach the circle later.
  attach(circle);
  circle->target = character_ ? character_->CenterBone() : Live<Node>(node());
  circle->showAlways = circleType == "me";
  // The circle isn't a child of the unit but finds it through its target. It stays inactive until
  // it is shown.
  if (GameObjectHolder::Instance) circle->node().setParent(GameObjectHolder::Instance->tr.get(), false);
  circle->node().setActive(false);
  return circle;
}

// The list holds various kinds of attachments; the result is null for those that aren't circles.
static Live<TargetCircleEffect> asCircle(const Live<Combatant::IAttached>& one) {
  return dynamic_cast<TargetCircleEffect*>(one.get());
}

bool Combatant::hasTargetCircle() const {
  return std::ranges::any_of(attached_, [](auto& one) { return bool(asCircle(one)); });
}

void Combatant::ClearTargetCircle() {
  // The test itself returns each circle to the pool and then reports it for removal, while other
  // attachments stay. Without a pool, circles still leave the list.
  std::erase_if(attached_, [](auto& one) {
    auto circle = asCircle(one);
    if (circle && BattleResourcePool::Instance) BattleResourcePool::Instance->freeTargetCircle(circle);
    return bool(circle);
  });
}

}  // namespace Kelvo
