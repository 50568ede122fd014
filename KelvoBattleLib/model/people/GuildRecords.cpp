/*
 * Works out what stored guild rows mean at a given moment: points that fade day by day, scores and
 * contributions that count for one season or week, and raids and dungeons that run out and cool
 * down. No timer changes the rows; methods compare stored times and period numbers with the clock
 * or with a number from the caller. The decrease rate and the limit in days come from
 * GameParameters, which must be loaded first. The where builders repeat the cooldown rule in SQL,
 * so they must change together with isInCooltime().
 */
#include "KelvoBattleLib/model/people/GuildRecords.h"

#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace KelvoBattleLib {

RECORDS(GuildSchema, GuildUnionSchema, GuildSimpleInfo, GuildJoinStateSchema, GuildMemberInfo, GuildNewsSchema,
        GuildDonateHistory, GuildItemSchema, GuildSkillSchema, GuildChatScheme, GuildRaidSchema, GuildExpDungeonSchema,
        GuildRaidParticipant, GuildHistoryInfo)

static const GuildParameters& parameters() { return *Data::table<GameParameters>()->guildParameters; }

// --- the guild itself

int GuildSchema::GetActivePoint(int day) {
  int diff = day - activePointDay;
  // An earlier day neither restores points nor moves activePointDay back.
  if (diff < 1) return activePoint;
  float lost = parameters().activepoint_decreaserate * float(diff);
  // The loss is linear within one call but compounds over several, because the reduced value and
  // its day are stored. At a rate of 0.1, 100 points read two days later become 80, or 81 if they
  // were also read on the day between. A loss above 1 would make the points negative, hence the 0.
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

// --- members

GuildJoinStateSchema::GuildJoinStateSchema(const GuildSchema& guild, uint64_t team, MemberType type)
    : TeamComponentSchemaBase(team),
      guildId(guild.Id),
      guildName(guild.guildName),
      joined(TimeUtil::GetCurrentUSec()),
      mark(guild.mark),
      memberType(type) {}

bool GuildJoinStateSchema::hasJoinedGuild(const Ref<GuildJoinStateSchema>& state, MemberType member) {
  // A missing state counts as not joined, even if the required rank is None.
  return state && state->isMember(member);
}
bool GuildJoinStateSchema::hasJoinedGuild(const Ref<GuildJoinStateSchema>& state, MemberType member, uint64_t guildId) {
  return hasJoinedGuild(state, member) && state->guildId == guildId;
}

void GuildJoinStateSchema::AddContribution(int week, int pt) {
  // Must run before thisWeek changes, or the old week's points would be carried over. With 30
  // points from week 4, adding 10 in week 5 stores 0 + 10, while the total grows to 40.
  contributionOfWeek = GetContribution(week) + pt;
  thisWeek = week;
  totalContribution += pt;
}

// Returns whether at least degradeDays have passed since then.
static bool isLongAgo(uint32_t usec) {
  return TimeUtil::Now() - TimeUtil::FromUSec(usec) >= parameters().degradeDays * ticksPerDay;
}

// Measured from joining, while CanBeDegraded() measures from the last login. The rank isn't
// checked here.
bool GuildJoinStateSchema::CanDegrade() const { return isLongAgo(joined); }

// Also matches waiting and rejected requests, which are rows of the same type.
std::string GuildJoinStateSchema::BuildAllGuildWhere(uint64_t guild) { return where("guildId", guild); }

GuildMemberInfo::GuildMemberInfo(const Ref<GuildJoinStateSchema>& joinInfo, Ref<AvatarGuildSchema> avatarInfo) {
  if (!joinInfo) throw Error("[GuildMemberSchema] not a guildmember");
  teamId = joinInfo->teamId;
  LoadFrom(*joinInfo);
  avatar = std::move(avatarInfo);
}

// Leaves teamId and avatar alone, so it can refresh an existing entry.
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
  // Without an avatar the last login is unknown, so the answer is false.
  return avatar && memberType >= GuildSchema::MemberType::Elder && isLongAgo(avatar->lastLoginTime);
}

// --- news

Ref<GuildNewsSchema> GuildNewsSchema::create(uint64_t guildId, GuildNewsType type, uint64_t idArg, int narg0, int narg1,
                                             Text strArg) {
  auto news = make<GuildNewsSchema>(Uid::genUnique(), guildId);
  news->type = type;
  news->idArg = idArg;
  news->strArg = std::move(strArg);
  news->narg0 = narg0;
  news->narg1 = narg1;
  news->time = TimeUtil::GetCurrentUSec();
  return news;
}

// --- raids and experience dungeons

template <class Field>
static Ptr<const Field> fieldOf(const Text& id) {
  auto row = Data::row<FieldTable>(id);
  auto field = dynamic_cast<const Field*>(row.get());
  // A missing row passes as null; only a row of another class throws.
  if (row && !field) throw Error("Field " + id.str() + " has the wrong type for this record");
  return field;
}

static float durationOf(const Text& fieldId) {
  auto info = Data::row<FieldInfoTable>(fieldId);
  // With 0, a record of an unknown field counts as run out instead of failing.
  return info ? info->duration : 0;
}

Ptr<const GuildRaidData> GuildRaidSchema::data() const { return fieldOf<GuildRaidData>(fieldId); }
Ptr<const FieldInfoData> GuildRaidSchema::infodata() const { return Data::row<FieldInfoTable>(fieldId); }
float GuildRaidSchema::duration() const { return durationOf(fieldId); }
// The creation time is in seconds, like the duration, so the two can be added directly.
uint32_t GuildRaidSchema::raidPlayEndTime() const { return created + toUInt(duration()); }
bool GuildRaidSchema::isActive() const { return TimeUtil::GetRemainSeconds(created, duration()) > 0 && remainHp > 0; }
bool GuildRaidSchema::isInCooltime() const { return timeLimit > TimeUtil::GetCurrentUSec(); }

GuildRaidSchema::State GuildRaidSchema::GetState(const Ref<GuildRaidSchema>& info) {
  // The cooldown is checked first: once it is over, the state is Empty even if the old raid still
  // has time and HP left.
  if (!info || !info->isInCooltime()) return State::Empty;
  return info->isActive() ? State::Activated : State::InCooltime;
}

static std::string cooldownIs(std::string_view compared, uint32_t now) {
  return "\"timeLimit\" " + std::string(compared) + ' ' + std::to_string(now);
}

std::string GuildRaidSchema::BuildActiveWhere(uint64_t guild, uint32_t now) {
  return BuildAllWhere(guild) + " AND " + cooldownIs(">", now);
}
std::string GuildRaidSchema::BuildFinishedWhere(uint64_t guild, uint32_t now) {
  // The parentheses are needed because AND binds more tightly than OR; without them, cleared raids
  // of other guilds would match too. A cleared raid that is still cooling down matches both this
  // and BuildActiveWhere().
  return BuildAllWhere(guild) + " AND (" + cooldownIs("<=", now) + " OR " + where("remainHp", 0) + ')';
}

Ptr<const GuildExpDungeonData> GuildExpDungeonSchema::data() const { return fieldOf<GuildExpDungeonData>(fieldId); }
Ptr<const FieldInfoData> GuildExpDungeonSchema::infodata() const { return Data::row<FieldInfoTable>(fieldId); }
float GuildExpDungeonSchema::duration() const { return durationOf(fieldId); }
uint32_t GuildExpDungeonSchema::PlayEndTime() const { return created + toUInt(duration()); }
bool GuildExpDungeonSchema::isActive() const { return TimeUtil::GetRemainSeconds(created, duration()) > 0; }
bool GuildExpDungeonSchema::isInCooltime() const { return timeLimit > TimeUtil::GetCurrentUSec(); }

GuildExpDungeonSchema::State GuildExpDungeonSchema::GetState(const Ref<GuildExpDungeonSchema>& info, int remainCount) {
  // A running dungeon stays Activated even when no openings are left.
  if (info && info->isActive()) return State::Activated;
  return remainCount < 1 ? State::InCooltime : State::Empty;
}

std::string GuildExpDungeonSchema::BuildActiveWhere(uint64_t guild, uint32_t now) {
  return BuildAllWhere(guild) + " AND " + cooldownIs(">", now);
}
std::string GuildExpDungeonSchema::BuildFinishedWhere(uint64_t guild, uint32_t now) {
  return BuildAllWhere(guild) + " AND " + cooldownIs("<=", now);
}

}  // namespace KelvoBattleLib
