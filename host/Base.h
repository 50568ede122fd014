#pragma once
#include "KelvoBattleLib/Base.h"

// A small server to play against on the local machine. It applies the rules of the library that the client uses, too,
// and implements only what the client needs. Everything runs on one thread, so each server in a process has its own
// thread_local variables.
namespace host {
using namespace KelvoBattleLib;
}
