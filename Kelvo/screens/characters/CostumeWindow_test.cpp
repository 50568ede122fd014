/*
 * Checks the wardrobe on a bag that each test fills before opening the window. Clicks are made by
 * calling the callbacks of cells, tabs and buttons directly, and the results are read from the
 * cells, the tab badges and the requests that were sent. Refreshes take effect in later frames, so
 * shown() runs some before it reads the grid.
 */
#include "Kelvo/screens/characters/CostumeWindow.h"

#include "engine/ui/Control.h"
#include "Kelvo/screens/characters/CostumePanelWidget.h"
#include "Kelvo/screens/items/BagTest.h"
#include "Kelvo/screens/items/details/ItemDetailWindow.h"
#include "Kelvo/screens/items/selling/SellWidget.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"

namespace Kelvo {
namespace {

struct Wardrobe : BagTest {
  Wardrobe() {
    team->team->raceType = "Crusader";
    team->skillInfo = make<SkillInfo>();
    team->collection = make<CollectionInfo>();
  }
  CostumeWindow& open() {
    auto& window = *WindowManager::open<CostumeWindow>();
    frame();
    return window;
  }
  // Returns the names of the items in the cells.
  std::string shown(CostumeWindow& window) {
    for (int i = 0; i < 3; ++i) frame();
    std::string names;
    for (auto& cell : window.grid->Objs()) {
      auto icon = cell->get<ItemIconWidget>();
      // Empty cells add nothing, so the result depends only on the items and their order.
      if (icon && icon->item()) names += toText(icon->item()->itemType()) + ' ';
    }
    return names;
  }
  // Calls the handler itself, so this doesn't test whether the button can be reached on the
  // screen.
  static void press(const Live<Button>& button) { button->node().get<ButtonHandler>()->onClick(); }
  static std::string names(const List<Ref<ItemSchema>>& items) {
    std::string names;
    for (auto& item : items) names += toText(item->itemType()) + ' ';
    return names;
  }
};

TEST_F(Wardrobe, ListsOnlyCostumesThatArentWorn) {
  auto worn = addItem("Village_Set_01");
  for (auto* name : {"Village_Set_02", "Village_Hair_01", "Festival_Hat_01", "Ring_01"}) addItem(name);
  team->inventory->equip(worn, ItemSlotType::Costume_Set);
  auto& window = open();
  auto all = shown(window);
  // Five items were added, but the worn set and the ring don't count.
  EXPECT_EQ(window.teamItemCount(), 3) << all;
  window.Tab_SortDesc->OnClick();
  auto reversed = shown(window);
  EXPECT_NE(reversed, all);
  EXPECT_EQ(reversed.size(), all.size()) << "empty cells must stay at the end";
  window.selectSlot(ItemSlotType::Costume_Set);
  EXPECT_EQ(shown(window), "Village_Set_02 ");
  EXPECT_EQ(CostumeWindow::CalcCount(ItemSlotType::Costume_Set, *team->inventory), 1);
}

TEST_F(Wardrobe, SecondRowEquipsAppearanceSlots) {
  auto hat = addItem("Festival_Hat_01");
  auto& window = open();
  // The first pass wears the hat for its abilities. The click on the tab at the end switches to
  // appearance, so the same click on the same cell must then ask for the other slot. The request
  // alone doesn't equip the hat, so it is still listed in the second pass.
  for (auto slot : {ItemSlotType::Costume_Hat, ItemSlotType::Costume_Hat_Sub}) {
    shown(window);
    window.grid->Objs().front()->get<ItemIconWidget>()->callback(*window.grid->Objs().front()->get<ItemIconWidget>());
    auto& details = *window.node().getBelow<ItemDetailWindow>(false).front();
    details.OnEquip();
    auto request = sent<EquipItems>();
    ASSERT_TRUE(request);
    EXPECT_EQ(request->ids[0], hat->Id);
    EXPECT_EQ(request->slots[0], int(slot));
    details.Close();
    window.Tab_costumeType->OnClick();
  }
}

TEST_F(Wardrobe, PreviewReplacesTheCostumeOfTheSameSlot) {
  auto hat = addItem("Festival_Hat_01"), other = addItem("Festival_Hat_01"), set = addItem("Village_Set_01"),
       looks = addItem("Village_Set_02");
  auto& bag = *team->inventory;
  bag.equip(hat, ItemSlotType::Costume_Hat);
  bag.equip(set, ItemSlotType::Costume_Set);
  bag.equip(looks, ItemSlotType::Costume_Set_Sub);
  // Three costumes are worn, but the set in the appearance slot covers the one in the main slot,
  // so two remain.
  EXPECT_EQ(names(CostumeWindow::dress(bag.equips, nullptr)), "Festival_Hat_01 Village_Set_02 ");
  // Both hats are of the same type, so their names couldn't tell them apart; the items are
  // compared instead. The tried one is added at the end.
  EXPECT_EQ(CostumeWindow::dress(bag.equips, other).last(), other);
  // The tried hat replaces the worn one, and the covered set is left out: that leaves the
  // appearance set and the new hat.
  EXPECT_EQ(CostumeWindow::dress(bag.equips, other).size(), 2);
  auto another = addItem("Village_Set_01");
  EXPECT_EQ(names(CostumeWindow::dress(bag.equips, another)), "Festival_Hat_01 Village_Set_01 ")
      << "the tried costume must replace both worn ones";
}

TEST_F(Wardrobe, TabsMarkNewCostumesUntilTheyAreClicked) {
  addItem("Village_Hair_01");
  auto reward = make<RewardInfo>();
  // The hat arrives as a reward, while the hair was put into the bag directly. Only the hat is
  // expected to count as new.
  auto hat = reward->items.add(make<ItemSchema>(++lastId, 7));
  hat->type = int(typeOf("Festival_Hat_01"));
  Session::applyReward(reward, {.showGetItem = false, .showGetPoint = false});
  auto& window = open();
  auto marked = [&] {
    std::string tabs;
    for (auto& tab : window.tabs->node().getBelow<TabMenu>(false))
      tabs += tab->notifier->notifyIcon->active() ? '1' : '.';
    return tabs;
  };
  // One character for each of the ten tabs: first the one for all costumes, then the nine slots.
  // The hat marks its own tab, at index 8, and the first one.
  EXPECT_EQ(marked(), "1.......1.");
  window.selectSlot(ItemSlotType::Costume_Hat);
  EXPECT_EQ(shown(window), "Festival_Hat_01 ");
  auto icon = window.grid->Objs().front()->get<ItemIconWidget>();
  // Selecting the tab isn't enough to remove the mark; the click on the costume marks it as read,
  // which clears both tabs.
  icon->callback(*icon);
  EXPECT_EQ(marked(), "..........");
}

TEST_F(Wardrobe, SellsOnlyUnlockedCostumes) {
  addItem("Festival_Hat_01")->SetFlag(ItemFlag::Locked);
  auto hair = addItem("Village_Hair_01");
  auto& window = open();
  press(window.Btn_Sell);
  shown(window);
  // Clicks the locked hat as well, which must have no effect.
  for (auto& cell : window.grid->Objs())
    if (auto icon = cell->get<ItemIconWidget>(); icon->item()) icon->callback(*icon);
  EXPECT_EQ(window.sellWidget->count(), 1);
  // The hair has moved from the list to the sale, while the locked hat is still listed.
  EXPECT_EQ(shown(window), "Festival_Hat_01 ");
  window.sellWidget->DoSell();
  auto sale = sent<SellItems>();
  ASSERT_TRUE(sale);
  EXPECT_EQ(sale->sellTo, "costume");
  EXPECT_EQ(sale->items, List<uint64_t>{hair->Id});
}

}  // namespace
}  // namespace Kelvo
