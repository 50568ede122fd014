#pragma once
#include "Kelvo/ui/windows/PopUpBase.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

class LabelLocalFormat;
class SfxHandle;

// A boss has come.
class BossWarningPopUp : public PopUpBase {
 public:
  Live<LabelLocalFormat> fmt;  // gets its name
  float closeDelay = 5;        // seconds
  FIELDS(fmt, closeDelay)
  static void plain(Node& node);

  void Show(const RaceType& bossType);
  void DoClose() override;

 private:
  Live<SfxHandle> sfxHandle_;
};

}  // namespace Kelvo
