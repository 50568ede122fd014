#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class FamilyTreePanelWidget;
class TabMenu;
class TabMenuGroup;

class FamilyBasicWidget : public WidgetBase {
 public:
  Live<Label> familyCount_text;
  Live<FamilyTreePanelWidget> panel;
  FIELDS(familyCount_text, panel)
  void plain(Node& node);
  void DoInvalidate() override;
};

// The player's family. The farm and the house don't exist yet, so their tabs only show a toast.
class FamilyWindow : public WidgetWindow {
 public:
  Live<TabMenu> Tab_Basic, Tab_Farm, Tab_House;
  Live<FamilyBasicWidget> basic;
  FIELDS(base<WidgetWindow>(this), Tab_Basic, Tab_Farm, Tab_House, basic)
  void plain(Node& node);

  void Show(bool show) override;
  void DoInvalidate() override;

 private:
  bool checkTab(TabMenu& tab) const;
  Ref<TabMenuGroup> tabs_;  // created when the window is first shown
};

}  // namespace Kelvo
