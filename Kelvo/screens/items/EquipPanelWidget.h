#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct MonsterInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

class ItemSlotWidget;

// All that somebody wears.
class EquipPanelWidget : public WidgetBase {
 public:
  Live<Node> autoEquip;
  void Set(const Ref<MonsterInfo>& /*who*/, int /*weddingRingType*/, bool /*allowCheckStat*/,
           Live<WidgetBase> /*caller*/, Callback<ItemSlotWidget&> /*onClick*/) {}
};

}  // namespace Kelvo
