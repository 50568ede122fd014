#include "Kelvo/Classes.h"

#include "Kelvo/screens/options/CreditsWindow.h"
#include "Kelvo/screens/options/OptionWindow.h"

namespace Kelvo {

void addOptionClasses() {
  addComponentClasses({
      &componentClass<CreditsListItem>(),
      &componentClass<CreditsWindow>(),
      &componentClass<OptionAccountWindow>(),
      &componentClass<OptionGameFuncWindow>(),
      &componentClass<OptionInfoWindow>(),
      &componentClass<OptionNationWindow>(),
      &componentClass<OptionNationWindowBtn>(),
      &componentClass<OptionRadio>(),
      &componentClass<OptionSlider>(),
      &componentClass<OptionSystemWindow>(),
      window<OptionWindow>(),
  });
}

}  // namespace Kelvo
