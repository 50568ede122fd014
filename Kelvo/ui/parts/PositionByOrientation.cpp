/*
 * Sets the anchored position again in each frame, so rotation needs no event; square screens count
 * as landscape.
 */
#include "Kelvo/ui/parts/PositionByOrientation.h"

#include "engine/view/Screen.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PositionByOrientation)

void PositionByOrientation::onFrame() {
  Rect::of(node()).setAnchoredPos(screen.height > screen.width ? portrait : landscape);
}

}  // namespace Kelvo
