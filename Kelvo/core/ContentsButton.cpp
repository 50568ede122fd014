/*
 * Treats every feature as open: Check returns true without looking at the type, the ticket or the
 * toast flag, and the other methods do nothing.
 */
#include "Kelvo/core/ContentsButton.h"

#include "engine/ui/Image.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ContentsButton)

bool ContentsButton::Check(ContentType, bool, bool) { return true; }
void ContentsButton::ShowLockedMsg(ContentType, UnlockParamType) {}
void ContentsButton::Init() {}
void ContentsButton::SetClickAction(Callback<>) {}
void ContentsButton::check() {}

}  // namespace Kelvo
