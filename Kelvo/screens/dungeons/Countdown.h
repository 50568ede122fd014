#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

// Counts seconds down to 0 before the player's eyes.
class Countdown : public WidgetBase {
 public:
  void Set(float /*seconds*/, Callback<> /*onEnd*/) {}
  void Stop() {}
};

}  // namespace Kelvo
