#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

// Button part that lights up when it is told to.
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
