/*
 * Decides what can be offered on the exchange: items by their own state, stacks by the table row
 * of their type, which must exist.
 */
#include "KelvoBattleLib/model/ExchangeRules.h"

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace KelvoBattleLib::ExchangeRules {

bool canOffer(const ItemSchema& item) {
  return !item.equiped() && !item.noTrade() && !item.belong() && !item.unidentified() &&
         !item.GetFlag(ItemFlag::Locked) && !IPeriodItemUtil::hasPeriod(item);
}

bool canOffer(const MaterialSchema& stack) {
  auto row = stack.data();
  return row && !row->GetFlag(ItemFlag::NoTrade);
}

}  // namespace KelvoBattleLib::ExchangeRules
