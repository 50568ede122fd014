#include "Kelvo/Classes.h"

#include "Kelvo/screens/rewards/RewardPopUp.h"

namespace Kelvo {

void addRewardClasses() {
  addComponentClasses({
      &componentClass<RewardDicePopUp>(),
      {&componentClass<RewardPopUp>(), "ui/popups/rewardpopup.template"},
  });
}

}  // namespace Kelvo
