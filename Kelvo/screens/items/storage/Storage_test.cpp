/*
 * Checks the storage window, the sending of sealed items and the sale of more room by tapping real
 * widgets against a scripted server. StorageTest answers load and move requests, and SealedItem
 * adds a character list and a reply for sending. A test typically opens the window, waits for the
 * load, taps, then waits until the reply has changed the team's records. Handlers set with
 * server.on can be replaced in the middle of a test, which is how empty, refused and late replies
 * are produced.
 */
#include "engine/ui/Control.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/items/BagTest.h"
#include "Kelvo/screens/items/storage/ExpentionInvenWindow.h"
#include "Kelvo/screens/items/storage/SendSealedItemWidget.h"
#include "Kelvo/screens/items/storage/StorageItemDetailWindow.h"
#include "Kelvo/screens/items/storage/StoragePanes.h"
#include "Kelvo/screens/items/storage/StorageWindow.h"
#include "Kelvo/screens/options/OptionSlider.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/items/WarehouseInfo.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/StorageRules.h"
#include "KelvoBattleLib/model/StoreRecords.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"

namespace Kelvo {
namespace {

using enum StorageWidgetType;

// The storage starts with a ring and five leaves.
struct StorageTest : BagTest {
  // The id 7 returns as the first entry of SealedItem's character list, where the tests expect 8
  // to be the first other character. Ring 500 and the five leaves are the amounts that later
  // checks count from.
  StorageTest() {
    storage.teamId = 7;
    server.on<LoadWarehouse>([](auto&) {
      auto reply = make<LoadWarehouse::Result>();
      auto ring = make<ItemSchema>(500, 7);
      ring->type = int(typeOf("Ring_01"));
      reply->items = {ring};
      reply->mats = {make<MaterialSchema>(7, typeOf("Sunleaf"), 5)};
      return reply;
    });
    // Echoes the id for either direction without looking at it. Where the item ends up is
    // therefore the client's own work, which the tests read from the team's records.
    server.on<WarehouseItem>([](auto& request) {
      auto reply = make<WarehouseItem::Result>();
      reply->item_id = request.item_id;
      return reply;
    });
    server.on<WarehouseMaterial>([](auto& request) {
      auto reply = make<WarehouseMaterial::Result>();
      reply->item_id = request.item_id;
      return reply;  // leaves out the totals, which the client doesn't read
    });
  }
  // Returns only after the load has finished, since ring 500 and the leaves don't exist on the
  // client before that.
  StorageWindow& open() {
    auto& window = *WindowManager::open<StorageWindow>();
    EXPECT_TRUE(wait([&] { return window.storageWidget->IsLoadWarehouse(); }));
    return window;
  }
  static StorageItemDetailWindow& details() { return *find<StorageItemDetailWindow>(); }
  int64_t stored(const char* name) const { return storage.countMaterial(typeOf(name)); }
  int64_t carried(const char* name) const { return team->inventory->countMaterial(typeOf(name)); }
  // Initialized before the constructor's body runs, so the body can already use it. It stays bound
  // to the record the team had at that moment; a test that replaces team->warehouse has to go
  // through team instead.
  WarehouseInfo& storage = *team->warehouse;
};

TEST_F(StorageTest, MovesItemsBetweenBagAndStorage) {
  // Item 499 is not in the server's reply. If the load merged the lists instead of replacing them,
  // two rings would be left.
  auto outdated = make<ItemSchema>(499, 7);
  outdated->type = int(typeOf("Ring_01"));
  storage.addItem(outdated);
  auto sword = addItem("Crusader_Weapon_01");
  auto leaves = addStack("Sunleaf", 7);
  auto potion = addStack("HPPotion_01");
  auto& window = open();
  EXPECT_EQ(storage.items.size(), 1) << "the server's list must replace the old one";
  auto press = [&](const Ref<IBelongItem>& entry, StorageWidgetType side) {
    window.showDetail(entry, side);
    frame();
    tap(details().Btn_TransferItem->node());
  };
  press(sword, Inventory);
  // Checks both sides, because an item that is only copied or only removed would pass one half of
  // the condition.
  EXPECT_TRUE(wait([&] { return storage.findItem(sword->Id) && !team->findItem(sword->Id); }));
  EXPECT_FALSE(find<StorageItemDetailWindow>()) << "the details of a moved item must close";
  press(storage.findItem(500), Storage);
  EXPECT_TRUE(wait([&] { return team->findItem(500) && !storage.findItem(500); }));
  // A single potion moves right away, whereas the stack of seven leaves below goes through the
  // split widget first.
  press(potion, Inventory);
  EXPECT_TRUE(wait([&] { return stored("HPPotion_01") == 1 && carried("HPPotion_01") == 0; }));

  press(leaves, Inventory);
  EXPECT_EQ(window.splitWidget->countSlider->value(), 7);
  // The slider starts at the whole stack of 7. Choosing 3 gives 5 + 3 = 8 leaves in the storage
  // and leaves 7 - 3 = 4 in the bag.
  window.splitWidget->countSlider->setValue(3);
  frame();
  tap(window.splitWidget->Btn_Confirm->node());
  EXPECT_TRUE(wait([&] { return stored("Sunleaf") == 8 && carried("Sunleaf") == 4; }));

  // The sword is in the storage by now, so the flag must not matter for taking it out. The
  // expected toast names the full bag as the reason.
  sword->SetFlag(ItemFlag::NoStorage);
  fill();
  press(sword, Storage);
  EXPECT_EQ(toast(), LocalStringMgr::getString("toasts", "warehouse.inventoryfull"));
  // Two requests are the sword going in and the ring coming out. The refused move sends none, and
  // stacks travel as WarehouseMaterial.
  EXPECT_TRUE(server.take<WarehouseItem>().size() == 2);
}

// An empty storage can't be told from one that has not been loaded, so each opening asks again
// until something is in it.
TEST_F(StorageTest, LoadsTheStorageAgainWhileItIsEmpty) {
  server.on<LoadWarehouse>([](auto&) { return make<LoadWarehouse::Result>(); });
  auto& window = open();
  EXPECT_TRUE(sent<LoadWarehouse>());
  window.Close();
  WindowManager::open<StorageWindow>();
  EXPECT_TRUE(sent<LoadWarehouse>());
  window.Close();
  addStack("Sunleaf");
  // One leaf in the storage is enough to stop further loading; the one in the bag doesn't count.
  storage.addMaterial(typeOf("Sunleaf"), 1);
  WindowManager::open<StorageWindow>();
  // Gives a request several frames to appear before its absence is checked.
  for (int i = 0; i < 5; ++i) frame();
  EXPECT_TRUE(server.take<LoadWarehouse>().empty());
}

// Opens the window without open(), because the details have to work before the reply has arrived,
// while the team has no storage record.
TEST_F(StorageTest, CreatesAMissingStorageRecord) {
  team->warehouse = nullptr;
  auto& window = *WindowManager::open<StorageWindow>();
  window.showDetail(addItem("Ring_01"), Inventory);
  EXPECT_TRUE(find<StorageItemDetailWindow>());
  ASSERT_TRUE(wait([&] { return window.storageWidget->IsLoadWarehouse(); }));
  // Asks the team, as the fixture's storage still refers to the record that was dropped above.
  EXPECT_TRUE(team->findWarehouseItem(500));
}

TEST_F(StorageTest, StorageTabSelectsTheSameTabOfTheBag) {
  addStack("Sunleaf");
  addStack("HPPotion_01");
  addItem("Ring_01");
  addItem("Village_Set_01");
  auto& window = open();
  auto& bag = *window.inventoryWidget;
  // Adds up items and stacks, since a tab can hold both.
  auto count = [](StorageWidgetType side, StorageList::Tab tab) {
    auto& team = *Session::getTeamInfo();
    return StorageList::itemsOf(side, tab, team).size() + StorageList::stacksOf(side, tab, team).size();
  };
  using Tab = StorageList::Tab;
  // Three are the leaves, the potion and the ring; Village_Set_01 is the costume that must be
  // missing.
  EXPECT_EQ(count(Inventory, Tab::All), 3) << "must include materials, but no costumes";
  EXPECT_EQ(count(Storage, Tab::Etc), 1);

  // The link works in one direction: a tap in the storage moves the bag's tab, but a tap in the
  // bag leaves the storage on Etc.
  tap(window.storageWidget->Tab_Etc->node());
  EXPECT_TRUE(bag.Tab_Etc->selected());
  tap(bag.Tab_Equip->node());
  EXPECT_TRUE(window.storageWidget->Tab_Etc->selected());
  // An unknown tab name falls back to All.
  bag.ChangeTab("elsewhere");
  EXPECT_TRUE(bag.Tab_All->selected());
}

// --- sending to another character

struct SealedItem : StorageTest {
  // All three characters share a name, so only the id in the request tells which one was chosen.
  SealedItem() {
    auto list = make<LoginStep::TeamList>();
    list->teamlist = empty;
    for (uint64_t id : {7, 8, 9}) {
      auto character = list->teamlist.add(make<SimpleTeamInfo>());
      character->teamId = id;
      character->race = RaceType("Saint");
      character->teamName = "Ann";
    }
    module<LoginModule>().SetStep(list);
    server.on<WarehouseSendItem>([this](auto&) {
      auto reply = make<WarehouseSendItem::Result>();
      reply->resultState = result;
      return reply;
    });
  }
  // Read anew for each request, so assigning it changes the outcome of later sends. It starts with
  // a refusal.
  std::atomic<WarehouseSendItem::eResultState> result = WarehouseSendItem::eResultState::Full;
};

TEST_F(SealedItem, IsSentInWrappingPaper) {
  auto& window = open();
  auto& widget = *window.sendSealedItemWidget;
  auto ring = storage.findItem(500);
  auto send = [&] {
    window.showDetail(ring, Storage);
    frame();
    tap(details().Btn_SendItemToOther->node());
    frame();
    tap(widget.Btn_Send->node());
  };
  // The flag must stop the item before the widget opens, with a toast as the only effect.
  ring->SetFlag(ItemFlag::NoWrapping);
  window.OnOpenSendItemWidget(ring);
  EXPECT_FALSE(widget.isActive());
  EXPECT_EQ(toast(), LocalStringMgr::getString("toasts", "warehouse.nowrapping"));
  ring->UnsetFlag(ItemFlag::NoWrapping);

  send();
  EXPECT_EQ(toast(), LocalStringMgr::getString("toasts", "warehouse.insufficientwrappingpoint"));
  widget.Close();
  // Two sheets show when paper is used up: both remain after the refused send, and one remains
  // after the successful one.
  addStack("WrappingPaper", 2);
  send();
  auto request = sent<WarehouseSendItem>();
  ASSERT_TRUE(request);
  EXPECT_EQ(request->charNid, 8u) << "the first other character must be selected";
  EXPECT_EQ(request->itemId, 500u);
  EXPECT_TRUE(wait([&] { return !widget.isActive(); }));
  EXPECT_EQ(toast(), LocalStringMgr::getString("toasts", "warehouse.otherfull"));
  EXPECT_TRUE(storage.findItem(500));
  EXPECT_EQ(carried("WrappingPaper"), 2);

  result = WarehouseSendItem::eResultState::Ok;
  window.showDetail(ring, Storage);
  frame();
  tap(details().Btn_SendItemToOther->node());
  frame();
  // Picks 9 in place of the preselected 8, to prove that the request follows the player's choice.
  tap(*widget.grid->Objs()[2]);
  tap(widget.Btn_Send->node());
  EXPECT_EQ(sent<WarehouseSendItem>()->charNid, 9u);
  EXPECT_TRUE(wait([&] { return !storage.findItem(500) && carried("WrappingPaper") == 1; }));
}

// Paper is in the bag, so the lack of a receiver is the only thing that can hold the request back.
// The widget still opens and shows the item.
TEST_F(SealedItem, CantBeSentWithoutAnotherCharacter) {
  auto& characters = LoginModule::Instance->teamList()->teamlist;
  characters = {characters[0]};
  addStack("WrappingPaper");
  auto& window = open();
  window.OnOpenSendItemWidget(storage.findItem(500));
  frame();
  auto& widget = *window.sendSealedItemWidget;
  EXPECT_EQ(widget.icon->item(), storage.findItem(500));
  tap(widget.Btn_Send->node());
  EXPECT_FALSE(sent<WarehouseSendItem>());
}

// --- buying more room

TEST_F(StorageTest, SellsMoreRoomUpToTheLimit) {
  // Grants five more places per purchase. It serves as the handler and also builds the late reply
  // by hand further down.
  auto sell = [](const BuyItem& request) {
    auto reply = replyTo<BuyItem::Result>(request);
    reply->storeId = request.storeId;
    reply->amount = 1;
    reply->reward = make<RewardInfo>();
    auto more = reply->reward->systemSupports.add(make<SystemSupport>());
    more->curType = SystemSupport::SupportType::ExpandWarehouse;
    more->supportValueInt = 5;
    return reply;
  };
  server.on<BuyItem>(sell);
  team->cash = make<CashSchema>();
  int size = team->team->CurrentWarehouseSize();
  ExpentionWarehouseWindow::Offer();
  auto window = find<ExpentionWarehouseWindow>();
  ASSERT_TRUE(window);
  EXPECT_EQ(window->after->text(), std::to_string(size + 5));
  EXPECT_FALSE(window->Btn_Yes->node().get<ButtonHandler>()->interactable())
      << "the button must be disabled without enough points";

  // The points alone don't enable the button; the window has to refresh before the tap.
  team->addPoint(make<PointElem>(RewardType::Crystal, 1000));
  window->InvalidateNow();
  tap(window->Btn_Yes->node());
  // The handle turns null when the bought offer closes, so the next offer must be looked up again.
  EXPECT_TRUE(wait([&] { return team->team->CurrentWarehouseSize() == size + 5 && !window; }));
  window = find<ExpentionWarehouseWindow>();
  ASSERT_TRUE(window) << "the next expansion must be offered";
  EXPECT_EQ(window->before->text(), std::to_string(size + 5));
  frame();
  // Drops the first purchase from the record, so that the late reply is built from the second one.
  server.take<BuyItem>();
  server.on<BuyItem>([](auto&) { return nullptr; });  // the reply comes after the window has been closed
  tap(window->Btn_Yes->node());
  window->Close();
  server.push(sell(*sent<BuyItem>()));
  // Closing the window must not lose the purchase: both add up to 5 + 5 = 10.
  EXPECT_TRUE(wait([&] { return team->team->CurrentWarehouseSize() == size + 10; }));
  EXPECT_FALSE(find<ExpentionWindow>()) << "must not open again after the player has closed it";

  // Discards any earlier toast, so the next check sees only the one from Offer.
  toast();
  auto& offer = *Data::row<StoreTable>("expandwarehouse");
  // Books as many purchases as the offer allows, which uses up its limit.
  team->AddPurchase(offer.id, offer.restrictResetType, offer.restrictLimit);
  ExpentionWarehouseWindow::Offer();
  EXPECT_EQ(toast(), LocalStringMgr::getString("toasts", "warehouse.expandfull"));
  team->team->maxInventory = 1000;
  ExpentionInvenWindow::Offer();
  EXPECT_EQ(toast(), LocalStringMgr::getString("toasts", "inventory.expandfull"));
  frame();
  EXPECT_FALSE(find<ExpentionWindow>());
}

// A tutorial page opened from here would appear over a window that is already closed.
TEST_F(StorageTest, RegistersNoTutorialPages) {
  auto& tutorials = module<TutorialMgr>();
  tutorials.ableCheckTutorialType();
  // Opens the details too, so that pages registered by either window would be noticed.
  open().showDetail(addItem("Ring_01"), Inventory);
  bool isFree = false;
  tutorials.setTriggerTutorial(TutorialInfoType::Info_09_2, [&] { isFree = true; });
  tutorials.activateTriggerTutorial(TutorialInfoType::Info_09_2);
  EXPECT_TRUE(isFree);
}

}  // namespace
}  // namespace Kelvo
