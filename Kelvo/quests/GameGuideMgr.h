#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace KelvoBattleLib {
struct RewardInfo;
}

namespace Kelvo {

ENUM(GameGuideType, Shortcut = 20, FieldBoss = 23);

// Hints that open as the player meets new things.
class GameGuideMgr : public Module<GameGuideMgr> {
 public:
  virtual void judgeGameGuide_Reward(const Ref<RewardInfo>& reward) = 0;
  virtual void judgeGameGuide_EtcAction(GameGuideType type, bool repeatable) = 0;
};

}  // namespace Kelvo
