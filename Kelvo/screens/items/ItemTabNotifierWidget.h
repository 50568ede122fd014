#pragma once
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"

namespace Kelvo {

// The badge on a tab of the costumes. It is shown while the player owns a costume for this slot that they haven't
// clicked yet. On the tab for all slots, it shows their number.
class ItemTabNotifierWidget : public LocalSavedNotifierWidgetBase<ItemSchema> {
 public:
  FIELDS(base<NotifierWidget>(this), slotType)
  ItemSlotType slotType{};  // None for all
  int Check() override;
};

}  // namespace Kelvo
