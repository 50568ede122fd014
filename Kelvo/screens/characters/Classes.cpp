#include "Kelvo/Classes.h"

#include "Kelvo/screens/characters/AbilityElementWidget.h"
#include "Kelvo/screens/characters/CharacterDescWidget.h"
#include "Kelvo/screens/characters/CharacterInfoWindow.h"
#include "Kelvo/screens/characters/CharacterStatsWidget.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/characters/collections/CollectionAutoCompleteWidget.h"
#include "Kelvo/screens/characters/collections/CollectionBuffListWidget.h"
#include "Kelvo/screens/characters/collections/CollectionDetailWidget.h"
#include "Kelvo/screens/characters/collections/CollectionImprintWidget.h"
#include "Kelvo/screens/characters/collections/CollectionListWidget.h"
#include "Kelvo/screens/characters/collections/CollectionMaterialWidget.h"
#include "Kelvo/screens/characters/collections/CollectionNotifier.h"
#include "Kelvo/screens/characters/collections/CollectionWindow.h"
#include "Kelvo/screens/characters/CostumePanelWidget.h"
#include "Kelvo/screens/characters/CostumeWindow.h"
#include "Kelvo/screens/characters/JobListWidget.h"
#include "Kelvo/screens/characters/MonsterInfoWindow.h"
#include "Kelvo/screens/characters/MonsterToolTip.h"
#include "Kelvo/screens/characters/OtherChrInfoDetailPanel.h"
#include "Kelvo/screens/characters/OtherChrInfoWindow.h"
#include "Kelvo/screens/characters/skills/LevelUpPopUp.h"
#include "Kelvo/screens/characters/skills/MasteryDescWidget.h"
#include "Kelvo/screens/characters/skills/MasteryWidget.h"
#include "Kelvo/screens/characters/skills/SkillDescWidget.h"
#include "Kelvo/screens/characters/skills/SkillShortcutsWidget.h"
#include "Kelvo/screens/characters/skills/SkillTreeIcon.h"
#include "Kelvo/screens/characters/skills/SkillTreePanelWidget.h"
#include "Kelvo/screens/characters/skills/SkillWindow.h"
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
      &componentClass<CollectionAutoCompleteWidget>(),
      &componentClass<CollectionBuffDetailElem>(),
      &componentClass<CollectionBuffDetailToolTip>(),
      &componentClass<CollectionBuffListItem>(),
      &componentClass<CollectionBuffListWidget>(),
      &componentClass<CollectionDetailWidget>(),
      &componentClass<CollectionImprintWidget>(),
      &componentClass<CollectionListItem>(),
      &componentClass<CollectionListWidget>(),
      &componentClass<CollectionMaterialWidget>(),
      &componentClass<CollectionNotifierWidget>(),
      window<CollectionWindow>(),
      &componentClass<CostumePanelWidget>(),
      &componentClass<CostumeSlotWidget>(),
      window<CostumeWindow>(),
      &componentClass<InfoWidget>(),
      &componentClass<JobDescWidget>(),
      {&componentClass<JobLevelUpPopUp>(), "ui/popups/JobLevelUpPopUp.template"},
      &componentClass<JobListItem>(),
      &componentClass<JobListWidget>(),
      {&componentClass<LevelUpPopUp>(), "ui/popups/LevelUpPopUp.template"},
      &componentClass<MasteryDescWidget>(),
      &componentClass<MasteryElement>(),
      &componentClass<MasteryWidget>(),
      {&componentClass<MonsterDescWindow>(), "ui/MonsterDescWindow.template"},
      window<MonsterInfoWindow>(),
      {&componentClass<MonsterToolTip>(), "ui/MonsterTooltip.template"},
      &componentClass<OtherChrInfoDetailPanel>(),
      window<OtherChrInfoWindow>(),
      &componentClass<SkillDescWidget>(),
      &componentClass<SkillShortcutBtn>(),
      &componentClass<SkillShortcutsWidget>(),
      &componentClass<SkillTreeIcon>(),
      &componentClass<SkillTreePanelWidget>(),
      window<SkillWindow>(),
      &componentClass<StarGradeWidget>(),
      &componentClass<TeamIconWidget>(),
      &componentClass<TeamStatsWidget>(),
      &componentClass<UpbringingElement>(),
      &componentClass<UpbringingWidget>(),
  });
}

}  // namespace Kelvo
