#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

// Inheriting: an item passes its strengthening level on to another item of the same slot, and is used up. The chances
// are in ItemInheritTable.
namespace Kelvo::Inheriting {

// Returns the chance of each level that the target may end with, starting at 0. Empty without a ticket.
List<float> getChances(const ItemSchema& source, const ItemSchema& target, ItemType ticket);

}  // namespace Kelvo::Inheriting
