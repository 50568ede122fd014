#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

// Shows one of several widgets and hides the others.
class SelectiveView : public Object {
 public:
  explicit SelectiveView(List<Live<WidgetBase>> items) : items_(std::move(items)) {}
  void select(const Live<WidgetBase>& item) {
    for (auto& one : items_)
      if (one) one->Show(one == item);
  }

 private:
  List<Live<WidgetBase>> items_;
};

}  // namespace Kelvo
