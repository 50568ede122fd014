#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"

namespace KelvoBattleLib {

int MonsterTeamFlagType::getEnemy(int) { throw Error("not built"); }
std::string_view MonsterTeamFlagType::getTeamFlagName(int) { throw Error("not built"); }

}  // namespace KelvoBattleLib
