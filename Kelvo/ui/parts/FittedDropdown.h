#pragma once
#include "engine/ui/Dropdown.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A dropdown whose list is exactly as high as its options.
class FittedDropdown : public Dropdown {
 protected:
  void fillList() override;
};

}  // namespace Kelvo
