#include "Kelvo/Classes.h"

#include "Kelvo/battle/widgets/BattleWavePopup.h"
#include "Kelvo/battle/widgets/DieHelpPopUp.h"
#include "Kelvo/battle/widgets/DiePopUp.h"
#include "Kelvo/battle/widgets/DungeonResult.h"
#include "Kelvo/battle/widgets/ReadyStart.h"

namespace Kelvo {

void addBattleWidgetClasses() {
  addComponentClasses({
      &componentClass<BattleWavePopup>(),
      &componentClass<DiePopUp>(),
      &componentClass<DieHelpPopUp>(),
      &componentClass<DungeonResult>(),
      &componentClass<ReadyStart>(),
  });
}

}  // namespace Kelvo
