/*
 * Gives the opponent, name and colour of a side, with a fallback for numbers outside the first
 * four.
 */
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"

namespace KelvoBattleLib {

static bool isSide(int team) { return team >= MonsterTeamFlagType::Red && team < MonsterTeamFlagType::MaxCount; }

// Flipping the lowest bit pairs 0 with 1 and 2 with 3, so White (3) gives Black (2).
int MonsterTeamFlagType::getEnemy(int team) { return isSide(team) ? team ^ 1 : Draw; }

std::string_view MonsterTeamFlagType::getTeamFlagName(int team) {
  constexpr std::string_view names[] = {"red", "blue", "black", "white"};
  return isSide(team) ? names[team] : "observer";
}

Colour MonsterTeamFlagType::getColor(int team) {
  constexpr float full = 255;
  static const Colour colours[] = {
      {1, 204 / full, 0}, {153 / full, 1, 51 / full}, {0, 204 / full, 1}, {1, 51 / full, 204 / full}};
  return isSide(team) ? colours[team] : Colour();
}

}  // namespace KelvoBattleLib
