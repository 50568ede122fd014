#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

// A panel beside a list of pets or vehicles, for which the player picks some. While it is shown, it gets the presses.
template <class Schema>
struct ISelectedFilter {
  virtual ~ISelectedFilter() = default;
  virtual bool IsActive() const = 0;
  virtual bool IsSelected(const Ref<Schema>& owned) const = 0;
  virtual void AddSelected(const Ref<Schema>& owned) = 0;  // or tells why not
  virtual bool RemoveIfSelected() const = 0;               // what is picked leaves the list
};

}  // namespace Kelvo
