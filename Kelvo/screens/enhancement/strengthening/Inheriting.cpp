/*
 * Looks up the chances to display from the grades and strengthening levels of both items.
 */
#include "Kelvo/screens/enhancement/strengthening/Inheriting.h"

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemInheritTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace Kelvo::Inheriting {

List<float> getChances(const ItemSchema& source, const ItemSchema& target, ItemType ticket) {
  // Without a ticket there is nothing to look up, and callers can show the empty list as it is.
  if (ticket == ItemType()) return empty;
  return Data::table<ItemInheritTable>()->GetProbToDisplay(source.data()->grade, target.data()->grade,
                                                           source.strengthen, target.strengthen, true, ticket);
}

}  // namespace Kelvo::Inheriting
