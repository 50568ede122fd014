#pragma once
#include "Kelvo/ui/windows/PopUpBase.h"

namespace Kelvo {

// Shows the level that was reached, and goes by itself.
class LevelUpPopUp : public PopUpBase {
 public:
  float closeDelay = 5;
  Live<Label> tmp_level;
  FIELDS(closeDelay, tmp_level)
  void Show(int level);
};

}  // namespace Kelvo
