#pragma once
#include "KelvoBattleLib/model/RewardRecords.h"

// Parameters of guilds, friends, parties and rankings.
namespace KelvoBattleLib {

using PriceInfo = PointElem;

struct RankingReward : Record {
  int ranking = 0;
  Text reward;
  FIELDS(ranking, reward)
};

struct GuildParameters : Record {
  Ref<PriceInfo> createPrice = make<PriceInfo>(RewardType::Gold, 50000);
  int createLimitLevel = 1;
  List<int> maxMemberNums;  // by guild level
  int maxWaitingCount = 20;
  int maxGuildRaidMemebers = 30;
  int maxGuildExpDungeonMemebers = 30;
  List<Ref<const RankingReward>> rankingRewards;
  Ref<PriceInfo> changeMarkPrice = make<PriceInfo>(RewardType::Gold, 50000);
  Ref<PriceInfo> changeCustomMarkPrice = make<PriceInfo>(RewardType::Crystal, 1000);

  // Contribution points that a member gets for each activity. Arena ranks are counted from 0, and the number in a name
  // is the first rank that no longer counts: contribution_arena_5 is for ranks 0 to 4.
  float contribution_displaymax = 100;
  int contribution_attendance = 1;
  int contribution_raid_win = 3, contribution_raid_lose = 1;
  int contribution_arena_1000 = 1, contribution_arena_300 = 2, contribution_arena_100 = 3, contribution_arena_30 = 5,
      contribution_arena_5 = 10;
  int contribution_guildpvp_win = 3, contribution_guildpvp_draw = 2, contribution_guildpvp_lose = 1;
  int contribution_castlebattle_win = 1, contribution_castlebattle_lose = 3;
  int contribution_donate = 1;

  // Activity points of the guild.
  float activepoint_displaymax = 100;
  int activepoint_attendance = 1;
  int activepoint_raid_open = 3, activepoint_raid_success = 5;
  int activepoint_donate = 1;
  int activepoint_guildpvp = 3;
  int activepoint_castlebattle = 1;
  int activepoint_guildstore = 1, activepoint_castlestore = 2;
  float activepoint_decreaserate = 0.1f;  // fraction that is lost each day

  int exp_newMember = 3;
  int exp_castleBattleWin = 100, exp_castleBattleLose = 50;
  int exp_guildPvPWin = 10, exp_guildPvPLose = 5;

  // Seconds until a former member may join a guild, or enter guild contents, again.
  int cooltime_ban_join = 86400, cooltime_ban_contents = 86400;
  int cooltime_leave_join = 86400, cooltime_leave_contents = 86400;
  int cooltime_destroy_join = 86400, cooltime_destroy_contents = 86400;
  uint64_t cooltime_castlestore = 604800;

  int maxExpDungeonPerDay = 1;
  int clearGarbageDays = 30;
  int degradeDays = 20;
  int canDegradeDays = 30;
  FIELDS(createPrice, createLimitLevel, maxMemberNums, maxWaitingCount, maxGuildRaidMemebers, rankingRewards,
         changeMarkPrice, changeCustomMarkPrice, contribution_displaymax, contribution_attendance,
         contribution_raid_win, contribution_raid_lose, contribution_arena_1000, contribution_arena_300,
         contribution_arena_100, contribution_arena_30, contribution_arena_5, contribution_guildpvp_win,
         contribution_guildpvp_draw, contribution_guildpvp_lose, contribution_castlebattle_win,
         contribution_castlebattle_lose, contribution_donate, exp_newMember, exp_castleBattleWin, exp_castleBattleLose,
         exp_guildPvPWin, exp_guildPvPLose, activepoint_displaymax, activepoint_attendance, activepoint_raid_open,
         activepoint_raid_success, activepoint_donate, activepoint_guildpvp, activepoint_castlebattle,
         activepoint_guildstore, activepoint_castlestore, activepoint_decreaserate, maxExpDungeonPerDay,
         clearGarbageDays, degradeDays, canDegradeDays)

  int GetMaxMemberNum(int level) const;
  int getContributionByArenaRank(uint32_t lastRanking) const;
  int getContributionByShowDownSingleRank(uint32_t) const { return 0; }
};

struct GuildRecommendParameters : Record {
  int createLimit = 2;
  int joinLimit = 3;
  int attendanceLimit = 1;
  int joinBonus = 50;
  int attendanceBonus = 10;
  int raidBonus = 100;
  FIELDS(createLimit, joinLimit, attendanceLimit, joinBonus, attendanceBonus, raidBonus)
};

struct FriendParameters : Record {
  int maxFriendNum = 30;
  List<float> expBonus = {0, 0.1f, 0.2f, 0.3f};  // by number of friends in the party
  FIELDS(maxFriendNum)
  MEMBERS(maxFriendNum, expBonus)

  float GetExpBonusRate(int friendPartyNum) const { return expBonus.getClamped(friendPartyNum); }
};

struct PartyParameters : Record {
  int maxPartyNum = 7;
  List<float> expBonus = {0, 0, 0.03f, 0.05f, 0.1f};  // by number of members
  // Differences in level between which the party's experience decreases.
  int PARTYEXPPENALTY_LEVELDIFF_START = 10;
  int PARTYEXPPENALTY_LEVELDIFF_END = 20;
  FIELDS(maxPartyNum, expBonus, PARTYEXPPENALTY_LEVELDIFF_START, PARTYEXPPENALTY_LEVELDIFF_END)

  float GetExpBonusRate(int memberCount) const { return expBonus.getClamped(memberCount); }
};

struct RankParameters : Record {
  int updateDelay = 10;
  int topRankCount = 20;
  FIELDS(updateDelay, topRankCount)
};

}  // namespace KelvoBattleLib
