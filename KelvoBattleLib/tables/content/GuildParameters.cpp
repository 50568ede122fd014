/*
 * Reads and writes the guild settings and answers two lookups on them: how many members a guild
 * level allows, and how many points an arena rank earns.
 */
#include "KelvoBattleLib/tables/content/GuildParameters.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(RankingReward, GuildRecommendParameters, FriendParameters, PartyParameters, RankParameters)

void GuildParameters::sync(ISynchronizer& s) {
  s.checkVersion(5);
  fieldList(s);
  if (s.lists() != ISynchronizer::Lists::Members) return;  // the binary form doesn't contain these
  s.all(
      "maxGuildExpDungeonMemebers, cooltime_ban_join, cooltime_ban_contents, cooltime_leave_join, "
      "cooltime_leave_contents, cooltime_destroy_join, cooltime_destroy_contents, cooltime_castlestore",
      maxGuildExpDungeonMemebers, cooltime_ban_join, cooltime_ban_contents, cooltime_leave_join,
      cooltime_leave_contents, cooltime_destroy_join, cooltime_destroy_contents, cooltime_castlestore);
}

// Level 1 reads the first entry, hence level - 1, and a level past the end gets the last one.
// Without a list the limit is 10.
int GuildParameters::GetMaxMemberNum(int level) const {
  return maxMemberNums.isEmpty() ? 10 : maxMemberNums.getClamped(level - 1);
}

int GuildParameters::getContributionByArenaRank(uint32_t lastRanking) const {
  // The limits must ascend, because the first one above the rank decides: rank 5 isn't below 5 but
  // is below 30, so it gets contribution_arena_30.
  const std::pair<uint32_t, int> steps[] = {{5, contribution_arena_5},
                                            {30, contribution_arena_30},
                                            {100, contribution_arena_100},
                                            {300, contribution_arena_300},
                                            {1000, contribution_arena_1000}};
  for (auto [end, contribution] : steps)
    if (lastRanking < end) return contribution;
  // Rank 1000 and worse.
  return 0;
}

}  // namespace KelvoBattleLib
