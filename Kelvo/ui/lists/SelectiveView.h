#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

// Several widgets of which one is shown.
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
