#include "Kelvo/Classes.h"

#include "Kelvo/screens/store/CouponWindow.h"
#include "Kelvo/screens/store/FullScreenBlockButton.h"
#include "Kelvo/screens/store/PackageBuyResultWindow.h"
#include "Kelvo/screens/store/RebuyWindow.h"
#include "Kelvo/screens/store/StoreChangeNameWindow.h"
#include "Kelvo/screens/store/StoreConfirmWindow.h"
#include "Kelvo/screens/store/StoreListItem.h"
#include "Kelvo/screens/store/StorePanel.h"
#include "Kelvo/screens/store/StoreProbabilityWindow.h"
#include "Kelvo/screens/store/StoreResultWindow.h"
#include "Kelvo/screens/store/StoreWindow.h"

namespace Kelvo {

void addStoreClasses() {
  addComponentClasses({
      window<StoreWindow>(),
      window<StoreConfirmWindow>(),
      window<PackageBuyResultWindow>(),
      window<CouponWindow>(),
      window<StoreProbabilityWindow>(),
      window<RebuyWindow>(),
      {&componentClass<StoreResultWindow>(), "ui/windows/StoreResultWindow_Big.template"},
      {&componentClass<StoreResultWindow>(), "ui/windows/StoreResultWindow_Small.template"},
      {&componentClass<StoreResultWindow>(), "ui/windows/StoreResultWindow_XSmall.template"},
      &componentClass<FullScreenBlockButton>(),
      &componentClass<StoreChangeNameWindow>(),
      &componentClass<StoreListItem>(),
      &componentClass<StoreMenu>(),
      &componentClass<StorePanel>(),
      &componentClass<StoreProbabilityListItem>(),
      &componentClass<StoreProbabilityListPanel>(),
      &componentClass<StoreRebuyWidget>(),
      &componentClass<StoreRecombineWidget>(),
      &componentClass<StoreResultItem>(),
      &componentClass<StoreResultItemAnimation>(),
      &componentClass<StoreResultMoveAnimation>(),
      &componentClass<StoreResultTimelineEvent>(),
      &componentClass<StoreResultWindow::CardTable>(),
  });
}

}  // namespace Kelvo
