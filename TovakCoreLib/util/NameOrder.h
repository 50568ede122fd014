#pragma once
#include "TovakCoreLib/base/Text.h"

namespace TovakCoreLib {

// As a dictionary orders them, below 0 when `a` comes first: "adam", "Émile", "Zoe". Letters count without case and
// accents; these only part names that are alike otherwise. What is absent comes before all others.
int compareNames(const Text& a, const Text& b);

}  // namespace TovakCoreLib
