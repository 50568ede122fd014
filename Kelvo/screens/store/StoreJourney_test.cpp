/*
 * Plays purchases through the client's windows against a running server, then compares both sides.
 * stateOf writes a team down as text, once for the client and once on the server's loop, so a
 * single string comparison covers all the records it lists. choose opens the store and taps an
 * offer, and press and wait carry on from there. One test skips the windows and sends requests
 * directly, to see the server refuse them.
 */
#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "host/ClientSession.h"
#include "host/fields/Field.h"
#include "Kelvo/battle/widgets/DieHelpPopUp.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/dungeons/BattleMenu.h"
#include "Kelvo/screens/events/StarterPackMainWindow.h"
#include "Kelvo/screens/social/mail/MailStock.h"
#include "Kelvo/screens/store/PackageBuyResultWindow.h"
#include "Kelvo/screens/store/StoreChangeNameWindow.h"
#include "Kelvo/screens/store/StoreConfirmWindow.h"
#include "Kelvo/screens/store/StoreListItem.h"
#include "Kelvo/screens/store/StorePanel.h"
#include "Kelvo/screens/store/StoreWindow.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/StoreRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"

namespace Kelvo {
namespace {

struct StoreJourney : PlayTest {
  StoreJourney() : PlayTest({.fullBags = true, .news = true}) {}

  // Describes everything that a purchase may change.
  static std::string stateOf(const TeamInfo& team) {
    auto text = format("{0} bag {1} storage {2} level {3} exp {4}", team.Name(), team.team->maxInventory,
                       team.team->maxWarehouse, team.level(), team.team->exp);
    // Relies on the order of the enum: the point types from Gold to SkyLight are listed, both
    // included.
    for (int type = int(RewardType::Gold); type <= int(RewardType::SkyLight); ++type)
      text += format("\n{0} {1}", RewardType(type), team.getPoint(RewardType(type)));
    // The map sorts by name and adds up stacks, so client and server may hold their things in
    // different order: stacks of 3 and 2 read as 5 on both sides.
    std::map<std::string, int64_t> things;
    team.inventory->foreachAllMaterials([&](auto& stack) { things[toText(stack->type())] += stack->num; });
    team.inventory->foreachAllItems([&](auto& item) { ++things[toText(item->itemType())]; });
    for (auto& pet : team.petList) ++things["pet " + pet->type.str()];
    for (auto& purchase : team.purchases) {
      auto id = purchase->storeId();
      // Counts within the reset period of the entry, as the limits do. The id must still be in
      // StoreTable.
      things["bought " + id.str()] = team.GetPurchaseCount(id, Data::row<StoreTable>(id)->restrictResetType);
    }
    for (auto& event : team.teamEvents) ++things[format("event {0}", event->eventId)];
    for (int recipe : team.craft->availables) ++things[format("recipe {0}", recipe)];
    for (auto& [thing, count] : things) text += format("\n{0} x {1}", thing, count);
    return text;
  }
  std::string stateOnServer() {
    // Reads the team in the server's own loop, so that it isn't changed meanwhile, and waits for
    // the text.
    return server->loop.call([&] { return stateOf(*server->sessions.front()->team); });
  }
  // Selects an item in the store.
  void choose(StoreMenuCategory menu, std::string_view id) {
    WindowManager::open<StoreWindow>(false, menu);
    wait([] { return false; }, 0.1f);
    for (auto& panel : findAll<StorePanel>()) {
      // Goes through the positions 0 to 9 five times, with a short pause each, so a panel gets
      // about 2.5 seconds before the search gives up.
      for (int i = 0; panel->isActiveAndEnabled() && i < 50; ++i) {
        panel->grid->setPos(i % 10);  // repeated, since a closing window may still cover the list
        wait([] { return false; }, 0.05f);
        for (auto& cell : findAll<StoreListItem>()) {
          auto& node = cell->node();
          // The cell must also be what lies at its own place on the screen; one that is scrolled
          // out or covered isn't tapped.
          auto hit = cell->isActiveAndEnabled() && cell->data() && cell->data()->id == id ? nodeAt(screenPlace(node))
                                                                                          : nullptr;
          if (hit && hit->isBelow(node)) return tap(node);
        }
      }
    }
    throw Error(format("{0} isn't to be seen\n{1}", id, lastLines()));
  }
};

TEST_F(StoreJourney, ClientAndServerAgreeAfterEachPurchase) {
  enter();
  BattleMenu::Open("ExpDungeonWindow");
  GoToShop::OpenStore(StoreMenuCategory::Crystal);
  EXPECT_FALSE(seen("ExpDungeonWindow"));
  type(Key::Back);
  EXPECT_TRUE(wait([] { return bool(seen("ExpDungeonWindow")); }))
      << "closing the store must reopen the previous window";
  type(Key::Back);

  press("tabMainMenu");
  press("Btn_Store");
  using enum StoreMenuCategory;
  struct Purchase {
    StoreMenuCategory menu;
    const char* id;
    const char* button = "Btn_Buy";
  };
  // The order matters: starter_2 can't be bought before starter_1. The stones are paid with the
  // second price.
  for (auto& [menu, id, button] : {Purchase{Consumption, "soup"},
                                   {Consumption, "expandinventory"},
                                   {Consumption, "pie"},
                                   {Material, "stones", "Btn_BuyOtherwise"},
                                   {Material, "ringrecipe"},
                                   {Gold, "gold_1"},
                                   {Summon, "summonpet_1"},
                                   {Package, "starter_1"},
                                   {Package, "starter_2"},
                                   {Package, "jewelofweek"},
                                   {Package, "goodstart"}}) {
    auto before = stateOf(*Session::getTeamInfo());
    choose(menu, id);
    press(button);
    // The wait ends at the first difference, so the comparison below also demands that the client
    // applies a reply as a whole.
    ASSERT_TRUE(wait([&] { return stateOf(*Session::getTeamInfo()) != before; })) << id << lastLines();
    EXPECT_EQ(stateOf(*Session::getTeamInfo()), stateOnServer()) << id;
    // Has to be tested before CloseWnd, which would hide whether the window closed by itself.
    for (std::string_view once : {"ringrecipe", "goodstart"})
      if (id == once) EXPECT_FALSE(seen("StoreConfirmWindow")) << id << " isn't sold twice";
    StoreConfirmWindow::CloseWnd();
    if (auto package = WindowManager::get<PackageBuyResultWindow>(false)) package->Close();
    if (auto packs = WindowManager::getOverlay<StarterPackMainWindow>(false)) packs->Close();
  }
  choose(Consumption, "newname");
  auto name = WindowManager::get<StoreWindow>(false)->changeName;
  name->inputName->setText("Nobody");
  press("Btn_Buy");
  EXPECT_TRUE(wait([] { return Session::getTeamInfo()->Name() == "Nobody"; })) << lastLines();
  EXPECT_EQ(stateOf(*Session::getTeamInfo()), stateOnServer());
  // The hero's name is read from another object than the team's, so it is awaited separately.
  EXPECT_TRUE(wait([] { return hero()->teamName() == "Nobody"; }));
}

// The client checks the same before it sends a request.
TEST_F(StoreJourney, ServerChecksEverythingAgain) {
  enter();
  // Sends a request without any window, and so without the client's checks. No answer within 10
  // seconds gives an empty result, which fails the comparison.
  auto ask = [&](const char* id, int amount, const char* name) {
    auto request = make<BuyItem>();
    request->storeId = id;
    request->amount = amount;
    request->nameToChange = name;
    std::optional<BuyItem::ResultType> result;
    NetMsgExtension::Request(request, Callback<BuyItem::Result&>([&](auto& reply) { result = reply.result; }));
    wait([&] { return result.has_value(); }, 10);
    return result;
  };
  using enum BuyItem::ResultType;
  auto before = stateOf(*Session::getTeamInfo());
  struct Case {
    const char* id;
    int amount;
    BuyItem::ResultType result;
    const char* name = "";
  };
  // The name cases have amount 0 and still expect a complaint about the name. A negative amount
  // must be refused just like one that is too large.
  for (auto& [id, amount, result, name] : {Case{"moon", 1, InvalidStoreId},
                                           {"starter_2", 1, Restricted},  // needs the first package of its chain
                                           {"soup", 4, Restricted},
                                           {"soup", -1, Restricted},
                                           {"wings", 1, InsufficientMileage},
                                           {"crystal_1", 9'000, InsufficientGold},
                                           {"newname", 0, InvalidName, "two words"},
                                           {"newname", 0, NameDuplicated, "Mira"}})
    EXPECT_EQ(ask(id, amount, name), result) << id;
  // The text from the client was taken before the requests, so this also shows that no refused one
  // changed the team.
  EXPECT_EQ(stateOnServer(), before);
}

TEST_F(StoreJourney, GoodsWithoutSpaceAreSentByMail) {
  enter();
  // Fills the list on the server alone. The client's stays empty, so a pet that was delivered
  // directly would show up in the last line.
  server->loop.post([&] {
    auto& pets = server->sessions.front()->team->petList;
    while (pets.size() < Data::table<GameParameters>()->MaxPetCount) pets.add(make<PetSchema>());
  });
  bool told = false;
  auto hears = MailStock::onNewMail.listen([&] { told = true; });
  auto& team = *Session::getTeamInfo();
  auto stones = [&] { return team.inventory->countMaterial(parseEnum<ItemType>("Pet_SummonStone")); };
  auto before = stones();
  choose(StoreMenuCategory::Summon, "summonpet_1");
  press("Btn_Buy");
  // The mail and the payment of 10 stones may arrive in either order, so both are awaited
  // together.
  EXPECT_TRUE(wait([&] { return told && stones() == before - 10; })) << lastLines();
  EXPECT_TRUE(team.petList.isEmpty());
}

TEST_F(StoreJourney, ClosingTheStoreReturnsToTheDeathPopUp) {
  enter();
  // The death is caused on the server, so the client has to learn of it from there.
  server->loop.post([&] {
    auto& session = *server->sessions.front();
    session.hero().setCurHp(0);
    session.field->onDied(session.hero(), nullptr);
  });
  ASSERT_TRUE(wait([] { return MainUI::popups.dieHelp->isActive(); }));
  press("btnGotoConsume");
  ASSERT_TRUE(wait([] { return WindowManager::isOpened<StoreWindow>(true); }));
  EXPECT_FALSE(MainUI::popups.dieHelp->isActive());
  press("closeBtn");
  EXPECT_TRUE(MainUI::popups.dieHelp->isActive());
}

}  // namespace
}  // namespace Kelvo
