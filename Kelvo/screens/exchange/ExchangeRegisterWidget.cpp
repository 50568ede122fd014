/*
 * Lets the player put a single item or part of a stack up for sale. Set hands over the goods and
 * must come before Show, because Show resets the input and asks the server for the average price
 * of the goods held at that moment. The keypads write into count_ and price_ and invalidate;
 * DoInvalidate then redraws the dialog from these fields and decides whether the sell button may
 * be used. OnConfirm asks the player, sell sends the request, and its reply updates the bag before
 * the page is told and the dialog closes.
 */
#include "Kelvo/screens/exchange/ExchangeRegisterWidget.h"

#include <algorithm>

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/exchange/ExchangeHelper.h"
#include "Kelvo/screens/exchange/ExchangeMyStatusWindow.h"
#include "Kelvo/screens/items/details/ItemDetailWindow.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/controls/NumPad.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/plain/PlainScreens.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/WithComma.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/messages/stores/ExchangeMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ExchangeRegisterWidget)

using SceneHelper::setActive;

static const ExchangeParameters& rules() { return *Data::table<GameParameters>()->exchange; }

void ExchangeRegisterWidget::plain(Node& node) {
  using namespace PlainParts;
  node.name = "SellWindow";
  CloseWindowBtn::addPlain(node);
  addItemHeader(node, icon, tmp_name);
  for (auto& [label, name] :
       {std::pair(&avgMarketPrice, "Average price"), {&registerFee, "Gold fee"}, {&maxCount, "Items to sell"}}) {
    *label = addPlain<Label>(node, name);
    (*label)->side = TextSide::Right;
  }
  addCurrency(*avgMarketPrice, RewardType::Crystal);
  addCurrency(*registerFee, RewardType::Gold);
  auto& numbers = addPart(node, "numbers", {}, {look.column, look.line}).add<GridLayout>();
  numbers.setCell({190, look.line});
  numbers.setSpacing({look.gap, look.gap});
  numbers.setStretches(true);
  // Each button gets a plate that edit() switches on while its number is being typed.
  for (auto& [button, mark, label, name, caption] :
       {std::tuple(&Btn_count, &countSelected, &count, "Btn_Amount", "Amount"),
        {&Btn_price, &priceSelected, &price, "Btn_Price", "Total price"}}) {
    *button = addTextButton(numbers.node(), name, {}, {190, look.line}, "");
    *mark = addPlate((*button)->node(), "chosen", chosen, look.round).node();
    // The caption fills the left half and the number the right half. Both passes store their text
    // in *label, so the number has to come last: that is the one DoInvalidate writes to.
    for (auto& [part, text, side, left] :
         {std::tuple("caption", caption, TextSide::Left, 0.f), {"number", "", TextSide::Right, 0.5f}}) {
      auto& line = addText((*button)->node(), part, look.normal, side);
      stretch(line, {left, 0}, {left + 0.5f, 1}, {look.gap, 0}, {look.gap, 0});
      shrinkToFit(line);
      line.setText(text);
      *label = line;
    }
  }
  addCurrency(*price, RewardType::Crystal);
  // Both keypads stay hidden until the player presses the amount or the price button.
  for (auto& [pad, name] : {std::pair(&numpadWithMax, "amountKeys"), {&numpad, "priceKeys"}}) {
    *pad = addPlain<NumPad>(node, name);
    (*pad)->node().setActive(false);
    // Without these buttons nothing ends the typing, so OnCount and OnPrice pass the same function
    // for both callbacks and take over each change directly.
    for (auto& needless : {(*pad)->Btn_Confirm, (*pad)->Btn_Cancel}) destroyNow(needless->node());
    destroyNow((*pad)->num->node());  // the typed number is shown above
  }
  Btn_Detail = addPlain<Button>(node, "Btn_Details");
  Btn_Confirm = addPlain<Button>(node, "Btn_Sell");
  itemDetail = addScreen<ItemDetailWindow>(node, "details");
  itemDetail->node().setActive(false);
  skipPlainFields(node, {"totalPrice"});  // the same number as `price`
}

void ExchangeRegisterWidget::onWake() {
  if (itemDetail) itemDetail->node().setParent(&node(), false);  // covers the whole window
  GUIHelper::AddButtonHandler(Btn_count, *this, &ExchangeRegisterWidget::OnCount);
  GUIHelper::AddButtonHandler(Btn_price, *this, &ExchangeRegisterWidget::OnPrice);
  GUIHelper::AddButtonHandler(Btn_Detail, *this, &ExchangeRegisterWidget::OnDetail);
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, &ExchangeRegisterWidget::OnConfirm);
}

// Only stores the goods and redraws. The number, the price and the average price of earlier goods
// stay until Show(true) resets them.
void ExchangeRegisterWidget::Set(const Ref<IBelongItem>& belong, int registeredCount,
                                 Live<ExchangeMyStatusWindow> page) {
  belong_ = belong;
  registeredCount_ = registeredCount;
  exchangeMyStatusWindow_ = page;
  Invalidate();
}

void ExchangeRegisterWidget::Show(bool show) {
  if (show) {
    if (icon) icon->callback = whileAlive(*this, &ExchangeRegisterWidget::OnDetail);
    if (itemDetail) itemDetail->Close();
    for (auto& pad : {numpadWithMax, numpad}) setActive(pad, false);
    for (auto& mark : {countSelected, priceSelected}) setActive(mark, false);
    // A price of 0 keeps the sell button locked until the player has typed one.
    count_ = 1;
    price_ = 0;
    // The dash stays if no reply comes or if the reply is for another type.
    if (avgMarketPrice) avgMarketPrice->setText("-");
    requestMarketPrice();
  }
  WidgetBase::Show(show);
}

void ExchangeRegisterWidget::requestMarketPrice() {
  auto request = make<Exchange_GetMarketPrice>();
  if (belong_) request->itemType = belong_->itemType();
  NetMsgExtension::Request(request, *this, [](ExchangeRegisterWidget& self, Exchange_GetMarketPrice::Result& reply) {
    // The dialog may be gone or hold other goods when the reply arrives. Comparing the types keeps
    // a late price from appearing next to the wrong item.
    if (self.isDestroyed() || !self.avgMarketPrice || !self.belong_ || self.belong_->itemType() != reply.itemType)
      return;
    // An average of 0 is shown as a dash, not as a price.
    self.avgMarketPrice->setText(reply.avgPrice == 0 ? "-" : WithComma::Convert(reply.avgPrice));
  });
}

// --- number and price

int ExchangeRegisterWidget::getMaxCount() const {
  // The smaller of what the bag holds and what one listing may contain: with 500 owned and a limit
  // of 100 this gives 100, with 30 owned it gives 30. Without goods or team it is 0, so callers
  // that need at least one must raise it themselves.
  auto team = Session::getTeamInfo();
  auto owned = belong_ && team ? team->inventory->countMaterial(belong_->itemType()) : 0;
  return int(std::min<int64_t>(owned, rules().maxMaterialNum));
}

// Takes the price of the whole listing, so the number of items must not be multiplied in again.
// With a fractional rate the conversion drops the rest: a rate of 0.05 and a price of 110 would
// give 5, not 5.5.
int64_t ExchangeRegisterWidget::GetRegisterFee(int64_t totalPrice) { return totalPrice * rules().registerFeeRate; }

// Marks the chosen button and hides the other keypad, so that the two are not open together. The
// caller opens its own keypad afterwards.
void ExchangeRegisterWidget::edit(bool amount) {
  setActive(countSelected, amount);
  setActive(priceSelected, !amount);
  setActive(amount ? numpad : numpadWithMax, false);
}

void ExchangeRegisterWidget::OnCount() {
  edit(true);
  auto change = [](ExchangeRegisterWidget& self, int64_t number) {
    // A typed 0 becomes 1, as a listing holds at least one item.
    self.count_ = std::max(1, int(number));
    // Writes the corrected number back, so that the keypad and count_ agree.
    self.numpadWithMax->SetValue(self.count_);
    self.Invalidate();
  };
  if (numpadWithMax) numpadWithMax->Show(*this, change, change, count_, getMaxCount());
}

void ExchangeRegisterWidget::OnPrice() {
  edit(false);
  auto change = [](ExchangeRegisterWidget& self, int64_t number) {
    self.price_ = int(number);
    self.Invalidate();
  };
  if (numpad) numpad->Show(*this, change, change, price_, rules().maxPrice);
}

void ExchangeRegisterWidget::OnDetail() { ExchangeHelper::showDetails(itemDetail, belong_); }

void ExchangeRegisterWidget::DoInvalidate() {
  if (!belong_) return;
  // With 8 chosen and 5 left, the number drops to 5. The inner max matters when nothing is left:
  // std::clamp needs an upper bound that is not below the lower one, and getMaxCount() would be 0.
  count_ = std::clamp(count_, 1, std::max(1, getMaxCount()));  // the hero may have used some
  bool isStack = belong_->isStackable();
  GUIHelper::SetInteractable(Btn_count, isStack);
  // A stack is drawn from its type alone, a single item from its own record.
  if (icon && isStack) icon->Set(belong_->itemType(), true);
  if (icon && !isStack) icon->Set(belong_.as<ItemSchema>());
  setActive(maxCount, isStack);
  GUIHelper::setInt(maxCount, getMaxCount());
  if (tmp_name) tmp_name->setText(ItemDescTool::BuildName(belong_->itemType()));
  GUIHelper::setInt(count, count_);
  for (auto& label : {price, totalPrice}) GUIHelper::setInt(label, price_);
  auto fee = GetRegisterFee(price_);
  GUIHelper::setLong(registerFee, fee);
  int limit = rules().limitCount;
  // Selling needs a free listing slot, enough gold for the fee and a price above 0. With a limit
  // of 10, a player with 9 listings may still add one, but not with 10. The number of listings is
  // the one given to Set.
  GUIHelper::SetInteractable(
      Btn_Confirm,
      {make<ButtonChecker>(registeredCount_ < limit, Toast::KeyWithParam("exchange.register.full", {limit})),
       make<ButtonChecker>(RewardType::Gold, fee, Toast::Key("exchange.register.fee"), GoToShop::Gold),
       make<ButtonChecker>(price_ > 0, Toast::Key("exchange.register.totalprice"))});
}

// --- selling

void ExchangeRegisterWidget::OnConfirm() {
  if (!belong_ || ContentsLockManager::isLocked(ContentLockType::Exchange)) return;
  // Empty for a stack, whose name is then shown with the chosen number.
  auto item = belong_.as<ItemSchema>();
  auto name = item ? ItemDescTool::BuildNameWithStrengthen(*item)
                   : ItemDescTool::BuildItemNameWithCount(belong_->itemType(), count_);
  // Nothing is sent yet; sell runs once the player agrees.
  MessageWindow::ask("exchange.confirmtosell",
                     {name, WithComma::Convert(price_), WithComma::Convert(GetRegisterFee(price_))}, *this,
                     &ExchangeRegisterWidget::sell);
}

void ExchangeRegisterWidget::sell() {
  auto request = make<Exchange_Register>();
  request->price = price_;
  if (belong_->isStackable()) {
    request->itemType = belong_->itemType();
    // The stack may have shrunk while the question was open: with 8 chosen and 5 left, 5 are
    // offered.
    request->count = std::min(count_, getMaxCount());
  } else {
    request->itemUid = belong_->ID();
  }
  // Keeps the goods that were sold, since belong_ may have been replaced by the time the reply
  // arrives.
  auto onReply = [goods = belong_](ExchangeRegisterWidget& self, Exchange_Register::Result& reply) {
    // A single item leaves the bag by its id. For a stack the server sends what remains, and that
    // number replaces the old one, so nothing is subtracted here.
    auto& bag = *Session::getTeamInfo()->inventory;
    if (!goods->isStackable())
      bag.removeItem(goods->ID());
    else if (reply.remainMaterial)
      bag.setMaterial(reply.remainMaterial->type(), reply.remainMaterial->num);
    Session::fireInventoryModified();
    // The bag must be updated before this point, because the sale counts even if the dialog no
    // longer exists.
    if (self.isDestroyed()) return;
    if (self.exchangeMyStatusWindow_) self.exchangeMyStatusWindow_->OnRegisterItem();
    // Stays open if the player has already moved on to other goods.
    if (self.belong_ == goods) self.Close();
  };
  NetMsgExtension::RequestWithLock(request, *this, onReply);
}

}  // namespace Kelvo
