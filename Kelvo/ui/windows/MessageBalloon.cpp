/*
 * Shows a balloon's text and, for a positive duration, closes it after that time.
 */
#include "Kelvo/ui/windows/MessageBalloon.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(MessageBalloon, SystemMessage)

void MessageBalloon::ShowWindow(const Text& msg, float duration) {
  alive_ = true;
  tmp_label->setText(msg);
  if (duration > 0) start(closeAfter(duration));
}

Routine MessageBalloon::closeAfter(float duration) {
  co_await seconds(duration);
  Close();
}

void MessageBalloon::Close() {
  // alive_ is cleared before the node is destroyed, so the Close that follows from onDisable does
  // nothing.
  if (std::exchange(alive_, false) && !isDestroyed()) destroy(node());
}

void SystemMessage::Show_Internal(const Text& msg, float /*duration*/) { tmp_LabelMsg->setText(msg); }

}  // namespace Kelvo
