#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

// Inheriting: a thing gives its strength to another of the same place, and is gone. ItemInheritTable has the chances.
namespace Kelvo::Inheriting {

// That the target ends with each level, from 0 on. None without a ticket.
List<float> getChances(const ItemSchema& source, const ItemSchema& target, ItemType ticket);

}  // namespace Kelvo::Inheriting
