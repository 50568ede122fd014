/*
 * Applies equip and unequip requests to the local bag. Both entry points hand their edit to
 * change(), which runs it under a BattlePowerUpHelper and then notifies the listeners and redraws
 * the windows.
 */
#include "Kelvo/screens/items/WearItems.h"

#include "Kelvo/core/Session.h"
#include "Kelvo/screens/heroes/BattlePowerUpHelper.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/ItemSlotTypeUtil.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace Kelvo::WearItems {

using ItemSlotTypeUtil::IsCostumeAppearanceSlotOnly;

template <class F>
static void change(bool isCosmetic, F action) {
  auto team = Session::getTeamInfo();
  if (!team) return;
  {
    // The inner block matters: the helper is created before the edit and destroyed right after it,
    // before anyone is notified of the new state.
    BattlePowerUpHelper strength(isCosmetic);
    action(*team->inventory);
  }
  Session::fireInventoryModified();
  WindowManager::Invalidate();
}

void onEquipped(const EquipItems& request) {
  // The first slot decides for the whole request whether the change is cosmetic, so there must be
  // at least one slot.
  change(IsCostumeAppearanceSlotOnly(ItemSlotType(request.slots.get(0))), [&](Inventory& bag) {
    // The lists run in parallel: ids[i] goes into slots[i]. An ID that is not in the bag, or has
    // no table data, is skipped and the others are still equipped.
    for (int i = 0; i < request.ids.size(); ++i)
      if (auto item = bag.findItem(request.ids[i]); item && item->data())
        bag.replaceEquipped(item, ItemSlotType(request.slots.get(i)));
  });
}

void onUnequipped(const UnequipItem& request) {
  ItemSlotType slot = request.slotType;
  change(IsCostumeAppearanceSlotOnly(slot), [=](Inventory& bag) { bag.unequip(slot); });
}

}  // namespace Kelvo::WearItems
