#pragma once
#include "KelvoBattleLib/model/Schemas.h"

namespace KelvoBattleLib {

// The app store that handles the player's payments.
ENUM(Platform, None, Android = 100, iOS = 200, OneStore = 300, GalaxyStore = 400);

// How a payment was split into bought and free crystals.
struct CashUseInfo {
  int64_t realCash = 0;  // bought crystals
  int64_t noneRealCash = 0;
};

// The crystals of an account: free ones, and bought ones by platform.
struct CashSchema : SchemaBase {
  TYPE_CODE(344)
  int64_t cash_free = 0;
  int64_t cash_ios = 0;
  int64_t cash_android = 0;
  int64_t cash_exe = 0;  // bought outside of the four stores
  int64_t cash_onestore = 0;
  int64_t cash_smstore = 0;
  FIELDS(base<SchemaBase>(this), cash_free, cash_ios, cash_android, cash_exe, cash_onestore, cash_smstore)

  // If false, crystals bought in a store can only be spent on its platform.
  static inline bool CrystalUnified = true;
  // Order in which bought crystals are spent, after those of the player's own platform.
  static constexpr Platform PlatformUseOrder[] = {Platform::Android, Platform::OneStore, Platform::GalaxyStore,
                                                  Platform::iOS};

  int64_t GetTotalCash(Platform platform) const;     // all crystals that can be spent on the platform
  int64_t getCashPlatform(Platform platform) const;  // bought crystals to display on the platform

  // For platforms other than the four stores, these log an error, and the getter returns 0.
  int64_t GetRealCashOfPlatform(Platform platform) const;
  void SetRealCashOfPlatform(Platform platform, int64_t val);
  void AddBought(Platform platform, int64_t crystal);  // accepts any platform

  // Spend up to `point` crystals, subtract them from `point`, and return the number spent. Call UseRealCash() first.
  int64_t UseRealCash(Platform platform, int64_t& point);
  int64_t UseFreeCash(int64_t& point) { return DoUseNoneRealCash(cash_free, point); }

 private:
  int64_t DoUseRealCash(Platform platform, int64_t& use);
  static int64_t DoUseNoneRealCash(int64_t& owned, int64_t& use);
};

// Bought crystals to credit to an account.
struct CashPurchaseInfo : Record {
  Platform platform{};
  Text storeId;
  int64_t crystal = 0;
  FIELDS(platform, storeId, crystal)
};

}  // namespace KelvoBattleLib
