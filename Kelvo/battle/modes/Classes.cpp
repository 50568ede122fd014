/*
 * Registers the battle modes as components by naming their classes in one addComponents() call.
 * The mode headers are included because the classes must be declared before they can serve as
 * template arguments.
 */
#include "Kelvo/Classes.h"

#include "Kelvo/battle/modes/DuelModes.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/modes/GlobalFieldBattleSceneParam.h"
#include "Kelvo/battle/modes/GuildModes.h"
#include "Kelvo/battle/modes/InfTowerBattleSceneParam.h"
#include "Kelvo/battle/modes/QuestDungeonModes.h"
#include "Kelvo/battle/modes/TutorialDungeonBattleSceneParam.h"

namespace Kelvo {

void addBattleModeClasses() {
  // BattleSceneParam itself is left out: its battleType() is pure virtual, so it can't be
  // instantiated. A new mode needs both its header above and an entry here.
  addComponents<ArenaBattleSceneParam, BossDungeonBattleSceneParam, CastleBattleSceneParam,
                ChaosDungeonBattleSceneParam, DailyDungeonBattleSceneParam, DatingDungeonBattleSceneParam,
                ExpDungeonBattleSceneParam, FieldBattleSceneParam, GlobalFieldBattleSceneParam,
                GuildBattleFieldBattleSceneParam, GuildExpDungeonBattleSceneParam, GuildPvPBattleSceneParam,
                GuildRaidBattleSceneParam, InfTowerBattleSceneParam, NormalDungeonBattleSceneParam,
                QuestDungeonBattleSceneParam, QuestDungeonDefenseBattleSceneParam, QuestDungeonEscortBattleSceneParam,
                QuestDungeonSingleBossBattleSceneParam, ResourceDungeonBattleSceneParam, ShowDownSingleBattleSceneParam,
                TutorialDungeonBattleSceneParam, WorldBossBattleSceneParam>();
}

}  // namespace Kelvo
