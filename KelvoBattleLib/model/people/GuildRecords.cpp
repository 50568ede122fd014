#include "KelvoBattleLib/model/people/GuildRecords.h"

#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {

RECORDS(GuildSchema, GuildUnionSchema, GuildSimpleInfo, GuildJoinStateSchema, GuildMemberInfo, GuildNewsSchema,
        GuildDonateHistory, GuildRaidSchema, GuildExpDungeonSchema, GuildRaidParticipant, GuildHistoryInfo,
        CastleBattleBid, CastleBattleBidDetail)

static const GuildParameters& parameters() { return *Data::table<GameParameters>()->guildParameters; }

// --- the guild

int GuildSchema::GetActivePoint(int day) {
  int diff = day - activePointDay;
  if (diff < 1) return activePoint;
  float lost = parameters().activepoint_decreaserate * float(diff);
  activePoint = lost > 1 ? 0 : toInt((1 - lost) * float(activePoint));
  activePointDay = day;
  return activePoint;
}

GuildSchema::GuildPvPScores GuildSchema::GetGuildPvPScores(int curSeason) const {
  if (curSeason != guildPvPSeason) return {};
  return {guildPvPPoint, guildPvPWin, guildPvPLose, guildPvPDraw};
}

void GuildSchema::SetGuildPvPScores(int curSeason, const GuildPvPScores& scores) {
  guildPvPSeason = curSeason;
  guildPvPPoint = scores.point;
  guildPvPWin = scores.win;
  guildPvPLose = scores.lose;
  guildPvPDraw = scores.draw;
}

// --- its members

GuildJoinStateSchema::GuildJoinStateSchema(const GuildSchema& guild, uint64_t team, MemberType type)
    : TeamComponentSchemaBase(team),
      guildId(guild.Id),
      guildName(guild.guildName),
      joined(TimeUtil::GetCurrentUSec()),
      mark(guild.mark),
      memberType(type) {}

bool GuildJoinStateSchema::hasJoinedGuild(const Ref<GuildJoinStateSchema>& state, MemberType member) {
  return state && state->isMember(member);
}
bool GuildJoinStateSchema::hasJoinedGuild(const Ref<GuildJoinStateSchema>& state, MemberType member, uint64_t guildId) {
  return hasJoinedGuild(state, member) && state->guildId == guildId;
}

void GuildJoinStateSchema::AddContribution(int week, int pt) {
  contributionOfWeek = GetContribution(week) + pt;
  thisWeek = week;
  totalContribution += pt;
}

// Whether as many days have passed since then as it takes to lose a rank.
static bool isLongAgo(uint32_t usec) {
  return TimeUtil::Now() - TimeUtil::FromUSec(usec) >= parameters().degradeDays * ticksPerDay;
}

bool GuildJoinStateSchema::CanDegrade() const { return isLongAgo(joined); }

std::string GuildJoinStateSchema::BuildAllGuildWhere(uint64_t guild) { return where("guildId", guild); }

GuildMemberInfo::GuildMemberInfo(const Ref<GuildJoinStateSchema>& joinInfo, Ref<AvatarGuildSchema> avatarInfo) {
  if (!joinInfo) throw Error("[GuildMemberSchema] not a guildmember");
  teamId = joinInfo->teamId;
  LoadFrom(*joinInfo);
  avatar = std::move(avatarInfo);
}

void GuildMemberInfo::LoadFrom(const GuildJoinStateSchema& joinInfo) {
  contributionOfWeek = joinInfo.contributionOfWeek;
  thisWeek = joinInfo.thisWeek;
  totalContribution = joinInfo.totalContribution;
  totalSkylight = joinInfo.totalSkylight;
  memberType = joinInfo.memberType;
  joinDate = joinInfo.joined;
}

Text GuildMemberInfo::GetName() const { return avatar ? avatar->teamName : nullptr; }
uint32_t GuildMemberInfo::GetLastLoginTime() const { return avatar ? avatar->lastLoginTime : 0; }

bool GuildMemberInfo::CanBeDegraded() const {
  return avatar && memberType >= GuildSchema::MemberType::Elder && isLongAgo(avatar->lastLoginTime);
}

}  // namespace KelvoBattleLib
