#include "Kelvo/Classes.h"

#include "Kelvo/screens/characters/AbilityElementWidget.h"
#include "Kelvo/screens/characters/CharacterDescWidget.h"
#include "Kelvo/screens/characters/CharacterInfoWindow.h"
#include "Kelvo/screens/characters/CharacterStatsWidget.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/characters/CostumePanelWidget.h"
#include "Kelvo/screens/characters/JobListWidget.h"
#include "Kelvo/screens/characters/StarGradeWidget.h"
#include "Kelvo/screens/characters/TeamStatsWidget.h"
#include "Kelvo/screens/characters/UpbringingWidget.h"

namespace Kelvo {

void addCharacterClasses() {
  addComponentClasses({
      &componentClass<AbilityElementWidget>(),
      &componentClass<AbilityInfoWidget>(),
      &componentClass<CharacterDescWidget>(),
      window<CharacterInfoWindow>(),
      &componentClass<CharacterStatsWidget>(),
      window<CharacterWindow>(),
      &componentClass<CostumePanelWidget>(),
      &componentClass<CostumeSlotWidget>(),
      &componentClass<InfoWidget>(),
      &componentClass<JobDescWidget>(),
      {&componentClass<JobLevelUpPopUp>(), "ui/popups/JobLevelUpPopUp.template"},
      &componentClass<JobListItem>(),
      &componentClass<JobListWidget>(),
      &componentClass<StarGradeWidget>(),
      &componentClass<TeamIconWidget>(),
      &componentClass<TeamStatsWidget>(),
      &componentClass<UpbringingElement>(),
      &componentClass<UpbringingWidget>(),
  });
}

}  // namespace Kelvo
