#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace KelvoBattleLib {
struct RewardInfo;
}

namespace Kelvo {

// Hints that open as the player meets new things.
class GameGuideMgr : public Module<GameGuideMgr> {
 public:
  virtual void judgeGameGuide_Reward(const Ref<RewardInfo>& reward) = 0;
};

}  // namespace Kelvo
