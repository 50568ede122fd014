#pragma once
#include "Kelvo/net/MessageSteps.h"

namespace Kelvo {

class ChatClient;

// What each message of the server says in the chat.
const MessageTable<ChatClient>& chatSteps();

}  // namespace Kelvo
