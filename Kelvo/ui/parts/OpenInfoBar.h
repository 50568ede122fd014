#pragma once
#include "Kelvo/ui/windows/InfoBar.h"

namespace Kelvo {

// Shows these values in the info bar while its window is there. The newest of several decides. A window that has none
// gets an empty one, which hides the bar.
class OpenInfoBar : public Component {
 public:
  bool coin = false, cash = false, skillpoint = false, jobpoint = false, masterypoint = false, warppoint = false,
       topaz = false, mileage = false, arenapoint = false, skylight = false, wrappingpoint = false;
  Live<Rect> place;  // where the bar stands meanwhile; none for the upper edge
  FIELDS(coin, cash, skillpoint, jobpoint, masterypoint, warppoint, topaz, mileage, arenapoint, skylight, wrappingpoint,
         place)

  void DoShow();
  void onEnable() override;
  void onDisable() override;

 private:
  List<InfoBarItem::ValueType> list_;                     // absent until it is first needed
  static inline List<Live<OpenInfoBar>> opened_ = empty;  // the oldest first
};

}  // namespace Kelvo
