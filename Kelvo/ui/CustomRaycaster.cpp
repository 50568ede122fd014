/*
 * Grants no locks: Lock() returns an empty reference, which callers must test before they use it,
 * IsLocked() is false, and raycast() adds no hits.
 */
#include "Kelvo/ui/CustomRaycaster.h"

namespace Kelvo {

void LockUI::LockState::Dispose() {}
Ref<LockUI::LockState> LockUI::Lock(float, bool) { return {}; }
void CustomRaycaster::addLockState(Ref<LockUI::LockState>) {}
void CustomRaycaster::removeLockState(const Ref<LockUI::LockState>&) {}
bool CustomRaycaster::IsLocked() { return {}; }
void CustomRaycaster::raycast(const PointerEvent&, std::vector<Hit>&) {}

}  // namespace Kelvo
