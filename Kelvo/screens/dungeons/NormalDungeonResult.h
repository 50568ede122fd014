#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct RewardInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

// What the hero brings home from a dungeon.
class NormalDungeonResult : public WidgetWindow {
 public:
  Callback<> onReturnToField;
  void SetCompleteReward(const Ref<RewardInfo>& /*reward*/) {}
  void SetReward(const Ref<RewardInfo>& /*reward*/) {}
};

}  // namespace Kelvo
