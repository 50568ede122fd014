#pragma once
#include "Kelvo/ui/WidgetWindow.h"

namespace KelvoBattleLib {
struct RewardInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

// How a dungeon ended, and what it gave. It stays until the player returns to the field.
class DungeonResult : public WidgetWindow {
 public:
  void Set(bool victory, bool rewardMailSent, Ref<RewardInfo> reward, Callback<> onReturnToField);
  bool Close() override { return false; }
  bool shouldBeOnCloseBtnList() const override { return true; }
};

}  // namespace Kelvo
