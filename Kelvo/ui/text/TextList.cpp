#include "Kelvo/ui/text/TextList.h"

#include "engine/ui/Label.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(TextList)

void TextList::onWake() {
  if (!grid) return;
  grid->needCell<PlainLabel>();
  auto self = Live(*this);
  grid->SetData3([self] { return self ? self->msgs.size() : 0; },
                 [self](int idx, Node& cell) {
                   if (self) cell.get<PlainLabel>()->setText(self->msgs.get(idx));
                 });
}

void TextList::Add(const Text& text) {
  msgs.add(text);
  if (msgs.size() > MaxCount) msgs.removeAt(0);
}

}  // namespace Kelvo
