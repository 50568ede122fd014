#pragma once
#include "Kelvo/net/MessageHandlers.h"

namespace Kelvo {

class ChatClient;

// Handlers for server messages that appear in the chat.
const MessageTable<ChatClient>& chatHandlers();

}  // namespace Kelvo
