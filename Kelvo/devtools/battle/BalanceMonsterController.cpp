/*
 * Steers a battle unit and its pet frame by frame. A hero with a brain is only told whether to
 * fight; for one without, findTarget looks for an enemy and thinkSkill picks a skill. The hero's
 * pick waits as a UseSkillBehaviour, which updateBehaviours advances in slower steps next to the
 * current HeroBehaviour, while a pet's goes straight to the SkillUseHandler. Until
 * SetBalanceMonsterController has supplied a world proxy, and again after clear(), onFrame does
 * nothing.
 */
#include "Kelvo/devtools/battle/BalanceMonsterController.h"

#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/battle/control/MoveToBehaviour.h"
#include "Kelvo/battle/control/SkillUseHandler.h"
#include "Kelvo/battle/control/UseSkillBehaviour.h"
#include "Kelvo/battle/proxies/TargetCircleEffect.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/GameClient.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "KelvoBattleLib/balance/TeamBattle.h"
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/server/Referee.h"
#include "KelvoBattleLib/battle/units/BattleParameter.h"
#include "KelvoBattleLib/messages/items/VehicleMessages.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

BalanceMonsterController::BalanceMonsterController() : skillRunId_(Authority::Server, hostTime) {}
BalanceMonsterController::~BalanceMonsterController() = default;

void BalanceMonsterController::SetBalanceMonsterController(Ref<Monster> hero, Ref<WorldProxy> worldProxy,
                                                           Ref<SkillUseHandler> useHandler, Live<Node> clickEffect) {
  hero_ = std::move(hero);
  worldProxy_ = std::move(worldProxy);
  useHandler_ = std::move(useHandler);
  clickEffect_ = clickEffect;
  // The ring is borrowed from the pool until clear() and starts hidden. Without a pool there is no
  // ring, which the other methods allow for.
  if (BattleResourcePool::Instance) mainTargetCircle_ = BattleResourcePool::Instance->allocTargetCircle("target");
  if (mainTargetCircle_) mainTargetCircle_->node().setActive(false);
}

// Leaves behaviour_ alone, since other controllers share it. Also runs on destruction, when the
// pool may be gone already; setting the ring to null keeps a second call from freeing it twice.
void BalanceMonsterController::clear() {
  autoAttack_ = false;
  useSkillBehaviour_ = nullptr;
  hero_ = pet_ = nullptr;
  worldProxy_ = nullptr;
  useHandler_ = nullptr;
  clickEffect_ = nullptr;
  if (mainTargetCircle_ && BattleResourcePool::Instance)
    BattleResourcePool::Instance->freeTargetCircle(mainTargetCircle_);
  mainTargetCircle_ = nullptr;
}

// --- per-frame update

void BalanceMonsterController::onFrame() {
  constexpr float betweenSteps = 0.1f;
  if (!Session::getTeamInfo() || !worldProxy_ || !worldProxy_->world()) return;
  if (auto& ring = mainTargetCircle_; ring && !(ring->target && ring->target->activeInScene()))
    ring->node().setActive(false);
  // The delay is set anew instead of carrying over what was overshot: with frames of 0.04 seconds
  // it falls to 0.06, 0.02 and -0.02, so a step comes every third frame, or 0.12 seconds.
  behaviourUpdateDelay_ -= frameTime.delta;
  if (behaviourUpdateDelay_ <= 0) {
    updateBehaviours();
    behaviourUpdateDelay_ = betweenSteps;
  }
  if (QuestManager::instance) QuestManager::instance->Update();
  if (!hero_) return;
  mountForLongWay();
  bool attack = attacks();
  if (hero_->getBrain()) {
    TeamBattle::setFighting(*hero_, attack);
  } else {
    findTarget(*hero_);
    thinkSkill(*hero_, hero_->mainTarget(), attack);
  }
  if (!pet_) return;
  auto* target = hero_->mainTarget();
  // The pet shares the hero's target only during a fight and otherwise has none. Comparing first
  // avoids setting the same target in each frame.
  if (auto* wanted = attack ? target : nullptr; pet_->mainTarget() != wanted) pet_->SetMainTarget(wanted);
  thinkSkill(*pet_, target, attack);
}

bool BalanceMonsterController::attacks() const {
  // Any one of three sources is enough: the switch of this controller, the current behaviour, or
  // the Battle action of the main screen's hero controller.
  auto controller = MainUI::heroController();
  return autoAttack_ || (behaviour_ && behaviour_->autoAttack()) ||
         (controller && controller->AutoAction() == HeroController::AutoActionType::Battle);
}

// Takes effect immediately, so that all units of a battle start fighting in the same step.
void BalanceMonsterController::setAutoAttack(bool on) {
  autoAttack_ = on;
  // Passes attacks() rather than `on`, because a behaviour or the hero controller may still want
  // the fight after the switch is turned off.
  if (hero_) TeamBattle::setFighting(*hero_, attacks());
}

void BalanceMonsterController::updateBehaviours() {
  using enum HeroBehaviour::Status;
  if (!hero_ || !useHandler_) return;
  // Holds its own reference, so that the behaviour outlives a call to Behave made during its
  // update.
  if (auto now = behaviour_) {
    // A behaviour begins only once it finds the hero idle; until then each step asks again.
    if (!now->started && !now->checkIdle(*hero_)) return;
    now->started = true;
    if (auto status = now->update(*hero_, *useHandler_); status != Processing) {
      auto finished = now->onFinished;
      now->stop(hero_.get(), *useHandler_);
      behaviour_ = nullptr;
      // Called last, when behaviour_ is already empty, so that the callback can set a follow-up
      // behaviour without losing it.
      if (finished) finished(status == Completed);
    }
  }
  if (auto use = useSkillBehaviour_; use && use->update(*hero_, *useHandler_) != Processing) {
    use->stop(hero_.get(), *useHandler_);
    useSkillBehaviour_ = nullptr;
  }
}

// Measures how long the hero has been walking to a place without a main target; any interruption
// starts the time anew. After autoVehicleTime he mounts, if the behaviour allows it and a vehicle
// is selected.
void BalanceMonsterController::mountForLongWay() {
  if (!hero_->isMovingToTarget() || hero_->mainTarget()) {
    movingElapsed_ = 0;
    return;
  }
  movingElapsed_ += frameTime.delta;
  bool mayRide = !behaviour_ || behaviour_->canRideVehicle();
  if (mayRide && Session::getTeamInfo()->team->selectedVehicleId && !hero_->isRiding() && !hero_->IsDead() &&
      movingElapsed_ >= Data::table<BattleParameter>()->autoVehicleTime)
    rideVehicle(true);
}

// --- commands

void BalanceMonsterController::Behave(Ref<HeroBehaviour> newBehaviour) {
  constexpr float beforeFirstStep = 0.3f;
  useSkillBehaviour_ = nullptr;
  // The new behaviour is in place before the former one is stopped.
  if (auto former = std::exchange(behaviour_, std::move(newBehaviour)); former && useHandler_)
    former->stop(hero_.get(), *useHandler_);
  behaviourUpdateDelay_ = beforeFirstStep;
}

void BalanceMonsterController::moveTo(const Text& fieldId, const Vector3& worldPos, float dist) {
  setAutoAttack(false);
  if (auto controller = MainUI::heroController())
    controller->Behave(make<MoveToBehaviour>(fieldId, worldPos, dist, false, nullptr, nullptr));
}

void BalanceMonsterController::moveDir(const Vector3& inputDir, float deltaTime) {
  // A negative index, as at the start, means no direction and passes at once. A new direction must
  // wait until more than MinMoveDirInterval has passed since the last accepted change: a turn
  // after 0.1 seconds is ignored, but moveDirIdx_ stays, so a later call with it gets through.
  auto dirIdx = MathHelper::DirToDirIdx(inputDir);
  moveDirElapsed_ += deltaTime;
  if (!hero_ || dirIdx == moveDirIdx_) return;
  if (dirIdx >= 0 && moveDirElapsed_ <= MinMoveDirInterval) return;
  setAutoAttack(false);
  if (dirIdx >= 0) {
    // Only a real direction cancels the behaviour and the quest; letting go does not.
    Behave(nullptr);
    if (QuestManager::instance) QuestManager::instance->releaseQuest();
  }
  if (GameClient::Instance()) {
    auto request = make<MoveState>();
    request->monsterUid = hero_->Id();
    request->dirIdx = dirIdx;
    request->pos = Vec3(hero_->getPos());
    request->riding = hero_->isRiding();
    NetMsgExtension::Request(request);
  }
  // Applied without waiting for an answer, and also when there is no GameClient.
  hero_->setMoveDir(dirIdx);
  moveDirElapsed_ = 0;
  moveDirIdx_ = dirIdx;
}

void BalanceMonsterController::rideVehicle(bool shouldRide) {
  // Reset even if the request is refused below, so mountForLongWay tries again only after another
  // full wait instead of in each frame.
  movingElapsed_ = 0;
  auto field = worldProxy_ ? worldProxy_->fieldData() : nullptr;
  auto team = Session::getTeamInfo();
  if (!hero_ || !team || !field || !field->isVehicleRidable()) return;
  auto request = make<RideVehicle>();
  // Id 0 stands for getting off; rideOn then receives an empty text.
  request->vehicleId = shouldRide ? team->team->selectedVehicleId : 0;
  NetMsgExtension::Request(request);
  auto vehicle = request->vehicleId ? team->findVehicle(request->vehicleId) : nullptr;
  hero_->rideOn(vehicle ? vehicle->type : Text());
}

void BalanceMonsterController::stopMove(Monster& monster) {
  if (useHandler_) useHandler_->stopMove(monster);
}

// --- AI of units without a brain

void BalanceMonsterController::findTarget(Monster& monster) {
  constexpr float sight = 1000;
  if (monster.mainTarget() || monster.isMovingDesired()) return;
  auto* enemy = monster.world().monsterList->getNearestEnemy(monster, sight, {});
  if (!enemy) return;
  stopMove(monster);
  // The enemy is entered as aggro; the main target isn't set here.
  monster.aggro().AddAggro(monster, *enemy, AggroType::Search);
}

void BalanceMonsterController::thinkSkill(Monster& monster, Monster* mainTarget, bool attackSkill) {
  if (!monster.isIdle({.includeMoving = true}) || monster.isMovingDesired()) return;
  // In a fight, a pending skill blocks a new choice. Outside one, this check is skipped, and a
  // heal may still be chosen.
  if (attackSkill && (!monster.isEnemy(mainTarget) || hasSelectedSkill(monster))) return;
  if (auto controller = MainUI::heroController(); controller && controller->AutoActiveSkill()) {
    auto use = attackSkill ? Monster::SkillUse::Any : Monster::SkillUse::Heal;
    if (auto choice = monster.getAvailableActiveSkill(mainTarget, use))
      SelectSkill(monster, choice->skillType, choice->target);
  }
  // Catches an active skill selected just above, so the default skill is only the fallback.
  if (hasSelectedSkill(monster)) return;
  auto* attack = monster.skillMgr.getDefaultSkill(monster.ComboNum());
  if (!attack || !monster.canUseSkill() || !monster.canSelectSkill(*attack)) return;
  auto target = attack->updateSkillTarget(monster, mainTarget);
  if (!target.IsNone()) SelectSkill(monster, attack->getSkillType(), target);
}

void BalanceMonsterController::SelectSkill(Monster& monster, int skillType, const SkillTarget& target) {
  int runId = skillRunId_.Alloc();
  Ref<Skill> skill = monster.findSkill(skillType);
  if (!skill) return;
  // The hero's skill waits for the next step of updateBehaviours and replaces one not yet
  // finished. A pet's starts directly, or is dropped if there is no handler.
  if (!monster.isPet())
    useSkillBehaviour_ = make<UseSkillBehaviour>(runId, skill, target);
  else if (useHandler_)
    useHandler_->useSkill(monster, runId, skillType, target);
}

bool BalanceMonsterController::hasSelectedSkill(const Monster& monster) const {
  // useSkillBehaviour_ belongs to the hero but counts for the pet too, which gets no default skill
  // while it is pending.
  return monster.hasSelectedSkill() || useSkillBehaviour_;
}

}  // namespace Kelvo
