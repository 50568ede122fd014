#include "Kelvo/battle/scene/BattleTime.h"

namespace Kelvo::BattleTime {

void init() {}
bool Paused() { return false; }
void setPause(bool) {}
float timeScale() { return 0; }
void setTimeScale(float) {}
float deltaTime() { return 0; }

}  // namespace Kelvo::BattleTime
