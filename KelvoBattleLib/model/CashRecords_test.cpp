/*
 * Tests the order in which crystals are spent and the effect of CrystalUnified, starting from 10
 * free, 5 Android, 7 iOS and 3 other crystals.
 */
#include "KelvoBattleLib/model/CashRecords.h"

#include <gtest/gtest.h>

#include "TovakCoreLib/log/LogLines.h"

namespace KelvoBattleLib {
namespace {

class Crystals : public testing::Test {
 protected:
  Crystals() {
    cash.cash_free = 10;
    cash.cash_android = 5;
    cash.cash_ios = 7;
    cash.cash_exe = 3;
  }
  // The switch is static, so a test that turns it off would otherwise affect the tests after it.
  ~Crystals() override { CashSchema::CrystalUnified = true; }

  CashSchema cash;
  LogLines log;
};

TEST_F(Crystals, BoughtCrystalsAreSpentFirst) {
  int64_t price = 20;
  EXPECT_EQ(cash.GetTotalCash(Platform::iOS), 25);
  EXPECT_EQ(cash.getCashPlatform(Platform::iOS), 12);
  // Takes 7 from iOS, 5 from Android and 3 from cash_exe, which leaves 5 of the 20 for the free
  // crystals.
  EXPECT_EQ(cash.UseRealCash(Platform::iOS, price), 15);
  EXPECT_EQ(cash.UseFreeCash(price), 5);
  EXPECT_EQ(price, 0);
  EXPECT_EQ(cash.GetTotalCash(Platform::iOS), 5);
  EXPECT_TRUE(log.take().empty());
}

TEST_F(Crystals, CanOnlyBeSpentInTheirStoreUnlessUnified) {
  CashSchema::CrystalUnified = false;
  int64_t price = 20;
  EXPECT_EQ(cash.GetTotalCash(Platform::iOS), 20);
  // Takes 7 from iOS and 3 from cash_exe, which can be spent on any platform, but leaves the
  // Android crystals alone.
  EXPECT_EQ(cash.UseRealCash(Platform::iOS, price), 10);
  EXPECT_EQ(cash.UseFreeCash(price), 10);
  EXPECT_EQ(cash.cash_android, 5);
  EXPECT_EQ(cash.getCashPlatform(Platform::None), 0);
  EXPECT_TRUE(log.take().empty());
}

TEST_F(Crystals, UnknownPlatformIsLogged) {
  int64_t price = 6;
  // None has no balance, so the 6 come from the others in order: 5 from Android, then 1 from iOS.
  EXPECT_EQ(cash.UseRealCash(Platform::None, price), 6);
  EXPECT_EQ(cash.cash_android, 0);
  EXPECT_EQ(cash.cash_ios, 6);
  EXPECT_EQ(log.take(), std::vector<std::string>(2, "E GetRealCash Invalid platform None"));
}

}  // namespace
}  // namespace KelvoBattleLib
