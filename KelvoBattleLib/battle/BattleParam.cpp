/*
 * Expands RECORDS for the battle parameters here rather than in their header, which only declares
 * some of the types that their fields refer to.
 */
#include "KelvoBattleLib/battle/BattleParam.h"

#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

// Base types and nested records are listed as well, such as DungeonBattleParam and
// CastleBattleTowerState, not only those with a type code.
RECORDS(BattleParam, FieldBattleParam, GlobalFieldBattleParam, NormalDungeonBattleParam, ResourceDungeonBattleParam,
        TestBattleParam, ObserverBattleParam, DungeonPlayerInfo, DungeonBattleParam, TutorialBattleParam,
        ExpDungeonBattleParam, DailyDungeonBattleParam, DatingDungeonBattleParam, BossDungeonBattleParam,
        ChaosDungeonBattleParam, InfTowerBattleParam, QuestDungeonBattleParam, WorldBossBattleParam,
        GuildRaidBattleParam, GuildExpDungeonBattleParam, ArenaBattleParam, CastleBattleTowerState, CastleBattleParam,
        BattleTeamInfo, GuildPvPBattleParam, GuildBattleFieldBattleParam)

}  // namespace KelvoBattleLib
