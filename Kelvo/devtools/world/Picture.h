#pragma once
#include <optional>

#include "engine/assets/Texture.h"
#include "Kelvo/devtools/world/Body.h"

namespace Kelvo {

// How a small picture shows a body: turned, from the front, and as large as it fits.
struct Sight {
  Quaternion turned;
  std::optional<int> bone;      // what has to fit, rather than all of it
  std::optional<Colour> plate;  // what it lies on, else nothing
};
Ref<Texture> drawPicture(const Body& body, const Sight& sight);

}  // namespace Kelvo
