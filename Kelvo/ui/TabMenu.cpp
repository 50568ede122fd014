/*
 * Keeps tabs and groups without effect: the group doesn't store the tabs it is given and has none
 * selected, a tab's selected_ stays false, and no listener is called from here.
 */
#include "Kelvo/ui/TabMenu.h"

#include "Kelvo/ui/NotifierManager.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(TabMenu)

void TabMenu::setSelected(bool) {}
Text TabMenu::getText() const { return {}; }
void TabMenu::setText(const Text&) {}
void TabMenu::init(const Text&) {}
void TabMenu::OnClick() {}
TabMenuGroup::TabMenuGroup(List<Live<TabMenu>>) {}
Live<TabMenu> TabMenuGroup::selected() const { return {}; }
void TabMenuGroup::setSelected(Live<TabMenu>) {}
void TabMenuGroup::setActive(bool) {}
void TabMenuGroup::OnTabClicked(TabMenu&) {}

}  // namespace Kelvo
