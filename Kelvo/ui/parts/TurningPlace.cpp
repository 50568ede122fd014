/*
 * Updates the position in each frame, so a rotation shows at once; equal sides count as lying.
 */
#include "Kelvo/ui/parts/TurningPlace.h"

#include "engine/view/Screen.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(TurningPlace)

void TurningPlace::onFrame() { Rect::of(node()).setAnchoredPos(screen.height > screen.width ? upright : lying); }

}  // namespace Kelvo
