/*
 * Tests the reward entries against small tables written in the fixture. Most tests fill one grid
 * and compare it with a line of text that shown() builds from the grid's children, so both the
 * order and the leftovers of an earlier fill matter. Others cover frames, the size of a grid, the
 * preview list and the display of a first part on existing labels. Several tests fill the same
 * grid repeatedly, to check whether old entries are cleared or kept.
 */
#include "Kelvo/ui/game/RewardWidget.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "host/World.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/screens/rewards/RewardItemProvider.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/UiTest.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/presentation/ImgTables.h"
#include "KelvoBattleLib/tables/TableChecks.h"

namespace Kelvo {
namespace {

using enum RewardWidget::RewardPointType;
using enum RewardWidget::GridOption;

// Fixture with its own rewards, which use items of the small test world.
struct Rewards : UiTest {
  // The world must be loaded first, because put() replaces tables in the current data set.
  Rewards() {
    host::loadWorld("build/world", "data/shields.json");
    // A line that starts with a comma adds an item to the row above. The row ring contains itself,
    // and nowhere is left undefined on purpose, as tests ask for it.
    put<RewardTable>(
        "spoils,,40,,20,60\n,Item,Sunleaf,1,3,3\n,ItemGroup,potions,1,2,5\n,Pet,wolfcub,1\n,Vehicle,pony,1\n"
        "bare,,,5,100,100\n,Pet,wolfcub,1\n"
        "ring,,,,,\n,Reward,ring,1\n,Item,Sunleaf,1\n,Reward,spoils,1\n"
        "crystals\n,Crystal,,,50,100\n"
        "more\n,Crystal,,,1,1\n,Item,Jewel_Box_01,1\n"
        "box_jewel\n,ItemGroup,potions,1\n,ItemGroup,potions,1\n");
    // The pet picture is listed twice to check that a type is shown once.
    put<ImgRewardBoxTable>("spoils,ui/pet/wolfcub,Pet\n,ui/pet/wolfcub,Pet\n,ui/vehicle/pony,Mount\n");
    withTexts();
    module<AssetLoader>();
    signIn(7);
  }
  // The data set is global, so it is detached before another fixture runs.
  ~Rewards() override { Data::use(nullptr); }
  template <class Table>
  static void put(std::string_view csv) {
    auto table = make<Table>();
    for (auto& row : readLines<typename Table::RowType>(csv)) table->Add(row);
    Data::current()->tables[DataSet::positionOf<Table>()] = table;
    // Runs last, when the rows are added and the table is already part of the data set.
    table->OnPostLoadData(true);
  }
  static Ptr<const RewardData> row(const char* id) { return Data::row<RewardTable>(id); }

  // A hidden label reads as empty, so its old text can't slip into a comparison.
  static std::string textOf(const Live<Label>& label) {
    return label && label->node().active() ? label->text().str() : "";
  }
  // Describes an entry in one word: the amount of points, pet, vehicle, picture for an icon
  // without an item type, or the item's name with its visible count, such as Sunleafx3.
  static std::string shown(Node& entry) {
    if (auto point = entry.get<RewardWidget_Point>()) return textOf(point->tmp_labelAmt);
    auto& icon = *entry.get<RewardWidget_Item>()->icon;
    if (icon.pet() || icon.vehicle()) return icon.pet() ? "pet" : "vehicle";
    if (icon.itemType() == ItemType::None) return "picture";
    auto count = textOf(icon.tmp_num);
    return toText(icon.itemType()) + (count.empty() ? "" : "x" + count);
  }
  // Expects each child of the grid to be an entry, so it can't be used on a grid with frames.
  std::string shown() {
    std::string all;
    for (auto* entry : grid.node().children()) all += shown(*entry) + ' ';
    return all;
  }
  GridLayout& grid = create("grid", &canvas.node()).add<GridLayout>();
};

// In spoils, the potions group becomes two items, and the pet and the vehicle become the two
// distinct pictures. The pet in bare has no pictures to fall back on, so ItemOnly shows nothing.
TEST_F(Rewards, RowShowsItsEntriesInOrder) {
  const struct {
    const char* row;
    RewardWidget::GridOption option;
    const char* entries;
  } cases[] = {
      {"spoils", All, "40 20 Sunleafx3 HPPotion_01 MPPotion_01 picture picture "},
      {"spoils", PointOnly, "40 20 "},
      {"bare", All, "5 100 "},
      {"bare", ItemOnly, ""},
      {"nowhere", All, ""},
  };
  for (auto& [id, option, entries] : cases) {
    int count = RewardWidget::SetGrid(id, grid, NoBg, option);
    EXPECT_EQ(shown(), entries) << id;
    // Would fail if an entry that was replaced by pictures stayed in the grid.
    EXPECT_EQ(count, int(grid.node().childCount())) << id;
  }
}

TEST_F(Rewards, SeveralRowsShareAGrid) {
  RewardWidget::SetGrid("spoils", grid);
  // The entries of spoils are gone, bare adds two and crystals one; the unknown id adds none.
  EXPECT_EQ(RewardWidget::SetGrid(List<Text>{"bare", "nowhere", "crystals"}, grid), 3);
  EXPECT_EQ(shown(), "5 100 50 ");
  // Sums by type: 40, then 20 + 100 + 100 = 220, then 5 + 5 = 10.
  EXPECT_EQ(RewardWidget::SetPointGrid({"spoils", "bare", "bare"}, grid, WithBg), 3);
  EXPECT_EQ(shown(), "40 220 10 ");
  EXPECT_EQ(RewardWidget::SetGridPoints(grid, NoBg, {{RewardType::Gold, 10}, {RewardType::None, 5}}), 1);
  EXPECT_EQ(shown(), "10 ");
}

TEST_F(Rewards, RelativeExperienceIsShownForTheOwnLevel) {
  put<RewardTable>("half,,50%\n");
  Session::getTeamInfo()->team->level = 10;  // the next level takes 10,000
  RewardWidget::SetGrid("half", grid);
  EXPECT_EQ(shown(), "5,000 ");
  // Each row is converted for the level before adding: 5,000 + 5,000.
  RewardWidget::SetPointGrid({"half", "half"}, grid, NoBg);
  EXPECT_EQ(shown(), "10,000 ");
}

TEST_F(Rewards, GridFitsItsCells) {
  grid.setCell({80, 80});
  grid.setSpacing({10, 10});
  grid.setPadding({5, 5, 5, 5});
  // 4 * 80 + 3 * 10 + 10 = 360 and 2 * 80 + 10 + 10 = 180.
  EXPECT_EQ(RewardWidget::SetSize(grid, 4, 2).size(), Vector2(360, 180));
}

TEST_F(Rewards, EachEntryGetsACopyOfTheFrame) {
  auto& frame = create("frame", &grid.node());
  Rect::of(frame);
  // The second pass must remove the copies made by the first, yet keep the frame for copying.
  for (int times = 0; times < 2; ++times)
    EXPECT_EQ(RewardWidget::SetGrid(List<Text>{"bare", "crystals"}, grid, NoBg, All, {.frame = frame}), 3);
  // The hidden frame plus three copies. The last copy, at index 3, holds the entry for crystals.
  EXPECT_EQ(grid.node().childCount(), 4);
  EXPECT_FALSE(frame.active());
  EXPECT_EQ(shown(grid.node().child(3).child(0)), "50");
}

TEST_F(Rewards, GrantedItemsCanBeMergedByType) {
  auto reward = make<RewardInfo>();
  auto item = [&](const char* type) {
    auto made = make<ItemSchema>(reward->items.size() + 1, 7);
    made->type = int(parseEnum<ItemType>(type));
    reward->items.add(made);
  };
  for (auto* type : {"Ring_01", "Belt_01", "Ring_01"}) item(type);
  reward->materials.add(make<MaterialSchema>(7, parseEnum<ItemType>("Sunleaf"), 4));
  reward->pets.add(make<PetSchema>(8, 7, "wolfcub"));
  // Too large for 32 bits, so the amount must stay 64-bit up to the label.
  reward->exp->gainExp = 5'000'000'000;
  reward->points->Add(RewardType::Gold, 70);
  reward->cashPurchased = make<CashPurchaseInfo>();
  reward->cashPurchased->crystal = 9;

  RewardWidget::Set(reward, grid);
  // Materials come before items, although the items were added first.
  EXPECT_EQ(shown(), "5,000,000,000 70 9 Sunleafx4 Ring_01 Belt_01 Ring_01 pet ");
  RewardWidget::Set(reward, grid, NoBg, ItemOnly, {.mergeItemsByType = true});
  EXPECT_EQ(shown(), "Sunleafx4 Ring_01x2 Belt_01 pet ");
  RewardWidget::Set({reward, reward}, grid, NoBg, PointOnly);
  // Setting a list keeps the entries from the call before and adds the points of both rewards.
  EXPECT_EQ(shown(), "Sunleafx4 Ring_01x2 Belt_01 pet 5,000,000,000 70 9 5,000,000,000 70 9 ");
  RewardWidget::Set(nullptr, grid);
  EXPECT_EQ(shown(), "");
}

TEST_F(Rewards, PreviewIncludesNestedRewards) {
  RewardItemProvider preview;
  // Writes the item's name for entries that have item data, and the type of the reward otherwise.
  auto listed = [&](const List<Text>& ids) {
    preview.Set(ids);
    std::string all;
    for (auto& entry : preview.list())
      all += (entry.itemData ? toText(entry.itemData->id) : toText(entry.rewardItem->type)) + ' ';
    return all;
  };
  const std::string potions = "HPPotion_01 MPPotion_01 ";
  EXPECT_EQ(listed({"spoils"}), "Item " + potions + "Pet Vehicle ");
  // Within ring, the first Item is its own and the second comes from spoils. Asking for ring twice
  // lists its contents twice.
  EXPECT_EQ(listed({"ring", "ring"}), "Item Item " + potions + "Pet Vehicle Item Item " + potions + "Pet Vehicle ")
      << "a row that contains itself must be listed once";
  // Both rows contain crystals, but they are listed once, and the larger maximum of 100 remains.
  EXPECT_EQ(listed({"crystals", "more"}), "Crystal " + potions);
  EXPECT_EQ(preview.list()[0].rewardItem->max, 100);
  EXPECT_EQ(listed({"bare", "", "nowhere"}), "Pet Topaz ");
}

TEST_F(Rewards, FirstPartIsShownForTheWholeReward) {
  auto& picture = create("picture", &canvas.node()).add<Image>();
  auto &count = create("count", &canvas.node()).add<Label>(), &name = create("name", &canvas.node()).add<Label>();
  // The pet is the first part, so the count stays empty despite the row's points.
  RewardWidget::Set(row("bare"), picture, count);
  EXPECT_EQ(count.text(), "");
  RewardWidget::Set(row("crystals"), picture, count);
  EXPECT_EQ(count.text(), "50");
  // The typed null picks the overload for rows.
  RewardWidget::Set(Ptr<const RewardData>(), picture, count);
  EXPECT_FALSE(picture.node().active());

  auto reward = make<RewardInfo>();
  reward->points->Add(RewardType::Gold, 70);
  RewardWidget::Set(reward, picture, name, count);
  EXPECT_TRUE(picture.node().active());
  EXPECT_EQ(name.text(), LocalStringMgr::getString("pointnames", "Gold"));
  // A material takes precedence over the points that were shown before.
  reward->materials.add(make<MaterialSchema>(7, parseEnum<ItemType>("Sunleaf"), 4));
  RewardWidget::Set(reward, picture, name, count);
  EXPECT_EQ(count.text(), "x4");
}

}  // namespace
}  // namespace Kelvo
