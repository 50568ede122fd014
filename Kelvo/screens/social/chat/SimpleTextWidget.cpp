/*
 * Puts chat text into a label and deals with the height it needs: SimpleTextWidget may resize its
 * own node, while TextSizeElement only reports sizes to the layout. The overloads for logs and
 * whispers reduce their input to a single text and end in the first Set.
 */
#include "Kelvo/screens/social/chat/SimpleTextWidget.h"

#include "engine/ui/Label.h"
#include "Kelvo/core/Session.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SimpleTextWidget, TextSizeElement)

void SimpleTextWidget::Set(const Text& msg) {
  text->setText(msg);
  if (maxHeight < minHeight) return;
  float height = text->preferredHeight();
  auto& rect = Rect::of(node());
  if (maxHeight > 0 && height > maxHeight)
    rect.setSize(Axis::Vertical, maxHeight);
  else if (minHeight > 0 && height < minHeight)
    rect.setSize(Axis::Vertical, minHeight);
}

void SimpleTextWidget::Set(const List<Ref<ChatLog>>& logs) {
  bool signedIn = Session::teamId() != 0;
  Set(join(logs.convertAll([&](auto& log) {
    return log->senderId == 0 && signedIn ? Text(format("<color=yellow>{0}</color>", log->msg)) : log->msg;
  }),
           "\n"));
}

void SimpleTextWidget::Set(const Ref<WhisperManager::WhisperContainer>& whispers) {
  if (whispers)
    Set(whispers->chatLogs);
  else
    Set(Text(""));
}

// The width is the one the label has now. A text 15 high is reported as 23 with the default
// baseHeight.
float TextSizeElement::preferredSize(Axis axis) {
  if (!tmp) return -1;
  return axis == Axis::Horizontal ? tmp->rect().size().x : std::max(baseHeight, tmp->preferredHeight());
}

}  // namespace Kelvo
