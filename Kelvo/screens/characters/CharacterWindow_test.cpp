/*
 * Tests the window through its public calls, against a bag that the shared fixture fills. They
 * cover the order in which layers close, the tab that follows the chosen item, the reset when the
 * window opens again, the conditions for opening boxes, and the start of the tutorial.
 */
#include "Kelvo/screens/characters/CharacterWindow.h"

#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/characters/CharacterDescWidget.h"
#include "Kelvo/screens/items/BagTest.h"
#include "Kelvo/screens/items/boxes/OpenAllItemBox.h"
#include "Kelvo/screens/items/details/ItemDetailWindow.h"
#include "Kelvo/screens/items/InventoryWidget.h"
#include "Kelvo/screens/items/selling/SellWidget.h"
#include "Kelvo/screens/items/TempInventoryWidget.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/windows/MessageWindow.h"

namespace Kelvo {
namespace {

struct CharacterWindowTest : BagTest {
  static CharacterWindow& open() { return *WindowManager::open<CharacterWindow>(); }
};

TEST_F(CharacterWindowTest, ClosesOneLayerAtATime) {
  auto potions = addStack("HPPotion_01", 5);
  auto& window = open();
  // Loads the detail window, which wouldn't be found below the window otherwise.
  window.showMaterialDetail(potions);
  window.showSplit(potions, 5, {});
  auto& bag = *window.inventory;
  const std::pair<const char*, Live<WidgetBase>> layers[] = {
      {"split ", window.splitWidget},
      {"details ", window.node().getBelow<ItemDetailWindow>(false).front()},
      {"sale ", bag.sellWidget},
      {"waiting ", window.tempInventoryWidget},
      {"boxes ", bag.openAllItemBoxWidget},
      {"stats ", window.info},
      {"window ", window}};
  // Forces the layers open together, including pages that the window itself would show one at a
  // time, so that a single run covers their order.
  for (auto& [name, layer] : layers) layer->node().setActive(true);
  auto left = [&] {
    std::string names;
    for (auto& [name, layer] : layers)
      if (layer->isActive()) names += name;
    return names;
  };
  // Each string lists what is left after one more Close(). The first call takes only the split
  // dialog. Close() returns true just for the empty string, when the window itself has closed.
  for (auto* expected : {"details sale waiting boxes stats window ", "sale waiting boxes stats window ",
                         "waiting boxes stats window ", "boxes stats window ", "stats window ", "window ", ""}) {
    EXPECT_EQ(window.Close(), !*expected);
    EXPECT_EQ(left(), expected);
  }
}

TEST_F(CharacterWindowTest, PanelFollowsTheSelectedItem) {
  auto ring = addItem("Ring_01"), hat = addItem("Festival_Hat_01");
  auto potions = addStack("HPPotion_01");
  auto& window = open();
  EXPECT_EQ(window.GetDropData(), 0);
  const struct {
    Ref<IBelongItem> entry;
    // The order of the cases matters: the potions come once after the hat and once after the ring,
    // to show that a material leaves the tab as it was. A `drop` of 0 means that the value isn't
    // compared.
    bool isEquipment;
    int drop;
  } cases[] = {{hat, false, 0}, {potions, false, int(potions->type())}, {ring, true, 0}, {potions, true, 0}};
  for (auto& [entry, isEquipment, drop] : cases) {
    if (entry->isStackable())
      window.showMaterialDetail(entry.as<MaterialSchema>());
    else
      window.showItemDetail(entry.as<ItemSchema>());
    EXPECT_EQ(window.Tab_Equip->selected(), isEquipment);
    if (drop) EXPECT_EQ(window.GetDropData(), drop);
  }
}

TEST_F(CharacterWindowTest, EquipmentStaysHiddenUntilTheWindowOpensAgain) {
  auto& window = open();
  tap(window.toggleChrPanel->node());
  // Lets the redraw run, since the tap only changes the toggle and the panel follows in
  // DoInvalidate().
  frame();
  EXPECT_FALSE(window.chrPanel->active());
  window.Close();
  open();
  frame();
  EXPECT_TRUE(window.chrPanel->active());
}

TEST_F(CharacterWindowTest, BoxesOpenOnlyAtTheirLevels) {
  auto box = addStack("Jewel_Box_01");
  auto& window = open();
  // The levels lie on both sides of each limit: 3 and 60 are the first and last at which this box
  // opens.
  const std::pair<int, const char*> cases[] = {
      {2, "openbox.needmorelevel"}, {3, "openbox.confirm"}, {60, "openbox.confirm"}, {61, "openbox.needlowerlevel"}};
  for (auto& [level, key] : cases) {
    team->team->level = level;
    window.showMaterialDetail(box);
    // Stops the test here on failure, as the next line uses the message window.
    ASSERT_TRUE(MessageWindow::isMessageWindowActive()) << level;
    EXPECT_NE(MessageWindow::GetMessageWindow()->tmp_msg->text().str().find(key), std::string::npos) << level;
    MessageWindow::CloseWnd();
  }
  auto& picked = *window.inventory->openAllItemBoxWidget;
  picked.Show();
  // The level is still 61 from the last case, so the list has to refuse the box as well.
  window.inventory->OnMaterialClicked(box);
  EXPECT_TRUE(MessageWindow::isMessageWindowActive());
  EXPECT_FALSE(picked.FindBox(*box)) << "a box that can't be opened must not be selected";
  MessageWindow::CloseWnd();
  picked.Close();
  fill();
  // Back to a level that fits, so that the full bag is the only reason left to refuse.
  team->team->level = 3;
  window.showMaterialDetail(box);
  EXPECT_FALSE(MessageWindow::isMessageWindowActive());
  EXPECT_EQ(toast(), LocalStringMgr::getString("toasts", "openbox.inventoryfull"));
}

TEST_F(CharacterWindowTest, StartsItsTutorial) {
  auto& tutorials = module<TutorialMgr>();
  tutorials.ableCheckTutorialType();
  open();
  EXPECT_TRUE(tutorials.isCurTutorial(TutorialInfoType::Info_08));
}

}  // namespace
}  // namespace Kelvo
