/*
 * Filters items down to the visible ones, in two passes because a covering costume may come after
 * the one it hides.
 */
#include "KelvoBattleLib/model/items/ItemSlotTypeUtil.h"

#include "KelvoBattleLib/model/items/ItemRecords.h"

namespace KelvoBattleLib {

List<Ref<ItemSchema>> ItemSlotTypeUtil::RemoveStatEquipment(const List<Ref<ItemSchema>>& items) {
  if (items.isEmpty()) return items;
  Set<int> hidden = empty;
  // HideCostume isn't checked here, so a costume with that flag still hides the one in its main
  // slot.
  for (auto& item : items)
    if (IsCostumeAppearanceSlotOnly(item->equipedSlot)) hidden.add(int(item->equipedSlot.value) - FromMainToAppearance);
  List<Ref<ItemSchema>> shown = empty;
  for (auto& item : items)
    if (item->data() && !hidden.has(int(item->equipedSlot.value)) && !item->GetFlag(ItemFlag::HideCostume))
      shown.add(item);
  return shown;
}

}  // namespace KelvoBattleLib
