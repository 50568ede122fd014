#pragma once
#include "engine/ui/Dropdown.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Dropdown whose list is as high as the options are.
class FittedDropdown : public Dropdown {
 protected:
  void fillList() override;
};

}  // namespace Kelvo
