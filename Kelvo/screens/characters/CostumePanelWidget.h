#pragma once
#include "Kelvo/screens/items/ItemSlotWidget.h"

namespace Kelvo {

class TabMenu;

class CostumeSlotWidget : public ItemSlotWidget {};

// The equipped costumes of a character.
class CostumePanelWidget : public WidgetBase {
 public:
  List<Live<CostumeSlotWidget>> CostumeItemSlot;
  FIELDS(CostumeItemSlot)
  static constexpr float plainWidth = 448;  // also the width of equipment panels
  void plain(Node& node);
  // Adds a tab that is selected while equipment is shown, and highlighted while costumes are shown instead.
  static TabMenu& addPlainSwitch(Node& column);

  void Set(const Ref<MonsterInfo>& who, bool allowCheckStat, Callback<ItemSlotWidget&> onClick);
  void DoInvalidate() override;
};

}  // namespace Kelvo
