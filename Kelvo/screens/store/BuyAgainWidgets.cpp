/*
 * Offers to repeat what the player has just done in the store: to buy an item again or to combine
 * more items. Both widgets connect their buttons once in onWake and read the target only when a
 * button is pressed. Set can therefore give them another target at any time, and a press without
 * one does nothing.
 */
#include "Kelvo/screens/store/BuyAgainWidgets.h"

#include "Kelvo/screens/store/StoreConfirmWindow.h"
#include "Kelvo/screens/store/StoreHelper.h"
#include "Kelvo/ui/game/ItemGradeWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(StoreRebuyWidget, StoreRecombineWidget)

// --- StoreRebuyWidget

void StoreRebuyWidget::plain(Node& node) {
  using namespace PlainParts;
  node.add<FitContent>();  // keeps PlainLayout from rearranging the children
  addBackground(node);
  storeName = addText(node, "name", {0, 20}, {400, look.line}, look.normal);
  constexpr float width = 200;
  auto& buttons = addPart(node, "buttons", {0, -24}, {2 * width + look.gap, look.line});
  addBuyButton(buttons, "Btn_BuyAgain", *this, &StoreRebuyWidget::Btn_Confirm, &StoreRebuyWidget::price, "Buy");
  addBuyButton(buttons, "Btn_BuyAgainOtherwise", *this, &StoreRebuyWidget::Btn_Confirm2, &StoreRebuyWidget::price2,
               "Buy");
  // The layout below doesn't resize its children, so both buttons get their width here. Two of
  // them and the gap fill the part exactly.
  for (auto& button : {Btn_Confirm, Btn_Confirm2}) Rect::of(button->node()).setSize({width, look.line});
  auto& line = buttons.add<LineLayout>();  // centres the buttons, since the second one may be inactive
  line.setAxis(Axis::Horizontal);
  line.setSpacing(look.gap);
  line.setAlign({0.5f, 0.5f});
  line.setResizes(false);
}

void StoreRebuyWidget::onWake() {
  // The index selects the price to pay: 0 belongs to the first button and price, 1 to the second
  // pair.
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, [](StoreRebuyWidget& self) { self.buy(0); });
  GUIHelper::AddButtonHandler(Btn_Confirm2, *this, [](StoreRebuyWidget& self) { self.buy(1); });
}

// Keeps the data for buy, so that the purchase is for the item whose title and prices are shown.
void StoreRebuyWidget::Set(const StoreData& storeData) {
  storeData_ = &storeData;
  StoreHelper::SetTitle(storeName, storeData);
  StoreHelper::SetBuyConfirmButtonAndPrices(price, Btn_Confirm, price2, Btn_Confirm2, storeData, 1);
}

void StoreRebuyWidget::buy(int priceIdx) {
  if (storeData_) StoreConfirmWindow::DoBuy(*storeData_, priceIdx, 1, false);
}

// --- StoreRecombineWidget

void StoreRecombineWidget::plain(Node& node) {
  grade = addPlain<ItemGradeWidget>(node, "grade");
  remainCount = addPlain<Label>(node, "left");
  PlainParts::localize(*remainCount, "StoreResultWindow_Small", "recombine.left");
  Btn_Confirm = addPlain<Button>(node, "Btn_CombineAgain");
}

void StoreRecombineWidget::onWake() {
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, [](StoreRecombineWidget& self) {
    // Checked at each press, since the window that combines the items may have been closed by
    // then.
    if (self.recombineWidget_) self.recombineWidget_->DoRecombine();
  });
}

// Without a window, the old grade and count stay visible, but the button has no effect. The count
// is read only here, so Set must be called again after each combination. With 3 left the button
// can be pressed, with 0 it can't.
void StoreRecombineWidget::Set(Live<IRecombineWidget> recombineWidget) {
  recombineWidget_ = recombineWidget;
  if (!recombineWidget) return;
  if (grade) grade->Set(recombineWidget->GetGrade());
  int left = recombineWidget->GetCombineableCount();
  GUIHelper::setParamToLocalString(remainCount, {left});
  GUIHelper::SetInteractable(Btn_Confirm, left > 0);
}

}  // namespace Kelvo
