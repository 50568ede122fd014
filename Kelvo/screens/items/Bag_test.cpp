/*
 * Tests the bag's lists, its windows and the pop-ups for new items, on a fixture whose server is
 * scripted. Handlers given to server.on build the replies, and a test then waits until the
 * inventory has changed accordingly; where only the request matters, it is fetched with sent. Many
 * tests change the inventory directly, in which case they must fire the modification event
 * themselves if open windows are to notice.
 */
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/enhancement/strengthening/ItemStrengthenWindow.h"
#include "Kelvo/screens/items/AlertEquipItemPopup.h"
#include "Kelvo/screens/items/BagList.h"
#include "Kelvo/screens/items/BagTest.h"
#include "Kelvo/screens/items/boxes/OpenAllItemBox.h"
#include "Kelvo/screens/items/boxes/OpenBoxResultWindow.h"
#include "Kelvo/screens/items/details/ItemDetailWindow.h"
#include "Kelvo/screens/items/details/ItemSetBuffDescWidget.h"
#include "Kelvo/screens/items/details/ItemTooltip.h"
#include "Kelvo/screens/items/GetItemPopUp.h"
#include "Kelvo/screens/items/InventoryWidget.h"
#include "Kelvo/screens/items/TempInventoryWidget.h"
#include "Kelvo/screens/social/chat/SystemMsgBuilder.h"
#include "Kelvo/screens/social/chat/SystemMsgStore.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/controls/DragHandler.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemSetBuffTable.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {
namespace {

using Bag = BagTest;

TEST_F(Bag, ListsPinnedEntriesThenItemsThenStacks) {
  addStack("HPPotion_01")->SetFixed(true);
  addStack("Meadow_Soup");
  addStack("Traveller_Box_01");
  addStack("Sunleaf");
  addStack("StrengthenStone_Weapon_01");
  addItem("Crusader_Weapon_01");
  addItem("Crusader_Weapon_03");
  addItem("Village_Set_01");
  addItem("Crusader_Weapon_02")->SetFixed(true);
  auto worn = addItem("Ring_01");
  team->inventory->equip(worn, ItemSlotType::Acc_Ring);

  // The stone was added last but comes first, because stacks are sorted by subId and not by the
  // time they were added.
  const std::string weapons = "Crusader_Weapon_03 Crusader_Weapon_01 ",
                    stacks = "StrengthenStone_Weapon_01 Meadow_Soup Traveller_Box_01 ";
  const struct {
    BagList::Tab tab;
    bool reversed;
    std::string shown;
    // The 7 entries on the first tab are 3 weapons and 4 stacks. The costume, the worn ring and
    // the crafting material don't count there.
    int count;
  } cases[] = {
      {BagList::Tab::All, false, "Crusader_Weapon_02 HPPotion_01 " + weapons + stacks, 7},
      {BagList::Tab::All, true,
       "Crusader_Weapon_02 HPPotion_01 Traveller_Box_01 Meadow_Soup StrengthenStone_Weapon_01 Crusader_Weapon_01 "
       "Crusader_Weapon_03 ",
       7},
      {BagList::Tab::Equip, false, "Crusader_Weapon_02 " + weapons, 3},
      {BagList::Tab::Consumable, false, "HPPotion_01 " + stacks, 4},
      {BagList::Tab::Etc, false, "Sunleaf ", 1},
  };
  for (auto& [tab, reversed, shown, count] : cases) {
    BagList list;
    list.set(BagList::itemsOf(tab, *team), BagList::stacksOf(tab, *team));
    std::string all;
    // The 7 entries are spread over 20 cells, so the rest return null and are skipped. Reversing
    // must leave the two pinned entries in front.
    for (int cell = 0; cell < list.cellCount(20); ++cell)
      if (auto entry = list.at(cell, reversed)) all += toText(entry->itemType()) + ' ';
    EXPECT_EQ(all, shown) << toText(tab);
    EXPECT_EQ(BagList::CalcCount(tab, *team->inventory), count) << toText(tab);
  }
}

TEST_F(Bag, FillsTheLastRowWithEmptyCells) {
  BagList list;
  EXPECT_EQ(list.cellCount(20), 20);
  BagList::Items items = empty;
  while (items.size() < 21) items.add(addItem("Ring_01"));
  list.set(items, empty);
  // 21 entries fill four rows and begin a fifth, in which 4 cells stay empty.
  EXPECT_EQ(list.cellCount(20), 25);
}

TEST_F(Bag, UnopenedBoxesStaySelected) {
  auto& boxes = *WindowManager::open<CharacterWindow>()->inventory->openAllItemBoxWidget;
  boxes.Show();
  addStack("Traveller_Box_01", 3);
  addStack("Jewel_Box_01", 2);
  server.on<OpenBox>([](const OpenBox& request) {
    auto reply = make<OpenBox::Result>();
    reply->openItemBoxList = request.itemBoxList;
    // Only one of the two jewel boxes gets opened, so the other must remain in the bag and stay
    // selected.
    reply->openItemBoxList[1]->count = 1;
    reply->reward = make<RewardInfo>();
    reply->reward->materials.add(make<MaterialSchema>(7, typeOf("HPPotion_01"), 5));
    return reply;
  });
  // Adding a type once selects its whole stack: the 3 traveller boxes are expected to be gone
  // after a single call.
  for (auto* name : {"Traveller_Box_01", "Jewel_Box_01", "Jewel_Box_01"}) boxes.Add(typeOf(name));
  frame();
  tap(boxes.btnOpenBox->node());
  ASSERT_TRUE(wait([&] { return team->inventory->countMaterial(typeOf("HPPotion_01")) == 5; }));
  EXPECT_EQ(team->inventory->countMaterial(typeOf("Traveller_Box_01")), 0);
  EXPECT_EQ(team->inventory->countMaterial(typeOf("Jewel_Box_01")), 1);
  EXPECT_EQ(toast(), LocalStringMgr::getString("toasts", "openbox.allboxinventorymaximum"));
  EXPECT_FALSE(boxes.FindBox(MaterialSchema(7, typeOf("Traveller_Box_01"), 1)));
  EXPECT_TRUE(boxes.FindBox(MaterialSchema(7, typeOf("Jewel_Box_01"), 1)));
  frame();
  // The reward button takes the place of the open button, even though a box is still selected.
  EXPECT_FALSE(boxes.btnOpenBox->node().active());
  EXPECT_TRUE(boxes.btnShowReward->node().active());

  // Without a free place, the click must lead to the message about the full bag.
  fill();
  boxes.Add(typeOf("Traveller_Box_01"));
  boxes.OnClickOpenBox();
  EXPECT_EQ(toast(), LocalStringMgr::getString("toasts", "openbox.inventoryfull"));
}

TEST_F(Bag, OffersTheNextBoxOnlyWhileThereIsOne) {
  addStack("Traveller_Box_01", 2);
  server.on<OpenBox>([](const OpenBox& request) {
    auto reply = make<OpenBox::Result>();
    // Confirms the request unchanged, so whatever was asked for counts as opened. The stack thus
    // goes from 2 to 1 with the next box, and to 0 with the rest.
    reply->openItemBoxList = request.itemBoxList;
    reply->reward = make<RewardInfo>();
    return reply;
  });
  auto window = WindowManager::open<OpenBoxResultWindow>(false, make<RewardInfo>());
  window->SetBoxId(typeOf("Traveller_Box_01"));
  // Lets a frame pass before it reads the button, since the window needs a chance to react to the
  // new count.
  auto offers = [&] {
    frame();
    return window->objNextBtn->node().active();
  };
  EXPECT_TRUE(offers());
  window->OnClickOpenNextBox();
  ASSERT_TRUE(wait([&] { return team->inventory->countMaterial(typeOf("Traveller_Box_01")) == 1; }));
  EXPECT_TRUE(offers());
  window->OnClickAllOpenBox();
  ASSERT_TRUE(wait([&] { return team->inventory->countMaterial(typeOf("Traveller_Box_01")) == 0; }));
  EXPECT_FALSE(offers());
  EXPECT_EQ(toast(), LocalStringMgr::getString("toasts", "rewardAllOpenCount"));
}

TEST_F(Bag, MovesOnlyWaitingItemsThatFitIntoTheBag) {
  auto& panel = *WindowManager::open<CharacterWindow>()->tempInventoryWidget;
  // Has to come before fill, which leaves no place for a new stack. The waiting potions can then
  // join this one, which gives 1 + 2 = 3.
  addStack("HPPotion_01");
  fill();
  auto& waiting = *team->tempInventory;
  auto ring = make<ItemSchema>(500, 7);
  ring->type = int(typeOf("Ring_01"));
  waiting.addItem(ring);
  for (auto* name : {"HPPotion_01", "MPPotion_01", "Sunleaf"}) waiting.addMaterial(typeOf(name), 2);
  server.on<MoveInventoryFromTemp>([](const MoveInventoryFromTemp& request) {
    auto reply = make<MoveInventoryFromTemp::Result>();
    reply->items = request.items;
    // Reports the ring as expired, so it must leave the waiting list without entering the bag.
    reply->expireds = {500};
    return reply;
  });
  panel.OnClickMoveAll();
  // Only the MP potions stay behind, as they would need a place of their own. The HP potions join
  // a stack, and Sunleaf is a crafting material, which the inventory keeps in a separate list.
  ASSERT_TRUE(wait([&] { return waiting.Count() == 1; }));
  EXPECT_EQ(waiting.belongs[0]->itemType(), typeOf("MPPotion_01"));
  EXPECT_EQ(team->inventory->countMaterial(typeOf("HPPotion_01")), 3);
  EXPECT_FALSE(team->findItem(500)) << "an expired item must not be added";
  // What is left still doesn't fit, so the second attempt must end in a message.
  panel.OnClickMoveAll();
  EXPECT_EQ(toast(), LocalStringMgr::getString("toasts", "inventory.full_cantmove"));
}

// --- details

TEST_F(Bag, DetailsCloseWhenTheItemIsGone) {
  auto& window = *WindowManager::open<CharacterWindow>();
  // The test changes the inventories directly, so it fires the event by hand to make the window
  // look for its item again.
  auto isOpen = [&] {
    Session::fireInventoryModified();
    frame();
    return !window.node().getBelow<ItemDetailWindow>(false).empty();
  };
  auto ring = make<ItemSchema>(500, 7);
  ring->type = int(typeOf("Ring_01"));
  team->tempInventory->addItem(ring);
  window.showItemDetail(ring);
  EXPECT_TRUE(isOpen()) << "must show an item of the temporary inventory";
  EXPECT_EQ(ItemDetailWindow::selectedBelong, ring);
  // The ring keeps its id of 500 in the bag, and the window must follow it there. Only its removal
  // from the bag may close the details.
  team->moveItems({500});
  EXPECT_TRUE(isOpen()) << "must stay open when the item moves to the bag";
  team->inventory->removeItem(500);
  EXPECT_FALSE(isOpen());
  EXPECT_FALSE(ItemDetailWindow::selectedBelong);

  // This item is in neither inventory from the start, so its absence alone must not close the
  // window.
  window.showItemDetail(ItemSchema::createTmp(typeOf("Ring_01")));
  EXPECT_TRUE(isOpen()) << "must show an item that the player doesn't own";
}

TEST_F(Bag, HighlightsOnlyTheItemWithOpenDetails) {
  auto ring = addItem("Ring_01");
  auto& window = *WindowManager::open<CharacterWindow>();
  auto isMarked = [&] {
    for (int i = 0; i < 2; ++i) frame();
    // The ring is the only item and therefore in the first cell. Once it is removed, the same cell
    // is empty and must have lost its mark.
    return window.inventory->grid->Objs().front()->get<ItemIconWidget>()->selected->active();
  };
  window.showItemDetail(ring);
  EXPECT_TRUE(isMarked());
  window.CloseDetailWindow();
  EXPECT_FALSE(isMarked());
  window.showItemDetail(ring);
  EXPECT_TRUE(isMarked());
  team->inventory->removeItem(ring->Id);
  Session::fireInventoryModified();
  EXPECT_FALSE(isMarked()) << "an empty cell must not stay marked";
}

TEST_F(Bag, TooltipDoesntAffectOtherWindows) {
  auto sword = addItem("Crusader_Weapon_01");
  auto potions = addStack("HPPotion_01");
  auto& window = *WindowManager::open<CharacterWindow>();
  auto strengthen = WindowManager::open<ItemStrengthenWindow>(false, sword);
  window.showMaterialDetail(potions);
  // The tooltip shows the same potions as the open details. selectedBelong and pickedData are
  // static, so a reset on closing the tooltip would affect the other window and show up below.
  auto& tooltip = *addPlain<ItemTooltip>(canvas.node(), "tooltip").wndItem;
  tooltip.param = Ref<IBelongItem>(potions);
  tooltip.Show(true);
  tooltip.Close();
  EXPECT_TRUE(strengthen->isActive());
  EXPECT_EQ(ItemDetailWindow::selectedBelong, potions);
  EXPECT_EQ(DragHandler::pickedData, int(typeOf("HPPotion_01")))
      << "must still be possible to put the potions on a shortcut";
}

TEST_F(Bag, TouchingALogEntryOpensTheItemsDetails) {
  LocalGetItemLog got;
  got.item = addItem("Ring_01");
  // No window has been opened before, so the tap has to bring up the details by itself.
  SystemMsgBuilder::find(got.type())->onTap(got);
  EXPECT_EQ(ItemDetailWindow::selectedBelong, got.item);
}

TEST_F(Bag, SellsPartOfAStack) {
  auto& window = *WindowManager::open<CharacterWindow>();
  auto leaves = addStack("Sunleaf", 5);
  window.showMaterialDetail(leaves);
  // An empty result is enough: the client takes the 2 sold leaves off the stack by itself, which
  // leaves 5 - 2 = 3.
  server.on<SellItems>([](auto&) { return make<SellItems::Result>(); });
  window.node().getBelow<ItemDetailWindow>(false).front()->onSplitConfirm(leaves, 2);
  auto sale = sent<SellItems>();
  ASSERT_TRUE(sale);
  EXPECT_EQ(sale->sellTo, "inventory");
  EXPECT_TRUE(wait([&] { return leaves->num == 3; }));
}

TEST_F(Bag, IdentifiesWithTheChosenMagnifier) {
  auto sword = addItem("Crusader_Weapon_02");
  sword->SetFlag(ItemFlag::Unidentified);
  // Both kinds are in stock, so the request shows the player's choice and not merely what was
  // available.
  for (auto* magnifier : {"Ticket_Identify_normal", "Ticket_Identify_super"}) addStack(magnifier, 99);
  auto& window = *WindowManager::open<CharacterWindow>();
  window.showItemDetail(sword);
  frame();
  tap(window.node().getBelow<ItemDetailWindow>(false).front()->Btn_IdentifyHigh->node());
  auto request = sent<IdentifyItem>();
  ASSERT_TRUE(request);
  EXPECT_TRUE(request->highclass);
}

// --- new items

TEST_F(Bag, OffersOnlyBetterItemsThatCanBeUsed) {
  auto& offer = create("offer", &canvas.node()).add<AlertEquipItemPopup>();
  auto got = [&](const char* name, std::function<void(ItemSchema&)> change = {}) {
    auto item = addItem(name);
    if (change) change(*item);
    return GetItemInfo(item);
  };
  // Raised from the fixture's 5, because IsBetterThanItem also asks whether the hero's level
  // allows the item.
  team->team->level = 10;
  offer.SetEquipItemPopUp(make<GetItemInfo>(addItem("Crusader_Weapon_02")));
  EXPECT_TRUE(offer.IsBetterThanItem(got("Crusader_Weapon_03")));
  EXPECT_FALSE(offer.IsBetterThanItem(got("Crusader_Weapon_02"))) << "an equal item must not count as better";
  EXPECT_FALSE(offer.IsBetterThanItem(got("Saint_Weapon_03"))) << "an item of another class must not be offered";
  EXPECT_TRUE(offer.CheckIsSameSlot(got("Crusader_Weapon_01")));
  EXPECT_FALSE(offer.CheckIsSameSlot(got("Ring_01")));
  // A pet and a weapon are of different kinds, so they neither share a slot nor compare as better.
  GetItemInfo pet(make<PetSchema>(8, 7, "wolfcub"));
  EXPECT_FALSE(offer.CheckIsSameSlot(pet));
  EXPECT_FALSE(offer.IsBetterThanItem(pet));

  EXPECT_TRUE(got("Crusader_Weapon_01").checkEquipNow());
  // The flag is set before the GetItemInfo is made. An unidentified weapon can't be equipped at
  // once, although the same weapon without the flag can.
  EXPECT_FALSE(got("Crusader_Weapon_01", [](auto& item) { item.SetFlag(ItemFlag::Unidentified); }).checkEquipNow());
  EXPECT_FALSE(GetItemInfo(addStack("Sunleaf")).checkEquipNow());
}

TEST_F(Bag, NewPopUpsMoveTheOlderOnes) {
  auto& controller = *AssetLoader::Instance->LoadUI<GetItemPopupController>(ResourcePath("ui/getitempopupcontroller"),
                                                                            canvas.node(), false);
  auto shown = [&] { return controller.node().getBelow<GetItemPopUp>(false).size(); };
  auto run = [&](float seconds) {
    // Advances in small steps, so that movements and timers run as they do in play and not in one
    // leap.
    for (float at = 0; at < seconds; at += 0.05f) frame(0.05f);
  };
  for (int i = 0; i < 4; ++i) {
    controller.AddItem(make<GetItemInfo>(addStack("Sunleaf")), 0);
    run(0.4f);
  }
  // The entries are added about 0.4 seconds apart, and this is about 0.4 seconds after the fourth.
  // The first one has made way for the newer ones.
  EXPECT_EQ(shown(), 3) << "the first entry must have been removed";
  run(4);
  // About 5.6 seconds after the start, the third entry is 4.8 seconds old and gone, while the
  // fourth is 4.4 seconds old and still there.
  EXPECT_EQ(shown(), 1);
  run(1);
  EXPECT_EQ(shown(), 0);
}

TEST_F(Bag, SortsTheStepsOfASetBonusByAmount) {
  auto keys = [](bool ofGrade) {
    std::string all;
    for (auto& step : ItemSetBuffDescWidget::stepsOf(ofGrade)) all += format("{0} ", step->key);
    return all;
  };
  EXPECT_EQ(keys(true), "101 102 103 104 105 ");
  // Only the beginning is compared, so further steps in the game data don't break the test.
  EXPECT_TRUE(keys(false).starts_with("1 2 3 "));
}

}  // namespace
}  // namespace Kelvo
