#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// Asks for a rating in the store, once on each device.
class AppReviewMgr : public Module<AppReviewMgr> {
 public:
  static constexpr int TargetQuestId = 202;  // of the story; who has done it knows the game
  void callAppReview();

  Routine Init() override { co_return; }

 private:
  Routine ask();
};

}  // namespace Kelvo
