#pragma once
#include "Kelvo/screens/exchange/ExchangeSearchOptionWidget.h"

namespace Kelvo {

class ExchangeSchemaSellingDetailWidget;
class ExchangeSchemaWidget;
class SmartGrid;

// Base of all lists of listings, which are in the server's order.
class ExchangeSchemaWidgetList : public WidgetWindow {
 public:
  class DataProvider;
  struct Listings : Object {
    List<Ref<ExchangeSchema>> all = empty;
  };

  Live<ScrollView> scroll;
  Live<SmartGrid> grid;
  Live<Node> refreshing;  // shown while a request is open
  FIELDS(base<WidgetWindow>(this), scroll, grid, refreshing)

  virtual DataProvider& dataProvider() const = 0;
  virtual void OnSelected(const Ref<ExchangeSchema>& listing) = 0;  // called when the player wants to buy it

  Ref<Listings> exchanges = make<Listings>();  // replaced by the provider's own list with each fetch
  void SetExchanges(Ref<Listings> listings);
  void Clear();
  void removeSchema(const Ref<ExchangeSchema>& listing);

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;
  void onFrame() override;

 protected:
  // Adds a plain list whose rows lack the buttons in `without`.
  using Buttons = std::initializer_list<Live<Button> ExchangeSchemaWidget::*>;
  void addPlainList(Node& node, Buttons without);

 private:
  void onScrolled(const Vector2& place);
  bool wasRefreshing_ = false;  // state at the last redraw
};

// Results of a search.
class ExchangeSchemaWidgetList_Search : public ExchangeSchemaWidgetList {
 public:
  using SearchOption = ExchangeSearchOptionWidget::SearchOption;
  Live<Button> Btn_Refresh;
  Live<ExchangeSchemaSellingDetailWidget> detail;
  FIELDS(base<ExchangeSchemaWidgetList>(this), Btn_Refresh, detail)
  void plain(Node& node);
  ExchangeSchemaWidgetList_Search();

  DataProvider& dataProvider() const override;
  void SearchByItemType(ItemType type, const SearchOption& option);
  void SearchByClass(int searchClass, const SearchOption& option);
  void OnRefresh();
  void OnSelected(const Ref<ExchangeSchema>& listing) override;
  void OnBought(const Ref<ExchangeSchema>& listing, bool success);

  void onWake() override;

 private:
  void search();
  const Ref<DataProvider> dataProvider_;
};

// The player's own listings, including sold ones.
class ExchangeSchemaWidgetList_MyStatus : public ExchangeSchemaWidgetList {
 public:
  FIELDS(base<ExchangeSchemaWidgetList>(this))
  void plain(Node& node);
  ExchangeSchemaWidgetList_MyStatus();

  DataProvider& dataProvider() const override;
  void GetMyStatus(Callback<> finished);
  int GetCount() const;
  bool isHasWithdraw() const;
  List<Ref<ExchangeSchema>> getWithdrawList() const;
  void OnSelected(const Ref<ExchangeSchema>&) override {}

 private:
  const Ref<DataProvider> dataProvider_;
};

}  // namespace Kelvo
