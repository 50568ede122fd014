#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {
struct MonsterInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

// What somebody wears in one place.
class ItemSlotWidget : public WidgetBase {
 public:
  ItemSlotType slotType{};
  void SetMonster(const Ref<MonsterInfo>& /*who*/, int /*weddingRingType*/, bool /*allowCheckStat*/,
                  Live<WidgetBase> /*caller*/, Callback<ItemSlotWidget&> /*onClick*/) {}
};

}  // namespace Kelvo
