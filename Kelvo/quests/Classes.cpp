#include "Kelvo/Classes.h"
#include "Kelvo/quests/Dialog.h"
#include "Kelvo/quests/QuestTimelineController.h"

namespace Kelvo {

void addQuestClasses() {
  addComponentClasses({
      {&componentClass<Dialog>(), "Ui/PopUps/Dialog.template"},
      &componentClass<DialogCharacter>(),
      &componentClass<QuestTimelineController>(),
      {&componentClass<DialogRightTop>(), "Ui/PopUps/DialogRightTop.template"},
  });
}

}  // namespace Kelvo
