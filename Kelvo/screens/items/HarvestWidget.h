#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
class Entity;
struct RewardInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

// How far the hero is with what he gathers, or does for some time.
class HarvestWidget : public Component {
 public:
  Ref<RewardInfo> rewardInfo;  // of what he gathered last
  virtual void show(float harvestTime, Entity* target, const Text& message) = 0;
  virtual void hide(bool finished, bool success) = 0;
  virtual void dropJobExp() = 0;  // that is still being shown
};

}  // namespace Kelvo
