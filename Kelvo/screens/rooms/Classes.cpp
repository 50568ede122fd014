#include "Kelvo/Classes.h"

#include "Kelvo/screens/rooms/DungeonRoomInvitePopUp.h"
#include "Kelvo/screens/rooms/DungeonRoomListItem.h"
#include "Kelvo/screens/rooms/DungeonTicketTimerWidget.h"
#include "Kelvo/screens/rooms/DungeonWaitingRoom.h"

namespace Kelvo {

void addRoomClasses() {
  addComponentClasses({
      window<DungeonWaitingRoom>(),
      window<DungeonWaitingRoom_ShowDownSingle>(),
      {&componentClass<DungeonRoomInvitePopUp>(), "ui/popups/dungeonroominvitepopup.template"},
      &componentClass<DungeonMatchingWidget>(),
      &componentClass<DungeonRoomListItem>(),
      &componentClass<DungeonTicketTimerWidget>(),
      &componentClass<DungeonWaitingSlot>(),
      &componentClass<DungeonWaitingWidget>(),
  });
}

}  // namespace Kelvo
