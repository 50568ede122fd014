/*
 * Connects the player's bag with a list of things to sell. The bag asks the `filter` methods about
 * each entry, which pass the question to the sale, and reports a choice to `onSelected`. Items go
 * straight into the sale, while stacks may first ask for an amount. Each addition refreshes both
 * sides.
 */
#include "Kelvo/screens/items/selling/ItemSellWindow.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Plain.h"
#include "Kelvo/screens/items/ItemSplitWidget.h"
#include "Kelvo/screens/items/selling/SellWidget.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemSellWindow)

void ItemSellWindow::plain(Node& node) {
  node.name = "SellWindow";
  itemSelect = addPlain<ItemSelectWidget>(node, "bag");
  destroyNow(itemSelect->splitWidget->node());
  sellWidget = addPlain<SellWidget>(node, "sale");
  splitWidget = addPlain<ItemSplitWidget>(node, "split");
  splitWidget->node().setActive(false);
  node.add<OpenInfoBar>().coin = true;
  skipPlainFields(node, {"canvas_array"});
}

void ItemSellWindow::onWake() {
  if (splitWidget) splitWidget->node().setParent(&node(), false);  // covers the whole window
}

void ItemSellWindow::Show(bool show) {
  if (show) {
    sellWidget->Show(true);
    sellWidget->sellTo = getParam<Text>();
    // Refreshes the bag as well after a sale, and does nothing once the window is gone.
    sellWidget->onSell = whileAlive(*this, &ItemSellWindow::Invalidate);
    itemSelect->SetHandler(itemSelect->Tab_All, *this, *this);
    // A question about an amount may still be open from the last time.
    if (splitWidget) splitWidget->Close();
    MainUI::stackAbove(canvas_array);
  }
  WidgetWindow::Show(show);
}

void ItemSellWindow::DoInvalidate() {
  sellWidget->Invalidate();
  itemSelect->Invalidate();
  WidgetWindow::DoInvalidate();
}

int ItemSellWindow::filter(const Ref<ItemSchema>& item) { return sellWidget->filterItem(item); }

void ItemSellWindow::onSelected(const Ref<ItemSchema>& item) {
  sellWidget->addItem(item);
  Invalidate();
}

int ItemSellWindow::filter(const Ref<MaterialSchema>& stack) { return sellWidget->filterMaterial(stack, stack->num); }

void ItemSellWindow::onSelected(const Ref<MaterialSchema>& stack) {
  int left = filter(stack);
  // With a single piece there is nothing to ask. If 5 are left, the question opens with 5 for both
  // numbers.
  if (left == 1 || !splitWidget) return onSplitConfirm(stack, left);
  // The answer may come after the window is gone, so the callback checks for it first.
  splitWidget->Set(stack, left, left, [self = Live(*this)](const Ref<MaterialSchema>& from, int count) {
    if (self) self->onSplitConfirm(from, count);
  });
  splitWidget->Show(true);
}

void ItemSellWindow::onSplitConfirm(const Ref<MaterialSchema>& stack, int count) {
  sellWidget->addMaterial(stack, count);
  Invalidate();
}

}  // namespace Kelvo
