#pragma once
#include "Kelvo/Base.h"

// Pushes that the client handles whatever screen is open.
namespace Kelvo::BuiltInPushes {

void handle(NetMsgResult& message);

}  // namespace Kelvo::BuiltInPushes
