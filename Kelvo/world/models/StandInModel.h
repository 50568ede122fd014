#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Model that nobody has drawn yet. It wears nothing, and whatever it does lasts a second.
class StandInModel : public Component {
 public:
  static Node& create(const ChrData& data);  // as high as its race, in a colour of it
  static Node& create(const VehicleData& data, Node& parent);
};

}  // namespace Kelvo
