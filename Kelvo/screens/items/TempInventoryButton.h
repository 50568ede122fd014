#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

// Leads to what found no place in the bag, and tells how long it stays.
class TempInventoryButton : public WidgetBase {
 public:
  using WidgetBase::Show;
  void Show(Callback<> /*onClick*/) {}
  void Hide() {}
};

class TempInventoryWidget : public WidgetBase {};

}  // namespace Kelvo
