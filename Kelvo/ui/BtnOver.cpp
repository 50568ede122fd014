/*
 * Switches overimg on in over() and off again in overout(), both through setActiveSafe().
 */
#include "Kelvo/ui/BtnOver.h"

#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(BtnOver)

void BtnOver::over() { SceneHelper::setActiveSafe(overimg, true); }
void BtnOver::overout() { SceneHelper::setActiveSafe(overimg, false); }

}  // namespace Kelvo
