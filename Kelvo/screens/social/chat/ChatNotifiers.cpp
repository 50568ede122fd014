/*
 * Supplies the counts for two badges: ChatNotifier reports 1 when there is a newest message and it
 * differs from that of the previous check, WhisperNotifier the manager's unread count.
 */
#include "Kelvo/screens/social/chat/ChatNotifiers.h"

#include "Kelvo/screens/social/chat/ChatClient.h"

namespace Kelvo {

int ChatNotifier::check() {
  auto newest = ChatClient::Instance ? ChatClient::Instance->GetLastChatLog() : nullptr;
  return std::exchange(lastChat, newest) != newest && newest;
}

int WhisperNotifier::check() { return WhisperManager::instance ? WhisperManager::instance->countUnread() : 0; }

}  // namespace Kelvo
