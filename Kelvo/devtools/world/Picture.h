#pragma once
#include <optional>

#include "engine/assets/Texture.h"
#include "Kelvo/devtools/world/Body.h"

namespace Kelvo {

// View of a body in a small picture: turned, from the front, and as large as it fits.
struct Sight {
  Quaternion turned;
  std::optional<int> bone;      // what has to fit, rather than all of it
  std::optional<Colour> plate;  // what it lies on, else nothing
  bool isDisc = false;          // the plate
};
Ref<Texture> drawPicture(const Body& body, const Sight& sight);

}  // namespace Kelvo
