/*
 * Exercises the item widgets on plain copies placed on a test canvas. The fixture loads the game
 * tables and signs in a level 5 Crusader with an empty bag, and each test then feeds records to
 * one widget and reads back its labels and active nodes. Widgets that draw through a grid need a
 * frame to run before their cells can be inspected.
 */
#include "engine/ui/Label.h"
#include "host/World.h"
#include "Kelvo/screens/items/details/ItemAbilityWidget.h"
#include "Kelvo/screens/items/details/ItemAvailableClassesWidget.h"
#include "Kelvo/screens/items/details/ItemOptionWidget.h"
#include "Kelvo/screens/items/ItemSlotWidget.h"
#include "Kelvo/screens/items/ItemSplitWidget.h"
#include "Kelvo/screens/options/OptionSlider.h"
#include "Kelvo/ui/controls/NumPad.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/RewardWidgets.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/UiTest.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace Kelvo {
namespace {

struct ItemWidgets : UiTest {
  ItemWidgets() {
    host::loadWorld("build/world", "data/shields.json");
    withTexts({{"ItemDetailWindow", "next", "next {0}"}});
    team = signIn(7);
    team->raceType = crusader;
    team->team->level = 5;
    team->inventory = make<Inventory>(7);
  }
  // The tables are set globally, so they are taken away again for the tests that follow.
  ~ItemWidgets() override { Data::use(nullptr); }
  static ItemType typeOf(std::string_view name) { return parseEnum<ItemType>(name); }
  // Makes a new record on each call, so a test can change one sword without touching another.
  static Ref<ItemSchema> sword() {
    auto made = make<ItemSchema>(70, 7);
    made->type = int(typeOf("Crusader_Weapon_02"));
    return made;
  }

  const RaceType crusader{"Crusader"};
  Ref<TeamInfo> team;
};

TEST_F(ItemWidgets, ScrollingGridReusesItsIcons) {
  List<Ref<ItemSchema>> items = empty;
  // The swords are alike except for their ids, by which a cell can be recognised.
  for (uint64_t id = 1; id <= 150; ++id) items.add(sword())->Id = id;
  auto& grid = *addPlainCopy<ItemOptionGrid>(canvas.node()).grid;
  grid.SetData<Ref<ItemSchema>, ItemIconWidget>(items, {});
  frame(fingerFrame);
  auto shows = [&](uint64_t id) {
    return grid.IsDataShowing([=](Node& cell) { return cell.get<ItemIconWidget>()->ID() == id; });
  };
  EXPECT_TRUE(shows(1));
  // Far fewer cells than the 150 items, which shows that cells are made for the visible part and
  // not for the whole list.
  EXPECT_LT(grid.Objs().size(), 50);
  grid.setPos(149);
  // Gives the grid some frames to move its cells after the jump. Item 1 must then be gone, its
  // place in the list being far out of view.
  for (int i = 0; i < 3; ++i) frame(fingerFrame);
  EXPECT_TRUE(shows(150));
  EXPECT_FALSE(shows(1));
}

TEST_F(ItemWidgets, ShowsOptionsBySlotOrAsAList) {
  auto item = sword();
  // Three slots are open, but the middle one is left without an option, so that slot numbers and
  // list positions differ.
  item->optionSlotGrade = uint8_t(OptionSlotNum::Num3);
  item->option0 = 1;
  item->option2 = 2;
  auto& widget = addPlainCopy<ItemOptionWidget>(canvas.node());
  auto shown = [&] {
    std::string shown;
    widget.Set(item);
    for (auto& row : widget.options)
      if (row->node().active()) shown += format("{0}:{1}{2} ", row->curSlot, row->opt, row->tmp_val->text());
    return shown;
  };
  // The second option keeps its slot number 2, and the empty slot 1 has no row.
  EXPECT_EQ(shown(), "0:1 10.00 2:2 1% ");
  widget.showEmptySlot = true;
  int rows = 0;
  widget.Set(item);
  for (auto& row : widget.options) rows += row->node().active();
  EXPECT_EQ(rows, 3) << "must show one row for each of the three slots";

  auto& list = addPlainCopy<ItemOptionGrid>(canvas.node());
  list.Set(item);
  frame(fingerFrame);
  ASSERT_EQ(list.count(), 2);
  // The grid numbers its entries by position, so the option from slot 2 appears with curSlot 1.
  EXPECT_EQ(list.grid->Objs()[1]->get<ItemOptionElem>()->curSlot, 1);
  EXPECT_EQ(list.grid->Objs()[1]->get<ItemOptionElem>()->opt, 2);
}

TEST_F(ItemWidgets, AbilitiesDependOnTheKindOfItem) {
  auto& widget = addPlainCopy<ItemAbilityWidget>(canvas.node());
  auto lines = [&](std::string_view name, int strengthen = 0, int flag = 0) {
    if (!widget.SetItem(5, typeOf(name), strengthen, 0, flag, crusader)) return std::string("nothing");
    std::string text;
    // An entry with a duration tells how long the effects last and has no amount of interest, so
    // only its time is written.
    for (auto& line : widget.abilities())
      text += line.duration > 0 ? format("lasts {0}", line.duration)
                                : format("{0} {1:F2}, ", line.abilType, line.amountVal);
    return text;
  };
  EXPECT_EQ(lines("Crusader_Weapon_02"), "PhysicalAttack 160.00, ");
  EXPECT_EQ(lines("Meadow_Soup"), "MaxHp 0.10, PhysicalAttack 0.05, MagicalAttack 0.05, lasts 600");
  EXPECT_TRUE(lines("Ability_PhysicalAttack_1").starts_with("PhysicalAttack 10.00, PhysicalAttack 40.00, "));
  EXPECT_EQ(lines("Sunleaf"), "nothing");
  // Strengthening leaves the base at 160 and raises only the current value, with the next level
  // higher still.
  lines("Crusader_Weapon_02", 5);
  auto& line = widget.abilities()[0];
  EXPECT_EQ(line.amountValBase, 160);
  EXPECT_GT(line.amountVal, 160);
  EXPECT_GT(line.nextVal, line.amountVal);
  // A type without a table row is refused, and the sword's single ability from the call before
  // remains.
  EXPECT_FALSE(widget.SetItem(5, ItemType(999'999), 0, 0, 0, crusader));
  EXPECT_EQ(widget.abilities().size(), 1) << "must keep the previous item";

  auto& elem = addPlainCopy<ItemAbilityWidgetElem>(canvas.node());
  elem.Set({MonsterAbilityType::PhysicalAttack, Amount::Type::POINT, 100, 130, 136}, false, crusader);
  // The total of 130 is split into the base of 100 and the 30 added to it; the next value of 136
  // appears as the difference, +6.
  EXPECT_EQ(elem.tmp_val->text(), "130<color=#ffffff><size=13>(100+<color=#33cc99>30</color>)</size></color>");
  EXPECT_EQ(elem.tmp_nextval->text(), "next +6");
  elem.Set({MonsterAbilityType::PhysicalAttack, Amount::Type::POINT, 100, 130, 136}, true, crusader);
  EXPECT_FALSE(elem.tmp_nextval->node().active()) << "must hide the next value of an unidentified item";
  // With finalOnly the sum in brackets goes away. The next value equals the current one here, so
  // there is no gain to show.
  elem.finalOnly = true;
  elem.Set({MonsterAbilityType::PhysicalAttack, Amount::Type::POINT, 100, 130, 130}, false, crusader);
  EXPECT_EQ(elem.tmp_val->text(), "130");
  EXPECT_FALSE(elem.tmp_nextval->node().active());
  elem.Set({MonsterAbilityType::PhysicalAttack, Amount::Type::POINT, 100, 130, 130}, true, crusader);
  EXPECT_EQ(elem.tmp_val->text(), "???");
}

TEST_F(ItemWidgets, SplitCountStaysWithinTheStack) {
  auto& window = addPlainCopy<ItemSplitWidget>(canvas.node());
  auto leaves = make<MaterialSchema>(7, typeOf("Sunleaf"), 9);
  struct {
    int start, maxCount, typed, gets;
  } cases[] = {{3, 9, 0, 3}, {20, 9, 0, 9}, {0, 5, 0, 1}, {0, 0, 0, 0}, {1, 9, 50, 9}};
  // A typed value of 0 means that nothing is typed. The cases cover a start above the maximum, a
  // start below 1, an empty range, and 50 typed where 9 is the most.
  for (auto& [start, maxCount, typed, gets] : cases) {
    // Starts at -1 because 0 is a valid answer, so a callback that never ran can be told from one
    // that got 0.
    int got = -1;
    window.Show(true);
    window.Set(leaves, start, maxCount, [&](const Ref<MaterialSchema>& stack, int count) {
      EXPECT_EQ(stack, leaves);
      got = count;
    });
    if (typed) window.OnValChanged(typed);
    EXPECT_EQ(window.numPad->value(), gets);
    window.OnConfirm();
    EXPECT_EQ(got, gets) << start << " of " << maxCount;
    EXPECT_FALSE(window.isActive());
  }
  int got = 0;
  window.Set(leaves, 9, 9, [&](auto&, int count) { got = count; });
  // Shrinks the stack after Set, so the slider still says 9 when the player confirms.
  leaves->num = 4;
  window.OnConfirm();
  EXPECT_EQ(got, 4) << "some were used while the window was open";
}

TEST_F(ItemWidgets, SlotShowsTheEquippedItem) {
  auto& slot = addPlainCopy<ItemSlotWidget>(canvas.node());
  auto other = make<MonsterInfo>();
  // A team other than the signed-in 7, so the slot searches the character's own items and not the
  // player's inventory.
  other->teamId = 8;
  other->raceType = crusader;
  auto spare = sword(), worn = sword();
  worn->equipedSlot = ItemSlotType::Equip_Weapon;
  // The unequipped sword comes first, so a search that looked only at the kind of item would stop
  // at the wrong one.
  other->items = {spare, worn};
  slot.slotType = ItemSlotType::Equip_Weapon;
  slot.SetMonster(other, 0, true, {});
  EXPECT_EQ(slot.item(), worn);
  EXPECT_FALSE(slot.locked->active());
  slot.slotType = ItemSlotType::Wedding_Ring;
  slot.SetMonster(other, 12, true, {});
  EXPECT_EQ(slot.matType(), ItemType(12));
  slot.slotType = ItemSlotType::Equip_Shield;
  slot.SetMonster(other, 0, true, {});
  EXPECT_FALSE(slot.locked->active()) << "the shield slot of a Crusader must not be locked";
  // A character of another class, whose model needs no shield, gets the same slot locked.
  auto archer = make<MonsterInfo>();
  archer->raceType = RaceType("Archer");
  slot.SetMonster(archer, 0, true, {});
  EXPECT_TRUE(slot.locked->active());
}

TEST_F(ItemWidgets, RewardsShowOnlyFixedAmounts) {
  auto& widget = addPlainCopy<RewardWidget_Item>(canvas.node());
  auto shown = [&](RewardItemType type, int min, int max, bool noCount) {
    RewardItem item;
    item.type = type;
    item.itemType = typeOf("Sunleaf");
    item.min = min;
    item.max = max;
    widget.Set(item, noCount);
    auto& icon = *widget.icon;
    if (icon.state() != ItemIconWidget::State::Normal) return std::string("empty");
    // A hidden number reads as an empty string, which differs from "empty" for an icon without
    // content.
    return icon.tmp_num->node().active() ? icon.tmp_num->text().str() : "";
  };
  EXPECT_EQ(shown(RewardItemType::Item, 3, 3, false), "3");
  // A range from 1 to 3 has no single amount to promise, so the icon carries no number, unlike 3
  // to 3.
  EXPECT_EQ(shown(RewardItemType::Item, 1, 3, false), "");
  EXPECT_EQ(shown(RewardItemType::Item, 3, 3, true), "");
  EXPECT_EQ(shown(RewardItemType::Crystal, 5, 5, false), "5");
  EXPECT_EQ(shown(RewardItemType::Gold, 5, 5, false), "empty") << "must be empty if the image table has no such key";

  auto& points = addPlainCopy<RewardWidget_Point>(canvas.node());
  points.Set(100, 100);
  EXPECT_EQ(points.tmp_labelAmt->text(), "100");
}

TEST_F(ItemWidgets, BadgeTellsWhetherThePlayerCanWearAnItem) {
  auto& badge = addPlainCopy<ItemAvailableClassesWidget>(canvas.node());
  // Covers the three outcomes: wearable by the signed-in Crusader, made for another class, and not
  // wearable at all, where the badge disappears.
  auto says = [&](std::string_view name) {
    badge.Show(Data::GetItemData(typeOf(name)), false);
    return badge.node().active() ? badge.available->text().str() : "hidden";
  };
  EXPECT_EQ(says("Crusader_Weapon_02"), LocalStringMgr::getString("etcmsg", "equipable"));
  EXPECT_EQ(says("Saint_Weapon_02"), LocalStringMgr::getString("etcmsg", "unequipable"));
  EXPECT_EQ(says("Sunleaf"), "hidden");
}

}  // namespace
}  // namespace Kelvo
