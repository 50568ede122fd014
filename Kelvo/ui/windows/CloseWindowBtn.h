#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A window's own close button.
class CloseWindowBtn : public Component {
 public:
  Live<Node> wnd;  // the node to close; defaults to the nearest WidgetBase above
  FIELDS(wnd)
  static CloseWindowBtn& addPlain(Node& column, const char* name = "Btn_Close");

  Event<> onClose;

  void OnClick();
  void onWake() override;
};

}  // namespace Kelvo
