/*
 * Shows the goods of a seller in a grid and sells the selected one for materials, one unit per
 * click. Opening greets the player and offers a tutorial; DoInvalidate then fixes the selection,
 * fills the grid and hands over to showPrice, which sets the price strip, the limit text and the
 * buy button. The selection is the state they share: a click on a cell changes it and invalidates
 * the window, and OnBuy turns it into a request.
 */
#include "Kelvo/screens/shops/CollectorShopWindow.h"

#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainLayout.h"
#include "Kelvo/quests/Dialog.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/store/StoreHelper.h"
#include "Kelvo/screens/store/StoreListItem.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/PriceWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CollectorShopWindow)

void CollectorShopWindow::plain(Node& node) {
  grid = addPlainGrid(node, "goods", {400, 100});
  grid->setEmptyText("store", "soldout");
  dialog = addPlainGreeting(node);
  auto& price = create("price", &node);
  price.add<Rect>().setSize({look.column, look.line});
  price.add<PlainLayout>();
  PlainParts::addLocalizedText(price, "store", "hetakes", look.small);
  auto& materials = create("materials", &price);
  const Vector2 line{look.column, look.icon + 2 * look.gap};
  materials.add<Rect>().setSize(line);
  priceGrid = addPlainStrip<PriceWidget>(materials, line);
  materials.get<GridLayout>()->setStretches(true);
  purchaseCount = addPlain<Label>(node, "limit");
  Btn_Buy = addPlain<Button>(node, "Btn_Swap");
  // No detail window is built here, since Btn_Buy acts directly on the selected entry.
  skipPlainFields(node, {"btnClose", "detailWnd"});
}

void CollectorShopWindow::onWake() {
  ShopWindow::onWake();
  GUIHelper::AddButtonHandler(Btn_Buy, *this, &CollectorShopWindow::OnBuy);
}

void CollectorShopWindow::onOpened() {
  greet();
  if (auto tutorials = TutorialMgr::Instance) tutorials->ShowTutorial(node(), TutorialInfoType::Info_28);
}

void CollectorShopWindow::DoInvalidate() {
  ShopWindow::DoInvalidate();
  if (!Seller()) return;
  auto goods = this->goods();
  // The selection survives a refresh while its entry is still offered. Otherwise it moves to the
  // first entry, or to null if nothing is left, so showPrice and OnBuy never work with an entry
  // that has gone from the list.
  if (!goods.contains(selected())) select(goods.isEmpty() ? nullptr : goods[0]);
  if (grid)
    grid->show<StoreListItem>(*this, goods, [](CollectorShopWindow& self, auto& entry, StoreListItem& cell) {
      cell.Set(entry, entry == self.selected());
      cell.callback = whileAlive(self, [](CollectorShopWindow& self, Ptr<const StoreData> picked) {
        self.select(picked);
        // Redraws the highlight, the price and the state of the button for the new selection.
        self.Invalidate();
      });
    });
  showPrice();
}

void CollectorShopWindow::showPrice() {
  if (!selected()) {
    if (priceGrid) priceGrid->Clear();
    if (purchaseCount) purchaseCount->setText("");
    return GUIHelper::SetInteractable(Btn_Buy, false);
  }
  auto& entry = *selected();
  auto& price = entry.priceInfo;
  if (priceGrid)
    priceGrid->show<PriceWidget>(price.materialItemTypes,
                                 [&price](ItemType type, PriceWidget& cell) { cell.SetHas(type, price.price); });
  bool isLimited = entry.restrictType != StoreRestrictType::None;
  if (purchaseCount)
    purchaseCount->setText(isLimited ? StoreListItem::getBuyableString(entry, false)
                                     : LocalStringMgr::getString("store", "buyunlimit"));
  // With a limit of 5, four purchases leave the button usable and the fifth exhausts it. Without a
  // restriction type, restrictLimit is ignored.
  bool isLeft = !isLimited || StoreHelper::GetPurchaseCount(entry) < entry.restrictLimit;
  // The first checker tests the price for one unit, matching the fixed amount in OnBuy; the second
  // gives the reason when the limit is reached.
  GUIHelper::SetInteractable(
      Btn_Buy, List<Ref<ButtonHandler::IChecker>>{make<ButtonChecker>(price, 1),
                                                  make<ButtonChecker>(isLeft, Toast::Key("collectorshop.limited"))});
}

void CollectorShopWindow::OnBuy() {
  if (!selected()) return;
  auto request = make<BuyItem>();
  request->storeId = selected()->id;
  request->amount = 1;
  StoreHelper::buy(request);
}

}  // namespace Kelvo
