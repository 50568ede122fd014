#include "Kelvo/Classes.h"

#include "Kelvo/screens/characters/AbilityElementWidget.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/characters/CostumePanelWidget.h"

namespace Kelvo {

void addCharacterClasses() {
  addComponentClasses({
      &componentClass<AbilityElementWidget>(),
      &componentClass<AbilityInfoWidget>(),
      window<CharacterWindow>(),
      &componentClass<CostumePanelWidget>(),
      &componentClass<CostumeSlotWidget>(),
  });
}

}  // namespace Kelvo
