#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// Side that decides: the server computes what happens, a client shows it and waits for the server's word.
ENUM(Authority, Client, Server);

}  // namespace KelvoBattleLib
