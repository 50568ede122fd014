/*
 * Lets the player look at another player's listing and buy it. Set stores the listing and the
 * callback and redraws; OnBuy sends the request, and the reply puts the goods into the bag. A
 * purchase and the error that the listing is already sold both end in finish, which closes the
 * dialog and reports the outcome through the callback. After other errors the dialog stays open.
 */
#include "Kelvo/screens/exchange/ExchangeSchemaSellingDetailWidget.h"

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/exchange/ExchangeHelper.h"
#include "Kelvo/screens/items/details/ItemDetailWindow.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/plain/PlainScreens.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UILabel.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "Kelvo/ui/text/WithComma.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/messages/stores/ExchangeMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ExchangeSchemaSellingDetailWidget)

void ExchangeSchemaSellingDetailWidget::plain(Node& node) {
  using namespace PlainParts;
  node.name = "BuyWindow";
  addModalCloseButton(node);
  addItemHeader(node, icon, tmp_name);
  // The field is a UILabel, so one is added to the node of the plain label.
  count = addPlain<Label>(node, "amount").node().add<UILabel>();
  // This local label hides the field of the same name, which is why the field is set through
  // this->price below.
  auto& price = addPlain<Label>(node, "price");
  addCurrency(price, RewardType::Crystal);
  this->price = price.node().add<UILabel>();
  tmp_remainTime = addPlain<Label>(node, "until");
  Btn_Detail = addPlain<Button>(node, "Btn_Details");
  Btn_Buy = addPlain<Button>(node, "Btn_Buy");
  detail = addScreen<ItemDetailWindow>(node, "details");
  detail->node().setActive(false);
  // DoInvalidate writes the same text into it as into `price`.
  skipPlainFields(node, {"tmp_totalPrice"});
}

void ExchangeSchemaSellingDetailWidget::onWake() {
  if (detail) detail->node().setParent(&node(), false);  // covers the whole window
  GUIHelper::AddButtonHandler(Btn_Buy, *this, &ExchangeSchemaSellingDetailWidget::OnBuy);
  GUIHelper::AddButtonHandler(Btn_Detail, *this, &ExchangeSchemaSellingDetailWidget::OnDetail);
}

void ExchangeSchemaSellingDetailWidget::Set(const Ref<ExchangeSchema>& listing, OnBought onBought) {
  // The listing must not be null, as its type is read right away.
  info_ = listing;
  itemType_ = ItemType(listing->itemType);
  onBought_ = std::move(onBought);
  // The details still open may belong to the previous listing.
  SceneHelper::setActive(detail, false);
  InvalidateNow();
}

void ExchangeSchemaSellingDetailWidget::Show(bool show) {
  // Runs on opening and on closing, so the dialog does not come back with the details on top.
  SceneHelper::setActive(detail, false);
  WidgetBase::Show(show);
}

void ExchangeSchemaSellingDetailWidget::DoInvalidate() {
  // The type still has its default value until Set has been called.
  if (itemType_ == ItemType()) return;
  // Clears the texts and locks the button first, so that without a listing no old values remain
  // and nothing can be bought.
  for (auto& label : {price, count}) UILabelUtil::SetText(label, "");
  GUIHelper::setText(tmp_name, "");
  for (auto& label : {tmp_totalPrice, tmp_remainTime}) GUIHelper::setText(label, "-");
  if (detail) detail->Invalidate();
  GUIHelper::SetInteractable(Btn_Buy, false);
  if (!info_) return;
  // Replaces the lock above: the player needs enough crystals for the price, which covers the
  // whole listing whatever its count.
  GUIHelper::SetInteractable(Btn_Buy, {make<ButtonChecker>(RewardType::Crystal, info_->price,
                                                           Toast::Key("insufficient_crystal"), GoToShop::Crystal)});
  if (icon) icon->Set(info_->GetBelong(0));
  GUIHelper::setText(tmp_name, ItemDescTool::BuildNameWithStrengthen(itemType_, info_->strengthen));
  auto cost = WithComma::Convert(info_->price);
  UILabelUtil::SetText(price, cost);
  GUIHelper::setText(tmp_totalPrice, cost);
  UILabelUtil::SetText(count, info_->count == 0 ? "-" : WithComma::Convert(info_->count));
  UITimeUpdater::SetRemainTimeToEnd(tmp_remainTime, info_->saleEndTime);
}

void ExchangeSchemaSellingDetailWidget::OnDetail() {
  if (info_) ExchangeHelper::showDetails(detail, info_->GetBelong(0));
}

// --- buying

void ExchangeSchemaSellingDetailWidget::OnBuy() {
  if (!info_ || ContentsLockManager::isLocked(ContentLockType::Exchange)) return;
  auto request = make<Exchange_Buy>();
  request->exchangeUid = info_->Id;
  using Self = ExchangeSchemaSellingDetailWidget;
  // Keeps the bought listing, because info_ may have changed before the reply arrives.
  auto onReply = [listing = info_](Self& self, Exchange_Buy::Result& reply) {
    // The reply carries either an item or a material. The item is added, while the material's
    // number replaces the amount in the bag, so it must be the new total and not the amount
    // bought.
    auto& bag = *Session::getTeamInfo()->inventory;
    if (reply.item)
      bag.addItem(reply.item);
    else if (reply.material)
      bag.setMaterial(reply.material->type(), reply.material->num);
    // Has to follow the change to the bag, so that listeners see the new contents.
    Session::fireInventoryModified();
    Toast::ShowMsg(listing->itemUid != 0
                       ? Toast::KeyWithParam("store.buyitem_success", {ExchangeHelper::nameOf(*listing)})
                       : Toast::KeyWithParam("store.buymaterial_success",
                                             {ItemDescTool::BuildName(ItemType(listing->itemType)), listing->count}));
    self.finish(listing, true);
  };
  NetMsgExtension::RequestWithLock(request, *this, onReply, [listing = info_](Self& self, const ReqError& error) {
    // Someone else was faster. The callback gets false, so its owner can react to the lost
    // listing.
    if (error.serverError && error.serverError->msg == "eWRAP_QUERY_RESULT_FAIL_EXCHANGE_SOLD_ITEM")
      self.finish(listing, false);
  });
}

// The dialog may show another listing by now.
void ExchangeSchemaSellingDetailWidget::finish(const Ref<ExchangeSchema>& listing, bool success) {
  // Only the dialog's own work is skipped here; the bag and the message have been dealt with
  // before.
  if (isDestroyed()) return;
  if (info_ == listing) Close();
  // Passes on the listing that was requested, not info_, and does so even if the dialog now shows
  // another one.
  if (onBought_) onBought_(listing, success);
}

}  // namespace Kelvo
