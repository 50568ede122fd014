/*
 * Tests how points are added, spent and compared with prices. The fixture installs a
 * checkValidValue callback that turns each report into a line of text, so a test can check the
 * balance, the log and the reported changes side by side. The helpers add and refusal pass the
 * shared log to the character, so entries pile up over the calls of one test.
 */
#include <gmock/gmock.h>

#include "KelvoBattleLib/model/TeamChecks.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;
using enum RewardType;

class Points : public WithCharacter {
 protected:
  Points() {
    character->checkValidValue = [this](RewardType type, int64_t balance, int64_t change) {
      changes.push_back(format("{0} {1} {2}", type, balance, change));
    };
  }
  // The callback captures this, and changes is destroyed before the character in the base class,
  // so the callback must be removed first.
  ~Points() override { character->checkValidValue = nullptr; }
  int64_t add(RewardType type, int64_t point) {
    character->addPoint(make<PointElem>(type, point), log);
    return character->getPoint(type);
  }
  // Returns the message of the refusal, or an empty string if the payment went through.
  std::string refusal(RewardType type, int64_t point) {
    try {
      character->reducePoint(type, point, log);
    } catch (const Error& error) {
      return error.what();
    }
    return "";
  }

  TeamInfo::PointLog log;
  std::vector<std::string> changes;
};

TEST_F(Points, AreAddedWithoutLimits) {
  constexpr int64_t high = int64_t(1) << 32;
  EXPECT_EQ(add(Gold, high), high);
  // Starting from 2^32, adding -2^32 - 5 leaves -5: addPoint sets no lower bound.
  EXPECT_EQ(add(Gold, -high - 5), -5);
  EXPECT_EQ(add(Mileage, 3), 3);
  EXPECT_EQ(add(Topaz, high + 4), 4);  // wraps at 32 bits
  EXPECT_EQ(add(WarpPoint, 1) + add(ArenaPoint, 2) + add(SkyLight, 3), 6);
  EXPECT_EQ(add(Crystal, 8), 8);
  EXPECT_EQ(add(Exp, 9), 0);
  // Nine additions are logged but only eight are reported, because Exp has no balance to store.
  EXPECT_EQ(log.size(), 9);
  EXPECT_THAT(changes, ElementsAre("Gold 4294967296 4294967296", "Gold -5 -4294967301", "Mileage 3 3",
                                   "Topaz 4294967300 4294967300", "WarpPoint 1 1", "ArenaPoint 2 2", "SkyLight 3 3",
                                   "Crystal 8 8"));
}

TEST_F(Points, AreSpentOnlyIfThereAreEnough) {
  character->team->gold = 10;
  character->cash->cash_free = 10;
  EXPECT_EQ(refusal(Gold, 11), "insufficientpoint_Gold");
  EXPECT_EQ(refusal(Level, 1), "insufficientpoint_Level");
  EXPECT_EQ(refusal(Crystal, 11), "insufficientpoint_crystal");
  // Refused payments must leave neither a log entry nor a report.
  EXPECT_TRUE(log.isAbsent() && changes.empty());

  EXPECT_FALSE(character->reducePoint(Gold, 4, log));
  // A payment of zero is accepted and still logged and reported.
  EXPECT_FALSE(character->reducePoint(Gold, 0, log));
  EXPECT_EQ(character->getPoint(Gold), 6);
  EXPECT_THAT(log.convertAll(&PointElem::point), ElementsAre(-4, 0));
  EXPECT_THAT(changes, ElementsAre("Gold 6 -4", "Gold 6 0"));
}

TEST_F(Points, OfBoughtCrystalsAreSpentFirst) {
  character->platform = Platform::iOS;
  // An iOS character can spend the 10 crystals bought on each of these five platforms, which makes
  // 50.
  for (auto platform : {Platform::iOS, Platform::OneStore, Platform::GalaxyStore, Platform::Android, Platform::None}) {
    CashPurchaseInfo bought;
    bought.platform = platform;
    bought.crystal = 10;
    character->addCashCrystal(bought);
  }
  EXPECT_TRUE(changes.empty());
  add(Crystal, 7);
  // 57 crystals are available. Paying 52 uses up the 50 bought ones and 2 of the 7 free ones,
  // which leaves 5.
  auto paid = character->reducePoint(Crystal, 52, log);
  ASSERT_TRUE(paid);
  EXPECT_EQ(paid->realCash, 50);
  EXPECT_EQ(paid->noneRealCash, 2);
  EXPECT_EQ(character->getPoint(Crystal), 5);
  EXPECT_EQ(changes.back(), "Crystal 5 -52");
}

TEST_F(Points, AreComparedWithPrices) {
  using enum BuyItem::ResultType;
  const std::pair<RewardType, BuyItem::ResultType> codes[] = {
      {Gold, InsufficientGold},         {Crystal, InsufficientCrystal},     {Mileage, InsufficientMileage},
      {Topaz, InsufficientTopaz},       {WarpPoint, InsufficientWarpPoint}, {ArenaPoint, InsufficientArenaPoint},
      {SkyLight, InsufficientSkyLight}, {Exp, InsufficientPoint},
  };
  for (auto [type, code] : codes) {
    BuyItem::ResultType err{};
    EXPECT_FALSE(character->hasPoint(type, 1, err));
    EXPECT_EQ(err, code);
    // With a balance of 0, a price of -1 passes in the overload with an error code but not in the
    // plain one.
    EXPECT_TRUE(character->hasPoint(type, -1, err));
    EXPECT_EQ(err, Ok);
    EXPECT_FALSE(character->hasPoint(type, -1));
    EXPECT_TRUE(character->hasPoint(PointElem(type, 0)));
  }
}

}  // namespace
}  // namespace KelvoBattleLib
