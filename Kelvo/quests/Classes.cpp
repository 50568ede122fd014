#include "Kelvo/Classes.h"
#include "Kelvo/quests/Dialog.h"
#include "Kelvo/quests/QuestTimelineController.h"
#include "Kelvo/quests/TutorialOverlayWindow.h"

namespace Kelvo {

void addQuestClasses() {
  addComponentClasses({
      {&componentClass<Dialog>(), "Ui/PopUps/Dialog.template"},
      &componentClass<DialogCharacter>(),
      &componentClass<QuestTimelineController>(),
      window<TutorialOverlayWindow>(),
      {&componentClass<DialogRightTop>(), "Ui/PopUps/DialogRightTop.template"},
  });
}

}  // namespace Kelvo
