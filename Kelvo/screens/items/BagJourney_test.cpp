/*
 * Plays through the bag with a running server: using stacks, opening boxes until something doesn't
 * fit, identifying and wearing an item, and receiving rewards while windows are open. The tests
 * press buttons by name or tap cells of the grid, then wait until the client's team shows the
 * result. The server has a team of its own, which is reached through server->loop.
 */
#include "engine/ui/Label.h"
#include "host/ClientSession.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/items/details/ItemDetailWindow.h"
#include "Kelvo/screens/items/details/ItemSetBuffDescWidget.h"
#include "Kelvo/screens/items/InventoryWidget.h"
#include "Kelvo/screens/shortcuts/ShortcutManageWindow.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace Kelvo {
namespace {

struct BagJourney : PlayTest {
  BagJourney() : PlayTest({.fullBags = true}) {}
  static TeamInfo& team() { return *Session::getTeamInfo(); }
  static Inventory& bag() { return *team().inventory; }
  static ItemType typeOf(std::string_view name) { return parseEnum<ItemType>(name); }

  // Sets the number of free places in the bag.
  void leaveRoom(int places) {
    // The limit is moved instead of the contents: with 4 free places, leaveRoom(1) adds -3 to
    // maxInventory. The difference is worked out once and applied on both sides, so that client
    // and server agree on what fits.
    int more = places - team().getEmptyInventoryCount();
    onBothSides([=](TeamInfo& team) { team.team->maxInventory += more; });
  }
  // Scrolls through the bag and taps the first matching entry.
  void tapThing(const std::function<bool(ItemIconWidget&)>& isIt) {
    auto& grid = *CharacterWindow::instance()->inventory->grid;
    // The steps of 5 match the length of a row in BagList.
    for (int first = 0; first < 200; first += 5) {
      grid.setPos(first);
      // The condition is never true, so this just lets the game run for a moment after scrolling.
      wait([] { return false; }, 0.05f);
      // A cell counts only if a tap at its place would hit it. One that is covered or out of view
      // is passed over and may be reached after the next step.
      for (auto& cell : grid.Objs())
        if (auto icon = cell->get<ItemIconWidget>(); cell->active() && isIt(*icon) && nodeAt(screenPlace(*cell)))
          if (nodeAt(screenPlace(*cell))->isBelow(*cell)) return tap(*cell);
    }
    FAIL() << "the item isn't in the bag";
  }
};

TEST_F(BagJourney, UsesStacksAndFetchesWhatDidNotFitLater) {
  enter();
  press("tabInventory");
  press("Tab_Use");
  auto lesson = typeOf("ExpPotion_01");
  auto lessons = bag().countMaterial(lesson);
  tapThing([=](auto& icon) { return icon.itemType() == lesson; });
  press("Btn_Use");
  // Two presses on plus make 3 lessons, as the number is expected to start at 1.
  for (auto* button : {"HowManyWindow/plus", "HowManyWindow/plus", "HowManyWindow/Btn_Confirm"}) press(button);
  EXPECT_TRUE(wait([&] { return bag().countMaterial(lesson) == lessons - 3; })) << lastLines();
  press("DetailsWindow/Btn_Close");

  auto box = typeOf("Traveller_Box_01");
  auto count = bag().countMaterial(box);
  auto& waiting = team().tempInventory->belongs;
  // It isn't known beforehand which box yields something that doesn't fit, so there are up to 20
  // tries. Each one starts with a single free place again, because the previous reward may have
  // taken it.
  for (int tries = 0; tries < 20 && waiting.isEmpty(); ++tries) {
    leaveRoom(1);
    tapThing([=](auto& icon) { return icon.itemType() == box; });
    press("Btn_Yes");
    ASSERT_TRUE(wait([&] { return bag().countMaterial(box) == count - 1; })) << lastLines();
    --count;
    press("closeBtn");
  }
  ASSERT_FALSE(waiting.isEmpty());
  // Keeps hold of the first waiting entry, as the list is empty by the time of the last check.
  auto moved = waiting[0];
  leaveRoom(10);
  press("Waiting");
  press("Btn_MoveAll");
  EXPECT_TRUE(wait([&] { return waiting.isEmpty(); })) << lastLines();
  EXPECT_TRUE(team().hasBelong(*moved));
}

TEST_F(BagJourney, IdentifiesEquipsAndUnequipsAnItem) {
  enter();
  press("tabInventory");
  // The level requirement matters because the item is also worn later in this test.
  auto boots = bag().items.getIf([](auto& item) { return item->unidentified() && item->data()->reqLvMin <= 1; });
  ASSERT_TRUE(boots);
  tapThing([&](auto& icon) { return icon.item() == boots; });
  press("sources/Item_00");
  EXPECT_TRUE(wait([] { return !find<ItemDetailWindow>() && !pressable().empty(); }))
      << "each source must leave the screen usable";
  // Pressing the source has closed the details, so the bag is opened and the item tapped again.
  WindowManager::open<CharacterWindow>();
  tapThing([&](auto& icon) { return icon.item() == boots; });
  auto pressUntil = [&](const char* button, const std::function<bool()>& isSo) {
    press(button);
    EXPECT_TRUE(wait(isSo, 10)) << button << lastLines();
  };
  pressUntil("Btn_Identify", [&] { return !boots->unidentified(); });
  // Ends with the lock on, because the server's state is checked for this flag below.
  for (bool locked : {true, false, true})
    pressUntil("Lock", [&] { return boots->GetFlag(ItemFlag::Locked) == locked; });
  pressUntil("Fix", [&] { return boots->isFixed(); });
  auto slot = boots->data()->slot;
  pressUntil("Btn_Wear", [&] { return bag().getEquipItem(slot) == boots; });
  pressUntil("Btn_TakeOff", [&] { return !bag().getEquipItem(slot); });
  server->loop.call([&] {
    // `boots` is the client's object, so the server's own record is looked up by its Id.
    auto own = server->sessions.front()->team->inventory->findItem(boots->Id);
    EXPECT_TRUE(own && !own->equiped() && own->isFixed() && own->GetFlag(ItemFlag::Locked))
        << "the server must have the same state of the boots";
  });
}

TEST_F(BagJourney, OpenListOfSetBonusesFollowsTheEquipment) {
  enter();
  press("tabInventory");
  press("Btn_WearTheBest");
  auto& window = *CharacterWindow::instance();
  ASSERT_TRUE(wait([&] { return window.itemSetBuff_grade->text() == "C"; })) << lastLines();
  tap(window.Btn_ItemSetBuff->node());
  auto reached = [&] { return window.itemSetBuffDesc->gradeEffectTab->node().getBelow<Label>(false)[0]->text(); };
  EXPECT_EQ(reached(), "All C");
  window.showItemDetail(bag().getEquipItem(ItemSlotType::Equip_Boots));
  // Without the boots the set is no longer complete, and the list that is already open must change
  // from "All C" to "All -".
  press("Btn_TakeOff");
  EXPECT_TRUE(wait([&] { return reached() == "All -"; })) << reached().str() << lastLines();
}

TEST_F(BagJourney, UpdatesOpenWindowsWhenItemsArrive) {
  enter();
  press("tabInventory");
  press("Tab_Use");
  auto potion = typeOf("HPPotion_01");
  auto check = [&](WidgetWindow& window) {
    // Reads the number on the first potion icon. Without such an icon the text is empty, which
    // equals no count, so the wait goes on.
    auto shown = [&] {
      for (auto& icon : window.node().getBelow<ItemIconWidget>(false))
        if (icon->itemType() == potion) return icon->tmp_num->text().str();
      return std::string();
    };
    auto count = bag().countMaterial(potion);
    EXPECT_TRUE(wait([&] { return shown() == std::to_string(count); }, 5)) << window.type().name << shown();
    // The server only sends the message and doesn't touch its own inventory here. The client has
    // to add the 2 potions by itself and update the open window.
    server->loop.post([&] {
      auto& session = *server->sessions.front();
      auto news = make<RewardNotify>();
      news->reward = make<RewardInfo>();
      news->reward->materials.add(make<MaterialSchema>(session.team->Id(), potion, 2));
      session.Send(news);
    });
    EXPECT_TRUE(wait([&] { return shown() == std::to_string(count + 2); }, 5)) << window.type().name << shown();
  };
  check(*CharacterWindow::instance());
  // The count is read anew for the second window, so the potions added by the first check don't
  // matter.
  check(*WindowManager::open<ShortcutManageWindow>());
}

}  // namespace
}  // namespace Kelvo
