#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct VehicleData;
}  // namespace KelvoBattleLib

namespace Kelvo {

// A mount.
class Vehicle : public Component {
 public:
  static Live<Vehicle> create(const Text& id, Node& parent, const Quaternion& rot, bool inUI,
                              Callback<> onLoadComplete);
  Ptr<const VehicleData> data;
  Live<Node> linkBone;  // where its rider sits
  float timeRate = 1;
  void destroy();
  void setMoving(bool moving);
  void PlayIdle();
  void setRotation(const Quaternion& rot);
  Quaternion getRotation() const;
  Quaternion getLinkRotation() const;
  void setLightProbe(bool on);
  void showModel(bool show);
};

}  // namespace Kelvo
