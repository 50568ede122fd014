#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

// A place in a ranking: a medal, a number, or none yet.
class RankingWidget : public WidgetBase {
 public:
  void Set(int /*rank*/) {}
};

}  // namespace Kelvo
