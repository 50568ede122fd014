#pragma once
#include "Kelvo/Base.h"

// The time of a battle: pictures and simulation follow the same scale.
namespace Kelvo::BattleTime {

void init();
bool Paused();
void setPause(bool pause);  // holds the simulation, which catches up afterwards
float timeScale();
void setTimeScale(float scale);  // a number below 0 changes nothing
float deltaTime();               // seconds of this frame, scaled

}  // namespace Kelvo::BattleTime
