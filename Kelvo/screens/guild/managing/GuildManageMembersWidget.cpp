/*
 * Lists the members of a guild and its applicants on two pages with a common base. Show copies the
 * records that the page accepts from the window's guild into members_ and sorts them; DoInvalidate
 * draws them in the grid and lets fill adapt each row to its page. Actions in the rows lead to
 * GuildMemberRequests, with a callback that redraws the whole window rather than just the list.
 * The callbacks may outlive the page or window, so they hold Live pointers and test them before
 * use.
 */
#include "Kelvo/screens/guild/managing/GuildManageMembersWidget.h"

#include "engine/ui/Dropdown.h"
#include "engine/ui/Label.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/screens/guild/managing/GuildManagerWindow.h"
#include "Kelvo/screens/guild/members/GuildMemberChangeWidget.h"
#include "Kelvo/screens/guild/members/GuildMemberDonateHistoryWidget.h"
#include "Kelvo/screens/guild/members/GuildMemberItemWidget.h"
#include "Kelvo/screens/guild/members/GuildMemberRequests.h"
#include "Kelvo/screens/guild/members/GuildMemberSort.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainScreens.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildManageListWidget, GuildManageMembersWidget, GuildManageApplicantsWidget)

using MemberType = GuildSchema::MemberType;
using SceneHelper::setActive;

// --- GuildManageListWidget

void GuildManageListWidget::addList(Node& node, const char* name) {
  node.name = name;
  // As a static function, this takes the page from the node, which must already have its list
  // widget.
  auto& page = *node.get<GuildManageListWidget>();
  page.sortMethod = addPlain<Dropdown>(node, "Order");
  page.grid = addPlainGrid(node, "people", {400, GuildMemberItemWidget::plainHeight});
}

Live<GuildManagerWindow> GuildManageListWidget::window() const { return getParent<GuildManagerWindow>(); }

Callback<> GuildManageListWidget::redraw() {
  // Captures the window and not the page, so the redraw still happens if only the page has gone.
  return [window = window()] {
    if (window) window->Invalidate();
  };
}

void GuildManageListWidget::onWake() {
  if (!sortMethod) return;
  sortMethod->onChanged.add(*this, [](GuildManageListWidget& self, int method) {
    // A new order needs no new records: the present list is sorted in place and only this page is
    // redrawn.
    GuildMemberSort::sort(self.members_, method);
    self.Invalidate();
  });
}

void GuildManageListWidget::Show(bool show) {
  // Must be read before WidgetBase::Show, which changes the active state. The dropdown is filled
  // only when the page appears, so a repeated Show leaves it alone, and it must be filled before
  // the sort below reads it.
  bool appears = show && !isActive();
  if (appears) GuildMemberSort::fillDropdown(sortMethod);
  if (auto guild = show && window() ? window()->guild() : nullptr) {
    members_.clear();
    for (auto& member : guild->members)
      if (shows(*member)) members_.add(member);
    GuildMemberSort::sort(members_, sortMethod);
  }
  WidgetBase::Show(show);
  if (appears && sortMethod) SceneHelper::showDropdownOnLayer(*sortMethod, "UI");
}

void GuildManageListWidget::DoInvalidate() {
  if (!grid) return;
  grid->show<GuildMemberItemWidget>(*this, members_, [](GuildManageListWidget& self, const Member& member, auto& row) {
    row.Set(member, true);
    setActive(row.Btn_Degrade, false);  // not needed here, since leaders change ranks directly
    // Comes last, so that the page can override the buttons and callbacks set before.
    self.fill(row);
  });
}

// --- members

void GuildManageMembersWidget::plain(Node& node) {
  addList(node, "ranks");
  donateHistory = PlainParts::addScreen<GuildMemberDonateHistoryWidget>(node, "gifts");
  donateHistory->node().setActive(false);
}

void GuildManageMembersWidget::fill(GuildMemberItemWidget& row) {
  row.onShowChangeMemberType = calls(*this, &GuildManageMembersWidget::showChange);
  row.onShowDonateHistory = calls(*this, &GuildManageMembersWidget::showDonateHistory);
  row.onBan = calls(*this, &GuildManageMembersWidget::onBan);
}

void GuildManageMembersWidget::showChange(const Member& member) {
  // The window for changes belongs to the manager window, so there may be none.
  auto change = window() ? window()->change : nullptr;
  if (!change) return;
  // Closes the window for changes before the redraw. It goes only with a change of rank, as a ban
  // started there runs through onBan, which does its own closing.
  Callback<> done = [change, redraw = redraw()] {
    if (change) change->Close();
    redraw();
  };
  change->Set(
      member,
      [done](const Member& picked, MemberType rank) { GuildMemberRequests::askToChangeRank(*picked, rank, done); },
      calls(*this, &GuildManageMembersWidget::onBan));
  change->Show(true);
}

void GuildManageMembersWidget::showDonateHistory(const Member& member) {
  if (!donateHistory) return;
  MainUI::showModal(donateHistory->node(), node());
  donateHistory->Set(member);
}

void GuildManageMembersWidget::onBan(const Member& member) {
  // The redraw and the closing are separate callbacks here. A ban can also start from a row, and
  // closing is skipped if there is no window for changes.
  GuildMemberRequests::askToBan(*member, redraw(), [change = window() ? window()->change : nullptr] {
    if (change) change->Close();
  });
}

// --- applicants

void GuildManageApplicantsWidget::plain(Node& node) {
  addList(node, "requests");
  node.get<GuildManageApplicantsWidget>()->grid->setEmptyText("GuildWindow", "norequests");
}

void GuildManageApplicantsWidget::fill(GuildMemberItemWidget& row) {
  // Applicants have no rank to change and no donations to look at, so their rows offer accepting
  // and refusing instead.
  setActive(row.Btn_Change, false);
  setActive(row.Btn_DonateHistory, false);
  setActive(row.Btn_Accept, true);
  // The ban button serves for refusing, so each label inside it gets the other caption.
  if (row.Btn_Ban)
    for (auto& words : row.Btn_Ban->node().getBelow<PlainLabel>(true))
      words->setText(LocalStringMgr::getString("captions", "Refuse"));
  // Unlike the member list, this page calls changeRank and ban directly, not the variants that ask
  // first. Both name the applicant by teamId and redraw the window through the same kind of
  // callback.
  row.onChangeMemberType = [done = redraw()](const Member& member, MemberType rank) {
    GuildMemberRequests::changeRank(member->teamId, rank, false, done);
  };
  row.onBan = [done = redraw()](const Member& member) { GuildMemberRequests::ban(member->teamId, done); };
}

}  // namespace Kelvo
