#pragma once
#include "engine/ui/Image.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Shows a small picture on the whole screen, behind everything else on it.
class UpscaleRenderer : public RawImage {
 public:
  static void plain(Node& node);
};

}  // namespace Kelvo
