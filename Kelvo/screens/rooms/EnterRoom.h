#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"

namespace Kelvo {

// Follows the answer to who wanted a room: shows it, or says why there is none.
void EnterRoom(const DungeonQueue_Enqueue::Result& reply, const Text& dungeonId);

}  // namespace Kelvo
