#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Whether the back key was pressed in this frame. Code that handles it resets it, so that nothing else reacts.
class BackButtonHandler : public Component {
 public:
  static bool IsBackButtonPressed();
  static void setBackButtonPressed(bool pressed);
};

}  // namespace Kelvo
