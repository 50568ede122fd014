#include "Kelvo/Classes.h"

#include "Kelvo/battle/modes/FieldBattleSceneParam.h"

namespace Kelvo {

void addBattleModeClasses() {
  addComponentClasses({
      &componentClass<FieldBattleSceneParam>(),
  });
}

}  // namespace Kelvo
