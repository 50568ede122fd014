/*
 * Registers the three shop windows as windows, and the menu and detail windows nested in two of
 * them as components.
 */
#include "Kelvo/Classes.h"

#include "Kelvo/screens/shops/CollectorShopWindow.h"
#include "Kelvo/screens/shops/EventShopWindow.h"
#include "Kelvo/screens/shops/NpcShopWindow.h"

namespace Kelvo {

void addShopClasses() {
  addWindows<NpcShopWindow, CollectorShopWindow, EventShopWindow>();
  addComponents<NpcShopMenuWindow, NpcShopDetailWindow, EventShopDetailWindow>();
}

}  // namespace Kelvo
