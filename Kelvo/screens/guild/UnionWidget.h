#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

// The allies in sight.
class UnionWidget : public WidgetBase {
 public:
  bool isOpened() const { return false; }
  void OpenOrClose() {}
};

}  // namespace Kelvo
