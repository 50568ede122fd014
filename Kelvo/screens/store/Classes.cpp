/*
 * Registers the store's windows and components with the game through one call of
 * addStoreClasses(). Ordinary windows go through addWindows, StoreResultWindow through addScreenAt
 * with a path for each of its layouts, and the parts that windows are built from through
 * addComponents.
 */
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
  addWindows<StoreWindow, StoreConfirmWindow, PackageBuyResultWindow, CouponWindow, StoreProbabilityWindow,
             RebuyWindow>();
  // Listed apart from the windows above because it names its own three layouts: big, small and
  // extra small.
  addScreenAt<StoreResultWindow>("ui/windows/StoreResultWindow_Big", "ui/windows/StoreResultWindow_Small",
                                 "ui/windows/StoreResultWindow_XSmall");
  // Nested classes such as StoreResultWindow::CardTable need their own entry too.
  addComponents<FullScreenBlockButton, StoreChangeNameWindow, StoreListItem, StoreMenu, StorePanel,
                StoreProbabilityListItem, StoreProbabilityListPanel, StoreRebuyWidget, StoreRecombineWidget,
                StoreResultItem, StoreResultItemAnimation, StoreResultMoveAnimation, StoreResultTimelineEvent,
                StoreResultWindow::CardTable>();
}

}  // namespace Kelvo
