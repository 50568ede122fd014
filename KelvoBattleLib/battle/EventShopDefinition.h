#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// The rules of shops that appear in the world for a while.
struct EventShopDefinition {
  static constexpr int REFRESH_COUNT_MAX = 3;
  static constexpr int ITEM_BUYABLE_COUNT = 3;
  static constexpr int ITEM_LIST_MAX = 30;
  static constexpr int ITEM_PICK_MAX = 10;
  static constexpr int STORE_DESTROY_TIME = 3600;

  ENUM(ShopType, None, ManagerProduct, MonsterReward);

  struct Item : Record {
    Text storeId = "";
    int buyableCount = ITEM_BUYABLE_COUNT;  // purchases still possible
    FIELDS(storeId, buyableCount)
    friend std::string toText(const Item& item);
  };

  static int GetCalcRefreshCrystalCost(int count);  // after so many refreshes; the largest number when none is left
};

}  // namespace KelvoBattleLib
