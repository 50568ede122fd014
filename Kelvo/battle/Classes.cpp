/*
 * Adds BattleScene to the component classes when addBattleClasses is called.
 */
#include "Kelvo/Classes.h"

#include "Kelvo/battle/BattleScene.h"

namespace Kelvo {

void addBattleClasses() { addComponentClasses({&componentClass<BattleScene>()}); }

}  // namespace Kelvo
