#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class ProposeRequestWindow : public WidgetWindow {
 public:
  void Set(uint64_t /*teamId*/, const Text& /*name*/) {}
};

// Asks for the answer to a proposal, or tells it.
class ProposeResponseWidget : public WidgetBase {
 public:
  ENUM(WindowType, Arrived, Accepted, Rejected);
  using WidgetBase::Show;
  static void Show(WindowType /*type*/, const Text& /*name*/, uint64_t /*teamId*/, Callback<bool> /*onResponse*/) {}
};

}  // namespace Kelvo
