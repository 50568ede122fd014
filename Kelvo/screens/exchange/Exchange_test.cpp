/*
 * Tests the exchange against a scripted server: fetching pages, the options sent with a search,
 * rows, buying and selling. The fixture installs default replies and helpers that open the window.
 * A test then replaces the handlers it needs, drives the widgets by taps or direct calls, and
 * checks the requests the server got as well as the state of the team and the widgets. Requests
 * taken from the server are gone, so a bare server.take() discards those of earlier steps.
 */
#include <semaphore>

#include "engine/ui/TextInput.h"
#include "Kelvo/screens/exchange/ExchangeDataProviders.h"
#include "Kelvo/screens/exchange/ExchangeHelper.h"
#include "Kelvo/screens/exchange/ExchangeMyStatusWindow.h"
#include "Kelvo/screens/exchange/ExchangeRegisterWidget.h"
#include "Kelvo/screens/exchange/ExchangeSchemaSellingDetailWidget.h"
#include "Kelvo/screens/exchange/ExchangeSchemaWidget.h"
#include "Kelvo/screens/exchange/ExchangeSearchItemBtnsWidget.h"
#include "Kelvo/screens/exchange/ExchangeSearchWindow.h"
#include "Kelvo/screens/exchange/ExchangeWindow.h"
#include "Kelvo/screens/items/BagTest.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/controls/NumPad.h"
#include "Kelvo/ui/controls/RangeSlider.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/UiTest.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/messages/stores/ExchangeMessages.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {
namespace {

// The defaults give an unsold listing of 20 Sunleaf for 100, the numbers on which the buying test
// relies.
Ref<ExchangeSchema> listing(uint64_t id, uint64_t seller, int price = 100,
                            ExchangeState state = ExchangeState::REGISTER) {
  auto sale = make<ExchangeSchema>(id, seller);
  sale->state = state;
  sale->price = price;
  // The sale ends 1000 seconds from now, which is why the test of the rows moves its clock by
  // 1001.
  sale->saleEndTime = TimeUtil::GetCurrentUSec() + 1000;
  sale->SetMaterial(int(BagTest::typeOf("Sunleaf")), 20);
  return sale;
}

// Copies the packet index of the request, which marks the error as the answer to it.
Ref<NetMsgResult> refuse(const NetMsgBase& request, const char* why) {
  auto error = make<ServerError>();
  error->msg = why;
  error->reqPacketIdx = request.packetIdx;
  return error;
}

// In these tests the player is seller 7, and 8 is somebody else. Rows and offers behave
// differently for the two, so the seller passed to listing() matters.
struct ExchangeTest : BagTest {
  ExchangeTest() {
    team->cash = make<CashSchema>();
    team->userPoints = make<UserPointsSchema>();
    ModuleManager::ReleaseModule<LocalStringMgr>();
    // Most of these texts consist of placeholders only, so that a test can read the arguments from
    // the message, as in "3 6000 600 5400". The accented name is needed by the search for typed
    // names.
    withTexts({{"messagewindow", "exchange.withdrawresult", "{1} {2} {3}"},
               {"messagewindow", "exchange.withdrawallresult", "{0} {1} {2} {3}"},
               {"toasts", "store.buymaterial_success", "{0} {1}"},
               {"exchange", "expired", "over"},
               {"itemnames", "Sunleaf", "Sunleaf"},
               {"itemnames", "Moonbell", "\u00c9toile"}});
    server.on<Exchange_MyStatus>([](auto&) {
      auto reply = make<Exchange_MyStatus::Result>();
      reply->exchanges = empty;
      return reply;
    });
    server.on<Exchange_Search>(findPage);
  }
  // Replies with 25 listings on three pages. The second page repeats the last listing of the first one.
  static Ref<NetMsgResult> findPage(const Exchange_Search& wish) {
    auto reply = make<Exchange_Search::Result>();
    reply->list = empty;
    // Page 0 has the ids 1 to 10, page 1 has 10 to 20, and page 2 has 21 to 25. Page 3 would start
    // at 31, beyond the limit of 25, so it is empty.
    for (int id = wish.page * 10 + (wish.page != 1); id <= std::min(25, wish.page * 10 + 10); ++id)
      reply->list.add(listing(uint64_t(id), 8));
    return reply;
  }
  ExchangeWindow& openExchange() {
    auto window = WindowManager::open<ExchangeWindow>();
    settle();
    return *window;
  }
  ExchangeMyStatusWindow& openSales() {
    auto& window = openExchange();
    tap(window.Tab_MyStatus->node());
    settle();
    return *window.myStatus;
  }
  // Waits for the input lock to end, then runs five more frames for pending updates. Call it
  // before a tap that follows a request or a change of the page.
  void settle() {
    wait([] { return !CustomRaycaster::IsLocked(); });
    for (int i = 0; i < 5; ++i) frame();
  }
  // Gives an empty string if no message window is open, so comparing with "" checks that no
  // message appeared.
  static std::string message() {
    auto window = MessageWindow::GetMessageWindow();
    return window ? window->tmp_msg->text().str() : "";
  }
  static bool canPress(const Live<Button>& button) { return button->node().get<ButtonHandler>()->interactable(); }
};

// --- fetching

TEST_F(ExchangeTest, PagesAreFetchedOneAfterTheOther) {
  auto found = make<SearchDataProvider>();
  // Runs one fetch to its end and returns the page it requested, or -1 if nothing was sent.
  // Exactly one request may arrive, which proves that the second call was dropped.
  auto fetch = [&](auto ask) {
    ask();
    EXPECT_TRUE(found->isRefreshing());
    found->GetFirstPage(nullptr);  // ignored while fetching
    EXPECT_TRUE(wait([&] { return !found->isRefreshing(); }));
    auto requested = server.take<Exchange_Search>();
    EXPECT_EQ(requested.size(), 1u);
    return requested.empty() ? -1 : requested[0]->page;
  };
  auto next = [&] { found->GetNextPage(nullptr); };
  // Without a first page there is nothing to continue, so this call must not start a fetch.
  found->GetNextPage(nullptr);
  EXPECT_FALSE(found->isRefreshing());
  EXPECT_EQ(fetch([&] { found->GetFirstPage(nullptr); }), 0);
  EXPECT_EQ(fetch(next), 1);
  // Page 0 gives 10 entries and page 1 gives 11, of which id 10 is already listed: 10 + 11 - 1 =
  // 20.
  EXPECT_EQ(found->list->all.size(), 20) << "no entry must be listed twice";

  server.on<Exchange_Search>([](auto& wish) { return refuse(wish, "UnknownError"); });
  EXPECT_EQ(fetch(next), 2);
  server.on<Exchange_Search>(findPage);
  EXPECT_EQ(fetch(next), 2) << "must request the page that failed again";
  // The repeated page 2 has added 5 entries, which makes 25. The empty page 3 adds none and tells
  // the provider that the search is complete.
  EXPECT_EQ(fetch(next), 3);
  EXPECT_FALSE(found->hasMore);
  EXPECT_EQ(found->list->all.size(), 25);

  auto first = [&] { found->GetFirstPage(nullptr); };
  EXPECT_EQ(fetch(first), 0);
  server.on<Exchange_Search>([](auto& wish) { return refuse(wish, "UnknownError"); });
  EXPECT_EQ(fetch(first), 0);
  server.on<Exchange_Search>(findPage);
  // The earlier search had got as far as page 3, but that position must not survive the start of a
  // new search, even one whose first page failed.
  EXPECT_EQ(fetch(next), 0) << "must request the first page of a new search again after a failure";
}

TEST_F(ExchangeTest, NewSearchReplacesARunningOne) {
  auto found = make<SearchDataProvider>();
  found->SetCategory(1, {});
  found->GetFirstPage(nullptr);
  // Calls of GetFirstPage are ignored during a fetch, so the change of category has to end the
  // running one for the next call to have an effect.
  found->SetCategory(2, {});
  found->GetFirstPage(nullptr);
  EXPECT_TRUE(wait([&] { return !found->isRefreshing(); }));
  EXPECT_EQ(server.take<Exchange_Search>().back()->searchClass, 2);
  EXPECT_EQ(found->list->all.size(), 10);
}

TEST_F(ExchangeTest, FetchEndsWithoutAReply) {
  // A null reply means that the server stays silent, so only the loss of the connection can end
  // the fetch.
  server.on<Exchange_Search>([](auto&) { return nullptr; });
  auto found = make<SearchDataProvider>();
  // Starts a fetch, waits until its request has been sent, and only then cuts the connection. The
  // result tells whether the fetch ended.
  auto ends = [&](auto cut) {
    found->GetFirstPage(nullptr);
    EXPECT_TRUE(sent<Exchange_Search>());
    cut();
    return wait([&] { return !found->isRefreshing(); });
  };
  EXPECT_TRUE(ends([&] { client.Disconnect(DisconnectType::Graceful); }));
  // The first case has closed the connection from the client's side; the second needs a new one to
  // cut from the server's side.
  connect();
  EXPECT_TRUE(ends([&] { server.cut(); }));
  // Without a client no reply can arrive, so a fetch that started now would never end.
  destroyNow(client.node());
  found->GetFirstPage(nullptr);
  EXPECT_FALSE(found->isRefreshing());
}

TEST_F(ExchangeTest, RequestsContainTheSearchOptions) {
  using enum GradeType;
  auto& window = openExchange();
  auto& options = *window.search->searchOption;
  // Describes the next request as category filter, item type, race, range of grades, range of
  // strengthening and order. An empty race leaves two spaces in a row. It settles afterwards, so
  // that the next tap isn't blocked by the lock of the request.
  auto requested = [&] {
    auto wish = sent<Exchange_Search>();
    settle();
    return format("{0} {1} {2} {3}-{4} {5}-{6} {7}", wish->searchClass, int(wish->itemType), wish->raceType,
                  int(wish->gradeMin), int(wish->gradeMax), wish->strengthenMin, wish->strengthenMax, wish->orderType);
  };
  EXPECT_EQ(requested(), "0 0  0-5 0-15 Register") << "a category with a single filter must be searched at once";
  EXPECT_EQ(options.filterGrade->GetValue().GetDispString(), "C~RS, +0~+15");

  options.filterGrade->OnSearchOption();
  EXPECT_FALSE(window.Close()) << "closing the window must first close the panel";
  EXPECT_FALSE(options.filterGrade->panel->active());
  options.filterGrade->grade->SetRangeValue(A, A);
  options.filterGrade->strengthen->SetRangeValue(7, 7);
  EXPECT_EQ(options.filterGrade->GetValue().GetDispString(), "A, +7");
  // Raises the event of the class filter by hand. The request it causes must also contain the
  // grade and the strengthening set just before: grade A is 3, hence "3-3 7-7".
  options.filterClass->OnValueChanged.raise(RaceType());
  EXPECT_EQ(requested(), "0 0  3-3 7-7 Register") << "changed options must apply without a press on the button";
  tap(options.tab_orderType->node());
  EXPECT_EQ(requested(), "0 0  3-3 7-7 Price");
  tap(options.Btn_Reset->node());
  EXPECT_EQ(requested(), "0 0  0-5 0-15 Price");

  auto& page = *window.search;
  // Index 0 is the search by name and 1 the first category, so 2 is the second category, which has
  // several filters.
  page.tabs->SetSelected(page.tabs->GetDatas()[2]);
  EXPECT_TRUE(page.subTabObj->active());
  EXPECT_TRUE(server.take<Exchange_Search>().empty()) << "a category with several filters must wait for a selection";
  page.subtabs->SetSelected(page.subtabs->GetDatas()[1]);
  EXPECT_FALSE(page.subTabObj->active());
  EXPECT_EQ(requested(), "2 0  0-5 0-15 Price");

  page.tabs->SetSelected(page.tabs->GetDatas()[0]);
  auto& picker = *page.searchItemType;
  // A found of -1 means that the grid stays hidden because too little was typed, while 0 means
  // that it is shown without entries.
  struct Case {
    const char* typed;
    int found;
  };
  settle();
  // A single letter is too short even if it takes two bytes in UTF-8, so the length counts
  // characters. "LEAF" finds Sunleaf, since case is ignored and a match may start within the name.
  for (auto& [typed, found] : {Case{"\u00e9", -1}, {"\u00e9t", 1}, {"LEAF", 1}, {"leafs", 0}}) {
    picker.input->setText(typed);
    settle();
    EXPECT_EQ(picker.grid->node().active(), found >= 0) << typed;
    if (found >= 0) {
      EXPECT_EQ(picker.filteredList().size(), found) << typed;
    }
  }
  picker.input->setText("leaf");
  settle();
  tap(*picker.grid->Objs()[0]);
  // The search by name sends filter 0 and the item type instead.
  EXPECT_EQ(requested(), format("0 {0}  0-5 0-15 Price", int(typeOf("Sunleaf"))));
  EXPECT_FALSE(picker.isActive());
  // The filter with id 2 was chosen before the search by name and is still selected, so the option
  // applies to it and the item type returns to 0. The order switches back from Price to Register.
  tap(options.tab_orderType->node());
  EXPECT_EQ(requested(), "2 0  0-5 0-15 Register") << "changing an option must search the whole category again";
}

TEST_F(ExchangeTest, PullingTheListPastItsEndFetchesMore) {
  auto& list = *openExchange().search->searchResults;
  ASSERT_EQ(list.exchanges->all.size(), 10);
  auto place = screenPlace(list.scroll->node());
  auto pull = [&] { drag(place + Vector2(0, -50), place + Vector2(0, 50)); };
  // Drops the request made when the window opened, so that the check below sees only what the pull
  // causes.
  server.take<Exchange_Search>();
  pull();
  settle();
  EXPECT_TRUE(server.take<Exchange_Search>().empty()) << "must request nothing while the list isn't at its end";
  // A vertical position of 0 is the end of the list and 1 its start.
  list.scroll->setNormalized({0, 0});
  pull();
  EXPECT_TRUE(wait([&] { return list.exchanges->all.size() == 20; }));
}

TEST_F(ExchangeTest, SortingShowsTheFirstResults) {
  auto& page = *openExchange().search;
  auto& scroll = *page.searchResults->scroll;
  // Starts from the end of the list, since a list that is already at its start would pass the
  // check without having moved.
  scroll.setNormalized({0, 0});
  tap(page.searchOption->tab_orderType->node());
  settle();
  EXPECT_FLOAT_EQ(scroll.normalized().y, 1);
}

// --- rows

TEST_F(ExchangeTest, PriceOfSeveralItemsIncludesThatOfOne) {
  // The price is that of the whole listing. From two items on, a second line gives the price of
  // one, cut after one decimal place: 1000 / 3 gives 333.3, and 3 / 4 = 0.75 gives 0.7. A whole
  // number such as 10 / 5 has no decimal place.
  struct Case {
    int price, count;
    const char* text;
  };
  for (auto& [price, count, text] : {Case{1000, 0, "1,000"},
                                     {1000, 1, "1,000"},
                                     {1235, 2, "1,235\n(617.5)"},
                                     {1000, 3, "1,000\n(333.3)"},
                                     {10, 5, "10\n(2)"},
                                     {3, 4, "3\n(0.7)"}}) {
    ExchangeSchema sale;
    sale.price = price;
    sale.count = count;
    EXPECT_EQ(ExchangeHelper::priceOf(sale), text);
  }
}

TEST_F(ExchangeTest, RowsHaveTheButtonsForTheirSeller) {
  TimeUtil::TestTickProvider clock;
  auto& row = UiTest::addPlainCopy<ExchangeSchemaWidget>(canvas.node());
  using enum ExchangeState;
  struct Case {
    uint64_t seller;
    ExchangeState state;
    const char* buttons;
  };
  for (auto& [seller, state, buttons] :
       {Case{7, REGISTER, "Cancel"}, {7, CANCEL, "Cancel"}, {7, SOLD_OUT, "Withdraw"}, {8, REGISTER, ""}}) {
    row.Set(listing(1, seller, 100, state));
    std::string seen = row.Btn_Cancel->node().active() ? "Cancel" : "";
    if (row.Btn_Withdraw->node().active()) seen += "Withdraw";
    EXPECT_EQ(seen, buttons) << seller << toText(state);
  }
  EXPECT_NE(row.tmp_remainTime->text(), "over");
  // The row gets no new data here, so it has to notice by itself, in the next frame, that its sale
  // has ended.
  clock.AddTestTick(1001 * ticksPerSecond);
  frame();
  EXPECT_EQ(row.tmp_remainTime->text(), "over");
}

// --- buying

TEST_F(ExchangeTest, BuyerGetsTheGoodsUnlessTheyAreSold) {
  auto sunleaf = typeOf("Sunleaf");
  addStack("Sunleaf", 5);
  // The listing costs 100, so the buyer is one short.
  team->cash->cash_free = 99;
  auto& list = *openExchange().search->searchResults;
  auto& offer = *list.detail;
  auto first = list.exchanges->all[0], second = list.exchanges->all[1];
  list.OnSelected(first);
  settle();
  tap(offer.Btn_Buy->node());
  // The fixture has no text for this message, so what appears starts with the name of the text
  // table.
  EXPECT_EQ(message().substr(0, 13), "messagewindow") << "must offer the shop if a crystal is missing";
  MessageWindow::CloseWnd();
  EXPECT_TRUE(server.take<Exchange_Buy>().empty());

  team->cash->cash_free = 100;
  server.on<Exchange_Buy>([=](auto&) {
    auto reply = make<Exchange_Buy::Result>();
    // The reply contains the new total of the stack, not the bought amount: 5 + 20 = 25. The toast
    // has to show the difference.
    reply->material = make<MaterialSchema>(7, sunleaf, 25);
    return reply;
  });
  // The cash was changed without telling the widget, so it needs an update before the button is
  // pressed again.
  offer.InvalidateNow();
  tap(offer.Btn_Buy->node());
  EXPECT_TRUE(wait([&] { return !offer.isActive(); }));
  EXPECT_EQ(team->inventory->countMaterial(sunleaf), 25);
  EXPECT_TRUE(toast().ends_with(" 20")) << "the toast must contain the number of bought items";
  EXPECT_FALSE(list.exchanges->all.contains(first));

  // This error means that somebody else was faster. The listing has to leave the list as after a
  // purchase, but the bag stays as it is.
  server.on<Exchange_Buy>([](auto& wish) { return refuse(wish, "eWRAP_QUERY_RESULT_FAIL_EXCHANGE_SOLD_ITEM"); });
  list.OnSelected(second);
  settle();
  tap(offer.Btn_Buy->node());
  EXPECT_TRUE(wait([&] { return !offer.isActive(); }));
  EXPECT_FALSE(list.exchanges->all.contains(second));
  EXPECT_EQ(team->inventory->countMaterial(sunleaf), 25);

  // Empties the last toast, so that the check below can only see a new one.
  toast();
  list.OnSelected(listing(1, 7));
  EXPECT_FALSE(offer.isActive());
  EXPECT_NE(toast(), "") << "must refuse to buy the player's own item";
}

// --- selling

TEST_F(ExchangeTest, SellerSetsNumberAndPrice) {
  auto sunleaf = typeOf("Sunleaf");
  // The bag holds more than a single offer may contain, so the maximum must be 999 instead of
  // 1500.
  addStack("Sunleaf", 1500);
  auto ring = addItem("Ring_01");
  team->team->gold = 2'000;
  auto& page = openSales();
  auto& offer = *page.registerWidget;
  auto key = [&](const Live<NumPad>& pad, const char* digit) {
    tap(*pad->btnParents->findBelow(digit));
    settle();
  };
  server.on<Exchange_GetMarketPrice>([](const Exchange_GetMarketPrice& request) {
    auto reply = make<Exchange_GetMarketPrice::Result>();
    reply->itemType = request.itemType;
    reply->avgPrice = 1200;
    return reply;
  });
  page.onSelected(make<MaterialSchema>(0, sunleaf, 70));
  EXPECT_TRUE(wait([&] { return offer.avgMarketPrice->text() == "1,200"; }));
  settle();
  EXPECT_EQ(offer.GetCount(), 1);
  EXPECT_EQ(offer.getMaxCount(), 999);
  tap(offer.Btn_Confirm->node());
  EXPECT_EQ(message(), "") << "a price of 0 must be refused";

  tap(offer.Btn_count->node());
  // A count of 0 isn't possible, so the 1 remains. The next digit replaces it instead of being
  // appended, and the two keys give 40 rather than 140.
  key(offer.numpadWithMax, "0");
  EXPECT_EQ(offer.GetCount(), 1);
  key(offer.numpadWithMax, "4");
  key(offer.numpadWithMax, "0");
  EXPECT_EQ(offer.GetCount(), 40);
  tap(offer.Btn_price->node());
  for (auto* digit : {"1", "0", "1"}) key(offer.numpad, digit);
  // The fee is 20 gold for each crystal of the price: 101 costs 2,020, which is more than the
  // 2,000 the team has. Replacing the last digit makes the price 100, and its fee of 2,000 can
  // just be paid.
  EXPECT_FALSE(canPress(offer.Btn_Confirm)) << "the button must be disabled, since the fee is 2,020";
  offer.numpad->Btn_Backspace->onClick.raise();
  key(offer.numpad, "0");
  EXPECT_TRUE(canPress(offer.Btn_Confirm));
  server.on<Exchange_Register>([=](auto&) {
    auto reply = make<Exchange_Register::Result>();
    reply->remainMaterial = make<MaterialSchema>(7, sunleaf, 0);
    return reply;
  });
  // Leaves 1500 - 1470 = 30 in the bag while the offer still says 40, so the request must be
  // limited to what is there when it is sent.
  team->inventory->payMaterial(sunleaf, 1470);
  tap(offer.Btn_Confirm->node());
  tap(MessageWindow::GetMessageWindow()->Btn_Yes->node());
  auto wish = sent<Exchange_Register>();
  ASSERT_TRUE(wish);
  EXPECT_EQ(format("{0} {1} {2} {3}", wish->price, wish->itemUid, wish->itemType == sunleaf, wish->count),
            "100 0 True 30")
      << "the hero has used the others in the meantime";
  EXPECT_TRUE(wait([&] { return !offer.isActive(); }));
  EXPECT_EQ(team->inventory->countMaterial(sunleaf), 0);

  settle();
  page.onSelected(addStack("Moonbell", 70));
  settle();
  EXPECT_EQ(offer.GetCount(), 1) << "must not keep the number of the last offer";
  page.ShowRegister(ring, 0);
  settle();
  EXPECT_FALSE(canPress(offer.Btn_Confirm)) << "must not keep the price of the last offer";
  // A ring is a single item, so there is no number to choose.
  EXPECT_FALSE(canPress(offer.Btn_count));
  tap(offer.Btn_price->node());
  key(offer.numpad, "9");
  tap(offer.Btn_Confirm->node());
  tap(MessageWindow::GetMessageWindow()->Btn_Yes->node());
  // An item is registered by its own id, whereas the materials above were sent with the id 0 and
  // their type and count.
  EXPECT_EQ(sent<Exchange_Register>()->itemUid, ring->Id);
  EXPECT_TRUE(wait([&] { return !team->inventory->findItem(ring->Id); }));

  settle();
  // The second argument is the number of listings already on sale; 30 reaches the maximum, while
  // the 0 above left room.
  page.ShowRegister(addItem("Ring_01"), 30);
  settle();
  EXPECT_FALSE(canPress(offer.Btn_Confirm))
      << "the button must be disabled when the maximum number of items is on sale";
  EXPECT_FALSE(WindowManager::get<ExchangeWindow>(false)->Close());
  EXPECT_FALSE(offer.isActive());
}

TEST_F(ExchangeTest, LateRepliesLeaveTheNextOfferOpen) {
  // Holds each reply back until the test releases it, so that another offer can be opened while
  // the request is still running.
  std::binary_semaphore mayAnswer(0);
  server.on<Exchange_Buy>([&](auto&) {
    mayAnswer.acquire();
    return make<Exchange_Buy::Result>();
  });
  team->cash->cash_free = 100;
  auto& window = openExchange();
  auto& list = *window.search->searchResults;
  auto first = list.exchanges->all[0];
  list.OnSelected(first);
  settle();
  tap(list.detail->Btn_Buy->node());
  // Opens the second listing before the first purchase is answered. The late reply must remove the
  // first listing but not close the detail, which belongs to the second by now.
  list.OnSelected(list.exchanges->all[1]);
  mayAnswer.release();
  EXPECT_TRUE(wait([&] { return !list.exchanges->all.contains(first); }));
  EXPECT_TRUE(list.detail->isActive());
  list.detail->Close();

  server.on<Exchange_Register>([&](auto&) {
    mayAnswer.acquire();
    return make<Exchange_Register::Result>();
  });
  auto ring = addItem("Ring_01");
  team->team->gold = 2'000;
  settle();
  tap(window.Tab_MyStatus->node());
  settle();
  auto& offer = *window.myStatus->registerWidget;
  window.myStatus->onSelected(ring);
  settle();
  tap(offer.Btn_price->node());
  settle();
  tap(*offer.numpad->btnParents->findBelow("9"));
  settle();
  tap(offer.Btn_Confirm->node());
  tap(MessageWindow::GetMessageWindow()->Btn_Yes->node());
  // Opens an offer for another ring while the first is being registered. The reply must take the
  // first ring from the bag and leave this offer open.
  window.myStatus->onSelected(addItem("Ring_01"));
  mayAnswer.release();
  EXPECT_TRUE(wait([&] { return !team->inventory->findItem(ring->Id); }));
  EXPECT_TRUE(offer.isActive());
}

// Creates sold listings with prices from 1,000 on, of which the exchange keeps 10%.
void sell(ScriptedServer& server, int count) {
  server.on<Exchange_MyStatus>([=](auto&) {
    auto reply = make<Exchange_MyStatus::Result>();
    // The unsold listings 9 and 8 come first, so they are the first rows a test can cancel. The
    // sold ones have the ids from 1 on and cost 1000 times their id.
    reply->exchanges = {listing(9, 7), listing(8, 7)};
    for (int i = 1; i <= count; ++i) reply->exchanges.add(listing(uint64_t(i), 7, 1000 * i, ExchangeState::SOLD_OUT));
    return reply;
  });
  server.on<Exchange_Withdraw>([](auto& request) {
    auto reply = make<Exchange_Withdraw::Result>();
    // The id also gives the price, so listing 3, sold for 3000, pays out 2700.
    reply->crystal = 900 * int(request.exchangeUid);
    return reply;
  });
}

TEST_F(ExchangeTest, SellerCollectsAllEarnings) {
  sell(server, 3);
  auto& page = openSales();
  EXPECT_TRUE(canPress(page.Btn_WithdrawAll));
  tap(page.Btn_WithdrawAll->node());
  // Three listings brought 1000 + 2000 + 3000 = 6000. The exchange keeps 600 of it, and 5400
  // remain.
  EXPECT_TRUE(wait([] { return message() == "3 6000 600 5400"; })) << message();
  MessageWindow::CloseWnd();
  EXPECT_FALSE(page.objWithdrawAll->active());

  settle();
  server.take<Exchange_Withdraw>();
  server.on<Exchange_Withdraw>([](auto& request) { return refuse(request, "UnknownError"); });
  tap(page.Btn_WithdrawAll->node());
  // Only successful withdrawals count, so all sums are 0 if the first one fails.
  EXPECT_TRUE(wait([] { return message() == "0 0 0 0"; })) << message();
  EXPECT_EQ(server.take<Exchange_Withdraw>().size(), 1u) << "must stop at the first failure";
  MessageWindow::CloseWnd();

  settle();
  server.on<Exchange_Withdraw>([](auto&) { return nullptr; });
  // The server doesn't answer, so the withdrawal is still running and holds the input lock when
  // the page is hidden. The lock must end nevertheless.
  page.OnWithdrawAll();
  EXPECT_TRUE(CustomRaycaster::IsLocked());
  page.Show(false);
  server.cut();  // also ends the request's input lock
  EXPECT_TRUE(wait([] { return !CustomRaycaster::IsLocked(); }));
}

TEST_F(ExchangeTest, CancelledGoodsReturnToTheBag) {
  auto sunleaf = typeOf("Sunleaf");
  addStack("Sunleaf", 5);
  sell(server, 1);
  auto& page = openSales();
  // Looks up the row at each call, because the first row shows another listing once one has been
  // cancelled.
  auto firstRow = [&] { return page.list->grid->Objs()[0]->get<ExchangeSchemaWidget>(); };
  auto cancel = [&](bool isSure) {
    settle();
    tap(firstRow()->Btn_Cancel->node());
    auto window = MessageWindow::GetMessageWindow();
    tap((isSure ? window->Btn_Yes : window->Btn_No)->node());
  };
  server.on<Exchange_Cancel>([](auto& request) { return refuse(request, "UnknownError"); });
  server.take<Exchange_MyStatus>();
  // Answering No must send nothing, so the two attempts together make a single request.
  cancel(false);
  cancel(true);
  EXPECT_TRUE(sent<Exchange_MyStatus>()) << "the list must be updated, since the goods may have been sold";
  EXPECT_EQ(server.take<Exchange_Cancel>().size(), 1u);

  server.on<Exchange_Cancel>([=](const Exchange_Cancel& request) {
    auto reply = make<Exchange_Cancel::Result>();
    // Listing 9 is the first row and returns material, again as the new total of 5 + 20 = 25.
    // Listing 8 is next and returns an item with the id 77.
    if (request.exchangeUid == 9) {
      reply->material = make<MaterialSchema>(7, sunleaf, 20);
    } else {
      reply->item = make<ItemSchema>(77, 7);
      reply->item->type = int(typeOf("Ring_01"));
    }
    return reply;
  });
  cancel(true);
  EXPECT_TRUE(wait([&] { return team->inventory->countMaterial(sunleaf) == 25; }));
  cancel(true);
  EXPECT_TRUE(wait([&] { return bool(team->inventory->findItem(77)); }));
  // Of the listings 9, 8 and 1 only the sold one is left, so it is now the first row.
  EXPECT_EQ(page.list->GetCount(), 1);

  settle();
  tap(firstRow()->Btn_Withdraw->node());
  // The text for a single withdrawal starts with {1}, so the message has no number of listings in
  // front of price, fee and payout.
  EXPECT_TRUE(wait([] { return message() == "1,000 100 900"; })) << message();
  EXPECT_EQ(page.list->GetCount(), 0);
  server.take<Exchange_MyStatus>();
  // The server sends this without a request, and the open page must respond by fetching its list
  // again.
  server.push(make<Exchange_NotifyState>());
  EXPECT_TRUE(sent<Exchange_MyStatus>());
}

}  // namespace
}  // namespace Kelvo
