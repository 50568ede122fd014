/*
 * Connects a list of messages to a grid and drops the oldest line once there are too many.
 */
#include "Kelvo/ui/text/TextList.h"

#include "engine/ui/Label.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(TextList)

void TextList::onWake() {
  if (!grid) return;
  // The grid gets callbacks instead of a copy, so they read msgs as it is when they are called.
  grid->show<PlainLabel>(
      *this, [](TextList& self) { return self.msgs.size(); },
      [](TextList& self, int idx, PlainLabel& line) { line.setText(self.msgs.get(idx)); });
}

void TextList::Add(const Text& text) {
  msgs.add(text);
  if (msgs.size() > MaxCount) msgs.removeAt(0);
}

}  // namespace Kelvo
