/*
 * Checks the pet and vehicle tables together, since their formats are alike: defaults for empty
 * cells, groups and grades, and what lookups return for missing levels, types and ids. Most cases
 * load a table from text and compare it with its tidy form before querying it.
 */
#include "KelvoBattleLib/tables/units/PetTable.h"

#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "KelvoBattleLib/tables/units/PetAbilityTable.h"
#include "KelvoBattleLib/tables/units/PetSkillLevelTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"

namespace KelvoBattleLib {
namespace {

TEST(PetTable, UsesDefaultsForEmptyCells) {
  // The line without an id is dropped, the unknown food becomes None, and "gold" is accepted in
  // lower case.
  auto table = loadTable<PetTable>(
      "wolf,Wolf,S,,,1;2;3,2;2;2,3,4,5,type2,6,no_such_food,7,8,gold,9,0.5,0.25\ncat,Cat,,a;b,Icon/a/cat\n,Dog\n",
      "wolf,Wolf,S,,,1;2;3,2;2;2,3,4,5,type2,6,None,7,8,Gold,9,0.5,0.25\n"
      "cat,Cat,C,a;b,Icon/a/cat.png,0;0;0,1;1;1,2,2,1,MaxCount,1,None,1,1,Topaz,0,0,0\n");
  EXPECT_EQ(table->getListsByGroup("b").size(), 1);
  EXPECT_TRUE(table->getListsByGroup("c").isAbsent());
}

TEST(VehicleTable, FindsOtherVehiclesOfTheSameGrade) {
  std::string defaults = ",,,0,0,100,,,0;0;0,0;0;0,0;0;0,1,2,2,1,1,Topaz,1,,,1,1,";
  // 22 commas leave the 21 cells between groups and grade empty; defaults holds what these cells
  // are written as.
  std::string grade(22, ',');
  auto table = loadTable<VehicleTable>(
      "horse,a;b" + grade + "S\nox,a" + grade + "A\nmule," + grade + "A\nstag,b" + grade + "S\n",
      "horse,a;b" + defaults + "S,0,0\nox,a" + defaults + "A,0,0\nmule," + defaults + "A,0,0\nstag,b" + defaults +
          "S,0,0\n");
  EXPECT_EQ(table->getListsByGroup("a"), (VehicleTable::Rows{table->Get("horse"), table->Get("ox")}));
  EXPECT_EQ(table->getListByGrade(GradeType::A, false, nullptr).size(), 2);
  // The ox gets false although the mule shares its grade. The mule is in no group, while the ox,
  // which is in one, makes the mule true.
  const std::pair<const char*, bool> cases[] = {{"horse", true}, {"ox", false}, {"mule", true}, {"gone", false}};
  for (auto [type, other] : cases) EXPECT_EQ(table->IsReboughtable(VehicleSchema(1, 2, type)), other) << type;

  // Not loaded from text, so this uses the built-in ids, at indexes 0 to 2.
  VehicleUpgradeTable upgrades;
  EXPECT_EQ(upgrades.getSummonLevel("summonvehicle_2"), 1);
  EXPECT_EQ(upgrades.getSummonLevel("x"), -1);
  EXPECT_TRUE(upgrades.getSummonVehicleStoreId(3).isAbsent());
}

TEST(PetAbilityTable, ReturnsBuffsByLevel) {
  // A level line has room for 10 buffs of two cells. Two buffs leave 16 cells empty, and one
  // leaves 18.
  std::string none(16, ',');
  // The first line belongs to no id and is dropped. A 0 in the id cell continues "cat", whose
  // second line for level 5 is ignored. The 7 without a buff type is dropped, so Strength moves
  // up.
  auto table =
      loadTable<PetAbilityTable>(",1,MaxHp,9\ncat,x,y\n,5,MaxHp,10%,,7,Strength,3\n0,1,MaxHp,5\n,5,unread,99\ndog\n",
                                 "cat" + std::string(20, ',') + "\n,1,MaxHp,5" + std::string(18, ',') +
                                     "\n,5,MaxHp,10%,Strength,3" + none + "\ndog" + std::string(20, ',') + "\n");
  EXPECT_EQ(table->getPetAbilityData("cat", 1)->buffs.size(), 1);
  // Levels 0, 3 and 7 have no line and fall back to 5.
  for (int level : {0, 3, 5, 7}) EXPECT_EQ(table->getPetAbilityData("cat", level)->level, 5) << level;
  EXPECT_FALSE(table->getPetAbilityData("dog", 1));
  EXPECT_FALSE(table->getPetAbilityData("cow", 1));

  auto vehicles = loadTable<VehicleAbilityTable>(
      "ox\n,2,MaxHp,5\n", "ox" + std::string(20, ',') + "\n,2,MaxHp,5" + std::string(18, ',') + "\n");
  EXPECT_EQ(vehicles->getVehicleAbilityData("ox", 9)->level, 2);
}

TEST(PetSkillLevelTable, HasAnAmountForEachType) {
  auto table = loadTable<PetSkillLevelTable>("0,12%,3\n5,,,,,,7%\n", "0,12%,3,0,0,0,0\n5,0,0,0,0,0,7%\n");
  // Type 2 is an empty cell, while 6 and -1 lie outside the list.
  const std::pair<int, const char*> cases[] = {{0, "12%"}, {1, "3.0"}, {2, "0.0"}, {6, "0.0"}, {-1, "0.0"}};
  for (auto [type, amount] : cases) EXPECT_EQ(toText(table->Get(0)->GetValue(type)), amount) << type;
}

}  // namespace
}  // namespace KelvoBattleLib
