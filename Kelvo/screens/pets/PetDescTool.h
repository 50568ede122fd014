#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

namespace PetDescTool {
inline Text buildName(const Text& /*petId*/) { return ""; }
// The name that its owner gave it, or that of his pet.
inline Text buildCustomName(const Text& customName, const Text& /*teamName*/) { return customName; }
}  // namespace PetDescTool

}  // namespace Kelvo
