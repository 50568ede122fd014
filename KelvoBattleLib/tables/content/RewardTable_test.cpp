/*
 * Checks reward rows from their table text to the draws made from them: parsing and writing back,
 * weighted and independent picks, strengthening levels, searches through nested rewards, and error
 * reports. The tests put small tables written as text and then look rows up by id in the shared
 * data. In that text, a line that starts with an empty cell continues the row above it. Expected
 * groups and errors depend on the items that the fixture prepares.
 */
#include "KelvoBattleLib/tables/content/RewardTable.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/model/ModelChecks.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/items/StrengthenTables.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/log/LogLines.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;
using testing::StartsWith;

// Supplies the tables that rewards refer to. The potion is put into the group "old" and disabled,
// so there is a group that exists but has nothing to give.
class Rewards : public WithItems {
 protected:
  Rewards() {
    row(ore).groups = {"metals"};
    row(potion).groups = {"old"};
    row(potion).disabled = true;
    put(table<ItemTable>());
    // No pets or vehicles are added, so "cat" and "carts" are unknown in the tests below.
    table<PetTable>();
    table<VehicleTable>();
  }
  // The id must be in the table that was put last, because the row is dereferenced.
  const RewardData& of(const Text& id) { return *Data::row<RewardTable>(id); }
};

// Flattens points and items into one string, so that a single comparison covers their order and
// values. Item type and group have no separator: an entry for a group reads "0metals", where 0 is
// the unset item type.
std::string shown(const RewardData& row) {
  std::string text;
  for (auto& point : row.points) text += format("{0} {1}-{2} {3};", point->type, point->min, point->max, point->rate);
  for (auto& item : row.items)
    text += format("{0} {1}{2} {3}-{4};", item->type, int(item->itemType), item->group, item->min, item->max);
  return text;
}

TEST_F(Rewards, AreReadFromTheirFirstAndFurtherLines) {
  // The first line of a row has fixed columns for points, while further lines name the type of an
  // entry. An experience cell of 50% becomes the rate 0.5, but 250 in "plain" becomes a fixed
  // amount. Empty or 0 points add no entry, nor does a further line without a type, even if it
  // names an item.
  put<RewardTable>(
      "head,ui/chest,50%,3,5,2,scroll,0.5,EachProb,HPPotion_01,0.5,,,7,24,,Locked;NoSell,0.1,1,2,Elf;Orc,"
      "MPPotion_01,1,2,3,fine\n"
      ",Item,HPPotion_01,1,,,300,,,,,,,,ItemGroup,metals,0.5,2,4\n"
      ",Crystal,x,0.5,9,8,,ignored\n"
      ",,HPPotion_01\n"
      "plain,,250,,0,9\n"
      ",Gold,,,100,200,Item,HPPotion_01,1\n");
  auto& head = of("head");
  // Empty piece counts stay 0-0 for an item on the first line but become 1-1 on a further line. A
  // minimum above the maximum, as in 9-8, is kept as written.
  EXPECT_EQ(
      shown(head),
      "Exp 0-0 0.5;Topaz 3-3 0;Gold 5-5 0;Crystal 9-8 0;Item 9 0-0;Item 12 2-3;Item 9 1-1;ItemGroup 0metals 2-4;");
  EXPECT_EQ(head.chestIcon.assetname(), "chest.png");
  EXPECT_EQ(head.pickType, RewardPickType::EachProb);
  auto& first = *head.items[0];
  EXPECT_EQ(std::tuple(first.strengthen, first.period, first.flagMax), std::tuple(7, 24, 2));
  EXPECT_EQ(first.flags, (List{ItemFlag::Locked, ItemFlag::NoSell}));
  EXPECT_EQ(first.raceTypes, (List{RaceType("Elf"), RaceType("Orc")}));
  EXPECT_EQ(head.items[1]->strengthenProbId, "fine");
  EXPECT_TRUE(head.items[1]->raceTypes.isAbsent());
  EXPECT_EQ(head.items[2]->strengthenProbId, "300");  // 300 is no valid level, so it is the id of a row
  EXPECT_EQ(shown(of("plain")), "Exp 250-250 0;Gold 100-200 0;");

  // Writing and reading again gives the same row.
  List<Ref<RewardData>> rows = {clone(Ref(const_cast<RewardData*>(&head)))};
  auto again = readLines<RewardData>(writeRows(rows, "").substr(1));
  // Comparing bytes also covers fields that shown() leaves out, such as flags and probabilities.
  EXPECT_EQ(toBytes(*again[0]), toBytes(*rows[0]));
}

TEST_F(Rewards, ArePickedByWeightOrChance) {
  put<RewardTable>(
      "a\n"
      ",ItemGroup,x,0.2\n"
      ",ItemGroup,y,0.3,1,1,,,,,,,,Orc\n"
      ",ItemGroup,z,0.5\n"
      "none\n"
      ",ItemGroup,x\n");
  const RaceType orc("Orc"), elf("Elf");
  for (auto race : {orc, elf, RaceType()}) {
    // Both generators start from one seed. The picks use one of them, and the other draws as many
    // numbers as the picks should. If the next values are equal, the counts of draws agree.
    MersenneTwister random(7), same(7);
    Dict<Text, int> counts = empty;
    for (int i = 0; i < 10000; ++i) {
      auto item = of("a").pick(random, race);
      ASSERT_TRUE(item);
      ++counts.getOrAdd(item->group);
      same.NextFloat();
    }
    EXPECT_EQ(random.Next(), same.Next());  // one random number per pick
    // An orc can get all three entries, with weights that add up to 1, so x is expected 0.2 *
    // 10000 = 2000 times. For the others y drops out and the total is 0.7, which gives 0.2 / 0.7 *
    // 10000 = 2857.
    EXPECT_NEAR(counts.get("x"), race == orc ? 2000 : 2857, 150);
    EXPECT_NEAR(counts.get("y"), race == orc ? 3000 : 0, 150);
  }
  MersenneTwister random(7), same(7);
  // The single entry has no weight, so nothing is picked, but a random number is drawn all the
  // same.
  EXPECT_FALSE(of("none").pick(random, elf));
  same.NextFloat();
  // The elf can get x and z, so at most two entries come back and two numbers are drawn. The entry
  // for orcs costs no draw.
  EXPECT_LE(of("a").pickEachProbability(elf, random).size(), 2);
  same.NextFloat(), same.NextFloat();
  EXPECT_EQ(random.Next(), same.Next());

  RewardItem closed;
  // An empty list differs from an absent one: it admits no race at all.
  closed.raceTypes = empty;
  EXPECT_FALSE(closed.CheckRaceType(RaceType()));
  EXPECT_EQ(RewardPoint(RewardType::Gold, 3, 3).getValue(random), 3);
  // The upper bound is inclusive: 5 has to turn up among the draws, and nothing above it.
  int64_t most = 0;
  for (int i = 0; i < 50; ++i) most = std::max(most, RewardPoint(RewardType::Gold, 3, 5).getValue(random));
  EXPECT_EQ(most, 5);
  EXPECT_EQ(RewardTypeUtil::Convert(RewardItemType::Topaz), RewardType::Topaz);
  // Types without a counterpart convert to None in both directions.
  EXPECT_EQ(RewardTypeUtil::Convert(RewardItemType::Item), RewardType::None);
  EXPECT_EQ(RewardTypeUtil::Convert(RewardType::Exp), RewardItemType::Exp);
  EXPECT_EQ(RewardTypeUtil::Convert(RewardType::Level), RewardItemType::None);
}

TEST_F(Rewards, StrengthenItemsByTheirProbabilityRow) {
  // The last three cells weigh the levels 0, 1 and 2, so 0,0,5 always gives level 2. The pairs
  // before them weigh the numbers of option slots: 0;1 forces Num2, while 0;0 leaves nothing to
  // pick and gives Num1.
  put<StrengthenProbTable>("fine,0;1,0;1,0;1,0;1,0;1,0,0,5\nweightless,0;0,0;0,0;0,0;0,0;0,0,0,5\n");
  MersenneTwister random(1);
  RewardItem item;
  item.strengthen = 4;
  EXPECT_EQ(item.GetStrengthenAndOptionSlotNum(random, GradeType::C), std::pair(uint8_t(4), OptionSlotNum::Num1));
  item.strengthenProbId = "fine";
  EXPECT_EQ(item.GetStrengthenAndOptionSlotNum(random, GradeType::C), std::pair(uint8_t(2), OptionSlotNum::Num2));
  item.strengthenProbId = "weightless";
  EXPECT_EQ(item.GetStrengthenAndOptionSlotNum(random, GradeType::C), std::pair(uint8_t(2), OptionSlotNum::Num1));
  // An unknown row doesn't bring back the item's own level 4 but gives level 0 with one slot.
  item.strengthenProbId = "lost";
  EXPECT_EQ(item.GetStrengthenAndOptionSlotNum(random, GradeType::C), std::pair(uint8_t(0), OptionSlotNum::Num1));
}

TEST_F(Rewards, AreSearchedWithNestedRewards) {
  // "outer" reaches the ore through "inner" alone and also names an unknown reward, which must not
  // stop the search. "snake" leads back to itself.
  put<RewardTable>(
      "outer\n,Reward,inner,1\n,Reward,lost,1\n"
      "inner\n,ItemGroup,metals,0.5,1,1,,48\n"
      "sure\n,ItemGroup,metals,1\n,ItemGroup,old,0.5\n,Pet,cat,0.5\n"
      "snake\n,Reward,snake,1\n");
  auto& rewards = *Data::table<RewardTable>();
  EXPECT_TRUE(rewards.IsIncludedInReward("outer", row(ore)));
  EXPECT_FALSE(rewards.IsIncludedInReward("outer", row(sword)));
  EXPECT_FALSE(rewards.IsIncludedInReward("lost", row(ore)));
  EXPECT_TRUE(rewards.IsPeriodReward("inner"));
  // Unlike the search for an item, this check doesn't follow nested rewards: the 48 hours are set
  // in "inner".
  EXPECT_FALSE(rewards.IsPeriodReward("outer"));
  SpawnInfoData wolf;
  EXPECT_FALSE(rewards.IsIncludedInReward(wolf, row(ore)));
  wolf.rewardIdByRank = "inner";
  EXPECT_TRUE(rewards.IsIncludedInReward(wolf, row(ore)));

  // The entries of "outer" are certain themselves. The randomness comes from "inner", at 1 * 0.5.
  EXPECT_TRUE(of("outer").isHaveProb());
  EXPECT_FALSE(of("sure").isHaveProb());  // all items of the other group are disabled
  LogLines log;
  // A reward that contains itself ends the search with a logged error instead of endless
  // recursion.
  EXPECT_FALSE(of("snake").isHaveProb());
  EXPECT_THAT(log.take(), ElementsAre("E [RewardTable] a reward contains itself: snake"));
}

TEST_F(Rewards, AreCheckedForUnknownEntries) {
  put<RewardTable>(
      "good,,5\n,ItemGroup,metals\n,SystemSupport,ExpandInventory\n"
      "bad,,5\n,Item,HPPotion_01\n,Pet,cat\n,VehicleGroup,carts\n,Reward,lost\n,ItemGroup,stones\n,SystemSupport,sun\n"
      "void\n,ItemGroup,old\n"
      "Weapon_101_up\n,Pet,cat\n");
  LogLines log;
  EXPECT_TRUE(of("good").checkError());
  EXPECT_THAT(log.take(), ElementsAre());
  // Checking goes on after the first unknown entry, so all six are logged, in table order.
  EXPECT_FALSE(of("bad").checkError());
  EXPECT_THAT(
      log.take(),
      ElementsAre("E bad Item HPPotion_01 is not found in ItemTable", "E bad Pet cat is not found in PetTable",
                  "E bad VehicleGroup carts is not found in VehicleTable",
                  "E bad Reward lost is not found in RewardTable", "E bad ItemGroup stones is not found in ItemTable",
                  "E bad SystemSupport sun is not found in SystemSupport"));
  // A reward that can give nothing is logged as empty, but the check still passes.
  EXPECT_TRUE(of("void").checkError());
  EXPECT_THAT(log.take(),
              ElementsAre("E void is EMPTY! [{\"type\":\"ItemGroup\",\"group\":\"old\",\"min\":1,\"max\":1}]"));
  // The pet is as unknown here as in "bad", yet this row passes.
  EXPECT_TRUE(of("Weapon_101_up").checkError());
}

}  // namespace
}  // namespace KelvoBattleLib
