#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct RewardInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

class InfTowerDungeonResult : public WidgetWindow {
 public:
  Callback<> onReturnToField;
  void SetReward(int /*clearedStage*/, const Ref<RewardInfo>& /*reward*/) {}
};

}  // namespace Kelvo
