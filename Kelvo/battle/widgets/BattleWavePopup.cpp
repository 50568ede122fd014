#include "Kelvo/battle/widgets/BattleWavePopup.h"

namespace Kelvo {

void BattleWavePopup::ShowWave(int, int) {}

}  // namespace Kelvo
