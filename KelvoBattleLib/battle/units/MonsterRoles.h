#pragma once
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

// Role of a character in a team; those between the two are known by number.
ENUM(RoleType, None = -1, Defender, Resource = 16);

namespace MonsterRoleTypeUtil {
// Whether it will do where a role, or any of them, is asked for.
constexpr bool isCompatible(RoleType type, RoleType required) { return type == required || required == RoleType::None; }
}  // namespace MonsterRoleTypeUtil

namespace MonsterGradeTypeUtil {
constexpr int toInt(GradeType grade) { return int(grade) + 1; }
}  // namespace MonsterGradeTypeUtil

}  // namespace KelvoBattleLib
