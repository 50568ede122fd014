/*
 * Checks the way of a purchase: which goods are listed, what the confirmation allows, which
 * request is sent and how its reply changes the team's records. The fixture loads the tables and
 * gives character 7 empty records, so a test adds just the gold, materials or purchases it needs.
 * Server messages are either handed straight to their receiver or sent through the test server, in
 * which case the test has to wait for them. Expected texts mostly come from the same text tables
 * as the shown ones, so the tests don't depend on a language.
 */
#include <atomic>
#include <thread>

#include "engine/net/TestServer.h"
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "engine/ui/TextInput.h"
#include "host/World.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/screens/social/chat/BadWordChecker.h"
#include "Kelvo/screens/store/CouponWindow.h"
#include "Kelvo/screens/store/PackageBuyResultWindow.h"
#include "Kelvo/screens/store/StoreChangeNameWindow.h"
#include "Kelvo/screens/store/StoreConfirmWindow.h"
#include "Kelvo/screens/store/StoreHelper.h"
#include "Kelvo/screens/store/StoreListItem.h"
#include "Kelvo/screens/store/StoreLockManager.h"
#include "Kelvo/screens/store/StorePanel.h"
#include "Kelvo/screens/store/StoreWindow.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/controls/NumPad.h"
#include "Kelvo/ui/game/StoreDescTool.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/people/MailMessages.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "TovakCoreLib/time/FixedClock.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {
namespace {

using enum StoreMenuCategory;
using Result = BuyItem::ResultType;

struct StoreTest : ScreenTest {
  StoreTest() {
    host::loadWorld("build/world", "data/shields.json");
    // The materials are looked up by name, since the tests below use them as prices and rewards
    // without relying on their numbers.
    ore = parseEnum<ItemType>("Copper_Ore");
    silver = parseEnum<ItemType>("Silver_Ore");
    team->team->level = 5;
    team->cash = make<CashSchema>();
    team->userPoints = make<UserPointsSchema>();
    team->inventory = make<Inventory>(7);
    team->tempInventory = make<TempInventory>(7);
    team->craft = make<CraftInfo>();
    team->purchases = empty;
    // The lock manager must exist before a test receives locks or lists goods, since the helpers
    // below reach it through `Instance`.
    module<StoreLockManager>();
    auto& manager = create("manager", &canvas.node()).add<WindowManager>();
    for (auto* root : {&manager.root, &manager.overlayRoot}) {
      *root = create("windows", &manager.node()).add<WidgetWindow>();
      Rect::of((*root)->node()).fill();
    }
    Rect::of(manager.node()).fill();
  }
  ~StoreTest() override { Data::use(nullptr); }

  ItemType ore{}, silver{};
  static const StoreData& entry(const char* id) { return *Data::row<StoreTable>(id); }
  // Delivers one page of the complete lock list. A page with state 0 begins a new list and
  // replaces the old locks; the states 1 and 2 used below continue it.
  static void receiveLocks(std::initializer_list<std::pair<const char*, int>> locks, int listState) {
    auto page = make<GetStoreLockList::Result_StoreLock>();
    page->infolist = empty;
    page->listState = listState;
    for (auto& [id, type] : locks) page->infolist.add(lock(id, type));
    StoreLockManager::Instance->OnMsg(page);
  }
  // Delivers a change for a single item, which leaves the other locks alone. Type 0 removes the
  // lock.
  static void receiveLocks(const char* id, int type) {
    auto news = make<StoreLockInfo>();
    news->storeLockInfo = lock(id, type);
    StoreLockManager::Instance->OnMsg(news);
  }
  static Ref<StoreLockInfoScheme> lock(const char* id, int type) {
    auto info = make<StoreLockInfoScheme>();
    info->storeId = id;
    info->lockType = type;
    return info;
  }
  // Joins the ids that begin with `which`, each followed by a space. One string thus shows both
  // which goods are listed and in what order, and is empty if there are none.
  static std::string sold(StoreMenuCategory menu, std::string_view which) {
    std::string ids;
    for (auto& entry : StorePanel::GetStoreItemList(menu))
      if (entry->id.view().starts_with(which)) ids += entry->id.str() + " ";
    return ids;
  }
  // Gives an empty text if no toast exists or the last one is hidden, so a test can compare the
  // result directly.
  static Text toast() {
    auto shown = findNode("Toast");
    return shown && shown->active() ? shown->get<Toast>()->tmp_msg->text() : Text("");
  }
  static bool canPress(Live<Button> button) { return button->node().get<ButtonHandler>()->interactable(); }
};

TEST_F(StoreTest, UsesTheLatestLocksOfTheServer) {
  auto& locks = *StoreLockManager::Instance;
  // Type 1 removes an item from the store, while type 2 still lists it but refuses the purchase.
  auto state = [&](const char* id) { return locks.isLock(id) ? "gone" : locks.isDisable(id) ? "seen" : "sold"; };
  receiveLocks({{"soup", 1}, {"linen", 2}}, 0);
  receiveLocks({{"soup", 2}, {"hppotion", 2}}, 2);  // doesn't replace locks of the first page
  EXPECT_STREQ(state("soup"), "gone");
  EXPECT_STREQ(state("linen"), "seen");
  EXPECT_STREQ(state("hppotion"), "seen");
  EXPECT_EQ(sold(Consumption, "soup"), "");
  EXPECT_EQ(sold(Consumption, "hppotion"), "hppotion ");
  team->team->gold = 100;
  EXPECT_FALSE(StoreConfirmWindow::DoBuy(entry("hppotion"), 0, 1, true));
  // A single change overrides what the list said, in both directions: it frees one item and hides
  // another that was only disabled.
  receiveLocks("linen", 0);
  receiveLocks("hppotion", 1);
  EXPECT_STREQ(state("linen"), "sold");
  EXPECT_STREQ(state("hppotion"), "gone");
  // State 0 begins a new list. It doesn't contain the soup, so the old lock of the soup is gone.
  receiveLocks({{"linen", 1}}, 0);
  EXPECT_STREQ(state("soup"), "sold");
  receiveLocks("soup", 0);
  receiveLocks({{"soup", 1}}, 1);  // a list from before the unlock
  EXPECT_STREQ(state("soup"), "sold");
}

TEST_F(StoreTest, SellsTheNextItemOfAChain) {
  // Each item of this chain can be bought once, so one purchase uses it up.
  auto buyAll = [&](const char* id) { team->AddPurchase(id, StoreRestrictResetType::None, 1); };
  EXPECT_EQ(sold(Package, "starter"), "starter_1 ");
  buyAll("starter_1");
  EXPECT_EQ(sold(Package, "starter"), "starter_2 ");
  // A disabled item is normally still listed, but in a chain it is skipped, so the third one
  // follows although the second wasn't bought.
  receiveLocks("starter_2", 2);
  EXPECT_EQ(sold(Package, "starter"), "starter_3 ");
  buyAll("starter_3");
  EXPECT_EQ(sold(Package, "starter"), "starter_3 ");  // the last one remains
}

TEST_F(StoreTest, TimesShowTheirLargestUnit) {
  TimeUtil::TestTickProvider clock;
  auto now = TimeUtil::Now();
  auto text = [](const char* key, int64_t number) { return LocalStringMgr::getFormat("store", key, {number}); };
  // Times are rounded down to one unit: 7,199 s are a second short of two hours and show 1, and 77
  // hours are 3 days and 5 hours and show 3. The added half second is cut off too, so 59.5 remains
  // 59. A time that has passed shows 0.
  for (auto& [seconds, key, number] : {std::tuple(59, "oversec", 59),
                                       {60, "overmin", 1},
                                       {7'199, "overhour", 1},
                                       {77 * 3'600, "overday", 3},
                                       {-9, "oversec", 0}})
    EXPECT_EQ(StoreListItem::getRemainTimeString(now.addSeconds(seconds + 0.5)), text(key, number)) << seconds;
  // From this size on, the text has no number.
  EXPECT_EQ(StoreListItem::getRemainTimeString(now.addDays(800)), LocalStringMgr::getString("store", "overyear"));
  EXPECT_EQ(StoreListItem::getPeriodTimeString(entry("soup")), "");  // this sale never ends
}

TEST_F(StoreTest, ReplacesNumbersInNames) {
  StoreData points, goods;
  points.category = StoreCategory::Point;
  points.pointCount = 1500;
  goods.category = StoreCategory::Item;
  goods.count1 = 2;
  goods.count2 = 3000;
  // What {num} stands for depends on the category: `pointCount` for points, `count1` for items.
  // Both get separators for thousands.
  EXPECT_EQ(StoreDescTool::ReplaceNum(points, "{num} gold"), "1,500 gold");
  EXPECT_EQ(StoreDescTool::ReplaceNum(goods, "{num} and {count2}, {count1}"), "2 and 3,000, 2");
}

TEST_F(StoreTest, EachErrorHasItsMessage) {
  // Replaces the loaded texts by a table with a single entry. The other cases build their expected
  // text with the same lookup, so they still tell the keys apart.
  ModuleManager::ReleaseModule<LocalStringMgr>();
  withTexts({{"toasts", "store.Restricted", "enough"}});
  StorePriceInfo costumes(RewardType::Material, 1, {ItemType::Ticket_CostumeSet});
  auto text = [](const char* category, const char* key, int number) {
    return LocalStringMgr::getFormat(category, key, {number});
  };
  struct Case {
    Result result;
    Ptr<const StorePriceInfo> price;
    Text toast;
  };
  // The same result can have different messages: a missing costume ticket is named if the price is
  // known, and without a price the general text is used.
  for (auto& [result, price, expected] :
       {Case{Result::Restricted, nullptr, "enough"},
        {Result::InsufficientMaterial, &costumes, text("toasts", "store.InsufficientMaterial.TicketCostumeSet", 6)},
        {Result::InsufficientMaterial, nullptr, text("toasts", "store.usefail", 6)},
        {Result::MaxInventorySize, nullptr, text("errormsgs", "inventory.expandmax", 26)}}) {
    StoreHelper::onError(result, price);
    EXPECT_EQ(toast(), expected);
  }
  // Missing gold leads to a question instead of a toast. The answer yes opens the store at the
  // menu that sells gold.
  StoreHelper::onError(Result::InsufficientGold);
  ASSERT_TRUE(MessageWindow::isMessageWindowActive());
  MessageWindow::GetMessageWindow()->Btn_Yes->onClick.raise();
  auto store = WindowManager::get<StoreWindow>(false);
  ASSERT_TRUE(store);
  EXPECT_EQ(store->selectedMenu(), Gold);
}

TEST_F(StoreTest, AppliesAPurchaseAfterItsWindowWasDestroyed) {
  // Lets the server take 20 gold and 15 ore and give 2 potions. From 1,000 gold and 20 ore, 980
  // and 5 must be left.
  server.on<BuyItem>([ore = ore](const BuyItem& request) {
    auto reply = make<BuyItem::Result>();
    reply->storeId = request.storeId;
    reply->amount = 1;
    reply->points = {make<PointElem>(RewardType::Gold, -20)};
    reply->priceMaterials = {make<StorePriceMaterialElem>(ore, 15)};
    reply->reward = make<RewardInfo>();
    reply->reward->materials = {make<MaterialSchema>(7, int(ItemType::HPPotion_01), 2)};
    return reply;
  });
  team->team->gold = 1'000;
  team->inventory->addMaterial(ore, 20);
  auto store = WindowManager::open<StoreWindow>(false, Consumption);
  ASSERT_TRUE(store);
  StoreConfirmWindow::Show(&entry("soup"), store);
  frame();
  ASSERT_TRUE(StoreConfirmWindow::DoBuy(entry("soup"), 0, 1, true));
  EXPECT_FALSE(StoreConfirmWindow::DoBuy(entry("soup"), 0, 1, true));  // the first request is still unanswered
  // Both windows are gone before the reply is handled, so applying it must not depend on either of
  // them.
  store->Destroy();
  StoreConfirmWindow::CloseWnd();
  EXPECT_TRUE(wait([&] { return team->inventory->countMaterial(ItemType::HPPotion_01) == 2; }));
  EXPECT_EQ(team->inventory->countMaterial(ore), 5);
  EXPECT_EQ(team->team->gold, 980);
  EXPECT_EQ(team->GetPurchaseCount("soup", StoreRestrictResetType::Day), 1);
  // The refused second attempt must not have reached the server.
  EXPECT_EQ(server.take<BuyItem>().size(), 1u);
}

TEST_F(StoreTest, LateReplyDoesNotBlockOtherPurchases) {
  // No handler is set for these requests, so they remain unanswered until the test pushes a reply
  // itself.
  auto buy = [](const char* id) {
    auto request = make<BuyItem>();
    request->storeId = id;
    return StoreHelper::buy(request);
  };
  EXPECT_TRUE(buy("soup"));
  EXPECT_FALSE(buy("pie"));
  // After six seconds without a reply, the first request no longer holds back others.
  frame(6);
  EXPECT_TRUE(buy("pie"));
  std::vector<Ref<BuyItem>> asked;
  ASSERT_TRUE(wait([&] {
    // `take` removes what it returns, and the two requests may arrive in different polls, so they
    // are collected.
    for (auto& request : server.take<BuyItem>()) asked.push_back(request);
    return asked.size() == 2;
  }));
  auto reply = make<BuyItem::Result>();
  // The packet index ties the reply to the first request although a newer one has been sent since.
  // The purchase must still be counted.
  reply->reqPacketIdx = asked[0]->packetIdx;
  reply->storeId = "soup";
  reply->amount = 1;
  server.push(reply);
  EXPECT_TRUE(wait([&] { return team->GetPurchaseCount("soup", StoreRestrictResetType::Day) == 1; }));
}

TEST_F(StoreTest, MailedGoodsAreNotAddedToTheBag) {
  FixedClock clock;  // purchases are counted by day
  BuyItem::Result reply;
  reply.storeId = "soup";
  reply.amount = 1;
  // The target is the player's own character, and even then the goods come by mail and not
  // directly into the bag. The purchase counts towards the limit all the same.
  reply.mailSentTarget = 7;
  reply.reward = make<RewardInfo>();
  reply.reward->materials = {make<MaterialSchema>(7, int(ItemType::HPPotion_01), 2)};
  StoreHelper::onBuyResult(reply, false);
  EXPECT_EQ(team->inventory->countMaterial(ItemType::HPPotion_01), 0);
  EXPECT_EQ(StoreHelper::GetPurchaseCount(entry("soup")), 1);
  EXPECT_EQ(toast(), StoreHelper::buildResultMsg(reply));
}

TEST_F(StoreTest, PurchasesCountForTheCharacterOrTheAccount) {
  FixedClock clock;
  // One bought piece must use up the limit of either item, whichever record its purchases are
  // counted in.
  for (auto* id : {"fur_jewel", "jewelofweek"}) {  // both are sold once
    BuyItem::Result reply;
    reply.storeId = id;
    reply.amount = 1;
    reply.reward = make<RewardInfo>();
    StoreHelper::onBuyResult(reply, true);
    EXPECT_FALSE(StoreHelper::isAbleCheckPurchasedCount(id)) << id;
  }
}

TEST_F(StoreTest, MessageOmitsMileage) {
  BuyItem::Result reply;
  reply.reward = make<RewardInfo>();
  EXPECT_EQ(StoreHelper::buildResultMsg(reply), LocalStringMgr::getString("toasts", "store.buy_success"));
  // With mileage and gold in the reward, the message must be the one for gold alone.
  reply.reward->points->Add(RewardType::Mileage, 50);
  reply.reward->points->Add(RewardType::Gold, 1'000);
  EXPECT_EQ(StoreHelper::buildResultMsg(reply),
            LocalStringMgr::getFormat("toasts", "store.buypoint_success",
                                      {StoreDescTool::BuildPointText(RewardType::Gold, 1'000)}));
}

TEST_F(StoreTest, ConfirmationChecksTheAmountForBothPrices) {
  auto& stones = entry("stones");
  team->team->gold = 1'700;
  // One piece costs 400 gold, so 1,700 gold buy 4 for 1,600; a fifth would need 2,000.
  EXPECT_EQ(StoreConfirmWindow::CalcBuyableAmount(stones), 4);
  team->inventory->addMaterial(ore, 100);
  team->inventory->addMaterial(silver, 35);
  // The better of the two prices decides: the materials are enough for 7 pieces, the gold still
  // only for 4.
  EXPECT_EQ(StoreConfirmWindow::CalcBuyableAmount(stones), 7);
  EXPECT_TRUE(StoreConfirmWindow::IsNumPadNeeded(stones));
  EXPECT_FALSE(StoreConfirmWindow::IsNumPadNeeded(entry("soup")));  // it has a purchase limit

  StoreConfirmWindow::Show(&stones, nullptr);
  frame();
  auto confirm = engine::find<StoreConfirmWindow>();
  ASSERT_TRUE(confirm);
  // The first digit replaces the initial amount of 1 instead of being added behind it, so this
  // gives 5 and not 15.
  tap(*confirm->numPad->btnParents->findBelow("5"));
  EXPECT_EQ(confirm->price->tmp_num->text(), "2,000");
  // Each price has its own button. Five pieces cost more than the 1,700 gold, but the materials
  // are enough for them.
  EXPECT_FALSE(canPress(confirm->Btn_Confirm));
  EXPECT_TRUE(canPress(confirm->Btn_Confirm2));
  // An empty reply is enough to finish the request. Without one, the wait for the input lock below
  // would depend on a timeout.
  server.on<BuyItem>([](auto&) { return make<BuyItem::Result>(); });
  tap(confirm->Btn_Confirm2->node());
  auto request = sent<BuyItem>();
  ASSERT_TRUE(request);
  EXPECT_EQ(format("{0} x {1} for price {2}", request->storeId, request->amount, request->priceIdx),
            "stones x 5 for price 1");
  EXPECT_TRUE(wait([] { return !CustomRaycaster::IsLocked(); }));
  StoreConfirmWindow::Show(&stones, nullptr);
  EXPECT_EQ(confirm->price->tmp_num->text(), "400") << "must not keep the amount of the last purchase";
  confirm->numPad->Btn_Backspace->onClick.raise();  // the amount can't be 0
  // Deleting the only digit leaves 1, so the price stays that of one piece.
  EXPECT_EQ(confirm->numPad->value(), 1);
  EXPECT_EQ(confirm->price->tmp_num->text(), "400");
}

TEST_F(StoreTest, SelectsOnlyMenusWithGoods) {
  auto& store = *WindowManager::open<StoreWindow>(false, Material);
  EXPECT_EQ(store.selectedMenu(), Material);
  // This menu has no goods for the character, so the request is ignored and the former menu stays.
  store.selectMenu(LegendSummon);
  EXPECT_EQ(store.selectedMenu(), Material);
  team->team->level = 60;
  store.selectMenu(Sale);
  EXPECT_EQ(store.selectedMenu(), Material) << "the sale is only for heroes below level 60";
  store.onStoreItemSelected(&entry("newname"));
  ASSERT_TRUE(store.changeName->isActive());
  // The first call closes only the panel for the name, the second one the store.
  EXPECT_FALSE(store.Close());
  EXPECT_FALSE(store.changeName->isActive());
  EXPECT_TRUE(store.Close());
  // Opened without a menu, the store returns to the last one.
  EXPECT_EQ(WindowManager::open<StoreWindow>()->selectedMenu(), Material);
  EXPECT_TRUE(store.Close());
  // Hides everything in the last menu, so the store has to fall back to another one when it opens.
  for (auto& goods : StorePanel::GetStoreItemList(Material)) receiveLocks(goods->id.str().c_str(), 1);
  EXPECT_EQ(WindowManager::open<StoreWindow>()->selectedMenu(), Package);
}

TEST_F(StoreTest, NewNameIsCheckedAndPaidWithTheChosenPrice) {
  module<BadWordChecker>().updateFromServer("weasel", "1");
  team->inventory->addMaterial(parseEnum<ItemType>("Pet_Rename"), 10);
  auto& store = *WindowManager::open<StoreWindow>(false, Consumption);
  store.onStoreItemSelected(&entry("newname"));
  auto& panel = *store.changeName;
  frame();
  // The empty name and the one on the list of bad words must not send anything, which the check at
  // the start of the following round confirms. The request for the third name is left for `sent`
  // after the loop.
  for (auto* name : {"", "weasel", "Bea"}) {
    EXPECT_TRUE(server.take<BuyItem>().empty());
    panel.inputName->setText(name);
    tap(panel.Btn_Confirm2->node());
  }
  auto request = sent<BuyItem>();
  ASSERT_TRUE(request);
  EXPECT_EQ(request->nameToChange, "Bea");
  // The second button stands for the second price, which has index 1.
  EXPECT_EQ(request->priceIdx, 1);
}

TEST_F(StoreTest, KeepsTheScrollPositionAfterAPurchase) {
  auto& store = *WindowManager::open<StoreWindow>(false, Consumption);
  auto frames = [&] {
    for (int i = 0; i < 5; ++i) frame();
  };
  frames();
  Live<SmartGrid> grid;
  // Each menu has a page with a grid of its own, and just the one of the selected menu is active.
  for (auto& panel : findAll<StorePanel>())
    if (panel->isActiveAndEnabled()) grid = panel->grid;
  grid->setPos(6);
  frames();
  auto place = grid->GetScrollPos();
  // Makes sure that the grid has left its top position, 1. Otherwise the comparison below would
  // hold even if the position were reset.
  EXPECT_LT(place.y, 1);
  store.Invalidate();
  frames();
  EXPECT_EQ(grid->GetScrollPos().y, place.y);
}

TEST_F(StoreTest, ItemIsUpdatedWhenItsLimitIsReset) {
  TimeUtil::TestTickProvider clock;
  auto& cell = addPlain<StoreListItem>(canvas.node(), "cell");
  // Three purchases use up the daily limit of the soup.
  team->AddPurchase("soup", StoreRestrictResetType::Day, 3);
  cell.Set(&entry("soup"), false);
  auto canBuy = [&] { return cell.node().get<ButtonHandler>()->interactable(); };
  EXPECT_FALSE(canBuy());
  EXPECT_TRUE(cell.tmp_resetRemain->node().active());
  clock.AddTestTick(ticksPerDay);
  // These frames make 1.6 s. The cell isn't set again, so it has to notice the new day by itself.
  for (int i = 0; i < 8; ++i) frame(0.2f);
  EXPECT_TRUE(canBuy());
  EXPECT_FALSE(cell.tmp_resetRemain->node().active());
}

TEST_F(StoreTest, CouponShowsItsResult) {
  module<WebPlatformClient>();
  module<LoginModule>().SetStep(make<LoginStep::User>());
  auto& window = open<CouponWindow>("ui/windows/CouponWindow.template");
  using enum PacketCouponResult::ResultCode;
  tap(window.Btn_Confirm->node());
  EXPECT_EQ(toast(), LocalStringMgr::getString("coupon", toText(Result_FAIL_REQUEST))) << "without a platform service";
  // Both codes show their text, but only the valid coupon asks for the state of the mail.
  for (auto code : {Result_FAIL_COUPON_USED, Result_SUCC}) {
    CouponWindow::OnResult(code);
    EXPECT_EQ(toast(), LocalStringMgr::getString("coupon", toText(code)));
  }
  EXPECT_TRUE(sent<Mail_GetStatus>());
  EXPECT_TRUE(server.take<Mail_GetStatus>().empty());  // sent only once, for the valid coupon

  // The service answers on another thread, so what it shares with the test is atomic.
  std::atomic posts = 0;
  std::atomic answers = false;
  TestServer service([&](auto&) {
    // Holds the answer back until the test allows it, which keeps the first request open while the
    // second click is made.
    ++posts;
    while (!answers) std::this_thread::yield();
    return TestServer::Response{TestServer::ok(R"({"result_code": 2})")};
  });
  VersionCheckModule::testGame = true;
  module<VersionCheckModule>().testPlatformServer = service.url("");
  // The second round shows that an answered request lets the next one through, so the number of
  // posts rises by one per round.
  for (int count : {1, 2}) {
    answers = false;
    window.OnConfirm();
    window.OnConfirm();  // ignored, since the first request is unanswered
    answers = true;
    auto unknown = LocalStringMgr::getString("coupon", toText(Result_FAIL_COUPON_NOT_EXIST));
    EXPECT_TRUE(wait([&] { return toast() == unknown; }));
    EXPECT_EQ(posts, count);
    // Replaces the toast, since the next round expects the same text and would otherwise find the
    // old one at once.
    Toast::ShowMsg("next");
    EXPECT_TRUE(wait([] { return toast() == "next"; }));
  }
  // The setting is static and would outlast this test.
  VersionCheckModule::testGame = false;
}

TEST_F(StoreTest, PackageMergesStacks) {
  RewardInfo reward;
  auto first = make<MaterialSchema>(7, int(ore), 2);
  // The two stacks of ore become one cell with 5 pieces, which makes two cells together with the
  // silver.
  reward.materials = {first, make<MaterialSchema>(7, int(silver), 1), make<MaterialSchema>(7, int(ore), 3)};
  auto& window = open<PackageBuyResultWindow>("ui/windows/PackageBuyResultWindow.template");
  window.Set(reward);
  frame();
  auto seen = [&] {
    int cells = 0;
    // The grid may keep hidden cells for later use, so only the active ones count.
    for (auto& cell : window.itemGrid->Objs()) cells += cell->active();
    return cells;
  };
  EXPECT_EQ(seen(), 2);
  EXPECT_EQ(first->num, 2);  // unchanged, since the bag may contain it
  window.Set({});
  EXPECT_EQ(seen(), 0);
}

}  // namespace
}  // namespace Kelvo
