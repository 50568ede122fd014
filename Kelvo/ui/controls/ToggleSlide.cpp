/*
 * Makes a press on the tab flip its selection, then plays the transitions with the opposite of the
 * new state.
 */
#include "Kelvo/ui/controls/ToggleSlide.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ToggleSlide)

void ToggleSlide::onBegin() {
  tab->callback.clear();
  tab->callback.add(*this, &ToggleSlide::toggle);
}

void ToggleSlide::toggle(TabMenu& pressed) {
  pressed.setSelected(!pressed.selected());
  for (auto& transition : transitions) transition->Play(!pressed.selected());
}

}  // namespace Kelvo
