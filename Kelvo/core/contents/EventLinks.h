#pragma once
#include <optional>

#include "Kelvo/Base.h"

namespace Kelvo {

// Returns the number in the link of a store entry that opens an event: 2 for "premiumpass/2". Empty if the link has
// another format.
std::optional<int> linkedValue(const Text& link);

}  // namespace Kelvo
