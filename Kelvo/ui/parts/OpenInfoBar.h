#pragma once
#include "Kelvo/ui/windows/InfoBar.h"

namespace Kelvo {

// Selects the values that the info bar shows while its window is open. If several are open, the newest one decides.
// Windows without this component get an empty one, which hides the bar.
class OpenInfoBar : public Component {
 public:
  bool coin = false, cash = false, skillpoint = false, jobpoint = false, masterypoint = false, warppoint = false,
       topaz = false, mileage = false, arenapoint = false, skylight = false, wrappingpoint = false;
  Live<Rect> place;  // position of the bar; null for its usual place
  FIELDS(coin, cash, skillpoint, jobpoint, masterypoint, warppoint, topaz, mileage, arenapoint, skylight, wrappingpoint,
         place)

  void DoShow();
  void onEnable() override;
  void onDisable() override;

 private:
  List<InfoBarItem::ValueType> list_;                     // absent until first used
  static inline List<Live<OpenInfoBar>> opened_ = empty;  // oldest first
};

}  // namespace Kelvo
