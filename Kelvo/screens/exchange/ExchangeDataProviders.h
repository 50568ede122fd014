#pragma once
#include "Kelvo/screens/exchange/ExchangeSchemaWidgetList.h"

namespace Kelvo {

// Asks the server for listings, one page at a time. The session runs that, so it ends well when the window is closed.
class ExchangeSchemaWidgetList::DataProvider : public Object {
 public:
  Ref<Listings> list = make<Listings>();  // fetched so far
  int page = -1;                          // that came last; -1 before the first
  bool hasMore = false;

  // While an answer is awaited, both do nothing.
  void GetFirstPage(Live<ExchangeSchemaWidgetList> widget, Callback<> finished = {});
  void GetNextPage(Live<ExchangeSchemaWidgetList> widget);
  bool isRefreshing() const { return fetch_ && !fetch_->done(); }

  bool isHasWithdraw() const { return !getWithdrawList().isEmpty(); }
  List<Ref<ExchangeSchema>> getWithdrawList() const;  // what the character has sold and not collected yet

 protected:
  virtual Handle DoGetDatas(int page) = 0;
  bool isOutdated_ = false;  // the answer that is awaited

 private:
  void GetDatas(Live<ExchangeSchemaWidgetList> widget, int page, Callback<> finished);
  Routine fetch(Live<ExchangeSchemaWidgetList> widget, int page, Callback<> finished);
  Handle fetch_;
};

class SearchDataProvider : public ExchangeSchemaWidgetList::DataProvider {
 public:
  using SearchOption = ExchangeSearchOptionWidget::SearchOption;
  // The next page that is asked for follows them.
  void SetCategory(int searchClass, const SearchOption& option) { set({}, searchClass, option); }
  void SetItemType(ItemType type, const SearchOption& option) { set(type, 0, option); }

 protected:
  Handle DoGetDatas(int page) override;

 private:
  void set(ItemType type, int searchClass, const SearchOption& option);
  ItemType itemType_{};
  int searchClass_ = 0;  // the id of a category's filter
  SearchOption option_;
};

class MyStatusDataProvider : public ExchangeSchemaWidgetList::DataProvider {
 public:
  int GetCount() const { return list->all.size(); }

 protected:
  Handle DoGetDatas(int page) override;  // all at once
};

}  // namespace Kelvo
