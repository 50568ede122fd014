#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// Result of a battle. Never sent over the network.
struct ResultInfo : Object {
  int winTeamFlag = -1;  // -1 if nobody has won
  int accumTick = 0;
};

struct WorldBossResultInfo : ResultInfo {
  float deal = 0;      // damage dealt
  float dealRate = 0;  // share of the total damage
};

// Formation of a team. No mode defines any rules for it.
struct Formation : Object {};

}  // namespace KelvoBattleLib
