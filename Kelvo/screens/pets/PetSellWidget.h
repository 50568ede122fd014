#pragma once
#include "Kelvo/screens/pets/ISelectedFilter.h"
#include "Kelvo/screens/pets/PetTraits.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Sells what the player picks in the list beside it.
template <class T>
class CompanionSellWidget : public WidgetWindow, public ISelectedFilter<typename T::Schema> {
 public:
  using Owned = List<Ref<typename T::Schema>>;
  Callback<const Owned&> onSoldCallback;  // once, when all are sold
  Owned sortedList;                       // what the list beside it shows, in its order; absent before that
};

class PetSellWidget : public CompanionSellWidget<PetTraits> {};
class VehicleSellWidget : public CompanionSellWidget<VehicleTraits> {};

}  // namespace Kelvo
