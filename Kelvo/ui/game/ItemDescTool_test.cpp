/*
 * Checks names, descriptions and effect times of items against a loaded world and a small set of
 * texts, and then the item table itself. The grade colours and amounts come from the world's
 * tables, the words from the texts in the fixture, so a change to either can alter the expected
 * strings.
 */
#include "Kelvo/ui/game/ItemDescTool.h"

#include "host/World.h"
#include "Kelvo/KelvoTest.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace Kelvo {
namespace {

struct ItemTexts : KelvoTest {
  ItemTexts() {
    host::loadWorld("build/world", "data/shields.json");
    // The keys are in lower case while the item names below have capitals, so the lookup must
    // ignore case.
    withTexts({{"itemnames", "crusader_weapon_02", "Sword"},
               {"itemnames", "sunleaf", "Leaf"},
               {"itemtiers", "2", "Keen "},
               {"itemstatus", "namewithstrengthen", "{0} +{1}"},
               {"itemnametext", "single", "{0}"},
               {"itemnametext", "multi", "{0} x{1}"},
               {"itemnametext", "range", "{0} {1}~{2}"},
               {"itemnametext", "count", "{1} {0}"},
               {"formatstr", "plain_m", "{0}M"},
               {"itemdesc", "sunleaf", "Green.\nBitter.\r\n\n"},
               {"itemdesc", "fatiguepotion_01", "Gives {0}."}});
  }
  // The tables are global, so they are removed before another test runs.
  ~ItemTexts() override { Data::use(nullptr); }
};
constexpr auto sword = "Crusader_Weapon_02", leaf = "Sunleaf";
ItemType typeOf(std::string_view name) { return parseEnum<ItemType>(name); }

TEST_F(ItemTexts, NamesHaveTheColourOfTheGrade) {
  using namespace ItemDescTool;
  auto item = make<ItemSchema>();
  item->type = int(typeOf(sword));
  // Tier and strengthening are still 0 here, so neither leaves a trace in the name.
  EXPECT_EQ(BuildNameWithStrengthen(*item), "<color=#66cc66>Sword</color>");
  item->tier = 2;
  item->strengthen = 5;
  EXPECT_EQ(BuildNameWithStrengthen(*item), "<color=#66cc66><sprite=4>Keen Sword +5</color>");

  // 999999 is not an item, so its number comes back without colour. The amounts 2 and 1 show that
  // a reversed range is neither sorted nor rejected.
  struct {
    Text built;
    const char* reads;
  } cases[] = {
      {BuildName(typeOf(sword)), "<color=#66cc66>Sword</color>"},
      {BuildName(typeOf(sword), false), "Sword"},
      {BuildName(Text(sword)), "Sword"},
      {BuildName(ItemType(999'999)), "999999"},
      {BuildNameWithStrengthen(typeOf(sword), 0), "Sword"},
      {BuildNameWithStrengthen(typeOf(sword), 1), "<color=#66cc66>Sword +1</color>"},
      {BuildItemNameWithCount(typeOf(leaf), 3), "3 <color=#ffffff>Leaf</color>"},
      {BuildRewardDesc(typeOf(leaf), 1, 1), "<color=#ffffff>Leaf</color>"},
      {BuildRewardDesc(typeOf(leaf), 3, 3), "<color=#ffffff>Leaf</color> x3"},
      {BuildRewardDesc(typeOf(leaf), 1, 3), "<color=#ffffff>Leaf</color> 1~3"},
      {BuildRewardDesc(typeOf(leaf), 2, 1), "<color=#ffffff>Leaf</color> 2~1"},
  };
  for (auto& [built, reads] : cases) EXPECT_EQ(built, reads);
  // Moonbell must be in the item table but not in the texts above; without a row, BuildName()
  // would return its type as text instead of null.
  EXPECT_TRUE(BuildName(typeOf("Moonbell"), true, true).isAbsent()) << "a missing name must be returned as null";
}

TEST_F(ItemTexts, DescribesOnlyItemsThatNeedIt) {
  using namespace ItemDescTool;
  // The line break between the two sentences stays, and the three characters after the last one
  // go.
  EXPECT_EQ(BuildDesc(typeOf(leaf)), "Green.\nBitter.");
  // 600 is the potion's exp from the table, filled into "Gives {0}."
  EXPECT_EQ(BuildDesc(typeOf("FatiguePotion_01")), "Gives 600.");
  EXPECT_EQ(BuildDesc(typeOf(sword)), "");
  EXPECT_EQ(BuildDesc(ItemType(999'999)), "");
  // The duration belongs to the soup's skill, and "plain_m" from the fixture turns it into "10M".
  EXPECT_EQ(BuildAffectLifeTime(typeOf("Meadow_Soup")), "10M");
  EXPECT_EQ(BuildAffectLifeTime(typeOf(leaf)), "");
}

// Tests the data, not the text functions: for at least one of its available races,
// canApplyByRace() must accept the item. A row with no available races fails as well. Disabled
// items and accessories are left out.
TEST_F(ItemTexts, EachPieceOfEquipmentFitsSomeRace) {
  for (auto [id, row] : Data::table<ItemTable>()->GetAll())
    if (!row->disabled && (row->isEquip() || row->isCostume()) && row->kindType != ItemKindType::Accessory)
      EXPECT_TRUE(row->getAvailableRaces().any([&](auto race) {
        return row->canApplyByRace(race) == ApplyResult::Success;
      })) << row->strId.view();
}

}  // namespace
}  // namespace Kelvo
