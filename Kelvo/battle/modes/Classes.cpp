#include "Kelvo/Classes.h"

#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/modes/GlobalFieldBattleSceneParam.h"

namespace Kelvo {

void addBattleModeClasses() {
  addComponentClasses({
      &componentClass<FieldBattleSceneParam>(),
      &componentClass<GlobalFieldBattleSceneParam>(),
  });
}

}  // namespace Kelvo
