#pragma once
#include "Kelvo/ui/mainscreen/NotifierManager.h"

namespace Kelvo {

struct ChatLog;

// Badge for chat messages that have arrived since the last check.
struct ChatNotifier : Notifier {
  Ref<ChatLog> lastChat;
  int check() override;
};

// Badge for unread whispers. Counts the partners.
struct WhisperNotifier : Notifier {
  int check() override;
};

}  // namespace Kelvo
