#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The close button that a window has for itself.
class CloseWindowBtn : public Component {
 public:
  Live<Node> wnd;  // the nearest widget above when the template names none
  FIELDS(wnd)
  static CloseWindowBtn& addPlain(Node& column, const char* name = "Btn_Close");

  Event<> onClose;

  void OnClick();
  void onWake() override;
};

}  // namespace Kelvo
