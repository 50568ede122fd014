#pragma once
#include "engine/scene/Node.h"

namespace engine {

// Changes the finished image of the camera on the same node: mixes a blurred copy into it. Overlay canvases stay sharp,
// because they are drawn later. Several effects run in the order of their components.
class ImageEffect : public Component {
 public:
  struct Blur {
    float size = 0;  // how far colours spread, as a share of the image's height; 0 turns the effect off
    // Share of the copy at a point `z` metres in front of the camera: |base + slope * z + inverse / z|, at most 1.
    float base = 1, slope = 0, inverse = 0;
    // If above 0, only brighter colours are copied, and added to the image as a glow. It is weaker if much of the image
    // is that bright, such as snow.
    float threshold = 0;
  };
  virtual Blur blur() const = 0;
};

}  // namespace engine
