#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// Asks the player to rate the game in the store, once per device.
class AppReviewMgr : public Module<AppReviewMgr> {
 public:
  static constexpr int TargetQuestId = 202;  // story quest after which a player knows the game
  void callAppReview();

  Routine Init() override { co_return; }

 private:
  Routine ask();
};

}  // namespace Kelvo
