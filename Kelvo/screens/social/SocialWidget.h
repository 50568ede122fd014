#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

// The people of the field.
class SocialWidget : public WidgetBase {
 public:
  bool isOpened() const { return false; }
  void OpenOrClose() {}
};

}  // namespace Kelvo
