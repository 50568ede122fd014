#pragma once
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/motion/PositionTween.h"

namespace Kelvo {

// A tab that slides panels in and out.
class ToggleSlide : public Component {
 public:
  Live<TabMenu> tab;
  List<Live<PositionTween>> transitions = empty;
  FIELDS(tab, transitions)

  void onBegin() override;

 private:
  void toggle(TabMenu& pressed);
};

}  // namespace Kelvo
