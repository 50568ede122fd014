/*
 * Lays out the family window and keeps it up to date. Three tabs share one page, which has the
 * number of members above the family tree. Showing the window creates the group of tabs once and
 * selects the tree's tab. A press on a tab must pass a check, and a change of tab then redraws the
 * window, which passes the redraw on to the page and from there to the tree.
 */
#include "Kelvo/screens/social/family/FamilyWindow.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/data/FamilyList.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/social/family/FamilyTree.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/windows/Toast.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(FamilyBasicWidget, FamilyWindow)

void FamilyBasicWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float head = 28;
  setFixedLayout(node, {640, 456});
  auto& size = node.add<LayoutSize>();
  size.setMin({-1, 400});
  size.setPreferred({-1, 400});
  node.add<LineLayout>();
  auto& count = addText(node, "members", look.small, TextSide::Left);
  count.node().add<LayoutSize>().setPreferred({-1, head});
  familyCount_text = count;
  auto& tree = addPlain<FamilyTreePanelWidget>(node, "tree");
  auto& height = tree.node().add<LayoutSize>();
  height.setMin({-1, 330});
  height.setPreferred({-1, 540});  // on tall screens, the cards would be empty below that
  panel = tree;
}

void FamilyBasicWidget::DoInvalidate() {
  constexpr int maxMembers = 9;
  // The player is added to the size of the list, so an empty list shows 1 of 9.
  int members = Session::familyList()->Families().size() + 1;
  if (familyCount_text)
    familyCount_text->setText(LocalStringMgr::getFormat("family", "familymember", {members, maxMembers}));
  if (panel) panel->DoInvalidate();
}

void FamilyWindow::plain(Node& node) {
  Tab_Basic = addPlain<TabMenu>(node, "Tab_Tree");
  Tab_Farm = addPlain<TabMenu>(node, "Tab_Farm");
  Tab_House = addPlain<TabMenu>(node, "Tab_House");
  basic = addPlain<FamilyBasicWidget>(node, "basic");
}

void FamilyWindow::Show(bool show) {
  if (show) {
    if (!tabs_) {
      tabs_ = TabMenuGroup::create(List<Live<TabMenu>>{Tab_Basic, Tab_Farm, Tab_House});
      // The handler holds a Live reference and refuses the change once the window is gone.
      tabs_->OnTabCheck = [self = Live(*this)](TabMenu& tab) { return self && self->checkTab(tab); };
      tabs_->OnTabChanged.add(*this, [](FamilyWindow& self, TabMenu&) { self.Invalidate(); });
    }
    tabs_->setSelected(Tab_Basic);
  }
  WidgetWindow::Show(show);
}

bool FamilyWindow::checkTab(TabMenu& tab) const {
  // The lock comes first, so it refuses even the tree's tab, and without the toast below.
  if (ContentsLockManager::isLocked(ContentLockType::Family, false)) return false;
  if (Tab_Basic == tab) return true;
  Toast::ShowMsg(Toast::Key("contents.locked.develop"));
  return false;
}

void FamilyWindow::DoInvalidate() {
  if (basic) basic->DoInvalidate();
}

}  // namespace Kelvo
