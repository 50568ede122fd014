#include <gmock/gmock.h>

#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/items/CombineTables.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"
#include "KelvoBattleLib/tables/items/HarvestTables.h"
#include "KelvoBattleLib/tables/items/ItemKindTables.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/items/StrengthenTables.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "TovakCoreLib/log/LogLines.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace KelvoBattleLib {
namespace {

using enum GradeType;

TEST(IdentifyGradeCostTable, GivesHigherGradesTheLastCount) {
  std::string line = "3,1,2,3,4,5,2,4,6,8,10\n";
  auto table = loadTable<IdentifyGradeCostTable>(line, line);
  const std::tuple<GradeType, int, int> cases[] = {{None, 1, 2}, {C, 1, 2}, {RS, 5, 10}, {U, 5, 10}};
  for (auto [grade, normal, high] : cases) {
    EXPECT_EQ(table->GetIdentifyCostCount(3, grade, false), normal);
    EXPECT_EQ(table->GetIdentifyCostCount(3, grade, true), high);
  }
  EXPECT_EQ(table->GetIdentifyCostCount(4, C, false), 0);
}

TEST(StrengthGradeTable, KeepsRankZero) {
  auto table = loadTable<StrengthGradeTable>(",0.5,0.25\n", "0,0.5,0.25,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0\n");
  EXPECT_EQ(table->GetProbRate(0, B), 0.25f);
  EXPECT_EQ(table->GetProbRate(1, B), 0);
}

TEST(StrengthenProbTable, PicksByWeight) {
  auto table =
      loadTable<StrengthenProbTable>("a,0;1,,,,1;0,70,0,20,10,-1,7\nb,0;0\n", "a,0;1,,,,1;0,70,0,20,10\nb,0;0,,,,\n");
  auto& row = *table->Get("a");
  MersenneTwister random(1), same(1);
  std::set<int> seen;
  for (int i = 0; i < 100; ++i) {
    float draw = same.Next(0.0f, 100.0f);
    int level = row.PickStrengthen(random);
    EXPECT_EQ(level, draw < 70 ? 0 : draw < 90 ? 2 : 3);
    seen.insert(level);
  }
  EXPECT_EQ(seen.size(), 3u);
  EXPECT_EQ(table->Get("b")->PickStrengthen(random), 0);
  EXPECT_EQ(row.PickOptionSlotNum(U), OptionSlotNum::Num2);
  EXPECT_EQ(row.PickOptionSlotNum(RS), OptionSlotNum::Num1);
  EXPECT_EQ(row.PickOptionSlotNum(A), OptionSlotNum::Num1);
  EXPECT_EQ(int(table->Get("b")->PickOptionSlotNum(C)), -1);
}

TEST(ItemCombineTable, AddsTheBoostOnTopOfTheBonus) {
  auto table = loadTable<ItemCombineTable>("a,r,0.3,0.5,Icon/a/b,gold,10,rune,2,4\nb\n",
                                           "a,r,0.3,0.5,Icon/a/b.png,Gold,10,Rune,2,4\nb,,0,0,,None,0,None,0,0\n");
  auto& row = *table->Get("a");
  EXPECT_FLOAT_EQ(row.CalcSuccessProb(false, 0.2f), 0.36f);
  EXPECT_FLOAT_EQ(row.CalcSuccessProb(true, 0.2f), 0.56f);
  EXPECT_FLOAT_EQ(row.CalcSuccessProb(false, -1), 0.3f);
  EXPECT_EQ(CombineInfo().MaxMaterialNum(), 40);
}

// Tables that look into others.
class Improvement : public WithTables {};

TEST_F(Improvement, AddsOptionSlotsUpToThree) {
  auto items = put<ItemTable>("HPPotion_01\nMPPotion_01,,,,,SlotExpand\n");
  edit(items->Get(ItemType::MPPotion_01)).exp = Amount::Point(2);
  std::string lines = "2,0.1,0.2,0.3,0.4,0.7,100\n4,1,1,1,1,1,1\n";
  auto table = loadTable<SlotAddProbTable>("0,1\n" + lines, lines);
  using enum ItemType;
  EXPECT_FLOAT_EQ(table->CalcSlotAddSuccessProb(1, MPPotion_01, B), 0.4f);
  EXPECT_EQ(table->CalcSlotAddSuccessProb(1, MPPotion_01, U), 1);
  EXPECT_EQ(table->CalcSlotAddSuccessProb(1, HPPotion_01, U), 0);
  EXPECT_EQ(table->CalcSlotAddSuccessProb(1, ItemType::None, U), 0);
  EXPECT_EQ(table->CalcSlotAddSuccessProb(2, MPPotion_01, U), 0);
  EXPECT_EQ(table->CalcSlotAddSuccessProb(3, MPPotion_01, U), 0);
}

TEST_F(Improvement, GathersByLevelOfResourceAndJob) {
  put<HarvestJobTable>("4,1.2,2\n");
  std::string line = "7,10,50,0\n";
  auto table = loadTable<HarvestTable>(line, line);
  auto chance = table->CalcCooltimeAndProbability({1, JobType::Fishing, 4}, "pond", 7);
  EXPECT_EQ(chance.cooltime, 5);
  EXPECT_FLOAT_EQ(chance.probability, 0.6f);

  LogLines log;
  chance = table->CalcCooltimeAndProbability({1, JobType::Fishing, 0}, "pond", 7);
  EXPECT_EQ(chance.cooltime, 1);
  EXPECT_EQ(chance.probability, 0);
  EXPECT_THAT(log.take(), testing::ElementsAre("E [ERROR on CalcCooltimeAndProbability] teamId:1 resrcData.id:pond "
                                               "resrcLv:7 job:Fishing jobLv:0 "));
}

TEST(ExtractTable, FindsItemsByNameAndLeavesUnknownMaterialsOut) {
  auto table = loadTable<ExtractTable>(
      "cat,Pet,true,5,hppotion_01,2,no_such_item,9,,,MPPotion_01,3\nhppotion_01,Costume\nno_such_item\n",
      "cat,Pet,TRUE,5,HPPotion_01,2,MPPotion_01,3\nhppotion_01,Costume,FALSE,0\nno_such_item,Item,FALSE,0\n");
  EXPECT_EQ(table->GetCategories(), (List<ExtractType>{ExtractType::Item, ExtractType::Costume, ExtractType::Pet}));
  EXPECT_EQ(table->Get("hppotion_01")->itemType, ItemType::HPPotion_01);
  EXPECT_EQ(table->Get("no_such_item")->itemType, ItemType::None);
  EXPECT_EQ(table->Get("cat")->itemType, ItemType::None);
  EXPECT_FALSE(table->Get("cat")->IsAvailable());
}

TEST(CraftTable, SortsRecipes) {
  auto table = loadTable<CraftTable>(
      "HPPotion_01,r,0.5,Alchemy,potions,,9,,,,3;7,,,,,MPPotion_01,2\nMPPotion_01,,,Alchemy,,,1,,,,3,,5,,true\n",
      "HPPotion_01,r,0.5,Alchemy,potions,FALSE,9,Gold,0,0,3;7,0,0%,0,FALSE,MPPotion_01,2\n"
      "MPPotion_01,,0,Alchemy,,FALSE,1,Gold,0,0,3,0,5,0,TRUE\n");
  Ptr<const CraftData> hp = table->Get(ItemType::HPPotion_01), mp = table->Get(ItemType::MPPotion_01);
  EXPECT_EQ(table->GetList(), (CraftTable::Recipes{mp, hp}));
  EXPECT_EQ(table->GetListByGroup(7), (CraftTable::Recipes{hp}));
  EXPECT_EQ(table->GetListByGroup(3).size(), 2);
  EXPECT_TRUE(table->GetListByGroup(5).isNone());
  EXPECT_EQ(table->GetCategories(JobType::Alchemy).size(), 2);
  EXPECT_EQ(hp->notifierId, "Alchemy.potions.HPPotion_01");
  EXPECT_EQ(mp->notifierId, "Alchemy..MPPotion_01");
  EXPECT_EQ(mp->getProb(), 0);

  TeamInfo team;
  team.craft = make<CraftInfo>();
  EXPECT_TRUE(hp->IsAvailable(nullptr));
  EXPECT_FALSE(mp->IsAvailable(nullptr));
  EXPECT_FALSE(mp->IsAvailable(&team));
  team.craft->availables.add(int(ItemType::MPPotion_01));
  EXPECT_TRUE(mp->IsAvailable(&team));
}

TEST(CraftGradeProbTable, DrawsForEachNumberOfSlots) {
  std::string lines = "1,0,0,0,0\n2,0,1,0,0\n";
  auto table = loadTable<CraftGradeProbTable>(lines, lines);
  MersenneTwister random(1), same(1);
  EXPECT_EQ(table->GetRandomOptionSlotNum(random, 9, 1), OptionSlotNum::Num1);
  EXPECT_EQ(table->GetRandomOptionSlotNum(random, 1, 1), OptionSlotNum::Num1);
  EXPECT_EQ(table->GetRandomOptionSlotNum(random, 2, 2), OptionSlotNum::Num3);
  for (int i = 0; i < 6; ++i) same.NextFloat();
  EXPECT_EQ(random.Next(), same.Next());
  EXPECT_EQ(CraftGradeProbJobTable().GetProbMultiple(1), 1);
  auto rates = loadTable<ItemCraftProbMultiTable>("0,0.5\n", "0,0.5\n");
  EXPECT_EQ(rates->GetMultiRate(0), 0.5f);
  EXPECT_EQ(rates->GetMultiRate(1), 1);
}

TEST(ItemKindTables, Load) {
  auto costumes = loadTable<MonsterInitialCostumeTable>(
      "Knight,HPPotion_01,MPPotion_01,,StrengthenStone_01\nArcher,HPPotion_01,no_such_item,MPPotion_01\n",
      "Knight,HPPotion_01,MPPotion_01\nArcher,HPPotion_01\n");
  RaceType knight("Knight"), wolf("Wolf");
  using enum ItemType;
  EXPECT_TRUE(costumes->Check(wolf, {}));
  EXPECT_FALSE(costumes->Check(wolf, {HPPotion_01}));
  EXPECT_TRUE(costumes->Check(knight, {MPPotion_01, HPPotion_01}));
  EXPECT_FALSE(costumes->Check(knight, {MPPotion_01, StrengthenStone_01}));
  auto kinds = loadTable<DisabledKindTypeTable>("Box\n", "Box\n");
  EXPECT_TRUE(kinds->Get(ItemKindType::Box));
  EXPECT_TRUE(kinds->CheckTableError());
  loadTable<CostumeKindTypeTable>("HPPotion_01,costumehatpremium\nNone\n", "HPPotion_01,CostumeHatPremium\n");
}

}  // namespace
}  // namespace KelvoBattleLib
