#pragma once
#include "Kelvo/ui/parts/ImageMarkWidget.h"

namespace Kelvo {

// Marks the tab of the field in which the hero is.
class MyLocationWidget : public ImageMarkWidget {
 public:
  FIELDS(base<ImageMarkWidget>(this))
  void OnApply(const Text& text) override;
};

}  // namespace Kelvo
