#include "Kelvo/Classes.h"

#include "Kelvo/screens/shops/CollectorShopWindow.h"
#include "Kelvo/screens/shops/EventShopWindow.h"
#include "Kelvo/screens/shops/NpcShopWindow.h"

namespace Kelvo {

void addShopClasses() {
  addComponentClasses({
      window<NpcShopWindow>(),
      window<CollectorShopWindow>(),
      window<EventShopWindow>(),
      &componentClass<NpcShopMenuWindow>(),
      &componentClass<NpcShopDetailWindow>(),
      &componentClass<EventShopDetailWindow>(),
  });
}

}  // namespace Kelvo
