#pragma once
#include "Kelvo/screens/exchange/ExchangeSchemaWidgetList.h"

namespace Kelvo {

// Fetches listings from the server, one page at a time. The session runs the routine, so that it completes even if the
// window closes.
class ExchangeSchemaWidgetList::DataProvider : public Object {
 public:
  Ref<Listings> list = make<Listings>();  // listings fetched so far
  int page = -1;                          // last page received; -1 before the first one
  bool hasMore = false;

  // Both do nothing while a fetch is running.
  void GetFirstPage(Live<ExchangeSchemaWidgetList> widget, Callback<> finished = {});
  void GetNextPage(Live<ExchangeSchemaWidgetList> widget);
  bool isRefreshing() const { return fetch_ && !fetch_->done(); }

  bool isHasWithdraw() const { return !getWithdrawList().isEmpty(); }
  List<Ref<ExchangeSchema>> getWithdrawList() const;  // sold listings whose crystals haven't been collected yet

 protected:
  virtual Handle DoGetDatas(int page) = 0;
  bool isOutdated_ = false;  // whether the running fetch is for an earlier search

 private:
  void GetDatas(Live<ExchangeSchemaWidgetList> widget, int page, Callback<> finished);
  Routine fetch(Live<ExchangeSchemaWidgetList> widget, int page, Callback<> finished);
  Handle fetch_;
};

class SearchDataProvider : public ExchangeSchemaWidgetList::DataProvider {
 public:
  using SearchOption = ExchangeSearchOptionWidget::SearchOption;
  // These set the search for the next fetch. A running fetch is repeated with the new search.
  void SetCategory(int searchClass, const SearchOption& option) { set({}, searchClass, option); }
  void SetItemType(ItemType type, const SearchOption& option) { set(type, 0, option); }

 protected:
  Handle DoGetDatas(int page) override;

 private:
  void set(ItemType type, int searchClass, const SearchOption& option);
  ItemType itemType_{};
  int searchClass_ = 0;  // id of a category's filter
  SearchOption option_;
};

class MyStatusDataProvider : public ExchangeSchemaWidgetList::DataProvider {
 public:
  int GetCount() const { return list->all.size(); }

 protected:
  Handle DoGetDatas(int page) override;  // fetches all listings at once
};

}  // namespace Kelvo
