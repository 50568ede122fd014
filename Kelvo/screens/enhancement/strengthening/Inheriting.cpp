#include "Kelvo/screens/enhancement/strengthening/Inheriting.h"

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemInheritTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace Kelvo::Inheriting {

bool canGive(const ItemSchema& source) { return source.data() && source.strengthen.value != 0; }

bool canTake(const ItemSchema& target, const ItemSchema& source) {
  auto row = target.data(), from = source.data();
  return row && from && target.Id != source.Id && target.strengthen.value < source.strengthen.value &&
         !target.damaged() && !target.unidentified() && !row->isCostume() && row->slot == from->slot;
}

List<float> getChances(const ItemSchema& source, const ItemSchema& target, ItemType ticket) {
  if (ticket == ItemType()) return empty;
  return Data::table<ItemInheritTable>()->GetProbToDisplay(source.data()->grade, target.data()->grade,
                                                           source.strengthen, target.strengthen, true, ticket);
}

}  // namespace Kelvo::Inheriting
