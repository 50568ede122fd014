/*
 * Registers the shortcut window through addWindows, and the buttons, slots and widgets of the
 * shortcuts through addComponents.
 */
#include "Kelvo/Classes.h"

#include "Kelvo/screens/shortcuts/ShortcutItemWidget.h"
#include "Kelvo/screens/shortcuts/ShortcutManageWindow.h"

namespace Kelvo {

void addShortcutClasses() {
  addWindows<ShortcutManageWindow>();
  addComponents<ShortcutItemBtn, ShortcutItemBtnGroup, ShortcutItemWidget, ShortcutManageItem, ShortcutManageSlot>();
}

}  // namespace Kelvo
