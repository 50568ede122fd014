/*
 * Loads listings for the exchange's lists: a search page by page, or the player's own all at once.
 * GetFirstPage() and GetNextPage() both lead to one routine, which locks the screen, waits until
 * DoGetDatas() of the derived class has filled `list`, and hands that list to the widget. `fetch_`
 * keeps a second fetch from starting in the meantime.
 */
#include "Kelvo/screens/exchange/ExchangeDataProviders.h"

#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/exchange/ExchangeHelper.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"
#include "KelvoBattleLib/messages/stores/ExchangeMessages.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

namespace Kelvo {

using Provider = ExchangeSchemaWidgetList::DataProvider;

void Provider::GetFirstPage(Live<ExchangeSchemaWidgetList> widget, Callback<> finished) {
  if (isRefreshing()) return;
  list->all.clear();
  page = -1;  // stays -1 if the first page fails
  GetDatas(widget, 0, std::move(finished));
}

void Provider::GetNextPage(Live<ExchangeSchemaWidgetList> widget) {
  if (hasMore && !isRefreshing()) GetDatas(widget, page + 1, {});
}

void Provider::GetDatas(Live<ExchangeSchemaWidgetList> widget, int page, Callback<> finished) {
  isOutdated_ = false;
  if (Session::instance) fetch_ = Session::instance->start(fetch(widget, page, std::move(finished)));
}

Routine Provider::fetch(Live<ExchangeSchemaWidgetList> widget, int page, Callback<> finished) {
  constexpr float lockTime = 5;
  auto lock = LockUI::Lock(lockTime);
  co_await DoGetDatas(page);
  // A loop, since the search can change again during the repeat. Several changes during one
  // request cost a single repeat, with the latest search.
  while (std::exchange(isOutdated_, false)) {  // the player has changed the search in the meantime
    list->all.clear();
    this->page = -1;
    co_await DoGetDatas(0);
  }
  // Unlocked before the check of the widget, which may be gone by now.
  lock->Dispose();
  // Cleared before the calls below, so that isRefreshing() is false if they ask for another fetch.
  fetch_ = nullptr;
  if (!widget) co_return;
  widget->SetExchanges(list);
  if (finished) finished();
}

List<Ref<ExchangeSchema>> Provider::getWithdrawList() const {
  List<Ref<ExchangeSchema>> sold = empty;
  for (auto& listing : list->all)
    if (ExchangeHelper::isOwn(*listing) && listing->state == ExchangeState::SOLD_OUT) sold.add(listing);
  return sold;
}

void SearchDataProvider::set(ItemType type, int searchClass, const SearchOption& option) {
  itemType_ = type;
  searchClass_ = searchClass;
  option_ = option;
  // If nothing is running, the next fetch uses the new values anyway.
  isOutdated_ = isRefreshing();
}

Handle SearchDataProvider::DoGetDatas(int page) {
  auto request = make<Exchange_Search>();
  request->searchClass = searchClass_;
  request->itemType = itemType_;
  request->raceType = option_.raceType;
  std::tie(request->strengthenMin, request->strengthenMax) = option_.strengthen;
  std::tie(request->gradeMin, request->gradeMax) = option_.grade;
  request->orderType = option_.orderType;
  request->page = page;
  return NetMsgExtension::RequestCoroutine(request, *this, [page](SearchDataProvider& self, auto& reply) {
    auto& known = self.list->all;
    for (auto& listing : reply.list)  // new listings may have moved some to the next page
      if (!known.any([&](auto& one) { return one->Id == listing->Id; })) known.add(listing);
    // Depends on the reply, not on what was added: a page of nothing but known listings doesn't
    // end the list, an empty page does.
    self.hasMore = !reply.list.isEmpty();
    self.page = page;
  });
}

Handle MyStatusDataProvider::DoGetDatas(int) {
  return NetMsgExtension::RequestCoroutine(make<Exchange_MyStatus>(), *this,
                                           [](MyStatusDataProvider& self, auto& reply) {
                                             self.list->all = reply.exchanges;
                                             self.hasMore = false;
                                           });
}

}  // namespace Kelvo
