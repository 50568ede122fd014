#pragma once
#include <string_view>

#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// Parses a name of an enumeration for authors of data. Errors suggest the valid names.
int32_t parseNameStrictly(const EnumNames& names, std::string_view name);

}  // namespace KelvoBattleLib
