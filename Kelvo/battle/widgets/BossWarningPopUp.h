#pragma once
#include "Kelvo/ui/windows/PopUpBase.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

// A boss has come.
class BossWarningPopUp : public PopUpBase {
 public:
  virtual void Show(const RaceType& bossType) = 0;
};

}  // namespace Kelvo
