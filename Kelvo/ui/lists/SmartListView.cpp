#include "Kelvo/ui/lists/SmartListView.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SmartListViewBase)

void SmartListViewBase::bind() {
  if (!grid) grid = node().get<SmartGrid>();
  if (!grid) return;
  needCell(*grid);
  auto self = Live(*this);
  grid->SetData3([self] { return self ? self->count() : 0; },
                 [self](int idx, Node& cell) {
                   if (self) self->show(idx, cell);
                 });
}

}  // namespace Kelvo
