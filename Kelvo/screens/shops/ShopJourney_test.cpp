/*
 * Plays visits to three kinds of NPC shop against a running server: the hero walks to a seller,
 * goods are bought through the buttons on screen, and inventory, points and purchase counts are
 * compared with their values from before. The fixture's helpers carry a visit: one opens the shop
 * by walking there, one scrolls to an entry and taps it, and one closes the shop by walking off. A
 * purchase takes effect some frames after the tap, so its outcome is polled with wait, and the old
 * counts have to be read before the button is pressed.
 */
#include "engine/ui/Label.h"
#include "host/ClientSession.h"
#include "host/Sales.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/control/OperateBtn.h"
#include "Kelvo/battle/hud/NpcHud.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/quests/Dialog.h"
#include "Kelvo/screens/items/selling/ItemSellWindow.h"
#include "Kelvo/screens/options/OptionSlider.h"
#include "Kelvo/screens/shops/CollectorShopWindow.h"
#include "Kelvo/screens/shops/EventShopWindow.h"
#include "Kelvo/screens/shops/NpcShopWindow.h"
#include "Kelvo/screens/store/StoreListItem.h"
#include "Kelvo/screens/store/StoreWindow.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/EventShop.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

namespace Kelvo {
namespace {

struct ShopJourney : PlayTest {
  ShopJourney() : PlayTest({.fullBags = true, .news = true}) {}

  // Opens the shop by moving the hero to the NPC, without calling the window directly. The NPC has
  // to be found first, because the hero needs it as a target, and the window counts as open when
  // it is active and its Seller() is set.
  template <class W>
  W& visit(const Text& npc) {
    EXPECT_TRUE(wait([&] { return bool(WorldProxy::instance->findNpc(npc)); })) << lastLines();
    auto& seller = *WorldProxy::instance->findNpc(npc);
    MainUI::heroControlWidget()->moveToNpc(seller);
    EXPECT_TRUE(wait([&] {
      auto window = WindowManager::get<W>(false);
      return window && window->isActive() && window->Seller();
    })) << lastLines();
    EXPECT_TRUE(seller.hud()->operateBtn()->ShouldShow()) << "a shop without a picture has no button";
    return *WindowManager::get<W>(false);
  }
  // Tries the scroll positions 0 to 19 until a cell with this id can be tapped, and throws if none
  // of them shows it.
  void choose(ShopWindow& shop, std::string_view id) {
    for (int first = 0; first < 20; ++first) {
      shop.grid->setPos(first);
      // The condition is false on purpose: the wait just lets 0.05 seconds pass, so that the cells
      // can follow the new position before they are searched.
      wait([] { return false; }, 0.05f);
      for (auto& cell : findAll<StoreListItem>()) {
        auto& node = cell->node();
        // A cell can hold the right entry and still be covered or scrolled out of view. So the
        // node found at the cell's place on the screen must lie below the cell, or the tap would
        // hit something else.
        auto hit =
            cell->isActiveAndEnabled() && cell->data() && cell->data()->id == id ? nodeAt(screenPlace(node)) : nullptr;
        if (hit && hit->isBelow(node)) return tap(node);
      }
    }
    throw Error(format("{0} isn't to be seen\n{1}", id, lastLines()));
  }
  // Relies on ShopWindow::onFrame, which closes the shop when the hero is too far from the seller.
  // The guard must therefore stand farther away than that distance.
  void walkAway(ShopWindow& window) {
    MainUI::heroControlWidget()->moveToNpc(*WorldProxy::instance->findNpc("guard"));
    EXPECT_TRUE(wait([&] { return !window.isActive(); })) << lastLines();
  }
  static TeamInfo& team() { return *Session::getTeamInfo(); }
  // Ids of the active cells in the order of the grid, with a space after each, also after the
  // last. Expected strings need that trailing space, as in "ringrecipe ".
  static std::string sold(ShopWindow& window) {
    std::string ids;
    for (auto& cell : window.grid->Objs())
      if (cell->active()) ids += cell->get<StoreListItem>()->data()->id.str() + " ";
    return ids;
  }
};

TEST_F(ShopJourney, MerchantSellsPotionsAndArtisanSellsRecipes) {
  enter();
  auto& shop = visit<NpcShopWindow>("merchant");
  press("Btn_Sell");
  ASSERT_TRUE(wait([] { return WindowManager::isOpened<ItemSellWindow>(true); }));
  press("closeBtn");
  press("Btn_Buy");
  ASSERT_TRUE(wait([&] { return sold(shop).find("hppotion") != std::string::npos; })) << sold(shop);
  EXPECT_FALSE(shop.tabGrid->node().active()) << "no tabs, because this merchant sells no recipes";
  auto gold = team().getPoint(RewardType::Gold);
  auto potions = team().inventory->countMaterial(ItemType::HPPotion_01);
  // The number for this potion is raised first, to show that choosing another entry sets it back
  // to 1.
  choose(shop, "mppotion");
  press("detail/plus");
  choose(shop, "hppotion");
  ASSERT_TRUE(wait([&] { return shop.detailWnd->isActive() && shop.detailWnd->countSlider->value() == 1; }));
  press("detail/plus");
  press("detail/plus");
  WindowManager::Invalidate();
  // Gives the redraw 0.2 seconds to happen; without it the old number would be compared before
  // DoInvalidate has set the range again.
  wait([] { return false; }, 0.2f);
  EXPECT_EQ(shop.detailWnd->countSlider->value(), 3) << "a redraw must keep the number";
  // The number goes from 3 to 2 here, and then 2 is typed as well, so both ways of entering it are
  // used before the purchase.
  press("detail/minus");
  press("detail/number");
  type("2");
  press("detail/Btn_Buy");
  ASSERT_TRUE(wait([&] { return team().inventory->countMaterial(ItemType::HPPotion_01) == potions + 2; }));
  // Two potions for 20 gold, which is 10 for each.
  EXPECT_EQ(team().getPoint(RewardType::Gold), gold - 20);
  EXPECT_TRUE(shop.detailWnd->isActive());
  walkAway(shop);

  // The result isn't needed: both sellers use NpcShopWindow, and shop still refers to that window.
  visit<NpcShopWindow>("artisan");
  press("Btn_Buy");
  // The recipe of the vest is on another tab.
  ASSERT_TRUE(wait([&] { return sold(shop) == "ringrecipe "; })) << sold(shop);
  choose(shop, "ringrecipe");
  press("detail/Btn_Buy");
  ASSERT_TRUE(wait([&] { return team().craft->availables.has(int(parseEnum<ItemType>("Ring_03"))); })) << lastLines();
  // Unlike the potion, whose details stay open after the purchase, a recipe is learned once, so
  // its details close.
  EXPECT_TRUE(wait([&] { return !shop.detailWnd->isActive(); }));
  walkAway(shop);
  press("tabMainMenu");
  press("Btn_Craft");
  EXPECT_TRUE(wait([] { return bool(seen("new/Icon")); })) << "the trade of the new recipe must have a badge";
}

TEST_F(ShopJourney, CollectorTakesFurs) {
  enter();
  onBothSides([](TeamInfo& team) {
    for (auto* fur : {"Wolf_Pelt", "Thorn_Seed"}) team.inventory->addMaterial(parseEnum<ItemType>(fur), 10);
  });
  auto& shop = visit<CollectorShopWindow>("collector");
  ASSERT_TRUE(wait([&] { return shop.selected() && shop.selected()->id == "fur_jewel"; }));
  // Read after the furs were added, so the later difference is the price alone.
  auto pelts = team().inventory->countMaterial(parseEnum<ItemType>("Wolf_Pelt"));
  press("Btn_Swap");
  ASSERT_TRUE(wait([&] { return team().GetPurchaseCount("fur_jewel", StoreRestrictResetType::Day) == 1; }))
      << lastLines();
  EXPECT_EQ(team().inventory->countMaterial(parseEnum<ItemType>("Wolf_Pelt")), pelts - 5);
  // Of the 10 pelts added above, 5 are left, as many as the swap took. So it isn't a lack of pelts
  // that disables the button.
  EXPECT_TRUE(wait([&] { return !shop.Btn_Buy->node().get<ButtonHandler>()->interactable(); }));
  press("closeBtn");
  EXPECT_FALSE(shop.isActive());
}

TEST_F(ShopJourney, EventShopLimitsItsGoods) {
  enter();
  // The simulation belongs to the server, so it is touched in the server's loop. Here call is used
  // because the id is needed as a result.
  auto id = server->loop.call([&]() -> Text {
    host::openEventShop(*server);
    return server->sessions.front()->field->simulation().world().all<EventShop>()[0]->ID();
  });
  auto& shop = visit<EventShopWindow>(id);
  ASSERT_TRUE(wait([&] { return sold(shop) == "pedlar_potion pedlar_hat pedlar_ore "; })) << sold(shop);
  EXPECT_EQ(shop.m_priceText->text(), "0");
  auto ore = parseEnum<ItemType>("Copper_Ore");
  auto before = team().inventory->countMaterial(ore);
  // This entry is paid for with ore: two pieces at 3 each take 6 from the inventory.
  choose(shop, "pedlar_ore");
  ASSERT_TRUE(wait([&] { return shop.detailWnd->isActive(); }));
  press("detail/plus");
  press("detail/Btn_Buy");
  EXPECT_TRUE(wait([&] { return shop.GetBuyableCount("pedlar_ore") == 1; })) << lastLines();
  EXPECT_EQ(team().inventory->countMaterial(ore), before - 2 * 3);
  // The limit is counted by the event shop, whose buyable count has dropped to 1, while this
  // counter of the team stays at 0.
  EXPECT_EQ(team().GetPurchaseCount("pedlar_ore", StoreRestrictResetType::None), 0);
  auto crystals = team().getPoint(RewardType::Crystal);
  // The button shows the price of the next refresh. It starts at 0, so the three presses cost 0,
  // 100 and 200, which makes the 300 crystals checked below. After the third the text is "0"
  // again, but the button is disabled.
  for (auto* price : {"100", "200", "0"}) {
    press("Btn_OtherGoods");
    EXPECT_TRUE(wait([&] { return shop.m_priceText->text() == price; })) << price;
    EXPECT_TRUE(CustomRaycaster::IsLocked()) << "a double tap must not pay for the next refresh as well";
  }
  EXPECT_EQ(team().getPoint(RewardType::Crystal), crystals - 300);
  EXPECT_FALSE(shop.m_btnRefresh->node().get<ButtonHandler>()->interactable());
  // Another window hides the shop without closing it. When the store closes, ShopWindow::Show
  // recognises the return and calls onOpened again, which has to bring back the remaining time.
  auto& store = *WindowManager::open<StoreWindow>(false);
  ASSERT_TRUE(wait([&] { return !shop.isActive(); }));
  store.Close();
  EXPECT_TRUE(wait([&] { return shop.isActive(); }));
  EXPECT_TRUE(wait([&] { return shop.dialog->tmp_text_extra->isActiveAndEnabled(); }))
      << "the remaining time must be visible again";
  walkAway(shop);

  visit<EventShopWindow>(id);  // now the shop ends while it is open
  // Nothing is returned, so post is enough; the effect is awaited below on the client's side.
  server->loop.post([&] {
    auto& world = server->sessions.front()->field->simulation().world();
    world.removeEntity(world.all<EventShop>()[0]->getUid());
  });
  // The window closes itself, since onFrame finds its seller gone, and the NPC must have left the
  // client's world too.
  EXPECT_TRUE(wait([&] { return !shop.isActive() && !WorldProxy::instance->findNpc(id); }))
      << shop.isActive() << bool(WorldProxy::instance->findNpc(id)) << lastLines();
}

}  // namespace
}  // namespace Kelvo
