#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A placeholder for a missing model. It wears no equipment, and each of its animations takes a second.
class StandInModel : public Component {
 public:
  static Node& create(const ChrData& data);  // with the height and a colour of its race
  static Node& create(const VehicleData& data, Node& parent);
};

}  // namespace Kelvo
