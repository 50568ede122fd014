#pragma once
#include "Kelvo/ui/windows/PopUpBase.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

class LabelLocalFormat;
class SfxHandle;

// Announces that a boss has appeared.
class BossWarningPopUp : public PopUpBase {
 public:
  Live<LabelLocalFormat> fmt;  // receives the name of the boss
  float closeDelay = 5;        // seconds
  FIELDS(fmt, closeDelay)
  void plain(Node& node);

  void Show(const RaceType& bossType);
  void DoClose() override;

 private:
  Live<SfxHandle> sfxHandle_;
};

}  // namespace Kelvo
