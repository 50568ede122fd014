#include "Kelvo/Classes.h"

#include "Kelvo/screens/pets/PetAbilityWidget.h"
#include "Kelvo/screens/pets/PetDescPanel.h"
#include "Kelvo/screens/pets/PetDescWidget.h"
#include "Kelvo/screens/pets/PetSearchWidget.h"
#include "Kelvo/screens/pets/PetWindow.h"
#include "Kelvo/screens/pets/SummonWindow.h"
#include "Kelvo/screens/pets/SummonWindows.h"
#include "Kelvo/screens/pets/VehicleWindow.h"

namespace Kelvo {

void addPetClasses() {
  addComponentClasses({
      &componentClass<PetAbilityWidget>(),
      &componentClass<PetAbilityWidget::Ability>(),
      &componentClass<PetDescPanel>(),
      &componentClass<PetDescWidget>(),
      &componentClass<PetSearchResultWidget>(),
      &componentClass<PetSearchWidget>(),
      &componentClass<PetSummonBtn>(),
      &componentClass<PetVehicleWidget>(),
      &componentClass<VehicleDescPanel>(),
      &componentClass<VehicleDescWidget>(),
      &componentClass<VehicleSummonBtn>(),
      {&componentClass<SummonEffect>(), "effect/summoneff.template"},
      window<PetSummonWindow>(),
      window<PetWindow>(),
      window<SummonWindow>(),
      window<VehicleSummonWindow>(),
      window<VehicleWindow>(),
  });
}

}  // namespace Kelvo
