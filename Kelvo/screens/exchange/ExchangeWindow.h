#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class ExchangeMyStatusWindow;
class ExchangeSearchWindow;
class TabMenu;
class TabMenuGroup;

// The exchange, where players trade with each other.
class ExchangeWindow : public WidgetWindow {
 public:
  Live<TabMenu> Tab_Search, Tab_MyStatus, Tab_History;
  Live<ExchangeSearchWindow> search;
  Live<ExchangeMyStatusWindow> myStatus;
  FIELDS(base<WidgetWindow>(this), Tab_Search, Tab_MyStatus, Tab_History, search, myStatus)
  void plain(Node& node);

  void OnTabChanged(TabMenu&);
  void Show(bool show) override;
  bool Close() override;  // first closes what covers a page
  void DoInvalidate() override;

 private:
  void registerTutorials();
  Ref<TabMenuGroup> tabs_;  // created when the window is first shown
};

}  // namespace Kelvo
