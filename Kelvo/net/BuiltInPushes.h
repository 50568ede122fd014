#pragma once
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct NetMsgResult;
}

// What the client does whatever screen is open.
namespace Kelvo::BuiltInPushes {

void handle(NetMsgResult& message);

}  // namespace Kelvo::BuiltInPushes
