#pragma once
#include "Kelvo/core/data/LocalStringMgr.h"

namespace Kelvo {

namespace VehicleDescTool {
inline Text buildName(const Text& vehicleId) { return LocalStringMgr::getString("vehiclenames", vehicleId); }
inline Text buildHistory(const Text& /*vehicleId*/) { return ""; }
}  // namespace VehicleDescTool

}  // namespace Kelvo
