/*
 * Registers the reward pop-ups; only RewardPopUp gets a screen path.
 */
#include "Kelvo/Classes.h"

#include "Kelvo/screens/rewards/RewardPopUp.h"

namespace Kelvo {

void addRewardClasses() {
  addScreens<RewardPopUp>("ui/popups/");
  addComponents<RewardDicePopUp>();
}

}  // namespace Kelvo
