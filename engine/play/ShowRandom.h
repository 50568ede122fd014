#pragma once
#include "engine/Base.h"
#include "TovakCoreLib/math/Vector3.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace engine {

// For visual effects only: battles use their own generators.
MersenneTwister& showRandom();
Vector3 randomInSphere();  // random point in a sphere of radius 1

}  // namespace engine
