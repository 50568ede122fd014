/*
 * Looks up the localised texts of vehicles by id or state.
 */
#pragma once
#include "Kelvo/core/data/LocalStringMgr.h"

// Texts about vehicles.
namespace Kelvo::VehicleDescTool {

inline Text buildName(const Text& vehicleId) { return LocalStringMgr::getString("vehiclenames", vehicleId); }
inline Text buildDesc(const Text& vehicleId) { return LocalStringMgr::getString("vehicledescs", vehicleId); }
// The history is stored under characterdescs, with the vehicle id as the key, not among the
// vehicle texts.
inline Text buildHistory(const Text& vehicleId) { return LocalStringMgr::getString("characterdescs", vehicleId); }
inline Text buildStatus(bool riding) {
  return LocalStringMgr::getString("vehiclestatus", riding ? "riding" : "waiting");
}

}  // namespace Kelvo::VehicleDescTool
