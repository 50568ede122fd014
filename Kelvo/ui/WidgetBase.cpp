/*
 * Opens and closes a widget through the active state of its node. Close() returns true only if the
 * node ended up inactive.
 */
#include "Kelvo/ui/WidgetBase.h"

namespace Kelvo {

bool WidgetBase::isActive() const { return isAlive() && node().active(); }
void WidgetBase::Invalidate() {}
void WidgetBase::Show(bool show) { node().setActive(show); }
bool WidgetBase::Close() {
  Show(false);
  return !isActive();
}
void WidgetBase::InvalidateNow() {}
void WidgetBase::InvalidateAt(uint32_t) {}
void WidgetBase::InvalidateAtTick(int64_t) {}
void WidgetBase::onFrame() {}

}  // namespace Kelvo
