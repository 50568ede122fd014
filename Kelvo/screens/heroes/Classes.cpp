#include "Kelvo/Classes.h"

#include "Kelvo/screens/heroes/BattlePowerUpPopUp.h"

namespace Kelvo {

void addHeroClasses() {
  addComponentClasses({
      {&componentClass<BattlePowerUpPopUp>(), "ui/popups/BattlePowerUpPopUp.template"},
      &componentClass<BattlePowerWidget>(),
  });
}

}  // namespace Kelvo
