#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace engine {
class Camera;
}  // namespace engine

namespace Kelvo {

// Lets the last picture of some cameras fade over what comes next.
class CameraBlendingTransition : public Component {
 public:
  static void Show(const List<Live<Camera>>& /*cameras*/, float /*seconds*/, bool /*keepRenderingToRT*/) {}
};

}  // namespace Kelvo
