#include "Kelvo/Classes.h"

#include "Kelvo/screens/shortcuts/ShortcutItemWidget.h"
#include "Kelvo/screens/shortcuts/ShortcutManageWindow.h"

namespace Kelvo {

void addShortcutClasses() {
  addComponentClasses({
      &componentClass<ShortcutItemBtn>(),
      &componentClass<ShortcutItemBtnGroup>(),
      &componentClass<ShortcutItemWidget>(),
      &componentClass<ShortcutManageItem>(),
      &componentClass<ShortcutManageSlot>(),
      window<ShortcutManageWindow>(),
  });
}

}  // namespace Kelvo
