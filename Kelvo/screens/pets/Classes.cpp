#include "Kelvo/Classes.h"

#include "Kelvo/screens/pets/AutoFeedingOptionWidget.h"
#include "Kelvo/screens/pets/AutoFeedingWidget.h"
#include "Kelvo/screens/pets/PetAbilityWidget.h"
#include "Kelvo/screens/pets/PetCombineWidget.h"
#include "Kelvo/screens/pets/PetDescPanel.h"
#include "Kelvo/screens/pets/PetDescWidget.h"
#include "Kelvo/screens/pets/PetLevelUpWidget.h"
#include "Kelvo/screens/pets/PetSearchWidget.h"
#include "Kelvo/screens/pets/PetSellWidget.h"
#include "Kelvo/screens/pets/PetWindow.h"
#include "Kelvo/screens/pets/SummonWindow.h"
#include "Kelvo/screens/pets/SummonWindows.h"
#include "Kelvo/screens/pets/VehicleWindow.h"

namespace Kelvo {

void addPetClasses() {
  addComponentClasses({
      &componentClass<AutoFeedingConfirmWidget>(),
      &componentClass<AutoFeedingWidget>(),
      &componentClass<MaterialAccumGrid>(),
      &componentClass<PetAbilityWidget>(),
      &componentClass<PetAbilityWidget::Ability>(),
      &componentClass<PetCombineWidget>(),
      &componentClass<PetDescPanel>(),
      &componentClass<PetDescWidget>(),
      &componentClass<PetLevelUpWidget>(),
      &componentClass<PetSearchResultWidget>(),
      &componentClass<PetSearchWidget>(),
      &componentClass<PetSellWidget>(),
      &componentClass<PetSummonBtn>(),
      &componentClass<PetVehicleWidget>(),
      &componentClass<VehicleCombineWidget>(),
      &componentClass<VehicleDescPanel>(),
      &componentClass<VehicleDescWidget>(),
      &componentClass<VehicleLevelUpWidget>(),
      &componentClass<VehicleSellWidget>(),
      &componentClass<VehicleSummonBtn>(),
      {&componentClass<SummonEffect>(), "effect/summoneff.template"},
      window<AutoFeedingOptionWidget>(),
      window<PetSummonWindow>(),
      window<PetWindow>(),
      window<SummonWindow>(),
      window<VehicleSummonWindow>(),
      window<VehicleWindow>(),
  });
}

}  // namespace Kelvo
