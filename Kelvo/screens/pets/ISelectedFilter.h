#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

// A panel for which the player selects pets or vehicles in the list beside it. While it is shown, it receives the taps
// in that list.
template <class Schema>
struct ISelectedFilter {
  virtual ~ISelectedFilter() = default;
  virtual bool IsActive() const = 0;
  virtual bool IsSelected(const Ref<Schema>& owned) const = 0;
  virtual void AddSelected(const Ref<Schema>& owned) = 0;  // shows a toast if it can't be selected
  virtual bool RemoveIfSelected() const = 0;               // whether selected ones disappear from the list
};

}  // namespace Kelvo
