/*
 * Registers the UI classes of the character screens, in groups that differ in how they are
 * registered: windows, screens with a path prefix, and components. The classes are passed as
 * template arguments, so a class takes part only if it is named in one of the lists, and its
 * header has to be included above.
 */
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
  // Windows are registered without a path, unlike the screens below.
  addWindows<CharacterInfoWindow, CharacterWindow, CollectionWindow, CostumeWindow, MonsterInfoWindow,
             OtherChrInfoWindow, SkillWindow>();
  // The prefix applies to the whole call, so screens with different prefixes need separate calls.
  // A class moved from one call to the other would be registered under the other path.
  addScreens<JobLevelUpPopUp, LevelUpPopUp>("ui/popups/");
  // MonsterDescWindow is registered as a screen in spite of its name, so it doesn't belong in the
  // list of windows above.
  addScreens<MonsterDescWindow, MonsterToolTip>("ui/");
  // Parts of a window are listed one by one too, even where they share a header or add nothing to
  // their base. CostumeSlotWidget, for example, is an empty subclass of ItemSlotWidget declared in
  // CostumePanelWidget.h, but it is a type of its own and needs its own entry.
  addComponents<AbilityElementWidget, AbilityInfoWidget, CharacterDescWidget, CharacterStatsWidget,
                CollectionAutoCompleteWidget, CollectionBuffDetailElem, CollectionBuffDetailToolTip,
                CollectionBuffListItem, CollectionBuffListWidget, CollectionDetailWidget, CollectionImprintWidget,
                CollectionListItem, CollectionListWidget, CollectionMaterialWidget, CollectionNotifierWidget,
                CostumePanelWidget, CostumeSlotWidget, InfoWidget, JobDescWidget, JobListItem, JobListWidget,
                MasteryDescWidget, MasteryElement, MasteryWidget, OtherChrInfoDetailPanel, SkillDescWidget,
                SkillShortcutBtn, SkillShortcutsWidget, SkillTreeIcon, SkillTreePanelWidget, StarGradeWidget,
                TeamIconWidget, TeamStatsWidget, UpbringingElement, UpbringingWidget>();
}

}  // namespace Kelvo
