#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// Rules of the shops that appear in a field for a limited time.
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
    int buyableCount = ITEM_BUYABLE_COUNT;  // purchases left
    FIELDS(storeId, buyableCount)

    bool IsValid() const { return !storeId.isEmpty(); }
    bool Usable() const { return buyableCount > 0; }
    bool HaveBought() const { return buyableCount < ITEM_BUYABLE_COUNT; }
    friend std::string toText(const Item& item);
  };

  static int GetCalcRefreshCrystalCost(int count);  // cost after "count" refreshes; the largest int if none is left
};

}  // namespace KelvoBattleLib
