/*
 * Registers the battle power pop-up as a screen and its widget as a component.
 */
#include "Kelvo/Classes.h"

#include "Kelvo/screens/heroes/BattlePowerUpPopUp.h"

namespace Kelvo {

void addHeroClasses() {
  addScreens<BattlePowerUpPopUp>("ui/popups/");
  addComponents<BattlePowerWidget>();
}

}  // namespace Kelvo
