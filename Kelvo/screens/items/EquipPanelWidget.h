#pragma once
#include "Kelvo/screens/items/ItemSlotWidget.h"

namespace Kelvo {

class EquipSlotWidget : public ItemSlotWidget {};

// The equipment slots of a character.
class EquipPanelWidget : public WidgetBase {
 public:
  List<Live<ItemSlotWidget>> slots = empty;
  Live<ItemSlotWidget> weddingRing;
  Live<Button> autoEquip;  // hidden if the panel shows another player
  FIELDS(slots, weddingRing, autoEquip)
  void plain(Node& node);

  void Set(const Ref<MonsterInfo>& who, int weddingRingType, bool allowCheckStat, Callback<ItemSlotWidget&> onClick);
  void OnAutoEquip();  // equips the best items of the bag
  void DoInvalidate() override;
  void onWake() override;
};

}  // namespace Kelvo
