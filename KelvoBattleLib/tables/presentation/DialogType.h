#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// How a step of a conversation is shown: in the box, over a head, below a cut-scene, or small at the edge.
ENUM(DialogType, None, Left, Balloon, Timeline, RightTop, RightTop_);

}  // namespace KelvoBattleLib
