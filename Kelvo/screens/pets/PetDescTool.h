#pragma once
#include "Kelvo/core/data/LocalStringMgr.h"

namespace Kelvo {

namespace PetDescTool {
inline Text buildName(const Text& petId) { return LocalStringMgr::getString("petnames", petId); }
// The name that its owner gave it, or that of his pet.
inline Text buildCustomName(const Text& customName, const Text& /*teamName*/) { return customName; }
}  // namespace PetDescTool

}  // namespace Kelvo
