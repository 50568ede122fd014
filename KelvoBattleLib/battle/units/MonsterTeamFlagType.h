#pragma once
#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/math/Colour.h"

namespace KelvoBattleLib {

// Sides of a battle. Modes with many sides number them from 0, so flags are sent as plain integers.
struct MonsterTeamFlagType {
  enum : int { Observer = -1, Red, Blue, Black, White, MaxCount, Gate, Guard, Draw, DropBox = 999 };
  static int getEnemy(int team);
  static std::string_view getTeamFlagName(int team);
  static Colour getColor(int team);  // white for all but the first four
};

}  // namespace KelvoBattleLib
