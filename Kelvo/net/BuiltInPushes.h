#pragma once
#include "Kelvo/Base.h"

// Handles pushes from the server that don't depend on the open screen.
namespace Kelvo::BuiltInPushes {

void handle(NetMsgResult& message);

}  // namespace Kelvo::BuiltInPushes
