#pragma once
#include "engine/ui/Image.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Scales a small image up to the whole screen, behind all other UI.
class UpscaleRenderer : public RawImage {
 public:
  void plain(Node& node);
};

}  // namespace Kelvo
