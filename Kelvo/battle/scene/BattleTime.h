#pragma once
#include "Kelvo/Base.h"

// Time of a battle. Animations and the simulation use the same scale.
namespace Kelvo::BattleTime {

void init();
bool Paused();
void setPause(bool pause);  // pauses the simulation, which catches up afterwards
float timeScale();
void setTimeScale(float scale);  // ignores negative and non-finite values
float deltaTime();               // duration of this frame in seconds, scaled

}  // namespace Kelvo::BattleTime
