#include "host/HostChecks.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace host {

TEST_F(LocalServer, ResellingGoodsMakesNoProfit) {
  for (auto [id, goods] : Data::table<StoreTable>()->GetAll()) {
    auto item = Data::GetItemData(goods->itemType);
    if (item && goods->priceInfo.paymentType == RewardType::Gold && item->sellPriceType == RewardType::Gold)
      EXPECT_LE(goods->count1 * item->sellPrice, goods->priceInfo.price) << id.str();
  }
}

}  // namespace host
