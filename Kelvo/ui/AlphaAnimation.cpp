/*
 * Refreshing the graphics changes nothing, and the duration is zero for every curve.
 */
#include "Kelvo/ui/AlphaAnimation.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(AlphaAnimation)

void AlphaAnimation::RefreshGraphics() {}
float AlphaAnimation::duration() const { return {}; }

}  // namespace Kelvo
