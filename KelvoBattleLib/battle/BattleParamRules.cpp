/*
 * Answers questions about a battle from its parameters: which side a player is on, whether its
 * time window has begun, and how towers and scores add up. Team flags tie the parts together. In
 * the arena and the guild duel they are MonsterTeamFlagType values, but in a castle siege and a
 * showdown they are indexes into guilds or members, so reordering those lists changes the flags.
 * Start and end checks compare stored ticks with the current time.
 */
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/messages/arena/ShowDownMessages.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {

using enum CastleBattleTowerState::State;

bool FieldBattleParam::UseChannel() const {
  auto field = Data::row<FieldTable>(fieldId);
  // A field id without a row counts as an ordinary field, so channels stay on; only the pkMode of
  // an existing row turns them off.
  return !field || !field->pkMode;
}

// --- arena

int ArenaBattleParam::getTeamFlag(uint64_t teamId) const {
  if (redInfo->teamId == teamId) return MonsterTeamFlagType::Red;
  return blueInfo->teamId == teamId ? MonsterTeamFlagType::Blue : MonsterTeamFlagType::Observer;
}

// Observers see the battle from the blue side.
Ref<ArenaOpponentInfo> ArenaBattleParam::getInfo(uint64_t myTeamId, bool me) const {
  // With red 7 and blue 8, team 9 gets blue as its own side, since false == true picks blue, and
  // red as the other, since false == false picks red.
  return (redInfo->teamId == myTeamId) == me ? redInfo : blueInfo;
}
Ref<MonsterInfo> ArenaBattleParam::getMonster(uint64_t myTeamId, bool me) const {
  return (redInfo->teamId == myTeamId) == me ? redMonster : blueMonster;
}

// --- castle siege

uint32_t CastleBattleTowerState::GetScore(uint32_t endTime) const {
  if (buildCompleteTime == 0) return 0;
  if (endTime == 0) endTime = TimeUtil::GetCurrentUSec();
  auto rules = Data::table<GameParameters>()->castleBattle;
  // The clock that set buildCompleteTime may be ahead of this one.
  if (endTime < buildCompleteTime || rules->scorePerTickTime <= 0) return 0;
  // Only full periods count. The check above keeps this unsigned subtraction from wrapping and the
  // divisor above zero. With completion at 1000, end at 1125, a period of 60 and 1.5 points each,
  // 125 / 60 gives 2 periods and the score is 3.
  uint32_t periods = (endTime - buildCompleteTime) / uint32_t(rules->scorePerTickTime);
  return toUInt(float(periods) * rules->tickTimeToEarnScore);
}

bool CastleBattleParam::started() const { return TimeUtil::isExpired(startTick); }
bool CastleBattleParam::ended() const { return TimeUtil::isExpired(limitTick); }

int CastleBattleParam::getTeamFlag(uint64_t guildId) const {
  // The flag is the guild's index, or -1 if it isn't listed. Empty slots never match but keep
  // their index, so guilds 10, null, 20 have flags 0 and 2.
  return guilds.indexIf([&](auto& guild) { return guild && guild->id == guildId; });
}

Ref<CastleBattleTowerState> CastleBattleParam::GetTowerState(uint64_t towerId) const {
  return towerStates.getIf([&](auto& tower) { return tower->towerId == towerId; });
}

// If a guild is listed twice, its first index is its team flag, and its towers are added up.
Dict<uint64_t, int> CastleBattleParam::GetTowerCounts() const {
  Dict<uint64_t, int> counts = empty;
  for (auto& guild : guilds)
    if (guild) counts.set(guild->id, 0);
  // A flag outside the list, such as -1, finds no guild, so that tower counts for nobody.
  for (auto& tower : towerStates)
    if (auto guild = guilds.get(tower->teamFlag); guild && tower->state == Captured) ++counts[guild->id];
  return counts;
}

Dict<uint64_t, int> CastleBattleParam::GetScoreCounts() const {
  Dict<uint64_t, int> counts = empty;
  for (auto& guild : guilds) {
    if (!guild || counts.has(guild->id)) continue;
    int flag = getTeamFlag(guild->id);
    // Starts from the stored points and adds what each captured tower has earned up to now. The
    // sum is worked out anew at each call and isn't written back to scores.
    int score = scores.get(flag);
    for (auto& tower : towerStates)
      if (tower->teamFlag == flag && tower->state == Captured) score += int(tower->GetScore(0));
    counts.add(guild->id, score);
  }
  return counts;
}

// Takes over the siege state but leaves id and fieldId as they are. The tower objects are shared
// with the source, so a later change to one shows in both.
void CastleBattleParam::CopyFrom(const CastleBattleParam& other) {
  castleId = other.castleId;
  guilds = other.guilds;
  startTick = other.startTick;
  limitTick = other.limitTick;
  towerStates = other.towerStates;
  scores = other.scores;
}

// --- duel of two guilds

Ref<BattleTeamInfo> BattleTeamInfo::create(const TeamTable& team, const Ref<GuildJoinStateSchema>& guild) {
  auto info = make<BattleTeamInfo>();
  info->teamId = team.Id;
  if (GuildJoinStateSchema::hasJoinedGuild(guild, GuildSchema::MemberType::Member)) {
    info->guildId = guild->guildId;
    info->guildName = guild->guildName;
    info->guildMark = guild->mark;
  }
  info->photoUid = team.photoUid;
  info->gender = team.gender;
  info->nation = team.nation;
  return info;
}

bool GuildPvPBattleParam::started() const { return TimeUtil::isExpired(startTick); }

int GuildPvPBattleParam::getPlayerTeamFlag(uint64_t teamId) const {
  auto isIt = [&](auto& team) { return team->teamId == teamId; };
  if (redTeams.any(isIt)) return MonsterTeamFlagType::Red;
  return blueTeams.any(isIt) ? MonsterTeamFlagType::Blue : MonsterTeamFlagType::Observer;
}

int GuildPvPBattleParam::addScore(int teamFlag) {
  // Any flag but Red, -1 included, scores for blue.
  return ++(teamFlag == MonsterTeamFlagType::Red ? redScore : blueScore);
}

Text GuildPvPBattleParam::GetGuildName(int teamFlag) const {
  auto guild = guilds.get(teamFlag);
  return guild ? guild->name : Text(MonsterTeamFlagType::getTeamFlagName(teamFlag));
}

uint64_t GuildPvPBattleParam::getTeamByTeamFlag(int teamFlag) const {
  Ref<BattleTeamInfo> team;
  if (teamFlag == MonsterTeamFlagType::Red) team = redTeams.get(0);
  if (teamFlag == MonsterTeamFlagType::Blue) team = blueTeams.get(0);
  return team ? team->teamId : 0;
}

// --- showdown

uint32_t ShowDownSingleBattleParam::Member::GetPosition() const { return result ? result->position : 0; }

bool ShowDownSingleBattleParam::started() const { return TimeUtil::isExpired(startTick); }

int ShowDownSingleBattleParam::getPlayerTeamFlag(uint64_t teamId) const {
  return members.indexIf([&](auto& member) { return member->showdown->teamId == teamId; });
}

Ref<ShowDownSingleBattleParam::Member> ShowDownSingleBattleParam::FindMember(uint64_t teamId) const {
  // An unknown team has index -1, for which get returns null; AddKillCount and SetResult rely on
  // that to ignore it.
  return members.get(getPlayerTeamFlag(teamId));
}

void ShowDownSingleBattleParam::AddKillCount(uint64_t killerId) {
  if (auto member = FindMember(killerId)) ++member->killCount;
}

void ShowDownSingleBattleParam::SetResult(const Ref<ShowDownSingle_Result>& result) {
  if (auto member = FindMember(result->newInfo->teamId)) member->result = result;
}

int ShowDownSingleBattleParam::GetRemainTeamCount() const {
  return members.count([](auto& member) { return !member->result; });
}

uint32_t ShowDownSingleBattleParam::GetRewardPoint(uint32_t position) const {
  auto count = uint32_t(members.size());
  // First place earns as many points as there are members and the last earns 1: among 10, position
  // 3 gives 8. The range check keeps the unsigned subtraction from wrapping, as it would for
  // position 12.
  return position > count ? 0 : count + 1 - position;
}

// --- battlefield of all guilds

bool GuildBattleFieldBattleParam::started() const { return TimeUtil::isExpired(startTick); }
bool GuildBattleFieldBattleParam::ended() const { return TimeUtil::isExpired(endTick); }

}  // namespace KelvoBattleLib
