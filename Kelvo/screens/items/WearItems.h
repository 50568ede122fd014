#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/items/ItemMessages.h"

// Changes to the bag when the server agrees to what a character puts on or takes off. Both tell by how much the
// character is stronger now.
namespace Kelvo::WearItems {

void onEquipped(const EquipItems& request);
void onUnequipped(const UnequipItem& request);

}  // namespace Kelvo::WearItems
