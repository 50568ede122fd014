#pragma once
#include "Kelvo/Base.h"

// The time of a battle: pictures and simulation follow the same scale.
namespace Kelvo::BattleTime {

void init();
bool Paused();
void setPause(bool paused);  // holds the simulation, which catches up afterwards
float timeScale();
void setTimeScale(float scale);
float deltaTime();  // seconds of this frame, scaled

}  // namespace Kelvo::BattleTime
