#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Whether the back key went down in this frame. Who does something about it takes it from the others.
class BackButtonHandler : public Component {
 public:
  static bool IsBackButtonPressed();
  static void setBackButtonPressed(bool pressed);
};

}  // namespace Kelvo
