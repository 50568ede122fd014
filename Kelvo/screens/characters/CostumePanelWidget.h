#pragma once
#include "Kelvo/screens/items/ItemSlotWidget.h"

namespace Kelvo {

class CostumeSlotWidget : public ItemSlotWidget {};

// The costumes that somebody wears.
class CostumePanelWidget : public WidgetBase {
 public:
  List<Live<CostumeSlotWidget>> CostumeItemSlot;
  FIELDS(CostumeItemSlot)
  static void plain(Node& node);

  void Set(const Ref<MonsterInfo>& who, bool allowCheckStat, Callback<ItemSlotWidget&> onClick);
  void DoInvalidate() override;
};

}  // namespace Kelvo
