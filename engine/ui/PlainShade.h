#pragma once
#include "engine/ui/Image.h"

namespace engine {

// Darkens the whole screen behind a window, also beside the safe area that the window keeps to.
class PlainShade : public Image {
 public:
  void draw(Pen& pen) override;
};

}  // namespace engine
