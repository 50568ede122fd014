/*
 * Registers the classes of the pet, vehicle and summon screens in three groups: windows, one
 * screen with a path of its own, and components. The lists are plain template arguments, so
 * leaving a class out causes no compile error here.
 */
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
  addWindows<AutoFeedingOptionWidget, PetSummonWindow, PetWindow, SummonWindow, VehicleSummonWindow, VehicleWindow>();
  // The path is given explicitly here, while the other two groups are registered by type alone.
  addScreenAt<SummonEffect>("effect/summoneff");
  // A nested component needs its own entry, which is why PetAbilityWidget::Ability stands beside
  // its widget.
  addComponents<AutoFeedingConfirmWidget, AutoFeedingWidget, MaterialAccumGrid, PetAbilityWidget,
                PetAbilityWidget::Ability, PetCombineWidget, PetDescPanel, PetDescWidget, PetLevelUpWidget,
                PetSearchResultWidget, PetSearchWidget, PetSellWidget, PetSummonBtn, PetVehicleWidget,
                VehicleCombineWidget, VehicleDescPanel, VehicleDescWidget, VehicleLevelUpWidget, VehicleSellWidget,
                VehicleSummonBtn>();
}

}  // namespace Kelvo
