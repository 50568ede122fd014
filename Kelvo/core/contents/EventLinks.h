#pragma once
#include <optional>

#include "Kelvo/Base.h"

namespace Kelvo {

// A store entry that opens an event says "premiumpass/2": this is the 2. None where it has another form.
std::optional<int> linkedValue(const Text& link);

}  // namespace Kelvo
