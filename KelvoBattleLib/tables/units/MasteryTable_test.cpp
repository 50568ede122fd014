/*
 * Checks how mastery lines become buffs, which amount each level gives, and how an id splits into
 * race and number.
 */
#include "KelvoBattleLib/tables/units/MasteryTable.h"

#include "KelvoBattleLib/tables/TableChecks.h"

namespace KelvoBattleLib {
namespace {

TEST(MasteryTable, ReturnsAmountsByRaceAndLevel) {
  // The 99 follows an empty cell and the 7 has no buff type, so both are dropped. "Knight" without
  // a number is no valid key, and the line after it is dropped too.
  auto table = loadTable<MasteryTable>(
      "Knight,2,Icon/a/sword,MaxHp,10,20,5%,,99\n,x,y,Strength,1%\n,,,,7\n"
      "Knight,,,MaxHp,1\n,,,MaxHp,1\n"  // without a key
      "Archer,0\n,,,Agility,3\n"
      "Knight,0\n",
      "Knight,2,Icon/a/sword.png,MaxHp,10,20,5%\n,,,Strength,1%\nArcher,0,,Agility,3\nKnight,0,\n");
  auto row = table->Get("Knight.2");
  EXPECT_EQ(table->GetMasteries(RaceType("Knight")), (List<Ptr<const MasteryData>>{row, table->Get("Knight.0")}));
  EXPECT_TRUE(table->GetMasteries(RaceType("Mage")).isAbsent());
  EXPECT_EQ(row->getMaxLevel(), 3);
  EXPECT_EQ(table->Get("Knight.0")->getMaxLevel(), 0);

  auto amounts = [&](int buff) {
    std::string all;
    for (int level : {0, 1, 3}) {
      auto amount = row->buffs[buff]->getAmount(level);
      all += amount ? toText(*amount) + " " : "none ";
    }
    return all;
  };
  // Level 0 takes its type from the first value: points here, a percentage for the second buff,
  // which has no level 3.
  EXPECT_EQ(amounts(0), "0.0 10.0 5% ");
  EXPECT_EQ(amounts(1), "0% 1% none ");
  EXPECT_EQ(toText(*MasteryBuf().getAmount(0)), "0.0");
}

TEST(MasteryData, SplitsItsId) {
  MasteryData row;
  // Only the dot separates the parts; "@event" stays in the race name.
  row.SetId("Knight@event.12");
  EXPECT_EQ(row.raceType, RaceType("Knight@event"));
  EXPECT_EQ(row.masteryType, 12);
  EXPECT_EQ(row.GetId(), "Knight@event.12");
  EXPECT_THROW(row.SetId("Knight"), Error);
}

}  // namespace
}  // namespace KelvoBattleLib
