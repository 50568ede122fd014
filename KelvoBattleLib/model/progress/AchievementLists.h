#pragma once
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/quests/AchievementTable.h"

namespace KelvoBattleLib {

// Calls `action` with the character's achievements or daily missions, whichever the type belongs to:
//
//   withAchievements(team, row->type, [&](auto& goals) { goals.addProgress(row->id, 1); });
template <class F>
void withAchievements(TeamInfo& team, AchievementType type, F action) {
  if (type == AchievementType::DailyMission) {
    if (team.dailymission) action(*team.dailymission);
  } else if (team.achievement) {
    action(*team.achievement);
  }
}

}  // namespace KelvoBattleLib
