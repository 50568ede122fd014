/*
 * Polls the conditions of a field's trigger points and tells the server when the hero reaches or
 * fires one. FieldTriggerManager::Init() makes a FieldTrigger for a usable setting, whose watch()
 * coroutine then tests the conditions in turn. An arrival or a firing goes through report() back
 * to the manager's onTriggeredPoint(), which sends the request and picks the point that
 * GetNextPosition() leads to. The triggered_ flag links both classes: it keeps a trigger from
 * firing twice and takes it out of the search for the next point.
 */
#include "Kelvo/world/field/FieldTriggerManager.h"

#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

// --- FieldTrigger

void FieldTrigger::Init(Ref<WorldProxy> worldProxy, Ref<TriggerPoint> pointData, FieldTriggerManager& manager) {
  worldProxy_ = std::move(worldProxy);
  pointData_ = std::move(pointData);
  manager_ = manager;
  node().setWorldPos(pointData_->pos);
}

Live<Combatant> FieldTrigger::hero() const { return worldProxy_->hero(); }

void FieldTrigger::startTrigger() {
  stop(checkCoroutine_);
  checkCoroutine_ = start(watch());
}

void FieldTrigger::stopTrigger() {
  stop(checkCoroutine_);
  unfireTrigger();
  // A oneTime trigger keeps triggered_ and gets no new coroutine, so it stays inactive and no
  // longer reports arrivals either.
  if (pointData_->oneTime) return;
  triggered_ = false;
  checkCoroutine_ = start(watch());
}

void FieldTrigger::SetDisable() {
  stop(checkCoroutine_);
  // Makes isActive() false, so that getNextTrigger() passes over a disabled trigger as if it had
  // fired.
  triggered_ = true;
}

void FieldTrigger::fireTrigger() {
  Logger::log(node().name + " fired ====> ");
  report();
}

void FieldTrigger::unfireTrigger() { Logger::log("unfired <==== " + node().name); }

void FieldTrigger::report() {
  if (auto who = hero(); who && manager_) manager_->onTriggeredPoint(*who->monster(), *pointData_);
}

bool FieldTrigger::isHeroInRange() {
  bool inRange = (hero()->getPos() - getPos()).magnitude() < pointData_->range;
  // Only the change from outside to inside counts as an arrival. Staying in range reports nothing
  // more.
  bool entered = inRange && !isInRange_;
  isInRange_ = inRange;
  if (entered) onEnterTrigger();
  return inRange;
}

bool FieldTrigger::isMonsterInRange() const {
  return bool(worldProxy_->findMonsterInRange(getPos(), pointData_->range));
}

// Checks the conditions repeatedly. After firing, a condition that is no longer met calls stopTrigger().
Routine FieldTrigger::watch() {
  auto& conditions = pointData_->condition;
  if (conditions.isEmpty()) co_return;
  // Applies after a restart by stopTrigger() too, since that starts a new coroutine.
  co_await seconds(pointData_->startDelay);
  for (int n = 0;;) {
    if (n == conditions.size()) {
      while (triggered_) co_await nextFrame();
      // Must be set before firing: fireTrigger() leads to getNextTrigger(), which would otherwise
      // choose this same trigger as the next one.
      triggered_ = true;
      fireTrigger();
      n = 0;
    }
    while (!hero()) co_await nextFrame();
    // Called whatever the condition at n is, because it also reports the hero's arrival. A trigger
    // that still waits for monsters to leave thus reports the hero.
    bool inRange = isHeroInRange();
    bool holds = true, isWaiting = false;
    if (conditions[n] == TriggerType::HeroInRange) {
      holds = inRange;
      // Once fired, a hero who stays in range holds the check at this condition, to be repeated
      // each second until the hero leaves.
      isWaiting = inRange && triggered_;
    } else if (conditions[n] == TriggerType::MonsterNotInRange) {
      holds = !isMonsterInRange();
    }
    if (holds && !isWaiting) {
      // No wait here, so conditions that hold are passed within one frame. Types without a branch
      // above count as met.
      ++n;
    } else if (triggered_ && !holds) {
      stopTrigger();
      // stopTrigger() has already started a replacement if one is needed, so this coroutine must
      // not go on.
      co_return;
    } else {
      co_await seconds(1);
    }
  }
}

// --- FieldTriggerManager

void FieldTriggerManager::Init(WorldProxy& worldProxy, const List<Live<FieldSettingTrigger>>& triggerSettings) {
  worldProxy_ = &worldProxy;
  triggers_ = empty;
  // GetNextPosition() has no position to offer until a trigger reports.
  nextTriggerPoint_ = nullptr;
  for (auto& setting : triggerSettings) {
    if (!setting || !setting->triggerPoint) continue;
    bool hasCondition = setting->triggerPoint->condition.any([](auto type) { return type != TriggerType::None; });
    if (hasCondition) triggers_.add(create(*setting));
  }
}

FieldTrigger& FieldTriggerManager::create(const FieldSettingTrigger& setting) {
  auto& point = setting.triggerPoint;
  auto& made = engine::create(TriggerPointUtil::getName(*point).str(), &node()).add<FieldTrigger>();
  // Must come before startTrigger(), since watch() reads the point data.
  made.Init(worldProxy_, point, *this);
  made.startTrigger();
  return made;
}

// Returns the active trigger with the lowest index, even if the hero has already passed it.
Ref<TriggerPoint> FieldTriggerManager::getNextTrigger(int selfIndex) const {
  Ref<TriggerPoint> next;
  for (auto& trigger : triggers_) {
    if (!trigger || !trigger->isActive()) continue;
    auto& point = trigger->pointData();
    // Subtracting selfIndex doesn't change the order: from 5, the points 3 and 9 give -2 and 4, so
    // 3 wins.
    if (!next || point->nodeIndex - selfIndex < next->nodeIndex - selfIndex) next = point;
  }
  return next;
}

void FieldTriggerManager::onTriggeredPoint(Monster& monster, const TriggerPoint& point) {
  if (worldProxy_->isHero(&monster)) {
    auto request = make<ActivateTrigger>();
    request->triggerIndex = point.nodeIndex;
    NetMsgExtension::Request(request);
  }
  // Runs for other monsters too, not just the hero. If no trigger is active, the previous point is
  // kept.
  if (auto next = getNextTrigger(point.nodeIndex)) nextTriggerPoint_ = next;
}

void FieldTriggerManager::onTriggeredPoint(Monster& monster, int triggerIndex) {
  auto* found =
      triggers_.find([&](auto& trigger) { return trigger && trigger->pointData()->nodeIndex == triggerIndex; });
  // An index without a live trigger is ignored.
  if (found) onTriggeredPoint(monster, *(*found)->pointData());
}

std::optional<Vector3> FieldTriggerManager::GetNextPosition(const Vector3&) {
  if (!nextTriggerPoint_) return {};
  return nextTriggerPoint_->pos;
}

}  // namespace Kelvo
