#pragma once
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"

namespace Kelvo {

// The badge on a tab of the bag. Counts the new items for one slot, or all new items if the slot type is None.
class ItemTabNotifierWidget : public LocalSavedNotifierCategoryWidget<ItemSchema> {
 public:
  FIELDS(base<NotifierWidget>(this), slotType)
  ItemSlotType slotType{};
  Text category() const override { return toText(slotType); }
  int Check() override {
    return slotType == ItemSlotType::None ? LocalSavedNotifier::of<ItemSchema>().GetCount()
                                          : LocalSavedNotifierCategoryWidget::Check();
  }
};

}  // namespace Kelvo
