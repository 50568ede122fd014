#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct RewardInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

class ClearRewardWidget : public WidgetBase {
 public:
  void Set(const Ref<RewardInfo>& /*reward*/) {}
};

}  // namespace Kelvo
