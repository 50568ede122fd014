#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// The rules of shops that appear in the world for a while.
struct EventShopDefinition {
  static constexpr int REFRESH_COUNT_MAX = 3;
  static constexpr int ITEM_BUYABLE_COUNT = 3;
  static constexpr int ITEM_LIST_MAX = 30;
  static constexpr int ITEM_PICK_MAX = 10;
  static constexpr int STORE_DESTROY_TIME = 3600;  // seconds
  static constexpr const char* DAILY_RESET_TIME_NAME = "event_shop_daily_reset_time";
  static constexpr int DAILY_RESET_TIME_HOURS = 0;

  ENUM(ShopType, None, ManagerProduct, MonsterReward);
  ENUM(RefreshCrystalCost, First = 0, Step_1 = 100, Step_2 = 200);

  struct Item : Record {
    Text storeId = "";
    int buyableCount = ITEM_BUYABLE_COUNT;  // purchases still possible
    FIELDS(storeId, buyableCount)

    bool IsValid() const { return !storeId.isEmpty(); }
    bool Usable() const { return buyableCount > 0; }
    bool HaveBought() const { return buyableCount < ITEM_BUYABLE_COUNT; }
    friend std::string toText(const Item& item);
  };

  static int GetCalcRefreshCrystalCost(int count);  // after so many refreshes; the largest number when none is left
};

}  // namespace KelvoBattleLib
