/*
 * Lists the messages for improving, identifying and repairing items, and includes the item records
 * that the message header only forward-declares.
 */
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

// Both ResultElem types are records inside the lists of a reply. They have no message code, so
// they stand apart from the messages.
RECORDS(StrengthenItemMulti::ResultElem, ItemSlotAdds::ResultElem)
MESSAGES(strengthenMessages, StrengthenItem, StrengthenItem::Result, StrengthenItemMulti, StrengthenItemMulti::Result,
         InheritItem, InheritItem::Result, IdentifyItem, IdentifyItem::Result, ReidentifyItem, ReidentifyItem::Result,
         PromoteItem, PromoteItem::Result, LevelUpItem, LevelUpItem::Result, AddOptionToItem, AddOptionToItem::Result,
         DeleteOptionFromItem, DeleteOptionFromItem::Result, ItemSlotAdds, ItemSlotAdds::Result, RestoreItem,
         RestoreItem::Result)

}  // namespace KelvoBattleLib
