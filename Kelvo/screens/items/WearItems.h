#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/items/ItemMessages.h"

// Update the bag once the server has confirmed that items were equipped or unequipped. Both show how much stronger the
// character is now.
namespace Kelvo::WearItems {

void onEquipped(const EquipItems& request);
void onUnequipped(const UnequipItem& request);

}  // namespace Kelvo::WearItems
