#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

// A line of the chat.
struct ChatLog : Object {
  Text msg = "";
  uint64_t senderId = 0;  // 0 for what the client says itself
};

}  // namespace Kelvo
