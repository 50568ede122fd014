#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// Form of a step in a conversation: in the box, over a head, below a cut-scene, or small at the edge.
ENUM(DialogType, None, Left, Balloon, Timeline, RightTop, RightTop_);

}  // namespace KelvoBattleLib
