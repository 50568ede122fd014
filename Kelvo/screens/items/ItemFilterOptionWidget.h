#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct ItemSchema;
struct MaterialSchema;
struct PetSchema;
struct VehicleSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Rules by which the game picks what is to be sold or fed.
class ItemFilterOptionWidget : public WidgetBase {
 public:
  ENUM(WidgetType, PetLevelUp, VehicleLevelUp, InventorySell, CostumeSell, PetSell, VehicleSell);
  WidgetType widgetType{};
  Callback<> containAction;
  void AutoContain() { containAction(); }
  template <class T>  // an item, a stack, a pet, a vehicle
  List<Ref<T>> GetItemList(const List<Ref<T>>& /*list*/) {
    return empty;
  }
};

}  // namespace Kelvo
