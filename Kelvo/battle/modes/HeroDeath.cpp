/*
 * Frees the quest and the joystick at a hero's death, and delays the pop-up through
 * BattleSceneParam, whose callback closes the message window.
 */
#include "Kelvo/battle/modes/HeroDeath.h"

#include "engine/ui/Joystick.h"
#include "Kelvo/battle/modes/BattleSceneParam.h"
#include "Kelvo/battle/widgets/DiePopUp.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/ui/controls/PassDragToJoystick.h"
#include "Kelvo/ui/windows/MessageWindow.h"

namespace Kelvo::HeroDeath {

void letGo() {
  // Either singleton may be null, so each is checked separately.
  if (QuestManager::instance) QuestManager::instance->releaseQuest();
  if (auto stick = PassDragToJoystick::joystick) stick->reset();
}

Routine tell(Live<DiePopUp> popUp) {
  return BattleSceneParam::showDiePopUp(3, popUp, "field_char_die", false, [] { MessageWindow::CloseWnd(); });
}

}  // namespace Kelvo::HeroDeath
