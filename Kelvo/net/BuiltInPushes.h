#pragma once
#include "Kelvo/Base.h"

// What the client does whatever screen is open.
namespace Kelvo::BuiltInPushes {

void handle(NetMsgResult& message);

}  // namespace Kelvo::BuiltInPushes
