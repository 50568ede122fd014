#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// Where a step of a conversation is shown: in the dialog box (Left), above a character's head (Balloon), below a
// cut-scene (Timeline), or small at the edge of the screen (RightTop).
ENUM(DialogType, None, Left, Balloon, Timeline, RightTop, RightTop_);

}  // namespace KelvoBattleLib
