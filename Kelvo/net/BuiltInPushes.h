#pragma once
#include "Kelvo/Base.h"

// Handles pushes from the server that apply whatever screen is open.
namespace Kelvo::BuiltInPushes {

void handle(NetMsgResult& message);

}  // namespace Kelvo::BuiltInPushes
