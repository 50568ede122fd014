#pragma once
#include "Kelvo/net/MessageSteps.h"

namespace Kelvo {

class ChatClient;

// Messages of the server that show in the chat, with the lines that they make.
const MessageTable<ChatClient>& chatSteps();

}  // namespace Kelvo
