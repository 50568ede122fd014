/*
 * Checks the tables for identifying, strengthening, inheriting, combining, crafting and gathering.
 * Most tests load a short CSV text, compare it with the text written back, and then query the
 * table at its limits: missing rows, grades without a column and levels beyond the last one. Where
 * chance is involved, a second generator with the same seed is advanced by the expected number of
 * draws. If both then return the same next number, the code drew exactly that often, which matters
 * because an extra draw would shift all later results.
 */
#include <gmock/gmock.h>

#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/items/CombineTables.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"
#include "KelvoBattleLib/tables/items/HarvestTables.h"
#include "KelvoBattleLib/tables/items/ItemInheritTable.h"
#include "KelvoBattleLib/tables/items/ItemKindTables.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/items/ItemTierTables.h"
#include "KelvoBattleLib/tables/items/StrengthenTables.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "TovakCoreLib/log/LogLines.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace KelvoBattleLib {
namespace {

using enum GradeType;

TEST(IdentifyGradeCostTable, UsesTheLastCountForHigherGrades) {
  // After the rank 3 come five counts for normal items and five for the high variant. None uses
  // the first of each five, and grades above RS use the last.
  std::string line = "3,1,2,3,4,5,2,4,6,8,10\n";
  auto table = loadTable<IdentifyGradeCostTable>(line, line);
  const std::tuple<GradeType, int, int> cases[] = {{None, 1, 2}, {C, 1, 2}, {RS, 5, 10}, {U, 5, 10}};
  for (auto [grade, normal, high] : cases) {
    EXPECT_EQ(table->GetIdentifyCostCount(3, grade, false), normal);
    EXPECT_EQ(table->GetIdentifyCostCount(3, grade, true), high);
  }
  // There is no fallback between ranks: a missing one costs 0.
  EXPECT_EQ(table->GetIdentifyCostCount(4, C, false), 0);
}

TEST(StrengthGradeTable, KeepsRankZero) {
  // The empty first cell is read as rank 0 and the row is kept, whereas many other tables skip
  // such a line.
  auto table = loadTable<StrengthGradeTable>(",0.5,0.25\n", "0,0.5,0.25,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0\n");
  EXPECT_EQ(table->GetProbRate(0, B), 0.25f);
  EXPECT_EQ(table->GetProbRate(1, B), 0);
}

TEST(StrengthenProbTable, PicksByWeight) {
  // The -1 ends the list of weights, so the 7 after it is not read. The cells with semicolons hold
  // weights for the number of option slots, one cell per grade.
  auto table =
      loadTable<StrengthenProbTable>("a,0;1,,,,1;0,70,0,20,10,-1,7\nb,0;0\n", "a,0;1,,,,1;0,70,0,20,10\nb,0;0,,,,\n");
  auto& row = *table->Get("a");
  // Both generators start with the same seed, so the loop can predict each pick from its own draw.
  MersenneTwister random(1), same(1);
  std::set<int> seen;
  for (int i = 0; i < 100; ++i) {
    float draw = same.Next(0.0f, 100.0f);
    int level = row.PickStrengthen(random);
    // The weights 70, 0, 20 and 10 add up to 100. Draws below 70 give level 0, those below 90 give
    // level 2 and the rest level 3. Level 1 has weight 0 and can't come up.
    EXPECT_EQ(level, draw < 70 ? 0 : draw < 90 ? 2 : 3);
    seen.insert(level);
  }
  EXPECT_EQ(seen.size(), 3u);
  EXPECT_EQ(table->Get("b")->PickStrengthen(random), 0);
  // U has no cell of its own and gets the result of the first one, 0;1, which allows only two
  // slots.
  EXPECT_EQ(row.PickOptionSlotNum(U), OptionSlotNum::Num2);
  EXPECT_EQ(row.PickOptionSlotNum(RS), OptionSlotNum::Num1);
  // The cell for A is empty, which gives one slot. Weights that are present but all 0, as in row
  // b, give -1 instead.
  EXPECT_EQ(row.PickOptionSlotNum(A), OptionSlotNum::Num1);
  EXPECT_EQ(int(table->Get("b")->PickOptionSlotNum(C)), -1);
}

TEST(ItemRankProbTable, UsesTheNearestProbabilityForOtherGrades) {
  // Five probabilities for rewards are followed by five for crafting. Rank 0 is a valid key here.
  std::string line = "0,0.5,0.3,0.1,0.07,0.03,0.4,0,0,0,0.2\n";
  auto table = loadTable<ItemRankProbTable>(line, line);
  const std::tuple<GradeType, float, float> cases[] = {
      {None, 0.5f, 0.4f}, {C, 0.5f, 0.4f}, {RS, 0.03f, 0.2f}, {U, 0.03f, 0.2f}};
  for (auto [grade, reward, craft] : cases) {
    EXPECT_EQ(table->GetRewardProb(0, grade), reward);
    EXPECT_EQ(table->GetCraftProb(0, grade), craft);
  }
  EXPECT_EQ(table->GetRewardProb(1, C), 0);
}

TEST(ItemTierTable, TriesTheHighestTierFirst) {
  // Each line holds a tier, fourteen probabilities and then a list of ability rates, which ends at
  // -99. The line with tier 0 is kept although it has no chances.
  auto table = loadTable<ItemTierTable>("2,1,0,0,0.5,0,1,,,,,,,,,1.1,0,1.2,-99,7\n0\n3,0,1,,0.5,,,,,,,,,,0.5,2,,3\n",
                                        "2,1,0,0,0.5,0,1,0,0,0,0,0,0,0,0,1.1,0,1.2\n0,0,0,0,0,0,0,0,0,0,0,0,0,0,0\n"
                                        "3,0,1,0,0.5,0,0,0,0,0,0,0,0,0,0.5,2\n");
  MersenneTwister random(1), same(1);
  using enum IdentifyType;
  EXPECT_EQ(table->Identify(Normal, 0, random), 0);
  // A factor of 0 makes every tier fail, but one number is still drawn for each of the three rows.
  for (int i = 0; i < 3; ++i) same.NextFloat();
  EXPECT_EQ(random.Next(), same.Next());
  // Tier 3 is tried first but has no chance for Normal, so tier 2 with a chance of 1 wins.
  EXPECT_EQ(table->Identify(Normal, 1, random), 2);
  EXPECT_EQ(table->Identify(Boost, 1, random), 3);
  // The factor 2 turns the chance of 0.5 into certainty for tiers 2 and 3 alike, and the higher
  // one wins because it is tried first.
  EXPECT_EQ(table->Identify(Reidentify, 2, random), 3);
  // An identify type without a column never succeeds and leaves tier 0.
  EXPECT_EQ(table->Identify(IdentifyType(3), 1, random), 0);
  EXPECT_EQ(table->Craft(1, random, 1), 2);
  // A level past the end uses the last crafting column, where tier 3 has 0.5, doubled to 1.
  EXPECT_EQ(table->Craft(99, random, 2), 3);
  // An index above the list takes the last rate, but a negative index or an empty list gives 0.
  EXPECT_EQ(table->GetAbilityRate(2, 9), 1.2f);
  EXPECT_EQ(table->GetAbilityRate(2, -1), 0);
  EXPECT_EQ(table->GetAbilityRate(0, 0), 0);
}

TEST(ItemTierProbByGotchaTable, PicksByLevelAndGrade) {
  // A line without a level continues the one above. The second line has no grade either, so its
  // weight is dropped; A is kept with weights of 0.
  auto table = loadTable<ItemTierProbByGotchaTable>("10,B,0,0,5\n,,1\n,A\n20\n",
                                                    "10,B,0,0,5,0,0,0,0,0,0,0,0\n,A,0,0,0,0,0,0,0,0,0,0,0\n20\n");
  EXPECT_EQ(table->PickTier(10, B), 2);
  // Without a positive weight, a row or a matching level the result is tier 0; level 15 doesn't
  // fall back to 10.
  EXPECT_EQ(table->PickTier(10, A), 0);
  EXPECT_EQ(table->PickTier(10, S), 0);
  EXPECT_EQ(table->PickTier(15, B), 0);
}

TEST(ItemInheritTable, TriesOnlyLevelsAboveTheCurrentOne) {
  std::string line = "A,Topaz,10,7,0.5,1,0,0.5,0,0,0,0,0.25,0,0,0,0,0,0,0,0,2,0,1,0,0,0,0,0\n";
  auto table = loadTable<ItemInheritTable>(line, line);
  using enum ItemType;
  EXPECT_EQ(table->GetCost(A), std::pair(RewardType::Topaz, 10));
  // A target grade without a row keeps the same price type, with a price of 0.
  EXPECT_EQ(table->GetCost(B), std::pair(RewardType::Topaz, 0));
  auto& row = *table->Get(A);
  EXPECT_EQ(row.CalcProb(7, B, false, ItemType::None), 1);
  EXPECT_EQ(row.CalcProb(5, UR, false, ItemType::None), 0.25f);
  EXPECT_EQ(row.CalcProb(5, B, true, Percent_Up_Inherite), 0.75f);
  // For a source of grade URS the first item doesn't help, whereas Percent_Up_InheriteAll raises
  // the chance to 1.
  EXPECT_EQ(row.CalcProb(5, URS, true, Percent_Up_Inherite), 0);
  EXPECT_EQ(row.CalcProb(5, URS, true, Percent_Up_InheriteAll), 1);

  MersenneTwister random(1), same(1);
  EXPECT_EQ(table->Inherit(C, A, 10, 3, random, false, ItemType::None), 3);
  // The source has level 10, but tries start at 7 and go down to 4, just above the target's level
  // 3. All four fail, so the level stays 3.
  for (int i = 0; i < 4; ++i) same.NextFloat();
  // A source below the target leaves nothing to try, so no number is drawn.
  EXPECT_EQ(table->Inherit(C, A, 3, 5, random, false, ItemType::None), 5);
  EXPECT_EQ(random.Next(), same.Next());
  EXPECT_EQ(table->Inherit(C, A, 10, 3, random, true, Percent_Up_InheriteAll), 7);
  // No row exists for grade B, which returns 0 and not the current level 3.
  EXPECT_EQ(table->Inherit(C, B, 10, 3, random, true, Percent_Up_InheriteAll), 0);

  auto shown = [&](GradeType from, GradeType to, int source, int target) {
    return table->GetProbToDisplay(from, to, uint8_t(source), uint8_t(target), false, ItemType::None);
  };
  // The index is the resulting level. Level 5 has a chance of 0.25, and the remaining 0.75 stays
  // at the current level 3.
  EXPECT_EQ(shown(UR, A, 6, 3), (List<float>{0, 0, 0, 0.75f, 0, 0.25f, 0}));
  // Level 7 is tried first with 0.5. Level 5 then gets 0.25 of the remaining half, 0.125, and
  // 0.375 is left for level 3.
  EXPECT_EQ(shown(UR, A, 7, 3), (List<float>{0, 0, 0, 0.375f, 0, 0.125f, 0, 0.5f}));
  // The source level 15 is cut to 7, which is certain for a source of grade B.
  EXPECT_EQ(shown(B, A, 15, 5), (List<float>{0, 0, 0, 0, 0, 0, 0, 1}));
  EXPECT_EQ(shown(B, A, 1, 2), (List<float>{0, 0, 1}));
  EXPECT_TRUE(shown(B, B, 1, 2).isEmpty());
}

TEST(ItemCombineTable, AddsTheBoostOnTopOfTheBonus) {
  // Names of enum values are read regardless of case and written in their proper form, and the
  // icon path gains its extension. Row b shows the defaults.
  auto table = loadTable<ItemCombineTable>("a,r,0.3,0.5,Icon/a/b,gold,10,rune,2,4\nb\n",
                                           "a,r,0.3,0.5,Icon/a/b.png,Gold,10,Rune,2,4\nb,,0,0,,None,0,None,0,0\n");
  auto& row = *table->Get("a");
  EXPECT_FLOAT_EQ(row.CalcSuccessProb(false, 0.2f), 0.36f);
  EXPECT_FLOAT_EQ(row.CalcSuccessProb(true, 0.2f), 0.56f);
  EXPECT_FLOAT_EQ(row.CalcSuccessProb(false, -1), 0.3f);
  // By default four items per attempt and ten attempts per request.
  EXPECT_EQ(CombineInfo().MaxMaterialNum(), 40);
}

// For tables that use rows of other tables.
class Improvement : public WithTables {};

TEST_F(Improvement, AddsOptionSlotsUpToThree) {
  auto items = put<ItemTable>("HPPotion_01\nMPPotion_01,,,,,SlotExpand\n");
  // The strength of the item is set directly on the row, which the slot table finds through the
  // shared ItemTable.
  asMutable(items->Get(ItemType::MPPotion_01)).exp = Amount::Point(2);
  std::string lines = "2,0.1,0.2,0.3,0.4,0.7,100\n4,1,1,1,1,1,1\n";
  // The line with slot 0 is dropped on loading, so it is missing from the expected text.
  auto table = loadTable<SlotAddProbTable>("0,1\n" + lines, lines);
  using enum ItemType;
  for (auto [grade, chance] : {std::pair{C, 0.2f}, {B, 0.4f}, {A, 0.6f}, {S, 0.8f}})
    EXPECT_FLOAT_EQ(table->CalcSlotAddSuccessProb(1, MPPotion_01, grade), chance);
  // U uses the RS column: 2 * 0.7 is 1.4, limited to 1.
  EXPECT_EQ(table->CalcSlotAddSuccessProb(1, MPPotion_01, U), 1);
  EXPECT_EQ(table->CalcSlotAddSuccessProb(1, HPPotion_01, U), 0);
  EXPECT_EQ(table->CalcSlotAddSuccessProb(1, ItemType::None, U), 0);
  // Row 3 is missing, so a third slot can't be added. A fourth is refused by the limit of three,
  // even though row 4 offers a chance of 1.
  EXPECT_EQ(table->CalcSlotAddSuccessProb(2, MPPotion_01, U), 0);
  EXPECT_EQ(table->CalcSlotAddSuccessProb(3, MPPotion_01, U), 0);
}

TEST_F(Improvement, StrengtheningDependsOnTheAbilityGrade) {
  put<StrengthGradeTable>("3,0,0.8\n");
  auto items = put<ItemTable>("HPPotion_01\nMPPotion_01,,C\n");
  asMutable(items->Get(ItemType::HPPotion_01)).exp = Amount::Point(2);
  // The reference points into the table, so later changes to the item take effect without loading
  // again.
  auto& item = asMutable(items->Get(ItemType::MPPotion_01));
  // The item's own grade is C, but the strengthening table has rows for B only. Results above 0
  // therefore prove that abilityGrade is used.
  item.rank = 3, item.abilityGrade = B;
  // Level 3 appears twice and the later line replaces the earlier one. The block for None is not
  // kept at all.
  auto table = loadTable<ItemStrengthenTable>("B,1,0.5,0.1,10\n,3,9,9,9\n,3,0.25,0.2,30\nNone,1\n,2,1,1,1\n",
                                              "B,1,0.5,0.1,10\n,3,0.25,0.2,30\n");
  // A cost of -1 means that the level can't be strengthened. Level 2 has no row and gets no
  // fallback, while level 15 still uses the row of level 3.
  const std::tuple<int, int, float> steps[] = {{0, -1, 0}, {1, 10, 0.1f}, {2, -1, 0}, {3, 30, 0.2f}, {15, 30, 0.2f}};
  for (auto [level, cost, damage] : steps) {
    EXPECT_EQ(table->GetStrengthenCost(level, item), cost) << level;
    EXPECT_EQ(table->calcDamagedProb(level, item, ItemType::None), damage) << level;
  }
  EXPECT_EQ(table->calcDamagedProb(16, item, ItemType::None), 0);
  // Passing this item as the third argument removes the risk of damage.
  EXPECT_EQ(table->calcDamagedProb(3, item, ItemType::HPPotion_01), 0);

  auto chance = [&](int level, ItemType stone, float guard, float bonus) {
    return table->CalcStrengthenSuccessProb(level, stone, item, guard, bonus);
  };
  // The row's 0.5 times the stone's value 2 times the rank's rate 0.8 gives 0.8. The negative
  // bonus is ignored.
  EXPECT_FLOAT_EQ(chance(1, ItemType::HPPotion_01, 0, -1), 0.8f);
  EXPECT_EQ(chance(1, ItemType::HPPotion_01, 0.5f, 0), 1);
  EXPECT_FLOAT_EQ(chance(15, ItemType::HPPotion_01, 0.5f, 0.5f), 0.9f);
  // Each of these three lacks something the calculation needs: a level within the range, a stone
  // or a row for the level.
  EXPECT_EQ(chance(16, ItemType::HPPotion_01, 0, 0), 0);
  EXPECT_EQ(chance(1, ItemType::None, 0, 0), 0);
  EXPECT_EQ(chance(2, ItemType::HPPotion_01, 0, 0), 0);
  item.abilityGrade = None;
  EXPECT_EQ(table->GetStrengthenCost(1, item), -1);
}

TEST_F(Improvement, AddsFlagsToAllItemsOfAType) {
  auto items = put<ItemTable>("HPPotion_01\nMPPotion_01\n");
  asMutable(items->Get(ItemType::HPPotion_01)).SetFlag(ItemFlag::NoStorage, true);
  // The flags end at the first empty cell, so Gotcha is not read. StrengthenStone_01 has no item
  // row, which neither stops loading nor fails the check below.
  auto flags = loadTable<ItemFlagTable>("HPPotion_01,NoSell,NoTrade,,Gotcha\nStrengthenStone_01,NoSell\n",
                                        "HPPotion_01,NoSell,NoTrade\nStrengthenStone_01,NoSell\n");
  // Loading adds to the flags that the item already had, so NoStorage remains.
  EXPECT_EQ(items->Get(ItemType::HPPotion_01)->flag,
            int(ItemFlag::NoStorage) | int(ItemFlag::NoSell) | int(ItemFlag::NoTrade));
  EXPECT_EQ(items->Get(ItemType::MPPotion_01)->flag, 0);
  EXPECT_TRUE(flags->CheckTableError());
}

TEST_F(Improvement, GatheringDependsOnResourceAndJobLevel) {
  // Job level 4 multiplies the chance by 1.2 and divides the waiting time by 2.
  put<HarvestJobTable>("4,1.2,2\n");
  std::string line = "7,10,50,0\n";
  auto table = loadTable<HarvestTable>(line, line);
  auto chance = table->CalcCooltimeAndProbability({1, JobType::Fishing, 4}, "pond", 7);
  EXPECT_EQ(chance.cooltime, 5);
  EXPECT_FLOAT_EQ(chance.probability, 0.6f);

  LogLines log;
  chance = table->CalcCooltimeAndProbability({1, JobType::Fishing, 0}, "pond", 7);
  // The fallback keeps a waiting time of 1, so a failed lookup doesn't allow gathering without a
  // pause.
  EXPECT_EQ(chance.cooltime, 1);
  EXPECT_EQ(chance.probability, 0);
  EXPECT_THAT(log.take(), testing::ElementsAre("E [ERROR on CalcCooltimeAndProbability] teamId:1 resrcData.id:pond "
                                               "resrcLv:7 job:Fishing jobLv:0 "));
}

TEST(ExtractTable, FindsItemsByNameAndSkipsUnknownMaterials) {
  // Materials are pairs of name and number. An unknown or empty pair is left out and reading goes
  // on, so MPPotion_01 is still found.
  auto table = loadTable<ExtractTable>(
      "cat,Pet,true,5,hppotion_01,2,no_such_item,9,,,MPPotion_01,3\nhppotion_01,Costume\nno_such_item\n",
      "cat,Pet,TRUE,5,HPPotion_01,2,MPPotion_01,3\nhppotion_01,Costume,FALSE,0\nno_such_item,Item,FALSE,0\n");
  // The types follow the order of the enum; the rows come in the opposite order.
  EXPECT_EQ(table->GetCategories(), (List<ExtractType>{ExtractType::Item, ExtractType::Costume, ExtractType::Pet}));
  // The name is matched regardless of case, but the id keeps its spelling and is the key for
  // lookups.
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
  table->OnPostLoadData(true);  // loading again must not add recipes twice
  EXPECT_EQ(table->GetList(), (CraftTable::Recipes{mp, hp}));
  EXPECT_EQ(table->GetListByGroup(7), (CraftTable::Recipes{hp}));
  EXPECT_EQ(table->GetListByGroup(3).size(), 2);
  EXPECT_TRUE(table->GetListByGroup(5).isAbsent());
  // The empty category counts as one of its own, next to "potions".
  EXPECT_EQ(table->GetCategories(JobType::Alchemy).size(), 2);
  EXPECT_EQ(hp->notifierId, "Alchemy.potions.HPPotion_01");
  EXPECT_EQ(mp->notifierId, "Alchemy..MPPotion_01");
  // The cell holds 5, a fixed amount and not a rate, so it doesn't count as a probability.
  EXPECT_EQ(mp->getProb(), 0);

  TeamInfo team;
  team.craft = make<CraftInfo>();
  EXPECT_TRUE(hp->IsAvailable(nullptr));
  EXPECT_FALSE(mp->IsAvailable(nullptr));
  // A craft record alone is not enough; the recipe must be added to it first, as done below.
  EXPECT_FALSE(mp->IsAvailable(&team));
  team.craft->availables.add(int(ItemType::MPPotion_01));
  EXPECT_TRUE(mp->IsAvailable(&team));
}

TEST(CraftGradeProbTable, DrawsARandomNumberForEachNumberOfSlots) {
  std::string lines = "1,0,0,0,0\n2,0,1,0,0\n";
  auto table = loadTable<CraftGradeProbTable>(lines, lines);
  MersenneTwister random(1), same(1);
  EXPECT_EQ(table->GetRandomOptionSlotNum(random, 9, 1), OptionSlotNum::Num1);
  EXPECT_EQ(table->GetRandomOptionSlotNum(random, 1, 1), OptionSlotNum::Num1);
  EXPECT_EQ(table->GetRandomOptionSlotNum(random, 2, 2), OptionSlotNum::Num3);
  // The missing row 9 draws nothing, row 1 fails four times, and row 2 wins on its second draw,
  // for three slots. That makes six numbers.
  for (int i = 0; i < 6; ++i) same.NextFloat();
  EXPECT_EQ(random.Next(), same.Next());
  EXPECT_EQ(CraftGradeProbJobTable().GetProbMultiple(1), 1);
  auto rates = loadTable<ItemCraftProbMultiTable>("0,0.5\n", "0,0.5\n");
  // Job level 0 has a row that counts, whereas level 1 has none and gets the neutral factor 1.
  EXPECT_EQ(rates->GetMultiRate(0), 0.5f);
  EXPECT_EQ(rates->GetMultiRate(1), 1);
}

TEST(ItemKindTables, Load) {
  // A list of costumes ends at the first cell that is empty or unknown, so the valid names after
  // it are lost.
  auto costumes = loadTable<MonsterInitialCostumeTable>(
      "Knight,HPPotion_01,MPPotion_01,,StrengthenStone_01\nArcher,HPPotion_01,no_such_item,MPPotion_01\n",
      "Knight,HPPotion_01,MPPotion_01\nArcher,HPPotion_01\n");
  RaceType knight("Knight"), wolf("Wolf");
  using enum ItemType;
  // A race without a row accepts only an empty list.
  EXPECT_TRUE(costumes->Check(wolf, {}));
  EXPECT_FALSE(costumes->Check(wolf, {HPPotion_01}));
  // The order of the costumes doesn't matter.
  EXPECT_TRUE(costumes->Check(knight, {MPPotion_01, HPPotion_01}));
  EXPECT_FALSE(costumes->Check(knight, {MPPotion_01, StrengthenStone_01}));
  auto kinds = loadTable<DisabledKindTypeTable>("Box\n", "Box\n");
  EXPECT_TRUE(kinds->Get(ItemKindType::Box));
  EXPECT_TRUE(kinds->CheckTableError());
  // A material without a known type is kept as None, but a line without an item is dropped.
  loadTable<MaterialTypeTable>("HPPotion_01,plant\nMPPotion_01\n,Ore\n", "HPPotion_01,Plant\nMPPotion_01,None\n");
  // The empty second cell takes the default 1, not 0.
  loadTable<ItemTempObjectTable>("HPPotion_01,,5,a/b\n", "HPPotion_01,1,5,a/b\n");
  loadTable<CostumeKindTypeTable>("HPPotion_01,costumehatpremium\nNone\n", "HPPotion_01,CostumeHatPremium\n");
}

}  // namespace
}  // namespace KelvoBattleLib
