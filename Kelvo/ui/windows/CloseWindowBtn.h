#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The close button that a window has for itself.
class CloseWindowBtn : public Component {
 public:
  Live<Node> wnd;  // the nearest widget above when the template names none
  FIELDS(wnd)
  Event<> onClose;

  void OnClick();
  void onWake() override;
};

}  // namespace Kelvo
