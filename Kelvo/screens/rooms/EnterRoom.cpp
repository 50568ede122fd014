/*
 * Passes a granted room on to the main screen, with the dungeon id taken from the caller, and
 * drops it silently while no MainUI exists.
 */
#include "Kelvo/screens/rooms/EnterRoom.h"

#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/Toast.h"

namespace Kelvo {

void EnterRoom(const DungeonQueue_Enqueue::Result& reply, const Text& dungeonId) {
  if (reply.result != DungeonQueue_Enqueue::ResultCode::Success)
    Toast::ShowMsg(Toast::Key("dungeonqueue", toText(reply.result)));
  else if (MainUI::instance)
    MainUI::instance->showDungeonWaitingRoom_Normal(reply.roomId, dungeonId, reply.isPublic, reply.isAutoStart);
}

}  // namespace Kelvo
