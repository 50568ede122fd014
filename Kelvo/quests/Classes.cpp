#include "Kelvo/Classes.h"
#include "Kelvo/quests/Dialog.h"
#include "Kelvo/quests/QuestTimelineController.h"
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
      &componentClass<QuestTimelineController>(),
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
