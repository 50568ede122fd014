#pragma once
#include "Kelvo/screens/items/ItemSlotWidget.h"

namespace Kelvo {

class EquipSlotWidget : public ItemSlotWidget {};

// Equipment of a character, slot by slot.
class EquipPanelWidget : public WidgetBase {
 public:
  List<Live<ItemSlotWidget>> slots = empty;
  Live<ItemSlotWidget> weddingRing;
  Live<Button> autoEquip;  // hidden for other players
  FIELDS(slots, weddingRing, autoEquip)
  static void plain(Node& node);

  void Set(const Ref<MonsterInfo>& who, int weddingRingType, bool allowCheckStat, Callback<ItemSlotWidget&> onClick);
  void OnAutoEquip();  // the best of the bag
  void DoInvalidate() override;
  void onWake() override;
};

}  // namespace Kelvo
