/*
 * Hands the quest, dialog and tutorial UI classes to the registration helpers, grouped by kind:
 * windows, screens with a path prefix, one screen with a path of its own, and components without a
 * path.
 */
#include "Kelvo/Classes.h"
#include "Kelvo/quests/Dialog.h"
#include "Kelvo/quests/QuestChapters.h"
#include "Kelvo/quests/QuestDetailWindow.h"
#include "Kelvo/quests/QuestDungeonUIs.h"
#include "Kelvo/quests/QuestPanels.h"
#include "Kelvo/quests/QuestPopUp.h"
#include "Kelvo/quests/QuestTimelineController.h"
#include "Kelvo/quests/QuestWidgetList.h"
#include "Kelvo/quests/QuestWindow.h"
#include "Kelvo/quests/tutorial/GameGuidePopUp.h"
#include "Kelvo/quests/tutorial/GuideInfoWindow.h"
#include "Kelvo/quests/tutorial/TutorialMainWindow.h"
#include "Kelvo/quests/TutorialOverlayWindow.h"
#include "Kelvo/quests/UIGuide.h"

namespace Kelvo {

void addQuestClasses() {
  addWindows<QuestWindow, TutorialMainWindow, TutorialOverlayWindow>();
  addScreens<Dialog, GameGuidePopUp, QuestChapterCompletePopUp, QuestPopUp, QuestTaskStartPopUp, DialogRightTop>(
      "ui/popups/");
  addScreens<GuideInfoWindow>("ui/");
  addScreens<QuestDungeonDefenseUI, QuestDungeonEscortUI, QuestDungeonSingleBossUI>("ui/dungeonui/");
  // The path names this screen itself rather than a folder ending in a slash, because its last
  // part, Effect_UIGuide, differs from the class name.
  addScreenAt<UIGuideEffect>("ui/Effect_UIGuide");
  // DialogCharacter belongs here and not with the screens, since Dialog::plain() attaches it to
  // portrait nodes inside a dialog.
  addComponents<DialogCharacter, GuideInfoBtn, QuestAutoUI, QuestDetailWindow, QuestHuntMonsterIcon, QuestList,
                QuestListItem, QuestListItem_Chapter, QuestListItem_QuestBig, QuestListItem_QuestBig_TaskDesc,
                QuestPanel_Daily, QuestPanel_Scroll, QuestPanel_Weekly, QuestPresentItem, QuestTaskListItem,
                QuestTimelineController, QuestWidget, QuestWidgetList, QuestWidgetTaskType, QuestWorldMapPoint,
                QuestWorldMapWidget, TutorialActionLinker, TutorialInfoElement, TutorialInfoMagnet>();
}

}  // namespace Kelvo
