/*
 * Builds the list of goods for a menu of the store, and shows lists of goods in a grid. A menu's
 * goods come from the table and pass the filters for locks, events and store groups before they
 * are sorted. Set turns a list into cells whose clicks raise onPicked.
 */
#include "Kelvo/screens/store/StorePanel.h"

#include <algorithm>

#include "Kelvo/core/contents/EventDataManager.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/screens/store/StoreHelper.h"
#include "Kelvo/screens/store/StoreListItem.h"
#include "Kelvo/screens/store/StoreLockManager.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(StorePanel)

StorePanel::Goods StorePanel::GetStoreItemList(StoreMenuCategory menu) {
  auto table = Data::table<StoreTable>();
  if (!table) return empty;
  auto goods = table->findByMenuCategory(menu, toText(KelvoBuildSetting::currentSetting().buildStage));
  // While a manager doesn't exist, its filter is skipped, so the list gets longer rather than
  // empty.
  if (auto locks = StoreLockManager::Instance) goods = locks->checkLocked(goods);
  if (auto events = EventDataManager::Instance) goods = events->checkUnable(goods);
  goods = StoreHelper::checkStoreGroup(goods);
  // Goods with equal order keep the sequence they had after the filters.
  std::ranges::stable_sort(goods, {}, [](auto& entry) { return entry->order; });
  return goods;
}

void StorePanel::Set(const Goods& goods) {
  if (grid)
    grid->show<StoreListItem>(*this, goods, [](StorePanel& self, auto& entry, auto& cell) {
      cell.Set(entry, false);
      cell.callback =
          whileAlive(self, [](StorePanel& self, Ptr<const StoreData> picked) { self.onPicked.raise(picked); });
    });
}

void StorePanel::DoInvalidate() {
  if (grid) grid->Refresh(true);
}

}  // namespace Kelvo
