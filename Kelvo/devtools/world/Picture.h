#pragma once
#include <optional>

#include "engine/assets/Texture.h"
#include "Kelvo/devtools/world/Body.h"

namespace Kelvo {

// How a small picture shows a body: rotated, from the front, and as large as possible.
struct PictureView {
  Quaternion turned;
  std::optional<int> bone;      // fits only the shapes on this bone into the picture
  std::optional<Colour> plate;  // colour of the background plate, if there is one
  bool isDisc = false;          // shape of the plate
};
Ref<Texture> drawPicture(const Body& body, const PictureView& sight);

}  // namespace Kelvo
