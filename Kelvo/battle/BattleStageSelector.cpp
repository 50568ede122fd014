/*
 * Defines init with an empty body, so calling it changes nothing.
 */
#include "Kelvo/battle/BattleStageSelector.h"

namespace Kelvo {

void BattleStageSelector::init() {}

}  // namespace Kelvo
