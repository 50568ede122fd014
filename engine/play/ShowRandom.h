#pragma once
#include "engine/Base.h"
#include "TovakCoreLib/math/Vector3.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace engine {

// For show alone: the battle draws from generators of its own.
MersenneTwister& showRandom();
Vector3 randomInSphere();  // of radius 1

}  // namespace engine
