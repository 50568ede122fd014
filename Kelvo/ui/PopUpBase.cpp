/*
 * Reports the pop-up as inactive and raises no OnClose, whichever method is called.
 */
#include "Kelvo/ui/PopUpBase.h"

namespace Kelvo {

bool PopUpBase::isActive() const { return {}; }
void PopUpBase::DoShow() {}
void PopUpBase::Close(float) {}
void PopUpBase::DoClose() {}
void PopUpBase::onFrame() {}

}  // namespace Kelvo
