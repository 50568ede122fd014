#include "engine/view/Screen.h"
#include "host/ClientSession.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/items/InventoryWidget.h"
#include "Kelvo/screens/options/OptionSlider.h"
#include "Kelvo/screens/shortcuts/ShortcutItemWidget.h"
#include "Kelvo/screens/shortcuts/ShortcutManageWindow.h"
#include "Kelvo/ui/controls/DragHandler.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

namespace Kelvo {
namespace {

struct ShortcutJourney : PlayTest {
  ShortcutJourney() : PlayTest({.fullBags = true}) {}
  ~ShortcutJourney() override { screen = {}; }
  static ItemType inSlot() {
    auto unit = ShortcutSlotDataMgr::Instance->getDataUnit(ShortcutSlotIdx::QuickSlot2);
    return ItemType(unit ? unit->targetId : 0);
  }
  // A new character can use it at any time. It is further down in the list.
  const ItemType soup = parseEnum<ItemType>("Meadow_Soup");
  void chooseSoup() {
    auto& grid = *find<ShortcutManageWindow>()->grid;
    grid.setPos(3);
    wait([] { return false; }, 0.1f);
    for (auto& cell : grid.Objs())
      if (cell->active() && cell->get<ShortcutManageItem>()->icon->itemType() == soup) return tap(*cell);
  }
  static int64_t left(ItemType item) { return Session::getTeamInfo()->inventory->countMaterial(item); }
  void openSlot() {
    press("manage");
    press("ShortcutManageWindow/Slot2");
  }
};

TEST_F(ShortcutJourney, SlotsAreFilledUsedEmptiedAndSetToManualUse) {
  enter();
  openSlot();
  chooseSoup();
  ASSERT_TRUE(wait([&] { return inSlot() == soup; }, 5));
  type(Key::Back);
  auto before = left(soup);
  tap(*find<ShortcutItemWidget>()->node().findBelow("Slot2"));
  EXPECT_TRUE(wait([&] { return left(soup) == before - 1; }, 5)) << lastLines();

  screen = {720, 1280};  // rotates to portrait
  openSlot();
  press("btnRemoveSlot");
  EXPECT_TRUE(wait([] { return inSlot() == ItemType(); }, 5));

  auto drinksByItself = [] { return ShortcutSlotDataMgr::Instance->IsSlotAutoUse(ShortcutSlotIdx::QuickSlot0); };
  EXPECT_TRUE(drinksByItself());
  press("ShortcutManageWindow/Slot0");
  press("btnAutouseStop");
  EXPECT_TRUE(wait([&] { return !drinksByItself(); }, 5));
  type(Key::Back);
  for (bool on : {true, false}) {
    auto place = screenPlace(*find<ShortcutItemWidget>()->node().findBelow("Slot0"));
    input().fingerDown(0, place);
    wait([] { return false; }, 1);
    input().fingerUp(0, place);
    EXPECT_TRUE(wait([&] { return drinksByItself() == on; }, 5)) << "a long press must switch it";
  }
}

TEST_F(ShortcutJourney, ItemsOfTheBagCanBeDroppedOnASlot) {
  enter();
  press("tabInventory");
  auto findSoup = [&]() -> Live<Node> {
    find<CharacterWindow>()->inventory->grid->setPos2({});  // the soup is at the end
    for (auto& icon : findAll<ItemIconWidget>())
      if (icon->itemType() == soup && icon->isActiveAndEnabled() && findable(icon->node())) return icon->node();
    return nullptr;
  };
  ASSERT_TRUE(wait([&] { return bool(findSoup()); }, 5));
  auto from = screenPlace(*findSoup()), to = screenPlace(*seen("CharacterWindow/Slot2"));
  input().fingerDown(0, from);
  ASSERT_TRUE(wait([] { return bool(DragHandler::itemBeingDragged); }, 5));
  input().fingerMove(0, to);
  wait([] { return false; }, 0.1f);
  input().fingerUp(0, to);
  EXPECT_TRUE(wait([&] { return inSlot() == soup; }, 5));
  auto before = left(soup);
  press("CharacterWindow/Slot2");
  EXPECT_TRUE(wait([&] { return inSlot() == ItemType(); }, 5));
  EXPECT_EQ(left(soup), before) << "a tap beside the open bag must only empty the slot";
}

TEST_F(ShortcutJourney, PotionLevelsAreSavedWhenTheirPanelCloses) {
  enter();
  press("thresholds");
  auto& bar = *find<ShortcutItemWidget>();
  bar.hpPortionRate->setValue(35);
  press("thresholds");
  EXPECT_TRUE(wait([&] {
    return server->loop.call([&] { return server->sessions.front()->team->options->useHpPotionRate == 0.35f; });
  })) << lastLines();
}

TEST_F(ShortcutJourney, BarStopsAtAPage) {
  enter();
  ASSERT_TRUE(wait([] { return !seen("LoadingCanvas"); }));
  auto& bar = *find<ShortcutItemWidget>();
  auto place = screenPlace(bar.grid->scroll->node());
  drag(place + Vector2{50, 0}, place - Vector2{80, 0});
  EXPECT_TRUE(wait([&] { return std::abs(bar.grid->GetScrollPos().x - 0.5f) < 0.01f; }, 5));
  EXPECT_EQ(bar.pageNum(), 1);
}

}  // namespace
}  // namespace Kelvo
