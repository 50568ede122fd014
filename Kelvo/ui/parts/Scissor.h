#pragma once
#include "engine/view/Camera.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Lets the camera of its node draw only a part of the screen, in which the picture stays where it was.
class Scissor : public Component {
 public:
  Box scissorRect{0, 0, 1, 1};  // in shares of the screen
  FIELDS(scissorRect)

  static void SetScissorRect(Camera& camera, Box part);
  void onLateFrame() override;
};

}  // namespace Kelvo
