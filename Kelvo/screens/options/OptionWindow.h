/*
 * Declares the settings window, which holds its tabs and pages as fields and opens the page of the
 * selected tab.
 */
#pragma once
#include "Kelvo/screens/options/OptionPages.h"

namespace Kelvo {

// The player's settings.
class OptionWindow : public WidgetWindow {
 public:
  Live<Button> bg, Btn_Close;
  Live<TabMenu> Tab_Info, Tab_System, Tab_Game, Tab_Nation;
  Live<OptionInfoWindow> info;
  Live<OptionSystemWindow> system;
  Live<OptionGameFuncWindow> gamefunc;
  Live<OptionNationWindow> nation;
  Live<OptionAccountWindow> account;
  FIELDS(base<WidgetWindow>(this), bg, Btn_Close, Tab_Info, Tab_System, Tab_Game, Tab_Nation, info, system, gamefunc,
         nation, account)
  void plain(Node& node);

  void Show(bool show) override;
  void onWake() override;

 private:
  void OnTabChanged(TabMenu& tab);
  // Null until the first Show(true); kept afterwards, so the window reopens on the tab selected
  // last.
  Ref<TabMenuGroup> tabs_;
  Live<TabMenu> lastTab_;
};

}  // namespace Kelvo
