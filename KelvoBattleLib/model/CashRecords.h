#pragma once
#include "KelvoBattleLib/model/Schemas.h"

namespace KelvoBattleLib {

// The store through which a player pays.
ENUM(Platform, None, Android = 100, iOS = 200, OneStore = 300, GalaxyStore = 400);

// How one payment was made up.
struct CashUseInfo {
  int64_t realCash = 0;  // of bought crystals
  int64_t noneRealCash = 0;
};

// The account's crystals: free ones, and bought ones by the platform that sold them.
struct CashSchema : SchemaBase {
  TYPE_CODE(344)
  int64_t cash_free = 0;
  int64_t cash_ios = 0;
  int64_t cash_android = 0;
  int64_t cash_exe = 0;  // bought elsewhere
  int64_t cash_onestore = 0;
  int64_t cash_smstore = 0;
  FIELDS(base<SchemaBase>(this), cash_free, cash_ios, cash_android, cash_exe, cash_onestore, cash_smstore)

  // Whether all bought crystals pay everywhere, or only where they were bought.
  static inline bool CrystalUnified = true;
  // In which they are spent, behind those of the player's own platform.
  static constexpr Platform PlatformUseOrder[] = {Platform::Android, Platform::OneStore, Platform::GalaxyStore,
                                                  Platform::iOS};

  int64_t GetTotalCash(Platform platform) const;     // what the player can spend there
  int64_t getCashPlatform(Platform platform) const;  // bought crystals to show there

  // Any other platform than the four stores is logged, and has nothing.
  int64_t GetRealCashOfPlatform(Platform platform) const;
  void SetRealCashOfPlatform(Platform platform, int64_t val);
  void AddBought(Platform platform, int64_t crystal);  // of any platform

  // Take as much of `point` as there is, leave the rest in it and answer what they took. Bought crystals go first.
  int64_t UseRealCash(Platform platform, int64_t& point);
  int64_t UseFreeCash(int64_t& point) { return DoUseNoneRealCash(cash_free, point); }

 private:
  int64_t DoUseRealCash(Platform platform, int64_t& use);
  static int64_t DoUseNoneRealCash(int64_t& owned, int64_t& use);
};

// Credit of bought crystals.
struct CashPurchaseInfo : Record {
  Platform platform{};
  Text storeId;
  int64_t crystal = 0;
  FIELDS(platform, storeId, crystal)
};

}  // namespace KelvoBattleLib
