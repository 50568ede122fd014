#pragma once
#include "KelvoBattleLib/Base.h"

// A small server to play against, on one's own machine. It decides everything by the library that the game has, too,
// and does no more than the client needs. All of it runs on one thread.
namespace host {
using namespace KelvoBattleLib;
}
