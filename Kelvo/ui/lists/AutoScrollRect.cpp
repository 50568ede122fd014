/*
 * Sets the scroll position on each activation and chooses the behaviour at the ends anew in each
 * frame.
 */
#include "Kelvo/ui/lists/AutoScrollRect.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(AutoScrollRect)

void AutoScrollRect::ResetPosition() {
  if (auto scroll = node().get<ScrollView>(); scroll && autoPositionSet) scroll->setNormalized(autoPositionSetValue);
}

void AutoScrollRect::onFrame() {
  auto scroll = node().get<ScrollView>();
  if (!autoLock || !scroll || !scroll->content) return;
  auto inner = scroll->content->size(), outer = (scroll->viewport ? *scroll->viewport : Rect::of(node())).size();
  // Only directions that can scroll count: content 500 wide in a view of 300 doesn't move if
  // horizontal is off.
  bool moves = (scroll->horizontal && inner.x > outer.x) || (scroll->vertical && inner.y > outer.y);
  scroll->ends = moves ? ScrollEnds::Elastic : ScrollEnds::Clamped;
}

}  // namespace Kelvo
