/*
 * Tests the three pickers by tapping their cells on a canvas and comparing the drawn cells, the
 * selection and what the window was told. PickingWindow plays the handler of all of them: its
 * fields decide what is offered or refused, and it records the calls that it gets. Pickers puts
 * that window and a fresh picker on the canvas and turns the visible cells into a short text.
 * Changes made directly to the bag or to the window's lists show up only after a redraw, hence the
 * calls of frame() and InvalidateNow().
 */
#include "Kelvo/screens/enhancement/picking/ItemSelectGrid.h"
#include "Kelvo/screens/enhancement/picking/ItemSelectWidget.h"
#include "Kelvo/screens/enhancement/picking/MaterialSelectGrid.h"
#include "Kelvo/screens/items/BagTest.h"
#include "Kelvo/screens/items/ItemSplitWidget.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/UiTest.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace Kelvo {
namespace {

// A window that is a handler of all three widgets.
struct PickingWindow : WidgetWindow,
                       MaterialSelectGrid::Handler,
                       ItemSelectGrid::Handler<ItemSchema>,
                       ItemSelectGrid::Handler<MaterialSchema>,
                       ItemSelectWidget::Handler<ItemSchema>,
                       ItemSelectWidget::Handler<MaterialSchema> {
  int changes = 0;
  void onChanged() override { ++changes; }

  List<Ref<ItemSchema>> items = empty;
  List<Ref<MaterialSchema>> materials = empty;
  // Null by default, so that no item is refused until a test sets it.
  Ref<ItemSchema> refused;
  using Checkers = List<Ref<ButtonHandler::IChecker>>;
  // The grid gets a copy of the list, so a test that changes `items` or `materials` must redraw
  // the picker afterwards.
  void RefreshItems(List<Ref<ItemSchema>>& list) override { list = items; }
  void RefreshItems(List<Ref<MaterialSchema>>& list) override { list = materials; }
  Checkers GetCheckers(const Ref<ItemSchema>&) override { return empty; }
  Checkers GetCheckers(const Ref<MaterialSchema>&) override { return empty; }
  bool CheckToAdd(const Ref<ItemSchema>& item) override { return item != refused; }
  bool CheckToAdd(const Ref<MaterialSchema>&) override { return true; }

  std::string picked;
  // Upper limit of the number on offer from each stack: a stack of 5 offers 3, a stack of 2 offers
  // 2.
  int offered = 3;
  bool takesAll = false;
  // The bool becomes 0 for the refused item, which hides it, and 1 for others.
  int filter(const Ref<ItemSchema>& item) override { return item != refused; }
  int filter(const Ref<MaterialSchema>& stack) override { return std::min(offered, stack->num); }
  void onSelected(const Ref<ItemSchema>& item) override { picked = std::to_string(item->Id); }
  void onSelected(const Ref<MaterialSchema>& part) override {
    // The number comes from the record passed in, so the text tells a split part ("Sunleaf 3")
    // from the whole stack of 5.
    picked = toText(part->type()) + " " + std::to_string(part->num);
  }
  bool isSelectedOnlyOne(const Ref<ItemSchema>&) override { return false; }
  bool isSelectedOnlyOne(const Ref<MaterialSchema>&) override { return takesAll; }
};

struct Pickers : BagTest {
  PickingWindow& window = create("window", &canvas.node()).add<PickingWindow>();

  template <class W>
  W& show() {
    auto& picker = UiTest::addPlainCopy<W>(canvas.node());
    // Gives the picker the area of its parent, from which the layout derives the size of the list.
    Rect::of(picker.node()).fill();
    return picker;
  }
  // Returns the number and the mark of each visible cell.
  static std::string seen(const SmartGrid& grid) {
    std::string text;
    for (auto& cell : grid.Objs()) {
      auto icon = cell->get<ItemIconWidget>();
      if (!cell->active()) continue;
      // A cell in the normal state gives its number, or "x" if the number is hidden; other states
      // give "-". A minus icon adds "*", so "2* x " is a selected stack of 2 followed by a cell
      // without a number.
      text += icon->state() == ItemIconWidget::State::Normal
                  ? icon->tmp_num->node().active() ? icon->tmp_num->text().str() : "x"
                  : "-";
      if (icon->addIcon() == ItemIconWidget::AddIcon::Minus) text += '*';
      text += ' ';
    }
    return text;
  }
  void tapCell(const SmartGrid& grid, int idx) {
    // The index counts all cells of the grid, including inactive ones, which seen() leaves out.
    tap(*grid.Objs()[idx]);
    frame();
  }
};

TEST_F(Pickers, SelectOneMaterial) {
  addStack("StrengthenStone_01", 2);
  auto& picker = show<MaterialSelectGrid>();
  auto owned = typeOf("StrengthenStone_01"), lacking = typeOf("StrengthenStone_Cloth_01");
  picker.node().setActive(false);  // windows set the materials before they are shown
  picker.Init({owned, lacking}, window);
  picker.node().setActive(true);
  frame();
  frame();  // redraws with the size from the layout
  EXPECT_EQ(seen(*picker.listGrid), "2 x ");
  tapCell(*picker.listGrid, 0);
  EXPECT_EQ(picker.GetSelected(), owned);
  EXPECT_EQ(seen(*picker.listGrid), "2* x ");
  tapCell(*picker.listGrid, 0);
  EXPECT_EQ(picker.GetSelected(), ItemType());
  // Selecting and deselecting by a tap each notify the window once.
  EXPECT_EQ(window.changes, 2);

  // No shop callback was given to Init, so the lacking material can be selected until the next
  // redraw.
  picker.setSelectItem(lacking);
  EXPECT_EQ(picker.GetSelected(), lacking) << "the window must be able to select a material that the bag lacks";
  picker.InvalidateNow();
  EXPECT_EQ(picker.GetSelected(), ItemType());
  EXPECT_EQ(window.changes, 3) << "a redraw must not notify the window";

  picker.setSelectItem(owned);
  // Pays both stones of the stack, which leaves a count of 0.
  team->inventory->payMaterial(owned, 2);
  picker.InvalidateNow();
  EXPECT_EQ(picker.GetSelected(), ItemType()) << "must be deselected when none is left";

  ItemType sought{};
  // Init again starts without a selection. Now that there is a shop callback, tapping the lacking
  // material must call it and select nothing.
  picker.Init({owned, lacking}, window, [&](ItemType type) { sought = type; });
  frame();
  tapCell(*picker.listGrid, 1);
  EXPECT_EQ(sought, lacking);
  EXPECT_EQ(picker.GetSelected(), ItemType());
}

TEST_F(Pickers, SelectSeveralItems) {
  // The rings get the ids 1 to 8 and fill the cells 0 to 7; the two stacks follow in cells 8 and
  // 9.
  for (int i = 0; i < 8; ++i) window.items.add(addItem("Ring_01"));
  window.materials = {addStack("Sunleaf", 5), addStack("Moonbell", 1)};
  // This is the ring with id 2, in cell 1.
  window.refused = window.items[1];
  auto& split = show<ItemSplitWidget>();
  split.node().setActive(false);
  auto& picker = show<ItemSelectGrid>();
  picker.Init({make<ItemSelectGrid::ListSupplier<ItemSchema>>(window),
               make<ItemSelectGrid::ListSupplierMaterial>(window, split)});
  frame();
  frame();  // redraws with the size from the layout
  EXPECT_EQ(seen(*picker.listGrid), "x x x x x x x x 5 1 ") << "the suppliers must be listed in their order";

  using Ids = List<uint64_t>;
  tapCell(*picker.listGrid, 1);
  EXPECT_EQ(window.changes, 0) << "an item that the window refuses must not be selected";
  tapCell(*picker.listGrid, 6);
  // Moonbell is a stack of 1, so it is selected at once, without the split widget.
  tapCell(*picker.listGrid, 9);
  EXPECT_EQ(picker.GetSelectedCount(), 2);
  EXPECT_EQ(picker.GetSelectedItemIds(), Ids({7})) << "must not contain materials, which have no ids";

  tapCell(*picker.listGrid, 8);
  // Confirms without changing the number, which takes 1 of the 5 Sunleaf and leaves 4 in the cell.
  split.OnConfirm();
  frame();
  picker.InvalidateNow();
  EXPECT_EQ(seen(*picker.listGrid), "x x x x x x x* x 4 x ");
  EXPECT_EQ(picker.GetSelectedCount(), 3);
  // Removes the Sunleaf stack; the ring with id 7 and the Moonbell remain selected.
  window.materials.removeAt(0);
  picker.InvalidateNow();
  EXPECT_EQ(picker.GetSelectedCount(), 2) << "an item that has left the bag must be deselected";

  picker.AddSelecteds({7, 8, 99});
  EXPECT_EQ(picker.GetSelectedItemIds(), Ids({7, 8})) << "must ignore selected items and those that aren't offered";
  picker.ClearSelected();
  picker.SetDefaultSelect(5);
  EXPECT_EQ(picker.GetSelectedItemIds(), Ids({1, 3, 4, 5}))
      << "must select the first five, without the one that the window refuses";
  picker.RemoveSelected(3);
  EXPECT_FALSE(picker.isSelected(3));
  EXPECT_TRUE(picker.isSelected(4));
}

TEST_F(Pickers, SelectOneItemFromTheBag) {
  auto ring = addItem("Ring_01"), hat = addItem("Festival_Hat_01"), hidden = addItem("Ring_01");
  auto worn = addItem("Belt_01");
  // A worn item must not be offered, so the belt appears neither in the cells nor in the counts
  // below.
  team->inventory->equip(worn, worn->data()->slot);
  window.refused = hidden;
  auto leaf = addStack("Sunleaf", 5);
  addStack("HPPotion_01", 2);
  auto& picker = show<ItemSelectWidget>();
  picker.SetHandler(nullptr, window, window);
  frame();
  frame();  // redraws with the size from the layout
  // The cells are the ring, the hat, both potions, and 3 of the 5 Sunleaf because of `offered`.
  EXPECT_EQ(seen(*picker.grid), "x x 2 3 ") << "must show the offered items only";
  EXPECT_EQ(picker.CalcCount(picker.Tab_Equip, *team->inventory), 1);
  EXPECT_EQ(picker.CalcCount(picker.Tab_Costume, *team->inventory), 1);
  EXPECT_EQ(picker.CalcCount(picker.Tab_Consume, *team->inventory), 1);
  EXPECT_EQ(picker.CalcCount(picker.Tab_Etc, *team->inventory), 1);

  tapCell(*picker.grid, 0);
  // Taking the text out with exchange leaves it empty, so that the next check can tell whether
  // onSelected was called again.
  EXPECT_EQ(std::exchange(window.picked, ""), std::to_string(ring->Id));
  // The lock is set without a redraw, so the tap reaches a cell that was drawn while the ring was
  // still unlocked.
  ring->SetFlag(ItemFlag::Locked);
  tapCell(*picker.grid, 0);
  EXPECT_EQ(window.picked, "");
  tapCell(*picker.grid, 3);
  EXPECT_EQ(window.picked, "") << "a stack must first ask for the number";
  picker.splitWidget->OnConfirm();
  EXPECT_EQ(std::exchange(window.picked, ""), "Sunleaf 3");
  // Now isSelectedOnlyOne returns true, and the tap must deliver the 3 on offer without the split
  // widget.
  window.takesAll = true;
  tapCell(*picker.grid, 3);
  EXPECT_EQ(window.picked, "Sunleaf 3");

  // Without an item handler and with the Etc tab, only the Sunleaf stack is left. The list holds
  // the stack itself, not a record with the number on offer.
  picker.SetHandler(picker.Tab_Etc, nullptr, window);
  EXPECT_EQ(picker.count(), 1);
  EXPECT_EQ(picker.getFullResMaterials()[0], leaf);
}

}  // namespace
}  // namespace Kelvo
