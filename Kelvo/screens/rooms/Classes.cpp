/*
 * Registers the classes of the waiting rooms: both kinds of room as windows, the invitation as a
 * screen with its path, and the parts they consist of as components.
 */
#include "Kelvo/Classes.h"

#include "Kelvo/screens/rooms/DungeonRoomInvitePopUp.h"
#include "Kelvo/screens/rooms/DungeonRoomListItem.h"
#include "Kelvo/screens/rooms/DungeonTicketTimerWidget.h"
#include "Kelvo/screens/rooms/DungeonWaitingRoom.h"

namespace Kelvo {

void addRoomClasses() {
  addWindows<DungeonWaitingRoom, DungeonWaitingRoom_ShowDownSingle>();
  addScreens<DungeonRoomInvitePopUp>("ui/popups/");
  addComponents<DungeonMatchingWidget, DungeonRoomListItem, DungeonTicketTimerWidget, DungeonWaitingSlot,
                DungeonWaitingWidget>();
}

}  // namespace Kelvo
