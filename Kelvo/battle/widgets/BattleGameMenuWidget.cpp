/*
 * Connects the two buttons to their handlers when the menu wakes; resuming just hides the menu's
 * node and sends nothing to the battle.
 */
#include "Kelvo/battle/widgets/BattleGameMenuWidget.h"

#include "Kelvo/ui/GUIHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(BattleGameMenuWidget)

void BattleGameMenuWidget::onWake() {
  GUIHelper::AddButtonHandler(Btn_Resume, *this, &BattleGameMenuWidget::Resume);
  GUIHelper::AddButtonHandler(Btn_Exit, *this, &BattleGameMenuWidget::Exit);
}

void BattleGameMenuWidget::Resume() { node().setActive(false); }

}  // namespace Kelvo
