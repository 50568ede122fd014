#pragma once
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

// Role of a character in a team. The roles between these two have only numbers.
ENUM(RoleType, None = -1, Defender, Resource = 16);

namespace MonsterRoleTypeUtil {
// Returns true if the role is the required one, or if any role will do.
constexpr bool isCompatible(RoleType type, RoleType required) { return type == required || required == RoleType::None; }
}  // namespace MonsterRoleTypeUtil

namespace MonsterGradeTypeUtil {
constexpr int toInt(GradeType grade) { return int(grade) + 1; }
}  // namespace MonsterGradeTypeUtil

}  // namespace KelvoBattleLib
