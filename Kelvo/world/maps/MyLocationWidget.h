#pragma once
#include "Kelvo/ui/parts/ImageMarkWidget.h"

namespace Kelvo {

// Marks the tab of the hero's current field.
class MyLocationWidget : public ImageMarkWidget {
 public:
  FIELDS(base<ImageMarkWidget>(this))
  void OnApply(const Text& text) override;
};

}  // namespace Kelvo
