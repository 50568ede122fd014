/*
 * Shows listings of the exchange in a scrolling grid, either the results of a search or the
 * player's own. The shared base draws what `exchanges` holds, while a provider chosen by each
 * derived class fetches the pages and tells whether a request is still open. A search first stores
 * its filter in the provider and then asks for the first page; pulling the list past its end asks
 * for the next one. Show(true) binds the grid to the list, so it has to run before rows can
 * appear.
 */
#include "Kelvo/screens/exchange/ExchangeSchemaWidgetList.h"

#include "engine/ui/Plain.h"
#include "Kelvo/screens/exchange/ExchangeDataProviders.h"
#include "Kelvo/screens/exchange/ExchangeHelper.h"
#include "Kelvo/screens/exchange/ExchangeSchemaSellingDetailWidget.h"
#include "Kelvo/screens/exchange/ExchangeSchemaWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/Toast.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ExchangeSchemaWidgetList, ExchangeSchemaWidgetList_Search, ExchangeSchemaWidgetList_MyStatus)

using SceneHelper::setActive;

// --- ExchangeSchemaWidgetList

void ExchangeSchemaWidgetList::addPlainList(Node& node, Buttons without) {
  grid = addPlain<SmartGrid>(node, "grid");
  scroll = grid->scroll;
  // Builds the row under a temporary holder, so that it can be trimmed and measured before it
  // becomes the grid's cell.
  auto holder = make<Node>("");
  auto& row = addPlain<ExchangeSchemaWidget>(*holder, "Row");
  // Trims the pattern itself, so no row made from it has these buttons. Member pointers let each
  // list name its own: the search drops cancel and withdraw, the player's list drops buy.
  for (auto button : without) destroyNow((row.*button)->node());
  grid->node().get<GridLayout>()->setCell({400, Rect::of(row.node()).size().y});
  // Swaps the grid's default cell for the row, which has to leave the holder first. It stays
  // inactive because it is only the pattern for the visible rows.
  destroyNow(*grid->cell);
  row.node().setParent(&grid->node(), false);
  row.node().setActive(false);
  grid->cell = row.node();
  auto& wait = PlainParts::addText(scroll->node(), "refreshing", {}, {}, look.normal);
  wait.rect().fill();
  wait.colour = look.faint;
  wait.node().setActive(false);
  PlainParts::localize(wait, "exchange", "refreshing");
  refreshing = wait.node();
  grid->setEmptyText("exchange", "nothing");
}

void ExchangeSchemaWidgetList::onWake() {
  if (scroll) scroll->onChanged.add(*this, &ExchangeSchemaWidgetList::onScrolled);
}

// Fetches the next page when the player pulls the list past its end and lets go.
void ExchangeSchemaWidgetList::onScrolled(const Vector2& place) {
  if (place.y < 0 && input().pointer().wentUp) {
    dataProvider().GetNextPage(*this);
    Invalidate();
  }
}

void ExchangeSchemaWidgetList::Show(bool show) {
  if (show) {
    // Empties the list in place. After a fetch this object is shared with the provider, so the
    // provider sees the change too.
    exchanges->all.clear();
    if (grid)
      grid->show<ExchangeSchemaWidget>(
          *this, [](ExchangeSchemaWidgetList& self) { return self.exchanges->all.size(); },
          [](ExchangeSchemaWidgetList& self, int idx, ExchangeSchemaWidget& row) {
            // The row may outlive this list or be clicked late, so the callback is bound to the
            // list's lifetime.
            row.callback = whileAlive(self, &ExchangeSchemaWidgetList::OnSelected);
            row.Set(self.exchanges->all[idx]);
          });
  }
  WidgetWindow::Show(show);
}

void ExchangeSchemaWidgetList::DoInvalidate() {
  // Remembers the state that is drawn here, which onFrame compares with the provider's current
  // one.
  wasRefreshing_ = dataProvider().isRefreshing();
  setActive(refreshing, wasRefreshing_);
  if (!grid) return;
  grid->node().setActive(!wasRefreshing_);
  // While a request is open, the text for an empty list is hidden too, since it isn't known yet
  // whether there are results.
  if (wasRefreshing_)
    setActive(grid->nothing, false);
  else
    grid->Refresh(true);
}

// Checked in each frame, since a fetch may also end together with the session that runs it.
void ExchangeSchemaWidgetList::onFrame() {
  // DoInvalidate stores the new state, so this redraws once per change and not in each frame.
  if (wasRefreshing_ != dataProvider().isRefreshing()) InvalidateNow();
}

// Keeps a reference to the given list instead of copying it, so later changes on either side are
// seen by both.
void ExchangeSchemaWidgetList::SetExchanges(Ref<Listings> listings) {
  exchanges = std::move(listings);
  Invalidate();
}

void ExchangeSchemaWidgetList::Clear() {
  exchanges->all.clear();
  Invalidate();
}

void ExchangeSchemaWidgetList::removeSchema(const Ref<ExchangeSchema>& listing) {
  // Compares ids, since the listing may have been fetched again.
  exchanges->all.removeIf([&](auto& one) { return one->Id == listing->Id; });
  InvalidateNow();
}

// --- ExchangeSchemaWidgetList_Search

ExchangeSchemaWidgetList_Search::ExchangeSchemaWidgetList_Search() : dataProvider_(make<SearchDataProvider>()) {}
ExchangeSchemaWidgetList::DataProvider& ExchangeSchemaWidgetList_Search::dataProvider() const { return *dataProvider_; }

void ExchangeSchemaWidgetList_Search::plain(Node& node) {
  addPlainList(node, {&ExchangeSchemaWidget::Btn_Cancel, &ExchangeSchemaWidget::Btn_Withdraw});
  Btn_Refresh = addPlain<Button>(node, "Btn_LookAgain");
  detail = addPlain<ExchangeSchemaSellingDetailWidget>(node, "offer");
  detail->node().setActive(false);
}

void ExchangeSchemaWidgetList_Search::onWake() {
  ExchangeSchemaWidgetList::onWake();
  GUIHelper::AddButtonHandler(Btn_Refresh, *this, &ExchangeSchemaWidgetList_Search::OnRefresh);
}

// The cast holds because the constructor makes a SearchDataProvider and the reference is const.
// The filter must be set before search(), which requests the first page at once.
void ExchangeSchemaWidgetList_Search::SearchByItemType(ItemType type, const SearchOption& option) {
  static_cast<SearchDataProvider&>(*dataProvider_).SetItemType(type, option);
  search();
}
void ExchangeSchemaWidgetList_Search::SearchByClass(int searchClass, const SearchOption& option) {
  static_cast<SearchDataProvider&>(*dataProvider_).SetCategory(searchClass, option);
  search();
}
// Starts at the top and closes the open offer, which may not belong to the new results. OnRefresh
// repeats the same search and leaves the offer open.
void ExchangeSchemaWidgetList_Search::search() {
  if (grid) grid->setPos(0);
  dataProvider_->GetFirstPage(*this);
  if (detail) detail->Close();
}

void ExchangeSchemaWidgetList_Search::OnRefresh() {
  if (grid) grid->setPos(0);
  dataProvider_->GetFirstPage(*this);
}

void ExchangeSchemaWidgetList_Search::OnSelected(const Ref<ExchangeSchema>& listing) {
  if (ExchangeHelper::isOwn(*listing)) return Toast::ShowMsg(Toast::Key("exchange.notselfbuy"));
  if (!detail) return;
  // The purchase may end after this list is gone, so the callback holds a Live reference and
  // checks it first.
  detail->Set(listing, [self = Live(*this)](const Ref<ExchangeSchema>& bought, bool success) {
    if (self) self->OnBought(bought, success);
  });
  // If the main screen doesn't take the offer as a modal window, it is shown in its place within
  // this list.
  if (!MainUI::showModal(detail->node(), node())) detail->Show(true);
}

// Removes the listing in any case: if the purchase failed, someone else has bought it.
void ExchangeSchemaWidgetList_Search::OnBought(const Ref<ExchangeSchema>& listing, bool) { removeSchema(listing); }

// --- ExchangeSchemaWidgetList_MyStatus

ExchangeSchemaWidgetList_MyStatus::ExchangeSchemaWidgetList_MyStatus() : dataProvider_(make<MyStatusDataProvider>()) {}
ExchangeSchemaWidgetList::DataProvider& ExchangeSchemaWidgetList_MyStatus::dataProvider() const {
  return *dataProvider_;
}

void ExchangeSchemaWidgetList_MyStatus::plain(Node& node) {
  addPlainList(node, {&ExchangeSchemaWidget::Btn_Buy});
  // Must follow addPlainList, which sets the general text for an empty list.
  grid->setEmptyText("inventory", "tapforsale");
}

// `finished` is handed on to the provider together with the request for the first page.
void ExchangeSchemaWidgetList_MyStatus::GetMyStatus(Callback<> finished) {
  dataProvider_->GetFirstPage(*this, std::move(finished));
}
int ExchangeSchemaWidgetList_MyStatus::GetCount() const {
  // The cast holds because the constructor makes a MyStatusDataProvider and the reference never
  // changes.
  return static_cast<MyStatusDataProvider&>(*dataProvider_).GetCount();
}
bool ExchangeSchemaWidgetList_MyStatus::isHasWithdraw() const { return dataProvider_->isHasWithdraw(); }
List<Ref<ExchangeSchema>> ExchangeSchemaWidgetList_MyStatus::getWithdrawList() const {
  return dataProvider_->getWithdrawList();
}

}  // namespace Kelvo
