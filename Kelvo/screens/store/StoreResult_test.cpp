/*
 * Opens the windows for received cards, box contents and exchanges in a loaded world, and drives
 * them with simulated taps, frames and server replies. The fixture supplies empty team records and
 * a window manager, through which the windows are opened. Where an animation decides what a tap
 * does, a test lets time pass in short frames first. The results are read from the windows, the
 * team's records or the messages that reached the server. The id 7 in the records is the player's
 * own character.
 */
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "host/World.h"
#include "Kelvo/screens/store/RebuyWindow.h"
#include "Kelvo/screens/store/StoreProbabilityWindow.h"
#include "Kelvo/screens/store/StoreResultWindow.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/game/PriceWidget.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"

namespace Kelvo {
namespace {

struct CardTest : ScreenTest {
  CardTest() {
    host::loadWorld("build/world", "data/shields.json");
    team->cash = make<CashSchema>();
    team->userPoints = make<UserPointsSchema>();
    team->inventory = make<Inventory>(7);
    team->tempInventory = make<TempInventory>(7);
    auto& manager = create("manager", &canvas.node()).add<WindowManager>();
    // Windows and overlays have separate roots. Both fill the manager, which fills the canvas, so
    // that a tap at a fixed point can hit a window.
    for (auto* root : {&manager.root, &manager.overlayRoot}) {
      *root = create("windows", &manager.node()).add<WidgetWindow>();
      Rect::of((*root)->node()).fill();
    }
    Rect::of(manager.node()).fill();
  }
  ~CardTest() override { Data::use(nullptr); }

  // With the threshold B used below, `littlewisp` has a high grade and `wolfcub` doesn't.
  static Ref<PetSchema> pet(uint64_t id, bool isGood) {
    return make<PetSchema>(id, 7, isGood ? "littlewisp" : "wolfcub");
  }
  // Passes the time in steps of 0.05 s instead of one jump, so that animations which follow each
  // other get frames of their own. `frames(4)` makes about 80 of them.
  void frames(float seconds) {
    for (float step = 0.05f; seconds > 0; seconds -= step) frame(step);
  }
  void press() { tap(Vector2{640, 300}); }
};

TEST_F(CardTest, BestCardsWaitForATapEach) {
  // The columns are the number of cards, how many of them are good, the taps needed and the end of
  // the template's name. The last tap closes the window. In the longer lists each good card adds
  // two taps, so three of them give 3 * 2 + 1 = 7. A lone good card adds one.
  for (auto& [count, good, taps, name] : {std::tuple(0, 0, 1, "Big"),
                                          {1, 0, 1, "Big"},
                                          {1, 1, 2, "Big"},
                                          {12, 0, 1, "Small"},
                                          {12, 1, 3, "Small"},
                                          {12, 3, 7, "Small"},
                                          {13, 0, 1, "XSmall"},
                                          {13, 1, 3, "XSmall"},
                                          {13, 3, 7, "XSmall"}}) {
    auto reward = make<RewardInfo>();
    // The good pets come last: of 12 with 3 good ones, those at 9, 10 and 11.
    for (int i = 0; i < count; ++i) reward->pets.add(pet(100 + i, i >= count - good));
    auto config = make<SystemMsgConfig>(GradeType::B, GradeType::B, GradeType::B);
    bool closed = false;
    auto window = StoreResultWindow::showCards(reward, 0, GradeType::B, config, [&] { closed = true; });
    ASSERT_TRUE(window);
    EXPECT_EQ(window->node().name, std::string("StoreResultWindow_") + name);
    ASSERT_EQ(window->cards().size(), count);
    frame();
    press();  // while the cards are flipping
    // Without cards there is nothing to flip, and the first tap closes the window. Otherwise this
    // tap comes too early to close it and isn't counted.
    EXPECT_EQ(window->isActive(), count > 0) << count;
    // Starts at 1 if the tap above has already closed an empty window. The limit of 20 ends the
    // loop if the window stays open.
    int needed = count == 0;
    for (; !closed && needed < 20; ++needed) {
      frames(4);
      press();
      frame();
    }
    EXPECT_EQ(needed, taps) << count << " with " << good;
    EXPECT_FALSE(window->isActive());
    // `take` removes what it returns and the messages may arrive over several polls, so the lambda
    // keeps a sum. One message is expected for each good card.
    EXPECT_TRUE(wait([&, want = size_t(good), told = size_t(0)]() mutable {
      return (told += server.take<GachaSystemMsgNotify>().size()) == want;
    })) << good;
  }
}

TEST_F(CardTest, PointsHaveCardsButDoNotAffectTheTemplate) {
  auto reward = make<RewardInfo>();
  for (int i = 0; i < 11; ++i) reward->materials.add(make<MaterialSchema>(7, 1000 + i, 2));
  reward->points->Add(RewardType::Gold, 500);
  reward->points->Add(RewardType::Crystal, 5);
  auto window = StoreResultWindow::showResultEff(reward, 9);
  // There are 11 materials and 2 points. Thirteen pets would need XSmall, but the points don't
  // count here, so the 11 materials lead to Small.
  EXPECT_EQ(window->node().name, "StoreResultWindow_Small");
  ASSERT_EQ(window->cards().size(), 13);
  EXPECT_EQ(window->cards()[12]->elem().point->type, RewardType::Crystal);
  EXPECT_TRUE(window->mailSendToOthers->active());
  EXPECT_FALSE(window->mailSentToMe->active());
  EXPECT_EQ(team->inventory->countMaterial(ItemType(1000)), 0);  // it was sent to another character
  // This reuses the open window, so `window` can be checked again. The target is now the player's
  // own character.
  StoreResultWindow::showResultEff(reward, 7);
  EXPECT_TRUE(window->mailSentToMe->active());
}

TEST_F(CardTest, NestedBoxOpensAnotherList) {
  StoreProbabilityWindow::Show(Data::row<StoreTable>("curiosities"), nullptr);
  frames(0.2f);
  auto lists = [] {
    auto panels = findAll<StoreProbabilityListPanel>();
    return std::ranges::count_if(panels, [](auto& panel) { return panel->isActiveAndEnabled(); });
  };
  EXPECT_EQ(lists(), 1);
  tap(*findNode("Item_00"));
  frames(0.2f);
  EXPECT_EQ(lists(), 2);
  // Taps the close button of each visible list that has one, which leaves one list open.
  for (auto& panel : findAll<StoreProbabilityListPanel>())
    if (auto close = panel->isActiveAndEnabled() ? panel->node().findBelow("close") : nullptr) tap(*close);
  EXPECT_EQ(lists(), 1);
  StoreProbabilityWindow::CloseWnd();
  EXPECT_EQ(lists(), 0);
}

TEST_F(CardTest, PriceRisesWithEachExchange) {
  // Takes 50 crystals and raises the count. The requests with counts 1 and 2 bring a pet with the
  // next id. The third brings an empty reward, as does a request for anything but a pet.
  server.on<RebuyItem>([](const RebuyItem& request) {
    auto reply = make<RebuyItem::Result>();
    reply->type = request.type;
    reply->rebuySourceId = request.rebuySourceId;
    reply->rebuyCount = request.rebuyCount + 1;
    reply->points = {make<PointElem>(RewardType::Crystal, -50)};
    reply->reward = make<RewardInfo>();
    if (request.rebuyCount < 3 && request.type == RewardItemType::Pet)
      reply->reward->pets = {pet(request.rebuySourceId + 1, true)};
    return reply;
  });
  team->petList = {pet(5, false)};
  RebuyWindow::showResultEff(team->petList[0], nullptr);
  auto window = WindowManager::get<RebuyWindow>(false);
  ASSERT_TRUE(window);
  auto canPay = [&] { return window->Btn_Rebuy->node().get<ButtonHandler>()->interactable(); };
  EXPECT_FALSE(canPay());
  team->cash->cash_free = 500;
  // The button was drawn while there was no cash, so the window must be redrawn to notice it.
  WindowManager::Invalidate();
  frames(1);
  EXPECT_TRUE(canPay());
  for (auto* price : {"50", "100", "200"}) {
    frames(3);
    EXPECT_EQ(window->RebuyPrice->tmp_num->text(), price);
    EXPECT_TRUE(window->item->front->active());
    auto before = team->petList.isEmpty() ? 0 : team->petList[0]->Id;
    tap(window->Btn_Rebuy->node());
    // The id goes from 5 to 6 to 7, then the list becomes empty. Either change shows that the
    // reply was applied, so the next round doesn't start too early.
    EXPECT_TRUE(wait([&] { return team->petList.isEmpty() || team->petList[0]->Id != before; }));
  }
  EXPECT_FALSE(window->isActive());  // the last reply contained no pet
  EXPECT_TRUE(team->petList.isEmpty());

  // The handler has no reward for vehicles, so a single exchange uses up the pony.
  team->vehicleList = {make<VehicleSchema>(9, 7, "pony")};
  RebuyWindow::showResultEff(team->vehicleList[0], nullptr);
  frames(3);
  tap(window->Btn_Rebuy->node());
  EXPECT_TRUE(wait([&] { return team->vehicleList.isEmpty(); }));
}

}  // namespace
}  // namespace Kelvo
