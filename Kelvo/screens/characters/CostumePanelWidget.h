#pragma once
#include "Kelvo/screens/items/ItemSlotWidget.h"

namespace Kelvo {

class TabMenu;

class CostumeSlotWidget : public ItemSlotWidget {};

// The costumes that somebody wears.
class CostumePanelWidget : public WidgetBase {
 public:
  List<Live<CostumeSlotWidget>> CostumeItemSlot;
  FIELDS(CostumeItemSlot)
  static constexpr float plainWidth = 448;  // also of equipment, in a panel of its own
  static void plain(Node& node);
  // A tab that is selected while equipment is seen in place of the costumes, and lit while they are.
  static TabMenu& addPlainSwitch(Node& column);

  void Set(const Ref<MonsterInfo>& who, bool allowCheckStat, Callback<ItemSlotWidget&> onClick);
  void DoInvalidate() override;
};

}  // namespace Kelvo
