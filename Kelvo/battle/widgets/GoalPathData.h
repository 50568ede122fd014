#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The way that somebody is led along, on the map of his dungeon.
class GoalPathData : public Living {};

}  // namespace Kelvo
