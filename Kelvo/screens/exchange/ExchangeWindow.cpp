/*
 * Builds the exchange window, which shows either the search page or the sales page. The tab group
 * is created on the first show and kept, so the window has its selected tab when it is shown
 * again. DoInvalidate compares that tab with the tab of each page and so decides which page is
 * visible; a tab change calls it directly.
 */
#include "Kelvo/screens/exchange/ExchangeWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/quests/tutorial/GuideInfoWindow.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/exchange/ExchangeMyStatusWindow.h"
#include "Kelvo/screens/exchange/ExchangeSearchWindow.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainScreens.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ExchangeWindow)

void ExchangeWindow::plain(Node& node) {
  using namespace PlainParts;
  CloseWindowBtn::addPlain(node);
  GuideInfoBtn::addPlain(node, "info_26");
  Tab_Search = addPlain<TabMenu>(node, "Tab_Buy");
  Tab_MyStatus = addPlain<TabMenu>(node, "Tab_Sell");
  auto& pages = addFlexibleArea(node, "pages", 440);
  search = addPage<ExchangeSearchWindow>(pages, "search");
  myStatus = addPage<ExchangeMyStatusWindow>(pages, "sales");
  auto& points = node.add<OpenInfoBar>();
  points.coin = points.cash = true;
  skipPlainFields(node, {"Tab_History"});
}

void ExchangeWindow::Show(bool show) {
  if (show) {
    SceneHelper::setActive(search, false);
    SceneHelper::setActive(myStatus, false);
    if (!tabs_) {
      tabs_ = TabMenuGroup::create(List<Live<TabMenu>>{Tab_Search, Tab_MyStatus, Tab_History});
      tabs_->OnTabChanged.add(*this, &ExchangeWindow::OnTabChanged);
      tabs_->setSelected(Tab_Search);
    }
    registerTutorials();
  }
  WidgetWindow::Show(show);
}

bool ExchangeWindow::Close() {
  // The check stops at the first page that closes something, so one call closes a layer of one
  // page at most, and the window stays open until a later call.
  if ((search && search->closeLayer()) || (myStatus && myStatus->closeLayer())) return false;
  return WidgetWindow::Close();
}

void ExchangeWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  // Before the first Show there is no tab group and so no selection to go by.
  if (!tabs_) return;
  if (search) SetActiveChild(*search, tabs_->selected() == Tab_Search);
  if (myStatus) SetActiveChild(*myStatus, tabs_->selected() == Tab_MyStatus);
}

void ExchangeWindow::OnTabChanged(TabMenu&) {
  DoInvalidate();
  registerTutorials();
}

// Reads tabs_ unchecked, so it may run only once Show has created the group.
void ExchangeWindow::registerTutorials() {
  auto tutorials = TutorialMgr::Instance;
  if (!tutorials) return;
  if (tabs_->selected() == Tab_Search) tutorials->ShowTutorial(node(), TutorialInfoType::Info_26);
  if (tabs_->selected() == Tab_MyStatus) tutorials->ShowTutorial(node(), TutorialInfoType::Info_27);
}

}  // namespace Kelvo
