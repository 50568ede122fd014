#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

// What a battle may give.
class RewardPreviewPanel : public WidgetBase {
 public:
  void Set(const Text& /*title*/, const List<Text>& /*rewardIds*/) {}
};

}  // namespace Kelvo
