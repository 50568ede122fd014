/*
 * Drives a guild management window with three tabbed pages and two panels that can lie above them.
 * Set picks the guild, Show(true) creates the tab group once and goes back to the first tab, and
 * DoInvalidate shows the page of the selected tab and hides the others. Changes to members are
 * made on guild_ and followed by Invalidate, so a new change should do the same.
 */
#include "Kelvo/screens/guild/managing/GuildManagerWindow.h"

#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/screens/guild/managing/GuildManageBasicWidget.h"
#include "Kelvo/screens/guild/managing/GuildManageMembersWidget.h"
#include "Kelvo/screens/guild/managing/GuildMarkChangeWidget.h"
#include "Kelvo/screens/guild/members/GuildMemberChangeWidget.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainScreens.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildManagerWindow)

void GuildManagerWindow::plain(Node& node) {
  using namespace PlainParts;
  node.name = "lead";
  Tab_Basic = addPlain<TabMenu>(node, "Tab_Rules");
  Tab_Members = addPlain<TabMenu>(node, "Tab_Ranks");
  Tab_Applicants = addPlain<TabMenu>(node, "Tab_Requests");
  auto& pages = addFlexibleArea(node, "pages", 380);
  basic = addPage<GuildManageBasicWidget>(pages, "rules");
  members = addPage<GuildManageMembersWidget>(pages, "ranks");
  applicants = addPage<GuildManageApplicantsWidget>(pages, "requests");
  change = addScreen<GuildMemberChangeWidget>(node, "member");
  change->node().setActive(false);
}

// The order matters to Close, which closes the first active panel it finds: the mark panel of the
// basic page comes before the member panel. Panels that don't exist are left out, so callers
// needn't check for null.
List<Live<WidgetBase>> GuildManagerWindow::panels() const {
  List<Live<WidgetBase>> found = empty;
  if (basic && basic->changeMark) found.add(basic->changeMark);
  if (change) found.add(change);
  return found;
}

void GuildManagerWindow::onWake() {
  if (change) GuildWindow::GuildWidget::coverWindow(*change);
}

void GuildManagerWindow::Set(uint64_t guildId) {
  if (auto found = DataStore::instance ? DataStore::instance->getGuild(guildId) : nullptr) guild_ = found;
}

void GuildManagerWindow::banMember(uint64_t memberId) {
  if (guild_) guild_->members.removeIf([=](auto& member) { return member->teamId == memberId; });
  Invalidate();
}

void GuildManagerWindow::changeMemberType(uint64_t memberId, GuildSchema::MemberType type) {
  if (auto member = guild_ ? guild_->getMember(memberId) : nullptr) member->memberType = type;
  Invalidate();
}

void GuildManagerWindow::Show(bool show) {
  if (!show) {
    for (auto& panel : panels())
      if (panel->isActive()) panel->Show(false);
    return WidgetWindow::Show(false);
  }
  // The group is created on the first opening and then reused. Creating it again would add another
  // OnTabChanged handler.
  if (!tabs_) {
    tabs_ = TabMenuGroup::create(List<Live<TabMenu>>{Tab_Basic, Tab_Members, Tab_Applicants});
    tabs_->OnTabChanged.add(*this, [](GuildManagerWindow& self, TabMenu&) { self.InvalidateNow(); });
  }
  tabs_->setSelected(Tab_Basic);
  if (basic) basic->resetInput();
  WidgetWindow::Show(true);
  if (auto tutorials = TutorialMgr::Instance) tutorials->ShowTutorial(node(), TutorialInfoType::Info_24);
}

// Closes one layer per call. False means that the window itself stayed open, so a second call is
// needed to close it.
bool GuildManagerWindow::Close() {
  for (auto& panel : panels())
    if (panel->isActive()) {
      panel->Close();
      return false;
    }
  return WidgetWindow::Close();
}

void GuildManagerWindow::DoInvalidate() {
  // Before the first Show(true) there is no tab group, and without a guild the pages keep their
  // state.
  if (!guild_ || !tabs_) return;
  for (auto& [tab, page] : std::initializer_list<std::pair<Live<TabMenu>, Live<WidgetBase>>>{
           {Tab_Basic, basic}, {Tab_Members, members}, {Tab_Applicants, applicants}})
    if (page) page->Show(tabs_->selected() == tab);
}

}  // namespace Kelvo
