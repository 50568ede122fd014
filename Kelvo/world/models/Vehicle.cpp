#include "Kelvo/world/models/Vehicle.h"

namespace Kelvo {

Live<Vehicle> Vehicle::create(const Text&, Node&, const Quaternion&, bool, Callback<>) { return {}; }
void Vehicle::destroy() {}
void Vehicle::setMoving(bool) {}
void Vehicle::PlayIdle() {}
void Vehicle::setRotation(const Quaternion&) {}
Quaternion Vehicle::getRotation() const { return {}; }
Quaternion Vehicle::getLinkRotation() const { return {}; }
void Vehicle::setLightProbe(bool) {}
void Vehicle::showModel(bool) {}

}  // namespace Kelvo
