/*
 * Drives one hero by joystick, by a shared behaviour and in the automatic modes, sending the
 * resulting requests through the use handler. update() runs every frame: after its guards it steps
 * the behaviours about ten times a second, then drops distant enemies, mounts the vehicle, looks
 * for a target, and lets hero and pet choose skills. Behave() and SelectSkill() only store what
 * updateBehaviours() carries out later. Callbacks may replace a behaviour or clear the controller
 * in the middle of an update, so local references hold what is still in use.
 */
#include "Kelvo/battle/control/HeroController.h"

#include "Kelvo/battle/control/MoveToBehaviour.h"
#include "Kelvo/battle/control/SkillUseHandler.h"
#include "Kelvo/battle/control/UseSkillBehaviour.h"
#include "Kelvo/battle/hud/AlertAutoMovePopUp.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/GameClient.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/screens/pets/AutoFeedManager.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/units/BattleParameter.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/items/VehicleMessages.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/math/MathHelper.h"
#include "TovakCoreLib/tasks/FrameTime.h"

namespace Kelvo {

// --- lifecycle

// Distinguishes the callback of this controller from that of the next one, which may have the same hero.
struct HeroController::Revived {
  HeroController* controller;
  void operator()() const { controller->onRevived(); }
};

HeroController::HeroController(Ref<Monster> hero, Ref<WorldProxy> worldProxy, Ref<SkillUseHandler> useHandler,
                               Live<Node> clickEffect)
    : clickEffect_(clickEffect),
      hero_(std::move(hero)),
      worldProxy_(std::move(worldProxy)),
      moveCallback_([this](bool autoBattle) { onMoveTo(autoBattle); }),
      skillRunId_(Authority::Client, localNow) {
  hero_->onRevive = Revived{this};
  auto field = worldProxy_ ? worldProxy_->fieldData() : nullptr;
  wasInDungeon_ = std::exchange(isInDungeon_, field && !field->isField());
  setUseHandler(std::move(useHandler));
}

// The callback is taken back only if it is still this controller's, because the next controller
// may already have put its own into the same handler. Null just lets go of the old handler.
void HeroController::setUseHandler(Ref<SkillUseHandler> handler) {
  if (useHandler_ && useHandler_->onMoveTo == moveCallback_) useHandler_->onMoveTo = nullptr;
  useHandler_ = std::move(handler);
  if (useHandler_) useHandler_->onMoveTo = moveCallback_;
}

HeroController::~HeroController() { clear(); }

// May run twice, first explicitly and then from the destructor. The shared behaviour is left
// alone, so that it can go on under the next controller.
void HeroController::clear() {
  if (!hero_) return;  // already cleared; the next controller may be using AutoFeedManager
  cancelTaskFindNextTarget();
  auto* revived = hero_ ? hero_->onRevive.target<Revived>() : nullptr;
  if (revived && revived->controller == this) hero_->onRevive = nullptr;
  TargetedAttack = false;
  useSkillBehaviour_ = nullptr;
  useSkillBehaviourPet_ = nullptr;
  hero_ = pet_ = nullptr;
  worldProxy_ = nullptr;
  setUseHandler(nullptr);
  if (clickEffect_) destroy(*clickEffect_);
  clickEffect_ = nullptr;
  ClearAutoBattleMonsterSpawns();
  if (AutoFeedManager::Instance) AutoFeedManager::Instance->StopAutoFeed();
}

void HeroController::onRevived() {
  Behave(nullptr);
  resetAutoAction();
}

// Moving for any other reason ends the automatic battle, but not gathering.
void HeroController::onMoveTo(bool autoBattle) {
  // Acts only on a mismatch: for false during Collect both sides are false and gathering goes on,
  // while false during Battle sets None.
  if (autoBattle != (autoAction_ == AutoActionType::Battle))
    setAutoAction(autoBattle ? AutoActionType::Battle : AutoActionType::None);
}

// --- joystick

void HeroController::moveDir(const Vector3& inputDir, float deltaTime) {
  constexpr float MinMoveDirInterval = 0.25f;
  if (!hero_) return;
  auto dirIdx = MathHelper::DirToDirIdx(inputDir);
  bool released = dirIdx < 0;
  moveDirElapsed_ += deltaTime;
  // A new direction is sent only if more than 0.25 s have passed since the last request, but a
  // release at once. With frames of 0.1 s, a turn is held back at 0.1 and 0.2 and sent at 0.3,
  // with the direction held by then.
  if (dirIdx == moveDirIdx_ || (!released && moveDirElapsed_ <= MinMoveDirInterval)) return;
  TargetedAttack = false;
  // Turning the joystick must not cancel a skill that is about to begin, since players turn it all the time in a fight.
  bool onlyTurns = moveDirIdx_ >= 0 && !behaviour && !(useSkillBehaviour_ && useSkillBehaviour_->isOutOfReach(*hero_));
  if (!released && !onlyTurns) Behave(nullptr);
  // The request carries the position, so a hero on an unwalkable spot is first put on the nearest
  // walkable one.
  if (auto* world = worldProxy_->world(); world && !world->isMovable(hero_->getPos()))
    hero_->setPos(world->getNearestMovablePosFromImmovable(hero_->getPos()));
  auto request = make<MoveState>();
  request->monsterUid = hero_->Id();
  request->dirIdx = dirIdx;
  request->pos = Vec3(hero_->getPos());
  request->riding = hero_->isRiding();
  useHandler_->send(request);
  hero_->setMoveDir(dirIdx);
  moveDirElapsed_ = 0;
  moveDirIdx_ = dirIdx;
}

// --- per-frame update

void HeroController::update() {
  constexpr float restAfterPause = 0.5f, betweenSteps = 0.1f;
  auto client = GameClient::Instance();
  if (!client || !client->isOnline() || !Session::getTeamInfo() || !worldProxy_ || !worldProxy_->world()) return;
  if (worldProxy_->simul()->isPaused()) {
    notPausedElapsed_ = 0;
    return;
  }
  // Counted anew after a pause, and also from the creation of the controller, as the counter
  // starts at zero.
  notPausedElapsed_ += frameTime.delta;
  if (notPausedElapsed_ < restAfterPause) return;
  // Stops if the server has removed the hero.
  if (!hero_ || worldProxy_->world()->findMonster(hero_->Id()) != hero_.get()) return;
  Ref<HeroController> self = this;  // keeps this object alive, since the update may end the battle
  if (hero_->IsDead() && behaviour) Behave(nullptr);
  behaviourUpdateDelay_ -= frameTime.delta;
  if (behaviourUpdateDelay_ <= 0) {
    updateBehaviours();
    // Set rather than added to, so a slow frame isn't followed by a burst of steps to catch up.
    behaviourUpdateDelay_ = betweenSteps;
  }
  if (QuestManager::instance) QuestManager::instance->Update();
  // A callback of a behaviour or quest can call clear(), which leaves no hero.
  if (!hero_) return;
  leaveEnemyBehind();
  mountForLongWay();
  if (autoAction_ == AutoActionType::Collect) findAutoCollectTarget();
  if (autoAction_ == AutoActionType::Battle) findAutoBattleTarget();
  // thinkSkill() runs even if this is false, because a healing skill may be used outside a fight
  // too.
  bool attackSkill = autoAction_ == AutoActionType::Battle || (behaviour && behaviour->autoAttack()) || TargetedAttack;
  auto* mainTarget = hero_->mainTarget();
  thinkSkill(*hero_, mainTarget, attackSkill);
  if (auto* pet = livePet()) {
    auto* wanted = attackSkill ? mainTarget : nullptr;
    if (pet->mainTarget() != wanted) pet->SetMainTarget(wanted);
    thinkSkill(*pet, mainTarget, attackSkill);
  }
}

// Compares the object and not just the id, so a pet that was removed, or replaced by another
// object with its id, counts as absent.
Monster* HeroController::livePet() const {
  return pet_ && worldProxy_->world()->findMonster(pet_->Id()) == pet_.get() ? pet_.get() : nullptr;
}

// Drops an enemy that attacked the hero on its way and is now out of sight. Otherwise, the hero would run back to it
// after arriving, and could do so forever.
void HeroController::leaveEnemyBehind() {
  auto* enemy = hero_->mainTarget();
  if (behaviour && !useSkillBehaviour_ && hero_->isMovingToTarget() && hero_->isEnemy(enemy) &&
      MathHelper::IsFarFrom(hero_->getPos(), enemy->getPos(), hero_->getSight()))
    useHandler_->SetMainTarget(*hero_, nullptr);
}

// Mounts the vehicle for a long way, unless the hero has a target.
void HeroController::mountForLongWay() {
  if (hero_->mainTarget()) return;
  // Comes before the checks for a vehicle, so the attack ends with the loss of the target even if
  // the team owns none.
  TargetedAttack = false;
  auto team = Session::getTeamInfo();
  if (!team || !team->findVehicle(team->team->selectedVehicleId) || !hero_->isMovingToTarget()) return;
  if ((behaviour && !behaviour->canRideVehicle()) || hero_->isRiding() || hero_->IsDead()) return;
  if (hero_->moveToTarget().getRemainDist() > Data::table<BattleParameter>()->autoVehicleDist) rideVehicle(true);
}

// Mounts at once, without waiting for an answer. A vehicle id of 0 asks to dismount.
void HeroController::rideVehicle(bool shouldRide) {
  auto team = Session::getTeamInfo();
  auto field = worldProxy_ ? worldProxy_->fieldData() : nullptr;
  if (!hero_ || !team || !field || !field->isVehicleRidable()) return;
  auto request = make<RideVehicle>();
  request->vehicleId = shouldRide ? team->team->selectedVehicleId : 0;
  useHandler_->send(request);
  auto vehicle = shouldRide ? team->findVehicle(request->vehicleId) : nullptr;
  hero_->rideOn(vehicle ? vehicle->type : Text());
}

void HeroController::stopMove(Monster& monster) {
  if (useHandler_) useHandler_->stopMove(monster);
}

void HeroController::stopOperateAction() {
  if (hero_) hero_->stopOperateAction();
}

// --- behaviours

void HeroController::moveTo(const Text& fieldId, const Vector3& worldPos, float dist, bool searchEnemy,
                            Callback<bool> onReachToNpc) {
  TargetedAttack = false;
  Behave(make<MoveToBehaviour>(fieldId, worldPos, dist, searchEnemy,
                               Callback<>(*this, &HeroController::resetAutoAction), std::move(onReachToNpc)));
}

// The former behaviour is stopped, but its onFinished isn't called, so whoever waits for a result
// hears nothing. The exchange comes first, so stop() already finds the new one in place. Selected
// skills are dropped without a stop().
void HeroController::Behave(Ref<HeroBehaviour> newBehaviour) {
  constexpr float beforeFirstStep = 0.3f;
  useSkillBehaviour_ = nullptr;
  useSkillBehaviourPet_ = nullptr;
  if (auto former = std::exchange(behaviour, newBehaviour); former && useHandler_)
    former->stop(hero_.get(), *useHandler_);
  behaviourUpdateDelay_ = beforeFirstStep;
  if (QuestManager::instance) QuestManager::instance->OnHeroBehave(newBehaviour);
  if (newBehaviour && MainUI::instance && MainUI::instance->alertAutoMove) MainUI::instance->alertAutoMove->Show(this);
}

// Only keeps the choice for a later step of updateBehaviours(). A newer choice replaces the older
// one, while an unknown skill type leaves it as it is. Hero and pet have separate slots but share
// one series of run ids.
void HeroController::SelectSkill(Monster& monster, int skillType, const SkillTarget& target) {
  Ref<Skill> skill = monster.findSkill(skillType);
  if (!skill) return;
  if (monster.isPet())
    useSkillBehaviourPet_ = make<UseSkillBehaviourPet>(skillRunId_.Alloc(), skill, target);
  else
    useSkillBehaviour_ = make<UseSkillBehaviour>(skillRunId_.Alloc(), skill, target);
}

bool HeroController::hasSelectedSkill(const Monster& monster) const {
  return monster.hasSelectedSkill() || (monster.isPet() ? bool(useSkillBehaviourPet_) : bool(useSkillBehaviour_));
}

// Each behaviour may end the others, and itself.
void HeroController::updateBehaviours() {
  using enum HeroBehaviour::Status;
  // This copy, like those of the behaviours below, keeps the object alive if a callback clears the
  // controller.
  auto handler = useHandler_;
  if (behaviour && !behaviour->onlyInField.isEmpty() && behaviour->onlyInField != worldProxy_->fieldData()->id)
    behaviour = nullptr;  // the player has moved the hero to another field
  if (auto next = behaviour; next && !next->started) {
    // Until the hero is idle, a waiting behaviour also holds back the selected skills further
    // down.
    if (next->checkIdle(*hero_))
      next->start(*hero_, *handler, *this);
    else if (!HeroBehaviour::isPlayerBusy())  // while the player is busy with a window, the hero still fights
      return;
  }
  if (auto now = behaviour; now && now->started) {
    auto status = now->update(*hero_, *handler);
    // If update() has led to another call of Behave(), this behaviour was already stopped there
    // and must not be stopped or reported again.
    if (status != Processing && behaviour == now) {
      auto finished = now->onFinished;
      now->stop(hero_.get(), *handler);
      // Emptied before the callback, which may call Behave(): the new behaviour then stays, and
      // this one isn't stopped twice.
      behaviour = nullptr;
      if (finished) finished(status == Completed);
    }
  }
  if (auto use = useSkillBehaviour_; use && use->update(*hero_, *handler) != Processing) {
    if (use->isTargetUnreachable && autoAction_ == AutoActionType::Battle) skipUnreachableTarget();
    use->stop(hero_.get(), *handler);
    // The joystick is still held, and the server already has its direction.
    if (moveDirIdx_ >= 0) hero_->setMoveDir(moveDirIdx_);
    if (useSkillBehaviour_ == use) useSkillBehaviour_ = nullptr;
  }
  if (auto use = useSkillBehaviourPet_) {
    // If the pet is gone, its skill still gets a stop(), with null for the unit.
    auto* pet = livePet();
    if (pet && use->update(*pet, *handler) == Processing) return;
    use->stop(pet, *handler);
    if (useSkillBehaviourPet_ == use) useSkillBehaviourPet_ = nullptr;
  }
}

}  // namespace Kelvo
