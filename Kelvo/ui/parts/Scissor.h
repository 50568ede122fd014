#pragma once
#include "engine/view/Camera.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Limits a camera to a part of the screen, without moving or scaling its picture.
class Scissor : public Component {
 public:
  Box scissorRect{0, 0, 1, 1};  // as fractions of the screen size
  FIELDS(scissorRect)

  static void SetScissorRect(Camera& camera, Box part);
  void onLateFrame() override;
};

}  // namespace Kelvo
