/*
 * Runs the one dialog in which the player confirms a purchase. The static Show loads the window on
 * first use, and Set hands it an offer, which stays in data_ until the next one. DoInvalidate
 * draws everything from data_ and amount_, so whatever changes these must redraw afterwards, as
 * the number pad does. A buy button leads through DoConfirm to DoBuy, which tests the price and
 * the locks before it builds a request.
 */
#include "Kelvo/screens/store/StoreConfirmWindow.h"

#include <algorithm>
#include <sstream>

#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/store/StoreHelper.h"
#include "Kelvo/screens/store/StoreListItem.h"
#include "Kelvo/screens/store/StoreProbabilityWindow.h"
#include "Kelvo/ui/controls/NumPad.h"
#include "Kelvo/ui/game/StoreDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/plain/PlainScreens.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "Kelvo/ui/text/WithComma.h"
#include "Kelvo/ui/windows/Modal.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/server/CheatItemMessages.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(StoreConfirmWindow)

using SceneHelper::setActive;

void StoreConfirmWindow::plain(Node& node) {
  using namespace PlainParts;
  // Description lines beyond the fifth aren't shown, since DoInvalidate fills these labels and
  // makes no new ones.
  constexpr int maxLines = 5;
  addModalCloseButton(node);
  title = addPlain<Label>(node, "title");
  for (int i = 0; i < maxLines; ++i) {
    auto& line = addPlain<Label>(node, format("line{0}", i));
    line.colour = look.faint;
    descLists.add(line);
  }
  tmp_purchase = addPlain<Label>(node, "limit");
  remainTime = addPlain<Label>(node, "time_left");
  amount = addPlain<Label>(node, "amount");
  numPad = addPlain<NumPad>(node, "numPad");
  for (auto& needless : {numPad->Btn_Confirm, numPad->Btn_Cancel}) destroyNow(needless->node());
  destroyNow(numPad->num->node());  // the amount is shown above
  addBuyButton(node, "Btn_Buy", *this, &StoreConfirmWindow::Btn_Confirm, &StoreConfirmWindow::price);
  addBuyButton(node, "Btn_BuyOtherwise", *this, &StoreConfirmWindow::Btn_Confirm2, &StoreConfirmWindow::price2, "Buy");
  Btn_Show_List = addPlain<Button>(node, "Btn_Chances");
  Tab_SkipResultEffect = addPlain<TabMenu>(node, "Skip card reveal");
}

void StoreConfirmWindow::onWake() {
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, [](StoreConfirmWindow& self) { self.DoConfirm(0); });
  GUIHelper::AddButtonHandler(Btn_Confirm2, *this, [](StoreConfirmWindow& self) { self.DoConfirm(1); });
  GUIHelper::AddButtonHandler(Btn_Show_List, *this, [](StoreConfirmWindow& self) {
    StoreProbabilityWindow::Show(self.data_, self.callerWnd_);
  });
  // A tap flips the selection, so this tab works as a switch. DoConfirm reads it at the time of
  // the purchase.
  if (Tab_SkipResultEffect)
    Tab_SkipResultEffect->callback.add(*this,
                                       [](StoreConfirmWindow&, TabMenu& tab) { tab.setSelected(!tab.selected()); });
  if (title && Session::IsManager())
    GUIHelper::AddButtonHandler(Live<Node>(title->node()), *this, [](StoreConfirmWindow& self) {
      if (self.cheat_.click()) self.cheatBuy();
    });
}

// --- opening

void StoreConfirmWindow::Show(Ptr<const StoreData> data, Live<WidgetWindow> callerWnd) {
  auto windows = WindowManager::instance();
  if (!instance_ && AssetLoader::Instance)
    instance_ = AssetLoader::Instance->LoadUI<StoreConfirmWindow>(
        ResourcePath("Ui/Windows/StoreConfirmWindow.template"),
        windows && windows->root ? Live<Node>(windows->root->node()) : nullptr, false);
  if (!instance_) return;
  // Set comes first so that the window doesn't appear with the previous offer. Show(true) is the
  // fallback when there is no caller or showModal declines.
  instance_->Set(data, callerWnd);
  if (!callerWnd || !MainUI::showModal(instance_->node(), callerWnd->node())) instance_->Show(true);
}

void StoreConfirmWindow::CloseWnd() {
  if (instance_) instance_->Close();
}
void StoreConfirmWindow::Redraw() {
  if (!instance_ || !instance_->isActive()) return;
  if (instance_->data_ && StoreHelper::isLearned(*instance_->data_))
    instance_->Close();  // otherwise the player could pay for the recipe again
  else
    instance_->Invalidate();
}

// Needs an offer, since data is read without a test. The caller may be empty.
void StoreConfirmWindow::Set(Ptr<const StoreData> data, Live<WidgetWindow> callerWnd) {
  data_ = data;
  callerWnd_ = callerWnd;
  // An amount chosen for the previous offer must not carry over.
  amount_ = 1;
  // Random goods have a list of their chances.
  setActive(Btn_Show_List, bool(Data::row<RewardTable>(data->rewardId1)));
  setActive(Tab_SkipResultEffect, data->resultEff || data->showPackageResultEff());
  setActive(numPad, IsNumPadNeeded(*data));
  // The last argument caps the amount: with 10 allowed per purchase and means for 4, the pad gets
  // 4. With means for none it gets 1, and DoBuy then reports what is missing.
  if (numPad && IsNumPadNeeded(*data))
    numPad->Show(
        *this, &StoreConfirmWindow::OnAmountChanged, [](StoreConfirmWindow&, int64_t) {}, 1,
        std::min(data->maxAmountPerBuy, CalcBuyableAmount(*data)));
  InvalidateNow();
}

// Goods with a limit are sold one at a time.
bool StoreConfirmWindow::IsNumPadNeeded(const StoreData& entry) {
  return entry.restrictType == StoreRestrictType::None && entry.maxAmountPerBuy > 1;
}

// Takes the better of the two prices, not their sum: enough for 3 by the first and 7 by the second
// gives 7. The first price may then be too high for the chosen amount, so DoBuy checks the price
// that was picked.
int StoreConfirmWindow::CalcBuyableAmount(const StoreData& entry) {
  int maxCount = 1;
  if (auto team = Session::getTeamInfo())
    for (auto* price : {&entry.priceInfo, &entry.priceInfo2})
      if (price->paymentType != RewardType::None) maxCount = std::max(maxCount, price->Check(*team));
  return maxCount;
}

// --- updating the content

void StoreConfirmWindow::OnAmountChanged(int64_t val) {
  // A value of 0 or less becomes 1, and it is written back so that the pad shows the amount that
  // will be bought.
  amount_ = std::max(1, toInt(val));
  if (numPad) numPad->SetValue(amount_);
  InvalidateNow();
}

// Splits the finished description at its line breaks. Empty lines are dropped so that they don't
// use up labels: "a", an empty line and "b" give two lines.
static List<Text> linesOf(const StoreData& entry) {
  List<Text> lines = empty;
  std::istringstream rest(StoreDescTool::ReplaceNum(entry, StoreDescTool::BuildDesc(entry)).str());
  for (std::string line; std::getline(rest, line);)
    if (!line.empty()) lines.add(line);
  return lines;
}

void StoreConfirmWindow::DoInvalidate() {
  if (!data_) return;
  auto& entry = *data_;
  setActive(amount, IsNumPadNeeded(entry));
  GUIHelper::setFormat(amount, {WithComma::Convert(amount_)});
  StoreHelper::SetBuyConfirmButtonAndPrices(price, Btn_Confirm, price2, Btn_Confirm2, entry, amount_);
  StoreHelper::SetTitle(title, entry);

  // A default DateTime stands for a sale without end. The label is shared by all offers, so the
  // countdown of an earlier one has to be cleared.
  bool ends = entry.periodEnd != DateTime();
  setActive(remainTime, ends);
  if (ends)
    UITimeUpdater::SetRemainTime(remainTime, StoreListItem::endOfSale(entry));
  else
    UITimeUpdater::Clear(remainTime);

  auto lines = linesOf(entry);
  // Runs over the labels rather than the lines, so labels without a line are hidden and show no
  // text of an earlier offer.
  for (int i = 0; i < descLists.size(); ++i) {
    setActive(descLists[i], lines.has(i));
    if (descLists[i] && lines.has(i)) descLists[i]->setText(lines[i]);
  }
  bool isHadOnce = entry.category == StoreCategory::CraftRecipe || entry.category == StoreCategory::ContentOpen;
  setActive(tmp_purchase, entry.restrictType != StoreRestrictType::None || !isHadOnce);
  if (tmp_purchase && Session::getTeamInfo())
    tmp_purchase->setText(entry.restrictType == StoreRestrictType::None
                              ? LocalStringMgr::getString("store", "buyunlimit")
                              : StoreListItem::getBuyableString(entry, false));
  if (callerWnd_) callerWnd_->Invalidate();
}

// --- buying

void StoreConfirmWindow::DoConfirm(int priceIdx) {
  auto entry = data_;
  bool skips = Tab_SkipResultEffect && Tab_SkipResultEffect->selected();
  bool asked = DoBuy(*entry, priceIdx, amount_, skips);
  // Closes only if a request went out and a result effect will follow. Otherwise the window stays,
  // so the player can buy again or choose another amount.
  if (asked && !skips && (entry->showPackageResultEff() || entry->resultEff)) Close();
}

bool StoreConfirmWindow::DoBuy(const StoreData& entry, int priceIdx, int amount, bool skipResultEff) {
  auto& price = entry.GetPrice(priceIdx);
  if (auto lacks = StoreHelper::check(price, amount); lacks != BuyItem::ResultType::Ok) {
    StoreHelper::onError(lacks, &price);
    return false;
  }
  if (StoreHelper::refuseLocked(entry.id)) return false;
  if (ContentsLockManager::isLocked(ContentLockType::Store)) return false;
  auto request = make<BuyItem>();
  request->storeId = entry.id;
  request->priceIdx = priceIdx;
  request->amount = amount;
  request->skipResultEff = skipResultEff;
  return StoreHelper::buy(request);
}

// Cheat for managers: buys the item for free.
void StoreConfirmWindow::cheatBuy() {
  // Skips the checks of DoBuy. The reply still goes through onBuyResult, so the client's records
  // follow the server, without the result effect.
  auto request = make<CheatBuy>();
  request->storeId = data_->id;
  NetMsgExtension::RequestWithLock(request, [](BuyItem::Result& reply) { StoreHelper::onBuyResult(reply, true); });
}

}  // namespace Kelvo
