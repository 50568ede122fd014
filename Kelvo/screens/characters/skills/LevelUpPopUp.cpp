/*
 * Writes the level into the label, opens the pop-up and passes `closeDelay` on to `Close`.
 */
#include "Kelvo/screens/characters/skills/LevelUpPopUp.h"

#include "engine/ui/Label.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(LevelUpPopUp)

void LevelUpPopUp::Show(int level) {
  GUIHelper::setInt(tmp_level, level);
  DoShow();
  Close(closeDelay);
}

}  // namespace Kelvo
