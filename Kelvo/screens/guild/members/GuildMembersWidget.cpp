/*
 * Runs the page that lists the guild's members and opens the panels for ranks and gifts. Set
 * filters and sorts the members, and DoInvalidate draws them and ties the buttons of each row to
 * this page. From there a click leads to a panel or a question, then to a request, and its reply
 * comes back through redraw. The list, the player's authority and the game week are kept so that
 * the page can be redrawn without a new Set.
 */
#include "Kelvo/screens/guild/members/GuildMembersWidget.h"

#include "engine/ui/Dropdown.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/guild/GuildWindow.h"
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
#include "Kelvo/ui/windows/MessageWindow.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(GuildMembersWidget)

using MemberType = GuildSchema::MemberType;

void GuildMembersWidget::plain(Node& node) {
  node.name = "members";
  sortMethod = addPlain<Dropdown>(node, "Order");
  memberGrid = addPlainGrid(node, "members", {400, GuildMemberItemWidget::plainHeight});
  donateHistory = PlainParts::addScreen<GuildMemberDonateHistoryWidget>(node, "gifts");
  // Both panels are created with the page but stay inactive until a row's button asks for them.
  donateHistory->node().setActive(false);
  change = PlainParts::addScreen<GuildMemberChangeWidget>(node, "member");
  change->node().setActive(false);
}

void GuildMembersWidget::onWake() {
  if (change) GuildWindow::GuildWidget::coverWindow(*change);
  if (!sortMethod) return;
  sortMethod->onChanged.add(*this, [](GuildMembersWidget& self, int method) {
    // Sorts the stored list itself, so later redraws keep the chosen order.
    GuildMemberSort::sort(self.members_, method);
    self.Invalidate();
  });
}

void GuildMembersWidget::Set(const List<Ref<GuildMemberInfo>>& all, bool hasAuthority, bool isCallFromSelectTab) {
  GuildMemberSort::fillDropdown(sortMethod);  // filled again each time, since the language may have changed
  if (sortMethod) SceneHelper::showDropdownOnLayer(*sortMethod, "UI");
  members_.clear();
  for (auto& member : all)
    if (member->memberType > MemberType::Waiting) members_.add(member);
  hasAuthority_ = hasAuthority;
  // Reads the dropdown's value, so it has to follow fillDropdown.
  GuildMemberSort::sort(members_, sortMethod);
  Invalidate();
  // Only opening the tab returns to the top. Other updates leave the player's place in the list.
  if (isCallFromSelectTab && memberGrid) memberGrid->setPos(0);
}

void GuildMembersWidget::Show(bool show) {
  // Otherwise the rank panel would still be active when the page is shown again.
  if (!show) SceneHelper::setActive(change, false);
  WidgetWindow::Show(show);
}

bool GuildMembersWidget::Close() {
  // With the rank panel open, the first call closes only that and returns false, as the page
  // remains. The next call closes the page.
  if (!change || !change->isActive()) return WidgetWindow::Close();
  change->Close();
  return false;
}

void GuildMembersWidget::onFrame() {
  if (week_ != TimeUtil::getGameWeek()) Invalidate();  // a new week has begun while the page is open
}

void GuildMembersWidget::DoInvalidate() {
  // Stored before the test for a grid. Otherwise onFrame would see an old week and invalidate a
  // page without a grid in every frame.
  week_ = TimeUtil::getGameWeek();
  if (!memberGrid) return;
  memberGrid->show<GuildMemberItemWidget>(
      *this, members_, [](GuildMembersWidget& self, auto& member, GuildMemberItemWidget& row) {
        row.Set(member, self.hasAuthority_);
        // Has to follow row.Set, which turns the button on for a player with authority. Without
        // the panel it would lead nowhere.
        if (!self.change) SceneHelper::setActive(row.Btn_Change, false);
        row.onShowChangeMemberType = whileAlive(self, &GuildMembersWidget::showChange);
        row.onShowDonateHistory = whileAlive(self, &GuildMembersWidget::showDonateHistory);
        row.onDegrade = whileAlive(self, &GuildMembersWidget::onDegrade);
        row.onBan = whileAlive(self, [](GuildMembersWidget& self, auto& picked) {
          GuildMemberRequests::askToBan(*picked, self.redraw());
        });
      });
}

Callback<> GuildMembersWidget::redraw() {
  // Runs when the server answers, perhaps after the page has gone, so it holds a Live handle and
  // tests it first.
  return [self = Live(*this)] {
    if (!self) return;
    if (self->change) self->change->Close();
    self->Invalidate();
  };
}

void GuildMembersWidget::showChange(const Ref<GuildMemberInfo>& member) {
  if (!change) return;
  // Comes before Show, which works out the ranks on offer from the member stored here.
  change->Set(
      member,
      [done = redraw()](const Ref<GuildMemberInfo>& picked, MemberType rank) {
        GuildMemberRequests::askToChangeRank(*picked, rank, done);
      },
      [done = redraw()](const Ref<GuildMemberInfo>& picked) { GuildMemberRequests::askToBan(*picked, done); });
  change->Show(true);
}

void GuildMembersWidget::showDonateHistory(const Ref<GuildMemberInfo>& member) {
  if (!donateHistory) return;
  MainUI::showModal(donateHistory->node(), node());
  donateHistory->Set(member);
}

// Degrading the master makes the player the new master.
void GuildMembersWidget::onDegrade(const Ref<GuildMemberInfo>& member) {
  bool isMaster = member->memberType == MemberType::Master;
  auto question = isMaster ? "guild.degrademaster.confirm" : "guild.degrade.confirm";
  // The request names whoever gets the new rank. If player 5 replaces master 9, it carries 5 and
  // Master; if he degrades member 7, it carries 7 and Member.
  auto id = isMaster ? Session::teamId() : member->teamId;
  // Id and rank are settled before the question, so a change to the member's record while it is
  // open doesn't alter the request.
  MessageWindow::ask(question, {member->GetName()}, [isMaster, id, done = redraw()] {
    GuildMemberRequests::changeRank(id, isMaster ? MemberType::Master : MemberType::Member, true, done);
    if (!isMaster && GuildWindow::instance) GuildWindow::instance->showGuild(0);
  });
}

}  // namespace Kelvo
