#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

namespace VehicleDescTool {
inline Text buildName(const Text& /*vehicleId*/) { return ""; }
inline Text buildHistory(const Text& /*vehicleId*/) { return ""; }
}  // namespace VehicleDescTool

}  // namespace Kelvo
