/*
 * Lists the messages for combining, crafting and extracting items and for making and upgrading
 * runes for the MESSAGES macro.
 */
#include "KelvoBattleLib/messages/items/CraftMessages.h"

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

MESSAGES(craftMessages, CombineItem, CombineItem::Result, CraftItem, CraftItem::Result, ExtractItem,
         ExtractItem::Result, CreateRune, CreateRune::Result, UpgradeRune, UpgradeRune::Result)

}  // namespace KelvoBattleLib
