#pragma once
#include "Kelvo/ui/mainscreen/NotifierManager.h"

namespace Kelvo {

struct ChatLog;

// There is a line that the badge hasn't seen yet.
struct ChatNotifier : Notifier {
  Ref<ChatLog> lastChat;
  int check() override;
};

// Badge for unread whispers.
struct WhisperNotifier : Notifier {
  uint32_t checkTime = 0;  // Unix seconds
  int check() override;
};

}  // namespace Kelvo
