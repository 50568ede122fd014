#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// Role of a battle world: Server computes what happens, Client shows it and waits for the server's decisions.
ENUM(Authority, Client, Server);

}  // namespace KelvoBattleLib
