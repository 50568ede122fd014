#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct RewardInfo;
struct WorldBossData;
}  // namespace KelvoBattleLib

namespace Kelvo {

class WorldBossResult : public WidgetWindow {
 public:
  void Set(bool /*victory*/, Ptr<const WorldBossData> /*field*/, bool /*rewardMailSent*/,
           const Ref<RewardInfo>& /*reward*/, Callback<> /*onReturn*/) {}
};

}  // namespace Kelvo
