#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

// Makes one of several. `Set` opens it; the callback comes after each combine.
class PetCombineWidget : public WidgetBase {
 public:
  virtual void Set(Callback<> combineResult) = 0;
};
class VehicleCombineWidget : public WidgetBase {
 public:
  virtual void Set(Callback<> combineResult) = 0;
};

}  // namespace Kelvo
