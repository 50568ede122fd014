/*
 * Builds the texts that describe a listing, tells the player's own listings from those of others,
 * and opens the details of goods. The functions keep no state.
 */
#include "Kelvo/screens/exchange/ExchangeHelper.h"

#include <algorithm>

#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/items/details/ItemDescWindow.h"
#include "Kelvo/screens/items/details/ItemDetailWindow.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/WithComma.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/StoreRecords.h"

namespace Kelvo::ExchangeHelper {

bool isOwn(const ExchangeSchema& listing) { return listing.teamId == Session::teamId(); }

Text nameOf(const ExchangeSchema& listing) {
  // A uid stands for one particular item. Without it the listing is a stack, named by type and
  // count.
  if (listing.itemUid != 0) return ItemDescTool::BuildNameWithStrengthen(*listing.GetItem(0));
  return ItemDescTool::BuildItemNameWithCount(ItemType(listing.itemType), listing.count);
}

Text priceOf(const ExchangeSchema& listing) {
  auto price = WithComma::Convert(listing.price);
  if (listing.count <= 1) return price;
  int unit = listing.unitPrice();
  // The first decimal of the unit price, cut off rather than rounded. For 1,000 crystals and 3
  // items, a unit of 333 leaves 0.33, so 333.3 is shown; 2,000 for 25 gives 80 without a decimal.
  int tenth = int((double(listing.price) / listing.count - unit) * 10);
  return price + "\n(" + WithComma::Convert(unit) + (tenth ? "." + std::to_string(tenth) : "") + ")";
}

void showDetails(Live<ItemDetailWindow> details, const Ref<IBelongItem>& goods) {
  if (!details || !goods) return;
  details->param = goods;
  details->showGrade = true;
  // Removed, since each redraw would show it again.
  SceneHelper::setActive(std::exchange(details->equipedInfo, nullptr), false);
  details->Show(true);
  SceneHelper::setActive(details->BtnsAll, false);
}

}  // namespace Kelvo::ExchangeHelper
