/*
 * Registers the settings window through addWindows, and its pages, their controls and the credits
 * as components.
 */
#include "Kelvo/Classes.h"

#include "Kelvo/screens/options/CreditsWindow.h"
#include "Kelvo/screens/options/OptionWindow.h"

namespace Kelvo {

void addOptionClasses() {
  addWindows<OptionWindow>();
  addComponents<CreditsListItem, CreditsWindow, OptionAccountWindow, OptionGameFuncWindow, OptionInfoWindow,
                OptionNationWindow, OptionNationWindowBtn, OptionRadio, OptionSlider, OptionSystemWindow>();
}

}  // namespace Kelvo
