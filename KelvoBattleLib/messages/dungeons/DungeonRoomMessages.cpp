/*
 * Lists the messages for dungeon rooms, the queue and tickets, and builds the queue ID from the
 * field alone. "cave" gives "dungeon.queue.cave" whatever the difficulty in the request.
 */
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"

#include "KelvoBattleLib/model/items/TicketSchema.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"
#include "TovakCoreLib/base/Format.h"

namespace KelvoBattleLib {

// DungeonRoomCreate and CreateTicketDungeon have no Result in the list below because theirs is an
// alias of DungeonQueue_Enqueue::Result, which is already there. In the same way,
// DungeonRoomChat::Result is its Notify.
RECORDS(DungeonRoomInfo)
MESSAGES(dungeonRoomMessages, DungeonRoomGetList, DungeonRoomGetList::Result, DungeonQueue_Enqueue,
         DungeonQueue_Enqueue::Result, DungeonQueue_Dequeue, DungeonQueue_Dequeue::Result, DungeonRoomCreate,
         DungeonRoomEnterNotify, DungeonRoomLeaveNotify, DungeonRoomChangeOption, DungeonRoomChangeOption::Notify,
         DungeonRoomChat, DungeonRoomChat::Notify, DungeonRoomInvite, DungeonRoomInvite::Result,
         DungeonRoomInvite::Notify, DungeonRoomBan, DungeonRoomBan::Notify, DungeonRoomReady, DungeonRoomStart,
         DungeonRoomStart::FindingMatchNotify, DungeonRoomStart::WillBeStartedNotify, DungeonRoomStart::CanceledNotify,
         AddPaidTickets, AddPaidTickets::Result, TicketUsedNotify, CreateTicketDungeon, DungeonTicketUsedNotify)

std::string DungeonQueue_Enqueue::makeQueueId(std::string_view fieldId) { return format("dungeon.queue.{0}", fieldId); }

}  // namespace KelvoBattleLib
