/*
 * Adds up the preferred heights and gaps, resizes the column and then scrolls up. CalcLayout()
 * must be called again whenever childs changes.
 */
#include "Kelvo/ui/parts/VerticalLayoutter.h"

#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/StepLog.h"

namespace Kelvo {

RECORDS(VerticalLayoutter)

void VerticalLayoutter::CalcLayout() {
  constexpr auto steps = "layoutter";
  auto& rect = Rect::of(node());
  // Stored before setSize() below, so repeated calls keep the first width.
  if (!initSize_) initSize_ = rect.size();

  StepLog::start(steps);
  auto lines = node().get<LineLayout>();
  // Two children have one gap; an empty list must not count -1.
  float total = lines && !childs.isEmpty() ? lines->spacing() * float(childs.size() - 1) : 0;
  for (auto& child : childs) {
    float height = preferredSize(*child, Axis::Vertical);
    StepLog::log(steps, "{0}", height);
    total += height;
  }
  StepLog::log(steps, "height {0}", total);
  StepLog::end(steps, true);

  rect.setSize({initSize_->x, total});
  if (auto scroll = node().getAbove<ScrollView>()) scroll->setNormalized({scroll->normalized().x, 1});
}

}  // namespace Kelvo
