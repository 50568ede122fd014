#pragma once
#include "Kelvo/net/MessageSteps.h"

namespace Kelvo {

class ChatClient;

// Handlers for server messages that appear in the chat.
const MessageTable<ChatClient>& chatSteps();

}  // namespace Kelvo
