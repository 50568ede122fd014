#pragma once
#include "KelvoBattleLib/model/Schemas.h"

namespace KelvoBattleLib {

// The store through which a player pays.
ENUM(Platform, None, Android = 100, iOS = 200, OneStore = 300, GalaxyStore = 400);

// The account's crystals: free ones, and bought ones by the platform that sold them.
struct CashSchema : SchemaBase {
  int64_t cash_free = 0;
  int64_t cash_ios = 0;
  int64_t cash_android = 0;
  int64_t cash_exe = 0;
  int64_t cash_onestore = 0;
  int64_t cash_smstore = 0;
  FIELDS(base<SchemaBase>(this), cash_free, cash_ios, cash_android, cash_exe, cash_onestore, cash_smstore)
};

// One credit of bought crystals.
struct CashPurchaseInfo : Record {
  Platform platform{};
  Text storeId;
  int64_t crystal = 0;
  FIELDS(platform, storeId, crystal)
};

}  // namespace KelvoBattleLib
