#include "Kelvo/Classes.h"

#include "Kelvo/screens/store/CouponWindow.h"
#include "Kelvo/screens/store/FullScreenBlockButton.h"
#include "Kelvo/screens/store/PackageBuyResultWindow.h"
#include "Kelvo/screens/store/StoreChangeNameWindow.h"
#include "Kelvo/screens/store/StoreConfirmWindow.h"
#include "Kelvo/screens/store/StoreListItem.h"
#include "Kelvo/screens/store/StorePanel.h"
#include "Kelvo/screens/store/StoreWindow.h"

namespace Kelvo {

void addStoreClasses() {
  addComponentClasses({
      window<StoreWindow>(),
      window<StoreConfirmWindow>(),
      window<PackageBuyResultWindow>(),
      window<CouponWindow>(),
      &componentClass<FullScreenBlockButton>(),
      &componentClass<StoreChangeNameWindow>(),
      &componentClass<StoreListItem>(),
      &componentClass<StoreMenu>(),
      &componentClass<StorePanel>(),
  });
}

}  // namespace Kelvo
