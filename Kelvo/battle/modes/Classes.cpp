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
  addComponentClasses({
      &componentClass<ArenaBattleSceneParam>(),
      &componentClass<BossDungeonBattleSceneParam>(),
      &componentClass<CastleBattleSceneParam>(),
      &componentClass<ChaosDungeonBattleSceneParam>(),
      &componentClass<DailyDungeonBattleSceneParam>(),
      &componentClass<DatingDungeonBattleSceneParam>(),
      &componentClass<ExpDungeonBattleSceneParam>(),
      &componentClass<FieldBattleSceneParam>(),
      &componentClass<GlobalFieldBattleSceneParam>(),
      &componentClass<GuildBattleFieldBattleSceneParam>(),
      &componentClass<GuildExpDungeonBattleSceneParam>(),
      &componentClass<GuildPvPBattleSceneParam>(),
      &componentClass<GuildRaidBattleSceneParam>(),
      &componentClass<InfTowerBattleSceneParam>(),
      &componentClass<NormalDungeonBattleSceneParam>(),
      &componentClass<QuestDungeonBattleSceneParam>(),
      &componentClass<QuestDungeonDefenseBattleSceneParam>(),
      &componentClass<QuestDungeonEscortBattleSceneParam>(),
      &componentClass<QuestDungeonSingleBossBattleSceneParam>(),
      &componentClass<ResourceDungeonBattleSceneParam>(),
      &componentClass<ShowDownSingleBattleSceneParam>(),
      &componentClass<TutorialDungeonBattleSceneParam>(),
      &componentClass<WorldBossBattleSceneParam>(),
  });
}

}  // namespace Kelvo
