/*
 * Keeps and spends the crystals of an account. balanceOf() maps a store to its member, so the same
 * code can read, write and drain the four store balances. The amount to pay is passed by reference
 * and shrinks as each balance is drained, which lets one call continue where the last one stopped.
 * CrystalUnified is shared by all accounts and opens the balances of the other stores.
 */
#include "KelvoBattleLib/model/CashRecords.h"

#include <algorithm>

#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

RECORDS(CashSchema, CashPurchaseInfo)

// Returns null for platforms other than the four stores.
static int64_t CashSchema::* balanceOf(Platform platform) {
  switch (platform) {
    case Platform::Android:
      return &CashSchema::cash_android;
    case Platform::iOS:
      return &CashSchema::cash_ios;
    case Platform::OneStore:
      return &CashSchema::cash_onestore;
    case Platform::GalaxyStore:
      return &CashSchema::cash_smstore;
    default:
      return nullptr;
  }
}

static void logInvalid(Platform platform) { Logger::error(format("GetRealCash Invalid platform {0}", platform)); }

int64_t CashSchema::GetRealCashOfPlatform(Platform platform) const {
  if (auto balance = balanceOf(platform)) return this->*balance;
  logInvalid(platform);
  return 0;
}

void CashSchema::SetRealCashOfPlatform(Platform platform, int64_t val) {
  if (auto balance = balanceOf(platform))
    this->*balance = val;
  else
    logInvalid(platform);
}

void CashSchema::AddBought(Platform platform, int64_t crystal) {
  auto balance = balanceOf(platform);
  // Purchases from any other platform are credited to cash_exe, so none are lost and nothing is
  // logged.
  this->*(balance ? balance : &CashSchema::cash_exe) += crystal;
}

int64_t CashSchema::getCashPlatform(Platform platform) const {
  // The platform doesn't matter here. cash_exe is left out, and GetTotalCash() adds it separately.
  if (CrystalUnified) return cash_ios + cash_android + cash_onestore + cash_smstore;
  auto balance = balanceOf(platform);
  return balance ? this->*balance : 0;
}

int64_t CashSchema::GetTotalCash(Platform platform) const {
  return cash_free + cash_exe + (CrystalUnified ? getCashPlatform(platform) : GetRealCashOfPlatform(platform));
}

// Lowers both arguments by the smaller one, so neither drops below zero if both start at zero or
// more.
int64_t CashSchema::DoUseNoneRealCash(int64_t& owned, int64_t& use) {
  auto taken = std::min(owned, use);
  owned -= taken;
  use -= taken;
  return taken;
}

int64_t CashSchema::DoUseRealCash(Platform platform, int64_t& use) {
  // Works on a copy that must be written back. For a platform without a balance the copy is 0,
  // nothing is taken, and the getter and the setter log one error each.
  auto owned = GetRealCashOfPlatform(platform);
  auto taken = DoUseNoneRealCash(owned, use);
  SetRealCashOfPlatform(platform, owned);
  return taken;
}

int64_t CashSchema::UseRealCash(Platform platform, int64_t& point) {
  auto taken = DoUseRealCash(platform, point);
  // The player's own platform comes up again in this loop, but by then its balance or the amount
  // is used up, so it adds nothing.
  if (CrystalUnified)
    for (auto other : PlatformUseOrder) taken += DoUseRealCash(other, point);
  return taken + DoUseNoneRealCash(cash_exe, point);
}

}  // namespace KelvoBattleLib
