#include "Kelvo/Classes.h"

#include "Kelvo/screens/options/OptionWindow.h"
#include "Kelvo/screens/shortcuts/ShortcutItemWidget.h"
#include "Kelvo/screens/shortcuts/ShortcutManageWindow.h"

namespace Kelvo {

void addScreenClasses() {
  addComponentClasses({
      &componentClass<OptionAccountWindow>(),
      &componentClass<OptionGameFuncWindow>(),
      &componentClass<OptionInfoWindow>(),
      &componentClass<OptionNationWindow>(),
      &componentClass<OptionNationWindowBtn>(),
      &componentClass<OptionRadio>(),
      &componentClass<OptionSlider>(),
      &componentClass<OptionSystemWindow>(),
      {&componentClass<OptionWindow>(), "ui/OptionWindow.template"},
      &componentClass<ShortcutItemBtn>(),
      &componentClass<ShortcutItemBtnGroup>(),
      &componentClass<ShortcutItemWidget>(),
      &componentClass<ShortcutManageItem>(),
      &componentClass<ShortcutManageSlot>(),
      {&componentClass<ShortcutManageWindow>(), "ui/ShortcutManageWindow.template"},
  });
}

}  // namespace Kelvo
