#include "Kelvo/Classes.h"

#include "Kelvo/battle/modes/DuelModes.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/modes/GlobalFieldBattleSceneParam.h"
#include "Kelvo/battle/modes/InfTowerBattleSceneParam.h"
#include "Kelvo/battle/modes/TutorialDungeonBattleSceneParam.h"

namespace Kelvo {

void addBattleModeClasses() {
  addComponentClasses({
      &componentClass<ArenaBattleSceneParam>(),
      &componentClass<BossDungeonBattleSceneParam>(),
      &componentClass<ChaosDungeonBattleSceneParam>(),
      &componentClass<DailyDungeonBattleSceneParam>(),
      &componentClass<DatingDungeonBattleSceneParam>(),
      &componentClass<ExpDungeonBattleSceneParam>(),
      &componentClass<FieldBattleSceneParam>(),
      &componentClass<GlobalFieldBattleSceneParam>(),
      &componentClass<InfTowerBattleSceneParam>(),
      &componentClass<NormalDungeonBattleSceneParam>(),
      &componentClass<ResourceDungeonBattleSceneParam>(),
      &componentClass<ShowDownSingleBattleSceneParam>(),
      &componentClass<TutorialDungeonBattleSceneParam>(),
      &componentClass<WorldBossBattleSceneParam>(),
  });
}

}  // namespace Kelvo
