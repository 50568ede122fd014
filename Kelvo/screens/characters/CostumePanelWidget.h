#pragma once
#include "Kelvo/screens/items/ItemSlotWidget.h"

namespace KelvoBattleLib {
struct MonsterInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

class CostumeSlotWidget : public ItemSlotWidget {};

// The costumes that somebody wears.
class CostumePanelWidget : public WidgetBase {
 public:
  void Set(const Ref<MonsterInfo>& /*who*/, bool /*allowCheckStat*/, Live<WidgetBase> /*caller*/,
           Callback<ItemSlotWidget&> /*onClick*/) {}
};

}  // namespace Kelvo
