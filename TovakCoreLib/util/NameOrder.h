#pragma once
#include "TovakCoreLib/base/Text.h"

namespace TovakCoreLib {

// Compares names alphabetically, as in "adam", "Émile", "Zoe". Returns a negative value if `a` comes first. Case and
// accents only matter if the names are otherwise equal. An absent name comes before all others.
int compareNames(const Text& a, const Text& b);

}  // namespace TovakCoreLib
