#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

// Highlights a button while it is switched on by over().
class BtnOver : public WidgetBase {
 public:
  Live<Node> overimg;
  FIELDS(overimg)
  void over();
  void overout();

  void onBegin() override { overout(); }
  void onFrame() override {}
};

}  // namespace Kelvo
