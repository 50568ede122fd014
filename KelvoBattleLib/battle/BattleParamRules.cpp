#include "KelvoBattleLib/battle/BattleParam.h"

#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"

namespace KelvoBattleLib {

int ArenaBattleParam::getTeamFlag(uint64_t) const { throw Error("not built"); }
Ref<ArenaOpponentInfo> ArenaBattleParam::getInfo(uint64_t, bool) const { throw Error("not built"); }
Ref<MonsterInfo> ArenaBattleParam::getMonster(uint64_t, bool) const { throw Error("not built"); }
uint32_t CastleBattleTowerState::GetScore(uint32_t) const { throw Error("not built"); }
bool CastleBattleParam::started() const { throw Error("not built"); }
bool CastleBattleParam::ended() const { throw Error("not built"); }
int CastleBattleParam::getTeamFlag(uint64_t) const { throw Error("not built"); }
Ref<CastleBattleTowerState> CastleBattleParam::GetTowerState(uint64_t) const { throw Error("not built"); }
Dict<uint64_t, int> CastleBattleParam::GetTowerCounts() const { throw Error("not built"); }
Dict<uint64_t, int> CastleBattleParam::GetScoreCounts() const { throw Error("not built"); }
void CastleBattleParam::CopyFrom(const CastleBattleParam&) { throw Error("not built"); }
bool GuildPvPBattleParam::started() const { throw Error("not built"); }
int GuildPvPBattleParam::addScore(int) { throw Error("not built"); }
Text GuildPvPBattleParam::GetGuildName(int) const { throw Error("not built"); }
uint64_t GuildPvPBattleParam::getTeamByTeamFlag(int) const { throw Error("not built"); }
uint32_t ShowDownSingleBattleParam::Member::GetPosition() const { throw Error("not built"); }
bool ShowDownSingleBattleParam::started() const { throw Error("not built"); }
int ShowDownSingleBattleParam::getPlayerTeamFlag(uint64_t) const { throw Error("not built"); }
Ref<ShowDownSingleBattleParam::Member> ShowDownSingleBattleParam::FindMember(uint64_t) const {
  throw Error("not built");
}
void ShowDownSingleBattleParam::AddKillCount(uint64_t) { throw Error("not built"); }
void ShowDownSingleBattleParam::SetResult(const Ref<ShowDownSingle_Result>&) { throw Error("not built"); }
int ShowDownSingleBattleParam::GetRemainTeamCount() const { throw Error("not built"); }
uint32_t ShowDownSingleBattleParam::GetRewardPoint(uint32_t) const { throw Error("not built"); }
bool GuildBattleFieldBattleParam::started() const { throw Error("not built"); }
bool GuildBattleFieldBattleParam::ended() const { throw Error("not built"); }

}  // namespace KelvoBattleLib
