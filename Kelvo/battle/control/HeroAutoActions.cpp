// Automatic actions of HeroController: choosing skills, fighting and gathering.

#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/control/OperateBtn.h"
#include "Kelvo/battle/control/SkillUseHandler.h"
#include "Kelvo/battle/proxies/ClientProxy.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/screens/items/gathering/HarvestManager.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/math/MathHelper.h"
#include "TovakCoreLib/tasks/GlobalCoroutine.h"

namespace Kelvo {

void HeroController::setAutoAction(AutoActionType action, bool autoSkill) {
  using enum AutoActionType;
  // A pending search belongs to the old action, so it is dropped when the action ends or changes.
  // Setting the same action again, or starting one from None, keeps it.
  if (action == None || (autoAction_ != None && autoAction_ != action)) cancelTaskFindNextTarget();
  // findAutoBattleTarget reads this to tell whether the hero was gathering just before.
  tempPrevAutoAction_ = autoAction_;
  autoAction_ = action;
  autoActiveSkill_ = autoSkill;
  if (auto* brain = hero_ ? hero_->getBrain() : nullptr) brain->stopPartyFollow();
  fireAutoActionStateChanged();
}

void HeroController::cancelTaskFindNextTarget() {
  // The member is emptied before the search is destroyed, so code that runs during Destroy already
  // sees no pending search.
  if (auto search = std::exchange(findNextTarget_, nullptr)) search->Destroy();
}

// --- skills

bool HeroController::CheckSkillAutoEnabled(const Monster& monster, int skillType) {
  return monster.isPet() ||
         (ShortcutSlotDataMgr::Instance && ShortcutSlotDataMgr::Instance->IsSkillAutoEnabled(skillType));
}

// Never replaces a skill that the player has selected. Without `attackSkill`, only heals.
void HeroController::thinkSkill(Monster& unit, Monster* mainTarget, bool attackSkill) {
  if (Paused || !unit.isIdle({.includeMoving = true}) || unit.isMovingDesired() || hasSelectedSkill(unit)) return;
  if (attackSkill && !unit.isEnemy(mainTarget)) return;
  if (autoActiveSkill_) {
    auto use = attackSkill ? Monster::SkillUse::Any : Monster::SkillUse::Heal;
    if (auto choice = unit.getAvailableActiveSkill(mainTarget, use, &CheckSkillAutoEnabled))
      SelectSkill(unit, choice->skillType, choice->target);
  }
  // The block above may just have selected an active skill, so this is checked again before
  // falling back to the default attack for the current combo number.
  if (!attackSkill || hasSelectedSkill(unit)) return;
  auto* attack = unit.skillMgr.getDefaultSkill(unit.ComboNum());
  if (!attack || !unit.canUseSkill() || !unit.canSelectSkill(*attack)) return;
  auto target = attack->updateSkillTarget(unit, mainTarget);
  // Without a valid target nothing is selected, and the unit stays free for the next call.
  if (!target.IsNone()) SelectSkill(unit, attack->getSkillType(), target);
}

// --- battle

void HeroController::ApplyAutoBattleMonsterSpawns(Points selecteds) {
  monsterSpawns_ = std::move(selecteds);
  // The races of the chosen areas become the filter that findReachableEnemy applies.
  if (!monsterSpawns_.isAbsent())
    monsterRaceTypes_ = monsterSpawns_.convertAll([](const Ref<const NpcPointData>& point) { return point->race; });
}

void HeroController::ClearAutoBattleMonsterSpawns() {
  monsterSpawns_ = nullptr;
  monsterRaceTypes_ = nullptr;
}

// Skips an enemy that can't be reached, until the hero has moved elsewhere.
void HeroController::skipUnreachableTarget() {
  auto* target = hero_->mainTarget();
  if (!target) return;
  // Each skip overwrites the position, so the distance in findReachableEnemy counts from the
  // latest skipped target, and moving away from there forgets the whole list.
  skippedAt_ = hero_->getPos();
  unreachableEnemies_.add(target->getUid());
  useHandler_->SetMainTarget(*hero_, nullptr);
}

Monster* HeroController::findReachableEnemy() {
  constexpr float elsewhere = 3;
  if (!unreachableEnemies_.isEmpty() && MathHelper::CalcDist2D(skippedAt_, hero_->getPos()) > elsewhere)
    unreachableEnemies_.clear();
  // The plain search takes no list of units to leave out, so the loop below is needed only while
  // some enemies are being skipped.
  if (unreachableEnemies_.isEmpty()) return hero_->findNearestEnemy(monsterRaceTypes_);
  // Starting with the sight range instead of infinity rules out enemies that are farther away.
  float best = hero_->getSight();
  Monster* nearest = nullptr;
  for (auto& unit : hero_->world().all<Monster>()) {
    if (unreachableEnemies_.contains(unit->getUid()) || unit->IsDead() || !hero_->isEnemy(unit.get())) continue;
    // An empty filter admits every race.
    if (!monsterRaceTypes_.isEmpty() && !monsterRaceTypes_.contains(unit->getInfo().raceType)) continue;
    float dist = MathHelper::CalcDist2D(unit->getPos(), hero_->getPos());
    if (dist < best) nearest = unit.get(), best = dist;
  }
  return nearest;
}

void HeroController::findAutoBattleTarget() {
  using enum AutoActionType;
  // A main target is kept as long as it is an enemy, even if another enemy comes nearer.
  if (hero_->IsDead() || hero_->isEnemy(hero_->mainTarget()) || hero_->isMovingDesired()) return;
  if (auto* enemy = findReachableEnemy()) {
    // An enemy found on the way ends the walk to the next area: the search is cancelled and the
    // hero stopped before he gets his new target.
    cancelTaskFindNextTarget();
    useHandler_->stopMove(*hero_);
    hero_->SetMainTarget(enemy);
    return;
  }
  if (monsterSpawns_.isEmpty() &&
      WorldProxy::shouldShowAutoBattleWindow()) {  // for example after returning from a dungeon
    auto panel = MainUI::heroControlWidget();
    if (!panel || !panel->autoBattle || !panel->autoBattle->selected()) return;
    if (hero_->checkState(MonsterStateType::Charm)) return;  // monsters will soon be enemies again
    panel->ApplyAutoBattle(false);
    // Dungeons of quests turn on the automatic battle, so the player doesn't expect it to continue.
    if (!wasInDungeon_) Toast::ShowMsg(Toast::Key("autobattle.noplace"));
    return;
  }
  if (findNextTarget_ || worldProxy_->fieldData()->isQuestDungeon()) return;
  constexpr float minDistance = 10;
  float delay = 2;
  // Right after gathering, the wait shrinks from 2 seconds to 0.01. Clearing the previous action
  // makes this happen once, so the next search waits normally again.
  if (tempPrevAutoAction_ == Collect) {
    delay = 0.01f;
    tempPrevAutoAction_ = None;
  }
  findNextTarget_ = GlobalCoroutine::Get(waitAndFindNextAutoBattleTarget(minDistance, delay), true);
}

// findNextTarget_ stays set until the hero has arrived, which prevents another search.
Routine HeroController::waitAndFindNextAutoBattleTarget(float minDistance, float delay) {
  co_await seconds(delay);
  // The callback destroys the search that runs this routine and empties findNextTarget_, which
  // allows findAutoBattleTarget to start the next one.
  findNextAutoBattleTarget(minDistance, Callback<>(*this, &HeroController::cancelTaskFindNextTarget));
}

void HeroController::findNextAutoBattleTarget(float minDistance, Callback<> onReachToNpc) {
  if (monsterSpawns_.isEmpty() || !hero_) return;
  auto distSq = [&](const Ref<const NpcPointData>& point) { return (point->pos - hero_->getPos()).sqrMagnitude(); };
  auto nearestBut = [&](const Ref<const NpcPointData>& other) {
    Ref<const NpcPointData> nearest;
    for (auto& point : monsterSpawns_)
      if (point != other && (!nearest || distSq(point) < distSq(nearest))) nearest = point;
    return nearest;
  };
  // Excluding null excludes no point, so this is the nearest area. If the hero is already close to
  // it, the nearest other one is taken, which makes him move on between areas. With a single area
  // there is no other, and he keeps to that one.
  auto point = nearestBut(nullptr);
  if (distSq(point) < minDistance)
    if (auto next = nearestBut(point)) point = next;

  constexpr float around = 3, near = 0.1f;
  auto goal = hero_->world().getEndOfMovablePos(point->pos, MathHelper::getRandomPoint(point->pos, around));
  // The result of the move is ignored on purpose: if a failed move didn't call back,
  // findNextTarget_ would stay set and block further searches.
  moveTo(worldProxy_->fieldData()->id, goal, near, true, [onReachToNpc](bool) {
    if (onReachToNpc) onReachToNpc();
  });
  // The goal is a position in the current field and means nothing in another one, so the behaviour
  // must end when the hero leaves.
  if (behaviour) behaviour->onlyInField = worldProxy_->fieldData()->id;
}

// --- gathering

void HeroController::findAutoCollectTarget() {
  if (hero_->isMovingDesired() || findNextTarget_ || worldProxy_->fieldData()->isQuestDungeon()) return;
  findNextTarget_ = GlobalCoroutine::Get(waitAndFindNextAutoCollectTarget(0.2f, 1), true);
  // This search clears itself when its routine finishes, whereas the one for battle is cleared by
  // the callback of the movement.
  searchEnded_ = findNextTarget_->Finished.listen([this](bool) { findNextTarget_ = nullptr; });
}

Routine HeroController::waitAndFindNextAutoCollectTarget(float preDelay, float postDelay) {
  co_await seconds(preDelay);
  if (!findNextAutoCollectTarget()) cancelTaskFindNextTarget();  // ends this routine at its next co_await
  // Gives the operation time to begin. Then the loop keeps the search pending until the hero is
  // idle, so that no second one starts while he gathers. hero_ is tested in each frame because it
  // may be gone after a suspension.
  co_await seconds(postDelay);
  while (hero_ && !hero_->isIdle({.includeMoving = true})) co_await nextFrame();
}

bool HeroController::findNextAutoCollectTarget() {
  if (!hero_) return false;
  auto canGather = [](NpcType type) { return type == NpcType::Resource || type == NpcType::FishingPoint; };
  return OperateBtn::PerformOperations(*hero_, canGather, [this](ClientProxy& proxy) {
    // Points on cooldown are passed over, as are those that the optional filter rejects. Without a
    // HarvestManager none counts as cooling.
    bool cools = HarvestManager::instance && HarvestManager::instance->IsInCooltime(proxy.getUid());
    return !cools && (!filterAutoCollect || filterAutoCollect(proxy));
  });
}

}  // namespace Kelvo
