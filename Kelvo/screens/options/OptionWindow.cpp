/*
 * Shows one settings page at a time, chosen by a row of tabs. onWake() registers the pages as
 * child windows and hides them; Show() creates the tab group on first use, and OnTabChanged()
 * opens the page that belongs to the selected tab.
 */
#include "Kelvo/screens/options/OptionWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/windows/CloseBtn.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(OptionWindow)

void OptionWindow::plain(Node& node) { skipPlainFields(node, {"bg"}); }

// In the plain template, the pages aren't direct children, so they are added here.
void OptionWindow::onWake() {
  for (Live<WidgetWindow> page : std::initializer_list<Live<WidgetWindow>>{info, system, gamefunc, nation, account}) {
    if (!page) continue;
    if (!windows().contains(page)) addChildWindow(*page);
    page->node().setActive(false);
  }
  for (auto& button : {bg, Btn_Close})
    GUIHelper::AddButtonHandler(button, *this, [](OptionWindow& self) { self.Close(); });
  LocalData::onNationChanged.add(*this, [](OptionWindow& self, LanguageType) { CloseBtn::writeTitle(self, false); });
}

void OptionWindow::Show(bool show) {
  WidgetWindow::Show(show);
  if (!show) return;
  if (!tabs_) {
    tabs_ = TabMenuGroup::create(List<Live<TabMenu>>{Tab_Info, Tab_System, Tab_Game, Tab_Nation});
    tabs_->OnTabChanged.add(*this, &OptionWindow::OnTabChanged);
    tabs_->setSelected(Tab_Info);
  }
  // Called directly because showing the window again doesn't change the selected tab, yet its page
  // has to open.
  OnTabChanged(*tabs_->selected());
}

void OptionWindow::OnTabChanged(TabMenu& tab) {
  lastTab_ = tab;
  // The account page has no tab, so it isn't in this table and a tab can't open it.
  const std::pair<Live<TabMenu>, Live<WidgetWindow>> pages[] = {
      {Tab_Info, info}, {Tab_System, system}, {Tab_Game, gamefunc}, {Tab_Nation, nation}};
  for (auto& [button, page] : pages)
    if (button == lastTab_) openChildWindow(page, {}, false);
}

}  // namespace Kelvo
