/*
 * Checks the search, exchange and copy rules of pets, and the copying of vehicles. The fixture
 * adds the pet rows that the records refer to by id.
 */
#include "KelvoBattleLib/model/items/PetRecords.h"

#include "KelvoBattleLib/model/ModelChecks.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/PetUpgradeTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace KelvoBattleLib {
namespace {

class Pets : public WithItems {
 protected:
  Pets() {
    // The two grades lie on either side of the exchange limit: S is just too low, RS is enough.
    for (auto [id, grade] : {std::pair{"cat", GradeType::S}, {"wolf", GradeType::RS}}) {
      auto row = make<PetData>();
      row->id = id;
      row->grade = grade;
      row->search = 20;
      table<PetTable>()->Add(row);
    }
  }
  PetSchema cat{1, 7, "cat"};
};

TEST_F(Pets, GoSearching) {
  FixedClock clock;
  EXPECT_FALSE(cat.isSearching() || cat.isSearchingFinished());
  cat.searchEndTime = TimeUtil::GetCurrentUSec() + 1;
  EXPECT_TRUE(cat.isSearching() && !cat.isSearchingFinished());
  clock.pass(1);
  EXPECT_TRUE(cat.isSearchingFinished());

  auto upgrades = table<PetUpgradeTable>();
  cat.level = 25;  // ignored
  EXPECT_EQ(cat.calcSearch(), 1.1f * 20);
  // Both generators have the same seed, so the second one repeats the draw made inside
  // getSearchRewardCount() and the expected count can be computed here.
  MersenneTwister random(5), same(5);
  EXPECT_EQ(upgrades->getSearchRewardCount(cat, random), int(std::nearbyint(same.Next(0.0f, 11.0f) * 0.1f)));
  // With a single rate left there is none for level 10, which gives 0.
  upgrades->abilityRateByLevel = {1};
  EXPECT_EQ(cat.calcSearch(), 0);
}

TEST_F(Pets, OfBetterGradesCanBeExchanged) {
  EXPECT_FALSE(cat.IsRebuyable());
  EXPECT_TRUE(PetSchema(2, 7, "wolf").IsRebuyable());
  EXPECT_FALSE(PetSchema(3, 7, "gone").IsRebuyable());
  cat.SetRebought();
  cat.SetFlag(PetVehicleFlag::Locked);
  // Only the bit of Locked is cleared: 4 | 2 is 6, and without 2 the 4 of Rebought remains.
  cat.UnsetFlag(PetVehicleFlag::Locked);
  EXPECT_TRUE(cat.IsRebought() && !cat.GetFlag(PetVehicleFlag::Locked));
}

TEST_F(Pets, CopyEverythingExceptKeysAndType) {
  PetSchema wolf(2, 8, "wolf");
  wolf.customName = "Rex";
  cat.CopyFrom(wolf);
  EXPECT_EQ(format("{0}", cat), "1 cat");
  EXPECT_EQ(cat.teamId, 7u);
  EXPECT_EQ(cat.customName, "Rex");

  VehicleSchema ox(1, 7, "ox"), horse(2, 8, "horse");
  horse.fatigue = 2.5f;
  horse.grade = 3;
  ox.CopyFrom(horse);
  EXPECT_EQ(format("{0}", ox), "1 ox 2.5 3");
  // The fixture adds no row for the ox, so the fallback of 1 applies.
  EXPECT_EQ(ox.maxFatigue(), 1);
}

}  // namespace
}  // namespace KelvoBattleLib
