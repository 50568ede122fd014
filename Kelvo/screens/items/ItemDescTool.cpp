/*
 * Finds an item's name by the strId of its table row; a type without a row yields its own toText
 * form instead.
 */
#include "Kelvo/screens/items/ItemDescTool.h"

#include "Kelvo/core/LocalStringMgr.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace Kelvo::ItemDescTool {

Text BuildName(ItemType type, bool, bool returnNull) {
  auto item = Data::GetItemData(type);
  return item ? LocalStringMgr::getString("itemnames", item->strId, returnNull) : toText(type);
}

}  // namespace Kelvo::ItemDescTool
