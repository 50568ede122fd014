#pragma once
#include "Kelvo/ui/mainscreen/NotifierManager.h"

namespace Kelvo {

struct ChatLog;

// Badge for chat messages that have arrived since the last check.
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
