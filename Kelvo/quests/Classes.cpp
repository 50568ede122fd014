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
  addComponentClasses({
      {&componentClass<Dialog>(), "Ui/PopUps/Dialog.template"},
      &componentClass<DialogCharacter>(),
      {&componentClass<GameGuidePopUp>(), "Ui/PopUps/GameGuidePopUp.template"},
      &componentClass<GuideInfoBtn>(),
      {&componentClass<GuideInfoWindow>(), "ui/GuideInfoWindow.template"},
      &componentClass<QuestAutoUI>(),
      {&componentClass<QuestChapterCompletePopUp>(), "Ui/PopUps/QuestChapterCompletePopUp.template"},
      &componentClass<QuestDetailWindow>(),
      {&componentClass<QuestDungeonDefenseUI>(), "UI/DungeonUI/QuestDungeonDefenseUI.template"},
      {&componentClass<QuestDungeonEscortUI>(), "UI/DungeonUI/QuestDungeonEscortUI.template"},
      {&componentClass<QuestDungeonSingleBossUI>(), "UI/DungeonUI/QuestDungeonSingleBossUI.template"},
      &componentClass<QuestHuntMonsterIcon>(),
      &componentClass<QuestList>(),
      &componentClass<QuestListItem>(),
      &componentClass<QuestListItem_Chapter>(),
      &componentClass<QuestListItem_QuestBig>(),
      &componentClass<QuestListItem_QuestBig_TaskDesc>(),
      &componentClass<QuestPanel_Daily>(),
      &componentClass<QuestPanel_Scroll>(),
      &componentClass<QuestPanel_Weekly>(),
      {&componentClass<QuestPopUp>(), "Ui/PopUps/QuestPopUp.template"},
      &componentClass<QuestPresentItem>(),
      &componentClass<QuestTaskListItem>(),
      {&componentClass<QuestTaskStartPopUp>(), "Ui/PopUps/QuestTaskStartPopUp.template"},
      &componentClass<QuestTimelineController>(),
      &componentClass<QuestWidget>(),
      &componentClass<QuestWidgetList>(),
      &componentClass<QuestWidgetTaskType>(),
      window<QuestWindow>(),
      &componentClass<QuestWorldMapPoint>(),
      &componentClass<QuestWorldMapWidget>(),
      &componentClass<TutorialActionLinker>(),
      &componentClass<TutorialInfoElement>(),
      &componentClass<TutorialInfoMagnet>(),
      window<TutorialMainWindow>(),
      window<TutorialOverlayWindow>(),
      {&componentClass<UIGuideEffect>(), "ui/Effect_UIGuide.template"},
      {&componentClass<DialogRightTop>(), "Ui/PopUps/DialogRightTop.template"},
  });
}

}  // namespace Kelvo
