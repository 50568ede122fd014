#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// End of a battle. It never travels.
struct ResultInfo : Object {
  int winTeamFlag = -1;  // nobody
  int accumTick = 0;
};

struct WorldBossResultInfo : ResultInfo {
  float deal = 0;      // damage
  float dealRate = 0;  // of all damage
};

// How a team stands. No mode has rules for it.
struct Formation : Object {};

}  // namespace KelvoBattleLib
