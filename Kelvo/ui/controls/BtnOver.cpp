/*
 * Shows and hides the node in overimg; onBegin() hides it, so the highlight starts off.
 */
#include "Kelvo/ui/controls/BtnOver.h"

#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(BtnOver)

void BtnOver::over() { SceneHelper::setActive(overimg, true); }
void BtnOver::overout() { SceneHelper::setActive(overimg, false); }

}  // namespace Kelvo
