#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

// What one should know about a monster, beside something on the screen.
class MonsterToolTip : public WidgetBase {
 public:
  using WidgetBase::Show;
  void Show(const Text& /*spawnInfoId*/, Live<Node> /*linked*/) {}
  void Hide() {}
};

}  // namespace Kelvo
