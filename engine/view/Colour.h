/*
 * Mixes numbers linearly without clamping: 1.5 between 2 and 4 gives 5.
 */
#pragma once
#include "engine/Base.h"
#include "TovakCoreLib/math/Colour.h"

namespace engine {

inline float mix(float a, float b, float t) { return a + (b - a) * t; }

}  // namespace engine
