/*
 * Sells the selected pets or vehicles in requests of limited size and shows what they would bring.
 * One template holds the logic, and a traits type supplies the differences. Entries come from taps
 * or from the filter rules, both through Add. A sale runs from OnSell through the check for
 * special ones to DoSell, which fixes the ids; sellPage then sends one page, and each reply leads
 * through onSold to the next page until finish ends the sale. A Sale object travels along in the
 * reply handlers, while selecteds_ shrinks page by page.
 */
#include "Kelvo/screens/pets/PetSellWidget.h"

#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainLayout.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/items/filters/ItemFilterOptionWidget.h"
#include "Kelvo/screens/items/selling/SellHelper.h"
#include "Kelvo/screens/pets/SummonWindows.h"
#include "Kelvo/ui/game/PetBtn.h"
#include "Kelvo/ui/game/VehicleBtn.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/text/WithComma.h"
#include "Kelvo/ui/windows/InfoBar.h"
#include "Kelvo/ui/windows/Layer.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(PetSellWidget, VehicleSellWidget)

static int maxAtOnce() { return Data::table<GameParameters>()->MaxSellItemCount; }

template <class T>
void CompanionSellWidget<T>::onWake() {
  Layer::add(this->node(), *this, &CompanionSellWidget::Close);
  GUIHelper::AddButtonHandler(Btn_Clear, *this, &CompanionSellWidget::OnClear);
  GUIHelper::AddButtonHandler(Btn_Sell, *this, &CompanionSellWidget::OnSell);
  if (filterWidget)
    filterWidget->containAction = [self = Live(*this)] {
      // The filter widget stores this action, so the panel may be gone by the time it runs.
      if (self) self->onClickAutoSell();
    };
}

template <class T>
void CompanionSellWidget<T>::Show(bool show) {
  if (show) selecteds_.clear();
  WidgetWindow::Show(show);
  if (!show) WindowManager::Invalidate();
}

template <class T>
void CompanionSellWidget<T>::DoInvalidate() {
  if (grid)
    grid->show<typename T::Button>(*this, selecteds_, [](CompanionSellWidget& self, auto& owned, auto& button) {
      button.Set(owned);
      button.SetSelected(false);
      button.callback = whileAlive(self, &CompanionSellWidget::RemoveSelected);
    });
  // Gold and topaz are summed apart. One that sells for 100 gold and one for 5 topaz give 100 and
  // 5. An entry without a table row adds nothing, and one with another price type is logged and
  // left out of both sums.
  int64_t gold = 0, topaz = 0;
  for (auto& owned : selecteds_) {
    auto row = owned->data();
    if (!row) continue;
    if (row->sellPriceType == RewardType::Gold)
      gold += row->sellPrice;
    else if (row->sellPriceType == RewardType::Topaz)
      topaz += row->sellPrice;
    else
      Logger::error(T::unknownPrice);
  }
  GUIHelper::setFormat(tmp_price_gold, {WithComma::Convert(gold)});
  GUIHelper::setFormat(tmp_price_topaz, {WithComma::Convert(topaz)});
  for (auto& button : {Btn_Sell, Btn_Clear}) GUIHelper::SetInteractable(button, !selecteds_.isEmpty());
  if (tmp_sellcount) tmp_sellcount->setText(format("( {0}/{1} )", selecteds_.size(), maxAtOnce()));
}

template <class T>
void CompanionSellWidget<T>::redraw() {
  Invalidate();
  WindowManager::Invalidate();
}

// --- selection

// Compares ids, since a reconnect creates new records.
template <class Schema>
static bool holds(const List<Ref<Schema>>& picked, const Ref<Schema>& owned) {
  return picked.any([&](auto& one) { return one->Id == owned->Id; });
}

// Also true for locked ones, which needn't be in selecteds_. It therefore can't stand in for a
// test of membership; Add uses holds() for that.
template <class T>
bool CompanionSellWidget<T>::IsSelected(const Owned& owned) const {
  return holds(selecteds_, owned) || owned->GetFlag(PetVehicleFlag::Locked);
}

// Duplicates are dropped without a message, and the searching test comes before the equipped one,
// so only one reason is shown. Callers that add many at once pass false for `redrawNow` and redraw
// once themselves.
template <class T>
void CompanionSellWidget<T>::Add(const Owned& owned, bool redrawNow, bool showMsg) {
  auto team = Session::getTeamInfo();
  if (!team || holds(selecteds_, owned)) return;
  const char* refusal = T::isSearching(*owned)              ? "sellpet.searching"
                        : owned->Id == T::equippedId(*team) ? T::keepEquippedKey
                                                            : nullptr;
  if (refusal) {
    if (showMsg) Toast::ShowMsg(Toast::Key(refusal));
    return;
  }
  selecteds_.add(owned);
  if (redrawNow) redraw();
}

template <class T>
void CompanionSellWidget<T>::RemoveSelected(const Owned& owned) {
  selecteds_.remove(owned);
  redraw();
}

template <class T>
void CompanionSellWidget<T>::OnClear() {
  selecteds_.clear();
  redraw();
}

template <class T>
void CompanionSellWidget<T>::onClickAutoSell() {
  if (sortedList.isAbsent()) return;
  // Add still turns down what the rules let through but can't be sold, such as the equipped one.
  // Messages are off, since one tap could otherwise raise a toast for each refused entry.
  for (auto& owned : filterWidget->GetItemList(sortedList)) Add(owned, false, false);
  redraw();
}

// --- selling

template <class T>
void CompanionSellWidget<T>::OnSell() {
  if (selecteds_.isEmpty()) return;
  // One rebuyable entry is enough to mark the check as found; the player is then asked before
  // `sell` runs.
  auto special = make<SellHelper::Checker>(T::specialKey);
  if (selecteds_.any([](auto& owned) { return owned->IsRebuyable(); })) special->SetFound();
  // The answer may come after the panel is gone, hence the Live reference. DoSell reads the
  // selection when it runs, and so tests again whether it is empty.
  auto sell = [self = Live(*this)] {
    if (self) self->DoSell();
  };
  SellHelper::CheckSellingSpecialItem(sell, "confirm.sellspecial", {special});
}

// With 45 ids and a maxCount of 20, the calls return 20, 40, 45 and then -1. A last page that is
// exactly full also returns the size of the list first, and -1 at the next call. maxCount must be
// above 0, or the index would never advance.
template <class T>
int CompanionSellWidget<T>::Pack(const List<uint64_t>& ids, List<uint64_t>& page, int firstIndex, int maxCount) {
  if (!ids.has(firstIndex)) return -1;
  int end = std::min(firstIndex + maxCount, ids.size());
  for (int i = firstIndex; i < end; ++i) page.add(ids[i]);
  return end;
}

// Shared by the reply handlers of successive requests, so it is held by Ref. Page indices refer to
// its own `ids`, which stay unchanged while onSold removes entries from the selection.
template <class T>
struct CompanionSellWidget<T>::Sale : Object {
  List<uint64_t> ids = empty;  // everything that the player has agreed to sell
  List<Owned> sold = empty;
};

template <class T>
void CompanionSellWidget<T>::DoSell() {
  if (selecteds_.isEmpty() || openRequest_) return;
  auto sale = make<Sale>();
  sale->ids = selecteds_.convertAll([](auto& owned) { return owned->Id; });
  sellPage(sale, 0);
}

// Sells as many as fit into one request. They leave the panel when the reply arrives, so that an interrupted sale can
// be continued.
template <class T>
void CompanionSellWidget<T>::sellPage(const Ref<Sale>& sale, int firstIndex) {
  auto request = make<typename T::Sell>();
  // A reference into the request, so Pack fills the list that is sent. It is set to an empty list
  // before anything is added.
  auto& page = (*request).*T::soldIds = empty;
  int next = Pack(sale->ids, page, firstIndex, maxAtOnce());
  // Reached after the reply to the last page, so no empty request is sent.
  if (next < 0) return finish(*sale, true);
  openRequest_ = request;
  // The handler takes the sold ids from the request, not from the reply. onSold must run before
  // the next page is sent, so that a later refusal finds these entries already removed.
  auto onReply = [request, sale, next](CompanionSellWidget& self, typename T::Sell::Result&) {
    self.onSold((*request).*T::soldIds, *sale);
    self.sellPage(sale, next);
  };
  // A refusal ends the sale but keeps what earlier pages sold. If the second page of 45 fails, 20
  // are sold and 25 stay selected for another attempt.
  NetMsgExtension::RequestWithLock(request, *this, onReply,
                                   [sale](CompanionSellWidget& self, const ReqError&) { self.finish(*sale, false); });
}

template <class T>
void CompanionSellWidget<T>::onSold(const List<uint64_t>& page, Sale& sale) {
  auto team = Session::getTeamInfo();
  for (auto id : page) {
    // The record has to be fetched before it is removed from the team, since the sold callback
    // receives it.
    if (auto owned = team ? T::find(*team, id) : nullptr) sale.sold.add(owned);
    if (team) T::remove(*team, id);
  }
  selecteds_.removeIf([&](auto& owned) { return page.contains(owned->Id); });
}

template <class T>
void CompanionSellWidget<T>::finish(const Sale& sale, bool isWhole) {
  // Done even if the panel is destroyed, since the info bar isn't part of it.
  InfoBar::Refresh();
  if (isDestroyed()) return;
  redraw();
  // Called through a local copy, so the handler may replace or clear the field while it runs. It
  // is called for an interrupted sale too, if at least one page was sold.
  if (auto callback = onSoldCallback; callback && !sale.sold.isEmpty()) callback(sale.sold);
  if (!isWhole || !selecteds_.isEmpty()) return;  // the player has already selected others
  Close();
  if (auto team = Session::getTeamInfo(); team && T::ownedBy(*team).isEmpty()) onSoldOut();
}

void VehicleSellWidget::onSoldOut() { WindowManager::open<VehicleSummonWindow>(); }

// The member functions are defined in this file, so other files can link to them only through
// these instantiations. A further traits type needs its own line here.
template class CompanionSellWidget<PetTraits>;
template class CompanionSellWidget<VehicleTraits>;

// --- plain template

// The filter rules are on the left, and the selected pets or vehicles on the right.
template <class T>
static void addParts(Node& node, CompanionSellWidget<T>& panel) {
  using namespace PlainParts;
  node.add<PlainLayout>();
  addBackground(node);
  panel.filterWidget = addPlain<ItemFilterOptionWidget>(node, "filter");
  panel.filterWidget->widgetType = T::sellFilter;
  auto& sale = create("sale", &node);
  sale.add<Rect>();
  sale.add<PlainLayout>();
  panel.tmp_sellcount = addPlain<Label>(sale, "picked");
  addCaption(*panel.tmp_sellcount, "picking", "chosen");
  panel.tmp_price_gold = addLocalizedText(sale, "inventory", "gold");
  panel.tmp_price_topaz = addLocalizedText(sale, "inventory", "topaz");
  panel.grid = addPlainGrid(sale, "picked", Vector2::one * 80);
  panel.grid->setEmptyText("picking", "tap");
  panel.Btn_Clear = addPlain<Button>(sale, "Btn_PutBack");
  panel.Btn_Sell = addPlain<Button>(sale, "Btn_SellThese");
}

// The panel must already be attached to the node, since the result of get() is dereferenced at
// once.
void PetSellWidget::plain(Node& node) { addParts(node, *node.get<PetSellWidget>()); }
void VehicleSellWidget::plain(Node& node) { addParts(node, *node.get<VehicleSellWidget>()); }

}  // namespace Kelvo
