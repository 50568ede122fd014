#pragma once
#include "Kelvo/ui/PopUpBase.h"

namespace Kelvo {

// Shows the number of the wave that begins.
class BattleWavePopup : public PopUpBase {
 public:
  void ShowWave(int area, int totalWaveNum);
};

}  // namespace Kelvo
