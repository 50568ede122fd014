/*
 * Provides what automatic actions of the hero have in common: the test whether he is free to act,
 * leaving a vehicle at the start, halting at the end, and finding the next field of a longer way.
 * The update method in the header passes the result of checkIdle to the derived action, which
 * decides what to do with it.
 */
#include "Kelvo/battle/control/HeroBehaviour.h"

#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/path/FieldPathFinder.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"

namespace Kelvo {

bool HeroBehaviour::isPlayerBusy() {
  if (TutorialMgr::Instance && TutorialMgr::Instance->isShowTutorial()) return true;
  for (auto* name : {"ItemStrengthenWindow", "ItemStrengthenResultEff", "OptionWindow"}) {
    auto& type = getComponentClass(name);
    for (auto window : {WindowManager::get(type, false, {}), WindowManager::getOverlay(type, false)})
      if (window && window->isOpened(false)) return true;
  }
  return false;
}

bool HeroBehaviour::checkIdle(Monster& hero) {
  return !hero.isMovingDesired() && hero.isIdle({.includeMoving = true}) && !hero.HasCmd() && !isPlayerBusy();
}

void HeroBehaviour::start(Monster& hero, SkillUseHandler&, HeroController& controller) {
  started = true;
  if (!canRideVehicle() && hero.isRiding()) controller.rideVehicle(false);
}

void HeroBehaviour::stop(Monster* hero, SkillUseHandler&) {
  if (hero) hero->stopMove(hero->getPos());
}

std::optional<Text> HeroBehaviour::GetNextFieldId(const FieldData& start, const Text& goalFieldId) {
  auto goal = Data::row<FieldTable>(goalFieldId);
  if (!goal) return {};
  auto route = FieldPathFinder().FindPath(start, *goal);
  if (route.isAbsent()) return {};
  // The first node outside the start field is the next step. If the route has none, the goal
  // itself is returned.
  for (auto& node : route)
    if (node.current->id != start.id) return node.current->id;
  return goalFieldId;
}

std::optional<Text> HeroBehaviour::getNextFieldIdCache(const FieldData& start, const Text& goalFieldId) {
  // The start is compared by address, the goal by its text. A search without result is cached too,
  // so it isn't repeated until one of them changes.
  if (lastStart_ != Ptr(&start) || lastGoal_ != goalFieldId) {
    lastNext_ = GetNextFieldId(start, goalFieldId);
    lastStart_ = &start;
    lastGoal_ = goalFieldId;
  }
  return lastNext_;
}

}  // namespace Kelvo
