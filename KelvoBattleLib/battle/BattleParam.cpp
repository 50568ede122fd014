#include "KelvoBattleLib/battle/BattleParam.h"

#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(BattleParam, FieldBattleParam, GlobalFieldBattleParam, NormalDungeonBattleParam, ResourceDungeonBattleParam,
        TestBattleParam, ObserverBattleParam, DungeonPlayerInfo, DungeonBattleParam, TutorialBattleParam,
        ExpDungeonBattleParam, DailyDungeonBattleParam, DatingDungeonBattleParam, BossDungeonBattleParam,
        ChaosDungeonBattleParam, InfTowerBattleParam, QuestDungeonBattleParam, WorldBossBattleParam,
        GuildRaidBattleParam, GuildExpDungeonBattleParam, ArenaBattleParam, CastleBattleTowerState, CastleBattleParam,
        BattleTeamInfo, GuildPvPBattleParam, GuildBattleFieldBattleParam)

bool FieldBattleParam::UseChannel() const { throw Error("not built"); }
int GuildPvPBattleParam::getPlayerTeamFlag(uint64_t) const { throw Error("not built"); }
int ShowDownSingleBattleParam::getPlayerTeamFlag(uint64_t teamId) const {
  return members.indexIf([&](auto& member) { return member->showdown->teamId == teamId; });
}

}  // namespace KelvoBattleLib
