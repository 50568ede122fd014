#pragma once
#include "Kelvo/ui/lists/TabMenuGroupWidget.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/content/ExchangeTables.h"

namespace Kelvo {

class ExchangeSchemaWidgetList_Search;
class ExchangeSearchItemBtnsWidget;
class ExchangeSearchOptionWidget;

// Searches the listings of other players by category or by name.
class ExchangeSearchWindow : public WidgetWindow {
 public:
  struct TabData : TabMenuGroupWidget::ITabData {
    explicit TabData(Ptr<const ExchangeCategoryData> data) : data(data) {}
    Text getText() const override;
    bool IsSearch() const { return !data; }  // whether this is the tab to search by name
    Ptr<const ExchangeCategoryData> data;
  };
  struct SubTabData : TabMenuGroupWidget::ITabData {
    explicit SubTabData(Ref<const ExchangeCategoryFilter> filter) : filter(std::move(filter)) {}
    Text getText() const override;
    Ref<const ExchangeCategoryFilter> filter;
  };

  Live<ExchangeSchemaWidgetList_Search> searchResults;
  Live<TabMenuGroupWidget> tabs, subtabs;  // categories, and the filters of a category
  Live<Node> subTabObj;                    // parent of `subtabs`
  Live<ExchangeSearchItemBtnsWidget> searchItemType;
  Live<ExchangeSearchOptionWidget> searchOption;
  FIELDS(base<WidgetWindow>(this), searchResults, tabs, subTabObj, subtabs, searchItemType, searchOption)
  void plain(Node& node);

  void OnCategorySelected(const TabData& tab);
  void OnSubTabSelected(const SubTabData& tab);
  void GetExchangeListFromServer();
  void OnItemSearch(ItemType type);
  bool closeLayer();  // closes what covers the page; false if nothing does

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  void search(const Ref<const ExchangeCategoryFilter>& filter);
  Ref<const ExchangeCategoryFilter> selectedFilter_;
};

}  // namespace Kelvo
