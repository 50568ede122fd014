/*
 * Drops experience from a list of reward points once the team has reached the top level of the
 * experience table named by the game parameters.
 */
#include "Kelvo/ui/game/RewardPoints.h"

#include "Kelvo/core/Session.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"

namespace Kelvo {

// Without a team or either table the answer is false, so experience stays in the list.
static bool hasHighestLevel() {
  auto team = Session::getTeamInfo();
  auto levels = Data::table<LevelTable>();
  auto rules = Data::table<GameParameters>();
  return team && levels && rules && team->level() >= levels->GetMaxLevel(rules->monsterExpTableId);
}

List<Ref<const RewardPoint>> receivablePoints(const List<Ref<const RewardPoint>>& points) {
  auto given = points;
  auto isExp = [](auto& point) { return point->type == RewardType::Exp; };
  if (given.any(isExp) && hasHighestLevel()) given.removeIf(isExp);
  return given;
}

}  // namespace Kelvo
