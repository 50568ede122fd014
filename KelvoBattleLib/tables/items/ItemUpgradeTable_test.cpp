/*
 * Checks the upgrade rules against a small table written as JSON. The first two tests need only
 * this table: they cover colours, frames, restoring costs and tickets, including a round trip
 * through the binary form. The last one adds item and option tables, because the check of an
 * option stone looks up both, and then changes a single item step by step. Its cases therefore
 * depend on the values set before them.
 */
#include "KelvoBattleLib/tables/items/ItemUpgradeTable.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/protocol/JsonSerialize.h"
#include "KelvoBattleLib/protocol/RecordChecks.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemOptionListTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "TovakCoreLib/log/LogLines.h"

namespace KelvoBattleLib {
namespace {

using enum ItemType;

class ItemUpgrades : public WithTables {
 protected:
  // The tests rely on these lists being short. Grades and levels past the end reach the last entry
  // or a fallback, and fields that are left out, such as identifyPrice_normal, keep their
  // defaults.
  Ref<ItemUpgradeTable> rules = put(JsonSerialize::deserializeFromJson<ItemUpgradeTable>(R"({
    "itemColors": ["ffffff", "#ff0000", "nocolour", "00ff00"], "optionColors": ["#0000ff", "?"],
    "edgeSprites": ["Icon/a/c.png", "Icon/a/b.png"], "growthItemSprite": "Icon/a/g.png",
    "addOptionToItemDatas": [{"maxOptionNum": 1, "coinPrice": 10}, {"maxOptionNum": 2}],
    "restoreStoneByStrengthen": [1, 2], "restoreStone2": "MPPotion_01", "restoreStoneByOption2": [0.5],
    "inheritTickets": ["HPPotion_01"]})"));
};

TEST_F(ItemUpgrades, ReturnColoursAndFramesOfGrades) {
  using enum GradeType;
  // RS has the value 5 but there are only four colours, so it gets the last one. A default Colour
  // is white, which is why it matches "ffffff".
  const struct {
    GradeType grade;
    const char* text;
    Colour colour;
  } cases[] = {
      {None, "ffffff", {}}, {C, "ff0000", {1, 0, 0}}, {B, "nocolour", {0, 0, 0, 0}}, {RS, "00ff00", {0, 1, 0}}};
  for (auto& c : cases) {
    EXPECT_EQ(rules->GetItemColorString(c.grade), c.text);
    EXPECT_EQ(rules->GetItemColor(c.grade), c.colour) << c.text;
  }
  EXPECT_EQ(rules->getOptionColor(0), (Colour{0, 0, 1}));
  // A text that can't be parsed and an index without a text both give white.
  EXPECT_EQ(rules->getOptionColor(1), Colour());
  EXPECT_EQ(rules->getOptionColor(2), Colour());
  // A table without any colours gives an absent text but a transparent colour, not the white of a
  // default Colour.
  EXPECT_TRUE(ItemUpgradeTable().GetItemColorString(C).isAbsent());
  EXPECT_EQ(ItemUpgradeTable().GetItemColor(C), (Colour{0, 0, 0, 0}));

  LogLines log;
  EXPECT_EQ(rules->getEdgeSprites("", B).path(), "Icon/a/b.png");
  EXPECT_EQ(rules->getEdgeSprites("pet", None).path(), "Icon/a/g.png");
  EXPECT_TRUE(rules->getEdgeSprites("", None).isAbsent());
  // None is a normal case and must not be logged, unlike the two grades that follow.
  EXPECT_THAT(log.take(), testing::IsEmpty());
  // A has the value 3 and so place 2, one past the two frames.
  EXPECT_TRUE(rules->getEdgeSprites("", A).isAbsent());
  EXPECT_TRUE(rules->getEdgeSprites("", GradeType(-1)).isAbsent());
  EXPECT_THAT(log.take(), testing::ElementsAre("grade >= edgeSprites.Count", "grade is negative"));
}

TEST_F(ItemUpgrades, ReturnTheCostOfRestoringAndIdentifying) {
  // The sums end in .5 to show the rounding: 2.5 gives 2, while 3.5 and 4.5 both give 4. Level 9
  // uses the last strengthening value, 2. In the last case the second strengthening list is empty
  // and adds 0, and option 5 uses the only value, 0.5.
  const std::tuple<float, int, int, bool, std::pair<ItemType, int>> cases[] = {
      {1.5f, 0, 0, false, {RestoreStone, 2}},  // the sum is 2.5
      {2.5f, 0, 0, false, {RestoreStone, 4}},  // the sum is 3.5
      {2.5f, 9, 9, false, {RestoreStone, 4}},  // the sum is 4.5
      {1, 0, 5, true, {MPPotion_01, 2}},       // the sum is 1.5
  };
  for (auto [base, strengthen, option, sub, cost] : cases)
    EXPECT_EQ(rules->getRestoreStoneCount(base, strengthen, option, sub), cost) << base;

  EXPECT_EQ(rules->GetIdentifyCostType(true), (List<ItemType>{Ticket_Identify_super}));
  EXPECT_TRUE(rules->IsIdentifyTicket(Ticket_Identify_normal));
  EXPECT_TRUE(rules->IsInheritTicket(HPPotion_01));
  // The list from the JSON replaces the default tickets instead of extending them.
  EXPECT_FALSE(rules->IsInheritTicket(Percent_Up_Inherite));
  ItemUpgradeTable stored;  // the binary form doesn't contain inheritTickets
  fromBytes(toBytes(*rules), stored);
  // The bytes agree although the two tables differ in inheritTickets, where stored keeps its
  // defaults.
  EXPECT_EQ(toBytes(stored), toBytes(*rules));
  EXPECT_TRUE(stored.IsInheritTicket(Percent_Up_Inherite));
  EXPECT_FALSE(stored.IsInheritTicket(HPPotion_01));
}

TEST_F(ItemUpgrades, AddOptionsWithStones) {
  put<ItemTable>("RestoreStone\nHPPotion_01,,,,Material,Material\n");
  std::string lines =
      "1,HPPotion_01,Strength,5%,2,0,0\n2,HPPotion_01,MaxHp,5,3,7,1\n3,MPPotion_01,MaxHp,5,1,0,0\n4,None,None,0,0,0,"
      "0\n";
  // The row with id 0 doesn't become an option: the stone's list below holds just options 1 and 2.
  auto options = put(loadTable<ItemOptionListTable>(lines + "0,HPPotion_01\n", lines));
  EXPECT_EQ(options->GetItemOptionListUnit(HPPotion_01),
            (ItemOptionListTable::Options{options->Get(1), options->Get(2)}));
  EXPECT_TRUE(options->GetItemOptionListUnit(RestoreStone).isAbsent());
  // The draw is random but its result is certain here. Options 1 and 3 end in zeros and are never
  // drawn, so MPPotion_01 yields nothing although it has an option.
  EXPECT_EQ(options->getItemOptionDataByRandom(HPPotion_01), options->Get(2));
  EXPECT_FALSE(options->getItemOptionDataByRandom(MPPotion_01));
  EXPECT_FALSE(options->getItemOptionDataByRandom(RestoreStone));
  EXPECT_EQ(options->getOptionColor(1), (Colour{0, 0, 1}));
  EXPECT_EQ(options->getOptionColor(2), Colour());
  EXPECT_EQ(options->getOptionColor(9), Colour());

  MonsterAbilityType type{};
  Ref<Amount> amount;
  options->getBuff(1, type, amount);
  EXPECT_EQ(type, MonsterAbilityType::Strength);
  EXPECT_EQ(amount->type, Amount::Type::RATE);
  // Both variables still hold the values of option 1, so this shows that an unknown id resets
  // them.
  options->getBuff(9, type, amount);
  EXPECT_EQ(type, MonsterAbilityType::None);
  EXPECT_FALSE(amount);

  ItemSchema item;
  item.type = int(RestoreStone);  // its kind is Equip in this test
  EXPECT_FALSE(rules->CanResetOption(item));
  // The number in slots is the index of the limit: 0 allows one option, 1 allows two, and 2 has no
  // entry and allows none. Option 9 isn't in the table, so it takes up a slot but can't clash with
  // the stone.
  const struct {
    int slots;
    List<int> options;
    ItemType stone;
    int answer;
  } cases[] = {
      {0, {}, HPPotion_01, 0},  {0, {}, RestoreStone, 1}, {0, {3}, HPPotion_01, 2},
      {1, {1}, HPPotion_01, 3}, {1, {2}, HPPotion_01, 0},  // only the stone's first option is compared
      {1, {9}, HPPotion_01, 0}, {2, {}, HPPotion_01, 2},
  };
  for (auto& c : cases) {
    item.optionSlotGrade = uint8_t(c.slots);
    // An empty list writes 0 here, which removes the option of the previous case.
    item.option2 = c.options.get(0);
    EXPECT_EQ(rules->CanAddOptionToItem(item, c.stone), c.answer) << c.slots << ' ' << c.options.get(0);
  }
  EXPECT_EQ(rules->getOptionPrice(OptionSlotNum::Num1), 10);
  EXPECT_EQ(rules->getOptionPrice(OptionSlotNum::Num3), 999999);
  item.option1 = 1, item.option2 = 2;
  // The grades of options 1 and 2 are 2 and 3.
  EXPECT_EQ(options->getGradeTotal(item), 5);
  EXPECT_TRUE(rules->CanResetOption(item));
  // The item is now a Material. It is also full, so the answer 1 shows that the kind is checked
  // before the slots.
  item.type = int(HPPotion_01);
  EXPECT_EQ(rules->CanAddOptionToItem(item, HPPotion_01), 1);
}

}  // namespace
}  // namespace KelvoBattleLib
