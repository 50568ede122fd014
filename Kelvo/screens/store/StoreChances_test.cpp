/*
 * Checks the chances listed for boxes against small reward tables written as CSV in the fixture.
 * Each test turns the lines from StoreChances into one string of names and percentages, so that
 * order, names and numbers are compared at once. The fixture loads a world first and then swaps
 * single tables in the current data set.
 */
#include "Kelvo/screens/store/StoreChances.h"

#include <gtest/gtest.h>

#include "host/World.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/presentation/ImgTables.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"

namespace Kelvo {
namespace {

const RaceType crusader("Crusader");

// Defines its own boxes, with items of the small world.
struct Chances : testing::Test {
  Chances() {
    host::loadWorld("build/world", "data/shields.json");
    // The group "pets" has two members and "birds" only one, so only "birds" can be shown as its
    // pet.
    put<PetTable>("cat,,C,pets\ndog,,C,pets\nowl,,C,birds\n");
    // The three images belong to the boxes of "mixed" by index: 0 stays closed, 1 and 2 are open.
    put<ImgRewardBoxTable>("mixed,ui/a,first,FALSE\n,ui/b,second,TRUE\n,ui/c,third,TRUE\n");
    // Copper_Ore is meant for Saint only, so it must not appear in any list for a Crusader. In
    // "glove" this leaves Linen as the single item.
    put<RewardTable>(
        "even,,,,10,10\n,Item,Sunleaf\n,Item,Moonbell\n,Item,Linen\n,Item,Copper_Ore,0,1,1,,,,,,,,Saint\n"
        "weighed,,,,,,,,PickEach\n,Item,Sunleaf,1\n,Item,Moonbell,1\n,Item,Linen,2\n,Item,Copper_Ore,5,1,1,,,,,,,,"
        "Saint\n"
        "single,,,,,,,,EachProb\n,Item,Sunleaf,0.5\n,Item,Moonbell,1\n,Item,Linen,0.3333333\n"
        "never,,,,,,,,PickEach\n,Item,Sunleaf,0\n,Pet,cat,0\n"
        "onegroup,,,5\n,PetGroup,pets,1\n"
        "support\n,SystemSupport,ExpandInventory\n"
        "mixed,,,,,,,,PickEach\n,ItemGroup,potions,3\n,PetGroup,birds,1\n,Reward,glove,4\n"
        "glove\n,Item,Linen,1,1,1,,,,,,,,Crusader\n,Item,Copper_Ore,1,1,1,,,,,,,,Saint\n");
  }
  // Detaches the data set, so that the replaced tables don't leak into other tests.
  ~Chances() override { Data::use(nullptr); }
  template <class Table>
  static void put(std::string_view csv) {
    // Replaces the table of this type in the current data set, so loadWorld() must have run
    // before. OnPostLoadData() comes last, when all rows are added and the table is in its place.
    auto table = make<Table>();
    for (auto& row : readLines<typename Table::RowType>(csv)) table->Add(row);
    Data::current()->tables[DataSet::positionOf<Table>()] = table;
    table->OnPostLoadData(true);
  }
  static StoreData box(const char* reward) {
    StoreData entry;
    entry.rewardId1 = reward;
    return entry;
  }
  static std::string describe(const RewardItemInfo& info) {
    struct Name {
      std::string operator()(std::monostate) const { return "nothing"; }
      std::string operator()(Ptr<const ItemData> item) const { return item->strId.str(); }
      std::string operator()(Ptr<const PetData> pet) const { return pet->id.str(); }
      std::string operator()(Ptr<const VehicleData> vehicle) const { return vehicle->id.str(); }
    };
    // Points are tested first, then lines without an item, which carry a group member. The rest
    // are entries of a reward, named by item type, group or pet.
    auto name = info.point                                ? toText(info.point->type)
                : !info.item                              ? std::visit(Name(), info.groupElement)
                : info.item->type == RewardItemType::Item ? toText(info.item->itemType)
                : !info.item->group.isEmpty()             ? info.item->group.str()
                                                          : info.item->petId.str();
    return name + " " + StoreChances::percent(info) + ", ";
  }
  static std::string listed(const List<RewardItemInfo>& lines) {
    std::string all;
    for (auto& line : lines) all += describe(line);
    return all;
  }
};

TEST_F(Chances, MatchTheProbabilitiesOfTheRoll) {
  // "even" has 4 items, so each shows 25% although only 3 are listed. In "weighed" the weights 1,
  // 1 and 2 add up to 4, as the 5 of Copper_Ore is left out. "never" has only zero weights,
  // "onegroup" is opened into its two pets plus the points, and "lost" has no row.
  for (auto& [reward, lines] : {
           std::pair{"even", "Sunleaf 25.000%, Moonbell 25.000%, Linen 25.000%, Gold 100%, "},
           {"weighed", "Sunleaf 25.000%, Moonbell 25.000%, Linen 50.000%, "},
           {"single", "Sunleaf 50.000%, Moonbell 100%, Linen 33.333%, "},
           {"never", "Sunleaf 0.000%, cat 0.000%, "},
           {"onegroup", "cat 50.000%, dog 50.000%, Topaz 100%, "},
           {"mixed", "potions 37.500%, birds 12.500%, glove 50.000%, "},
           {"support", "ExpandInventory 100%, "},
           {"lost", ""},
       })
    EXPECT_EQ(listed(StoreChances::of(box(reward), crusader)), lines) << reward;
  EXPECT_EQ(listed(StoreChances::GetRewardList("weighed", RewardItemType::Reward, crusader)),
            "Sunleaf 25.000%, Moonbell 25.000%, Linen 50.000%, ")
      << "also for boxes inside of boxes";
  // A store entry whose own item is disabled must list nothing, although its reward "even" exists.
  auto gone = box("even");
  gone.itemType = parseEnum<ItemType>("Sunleaf");
  auto& item = asMutable(Ref<const ItemData>(Data::GetItemData(gone.itemType).get()));
  item.disabled = true;
  EXPECT_EQ(listed(StoreChances::of(gone, crusader)), "");
  item.disabled = false;  // restored for other tests
}

// A box with a single item is shown as that item if ImgRewardBoxTable marks it as open.
TEST_F(Chances, OpenBoxIsShownAsItsItem) {
  std::string seen;
  // "potions" has index 0, which is closed, and stays a box. "birds" becomes owl and "glove"
  // becomes Linen, each with the chance of its box: 1 / 8 and 4 / 8.
  for (auto& line : StoreChances::of(box("mixed"), crusader))
    seen += describe(StoreChances::shownEntry(line, crusader));
  EXPECT_EQ(seen, "potions 37.500%, owl 12.500%, Linen 50.000%, ");
}

}  // namespace
}  // namespace Kelvo
