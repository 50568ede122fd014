#include "Kelvo/screens/heroes/BattlePowerUpHelper.h"

namespace Kelvo {

BattlePowerUpHelper::BattlePowerUpHelper(bool) {}
BattlePowerUpHelper::~BattlePowerUpHelper() = default;

}  // namespace Kelvo
