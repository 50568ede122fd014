#pragma once
#include "Kelvo/ui/windows/PopUpBase.h"

namespace Kelvo {

// Shows the new level, and closes after `closeDelay` seconds.
class LevelUpPopUp : public PopUpBase {
 public:
  float closeDelay = 5;
  Live<Label> tmp_level;
  FIELDS(closeDelay, tmp_level)
  void Show(int level);
};

}  // namespace Kelvo
