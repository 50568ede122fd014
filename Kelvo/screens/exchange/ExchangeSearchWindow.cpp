/*
 * Builds the search page and turns the player's choices into requests of the result list. Show
 * fills the category tabs. A chosen category is searched at once if it has a single filter;
 * otherwise it opens the subtabs, whose selection ends in the same search(). The chosen filter
 * stays in selectedFilter_, so a later change of an option repeats the category search through
 * GetExchangeListFromServer. A search by name goes straight to the result list and leaves that
 * filter untouched.
 */
#include "Kelvo/screens/exchange/ExchangeSearchWindow.h"

#include <algorithm>

#include "engine/ui/Plain.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/screens/exchange/ExchangeSchemaWidgetList.h"
#include "Kelvo/screens/exchange/ExchangeSearchItemBtnsWidget.h"
#include "Kelvo/screens/exchange/ExchangeSearchOptionWidget.h"
#include "Kelvo/ui/plain/PlainScreens.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ExchangeSearchWindow)

using SceneHelper::setActive;

Text ExchangeSearchWindow::TabData::getText() const {
  // The tab for the search by name has no table row, so it takes the fixed key "search".
  return LocalStringMgr::getString("exchangecategory", data ? data->name : "search");
}
Text ExchangeSearchWindow::SubTabData::getText() const {
  return LocalStringMgr::getString("exchangecategory", filter->name);
}

void ExchangeSearchWindow::plain(Node& node) {
  using namespace PlainParts;
  node.name = "search";
  tabs = addPlain<TabMenuGroupWidget>(node, "categories");
  tabs->node().get<GridLayout>()->setCell({104, look.line});  // fits on two lines, even in portrait
  for (auto& tab : tabs->node().getBelow<Label>(true)) shrinkToFit(*tab);
  subtabs = addPlain<TabMenuGroupWidget>(node, "filters");
  subTabObj = subtabs->node();
  searchOption = addPlain<ExchangeSearchOptionWidget>(node, "options");
  auto& stage = addFlexibleArea(node, "stage", 160);
  searchResults = addScreen<ExchangeSchemaWidgetList_Search>(stage, "results");
  searchItemType = addPlain<ExchangeSearchItemBtnsWidget>(stage, "names");
  // Results and name picker share the same area, so the picker has to be hidden whenever the
  // results are to be seen.
  for (auto* part : stage.children()) Rect::of(*part).fill();
}

void ExchangeSearchWindow::onWake() {
  if (searchItemType) searchItemType->callback.add(*this, &ExchangeSearchWindow::OnItemSearch);
}

void ExchangeSearchWindow::Show(bool show) {
  WidgetWindow::Show(show);
  if (!show) return;
  setActive(searchItemType, false);
  if (searchOption) searchOption->Init(whileAlive(*this, &ExchangeSearchWindow::GetExchangeListFromServer));
  // The search tab comes first, with null data, so the tab index of a category is its position in
  // the table plus one.
  List<Ref<TabData>> categories = {make<TabData>(nullptr)};
  if (auto table = Data::table<ExchangeCategoryTable>())
    for (auto [name, row] : table->GetAll()) categories.add(make<TabData>(row.get()));
  // Selects index 1, the first category. Without table rows only the search tab exists, and min(1,
  // 1 - 1) selects index 0.
  if (tabs)
    tabs->init<TabData>(whileAlive(*this, &ExchangeSearchWindow::OnCategorySelected),
                        std::min(1, categories.size() - 1), categories);
  setActive(subTabObj, false);
  if (searchResults) searchResults->Show(true);
}

bool ExchangeSearchWindow::closeLayer() {
  return searchOption && searchOption->filterGrade && searchOption->filterGrade->ClosePanel();
}

void ExchangeSearchWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  if (searchResults) searchResults->Invalidate();
  if (searchOption && searchOption->isActive()) searchOption->Invalidate();
}

// --- by category

void ExchangeSearchWindow::OnCategorySelected(const TabData& tab) {
  setActive(subTabObj, false);
  setActive(searchItemType, false);
  if (tab.IsSearch()) {
    if (searchItemType) searchItemType->showPanel();
    return;
  }
  if (tab.data->filters.size() == 1) return search(tab.data->filters[0]);
  if (subtabs) {
    // The index -1 and the null selection leave no filter chosen, so nothing is requested until
    // the player picks one.
    subtabs->init<SubTabData>(whileAlive(*this, &ExchangeSearchWindow::OnSubTabSelected), -1,
                              tab.data->filters.convertAll([](auto& filter) { return make<SubTabData>(filter); }));
    subtabs->SetSelected(nullptr);
  }
  setActive(subTabObj, true);
}

void ExchangeSearchWindow::OnSubTabSelected(const SubTabData& tab) { search(tab.filter); }

void ExchangeSearchWindow::search(const Ref<const ExchangeCategoryFilter>& filter) {
  if (searchResults) searchResults->Clear();
  selectedFilter_ = filter;
  setActive(subTabObj, false);
  GetExchangeListFromServer();
}

void ExchangeSearchWindow::GetExchangeListFromServer() {
  if (searchResults && searchOption)
    searchResults->SearchByClass(selectedFilter_ ? selectedFilter_->filterId : 0, searchOption->MakeSearchOption());
  Invalidate();
}

// --- by name

void ExchangeSearchWindow::OnItemSearch(ItemType type) {
  setActive(searchItemType, false);
  if (!searchResults || !searchOption) return;
  auto option = searchOption->MakeSearchOption();
  // An empty race replaces the one chosen in the options, which would otherwise narrow the search
  // for this item type. Only the local option changes, so the next category search uses the chosen
  // race again.
  option.raceType = RaceType();
  searchResults->SearchByItemType(type, option);
}

}  // namespace Kelvo
