#pragma once
#include "engine/scene/Node.h"
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The light that a field gives its models.
class MoodConfig : public Component {
 public:
  static Live<MoodConfig> instance();  // made on first use

  bool applyAmbient = true;
  List<Colour> rimColors = empty;
  Colour ambientLight;
  FIELDS(applyAmbient, rimColors, ambientLight)
  void apply();
};

}  // namespace Kelvo
