#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"

namespace Kelvo {

// Handles the reply to a request for a room: shows the room, or a toast with the reason why there is none.
void EnterRoom(const DungeonQueue_Enqueue::Result& reply, const Text& dungeonId);

}  // namespace Kelvo
