/*
 * Switches the guild window between its pages and keeps the tabs in step with the player's
 * membership. Methods that show a guild take it from DataStore or request it first, then pass it
 * to the page and call showChild(), which hides the other pages, selects the tab and redraws.
 * Requests are numbered, so that a late reply can't replace a page opened after it. DoInvalidate()
 * decides which tabs are visible and may itself change the page when the player's rank or guild
 * has changed.
 */
#include "Kelvo/screens/guild/GuildWindow.h"

#include "engine/ui/Plain.h"
#include "engine/ui/PlainLayout.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/platform/IngamePushManager.h"
#include "Kelvo/screens/guild/GuildBasicWidget.h"
#include "Kelvo/screens/guild/GuildCreateWidget.h"
#include "Kelvo/screens/guild/GuildInfoWindow.h"
#include "Kelvo/screens/guild/GuildListWindow.h"
#include "Kelvo/screens/guild/GuildRights.h"
#include "Kelvo/screens/guild/managing/GuildManagerWindow.h"
#include "Kelvo/screens/guild/members/GuildMemberChangeWidget.h"
#include "Kelvo/screens/guild/unions/GuildUnionWindow.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainScreens.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/InfoBar.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildWindow)

using SceneHelper::setActive;

void GuildWindow::plain(Node& node) {
  using namespace PlainParts;
  for (auto [tab, name] : {std::pair(&Tab_MyGuild, "Tab_MyGuild"),
                           {&Tab_List, "Tab_Guilds"},
                           {&Tab_Manage, "Tab_Lead"},
                           {&Tab_Union, "Tab_Allies"},
                           {&Tab_OtherInfo, "Tab_Other"}})
    *tab = addPlain<TabMenu>(node, name);
  // Two labels replace the tab's own text. DoInvalidate() finds them by the names "Member" and
  // "Waiting" and shows one of them.
  Tab_MyGuild->setText("");
  for (auto [name, text] : {std::pair("Member", "My guild"), {"Waiting", "My request"}}) {
    auto& label = addText(Tab_MyGuild->node(), name, {}, {}, look.normal);
    label.rect().fill();
    label.setText(text);
  }
  auto& pages = addFlexibleArea(node, "pages", 440);
  list = addPage<GuildListWindow>(pages, "list");
  info = addPage<GuildInfoWindow>(pages, "guild");
  create = addPage<GuildCreateWidget>(pages, "found");
  manage = addPage<GuildManagerWindow>(pages, "lead");
  unionPage = addPage<GuildUnionWindow>(pages, "allies");
  auto& points = node.add<OpenInfoBar>();
  points.coin = points.cash = true;
}

void GuildWindow::GuildWidget::coverWindow(WidgetBase& panel) {
  auto window = panel.getParent<GuildWindow>();
  if (!window) return;
  panel.node().setParent(&window->node(), false);
}

void GuildWindow::onWake() {
  instance = *this;
  // The check for known windows keeps a page from being added twice.
  for (Live<WidgetWindow> page : std::initializer_list<Live<WidgetWindow>>{info, manage, unionPage})
    if (page && !windows().contains(page)) addChildWindow(*page);
}

void GuildWindow::Refresh(bool showList) {
  if (!instance) return;
  showList ? instance->showList() : instance->Invalidate();
}

static List<Live<WidgetBase>> pagesOf(const GuildWindow& window) {
  return {window.create, window.list, window.info, window.manage, window.unionPage};
}

// --- opening

void GuildWindow::InitTabs() {
  // InitTabs() runs at each opening and whenever a guild arrives. The group is created once, since
  // a second one would add another listener for tab changes.
  if (!tabs_) {
    tabs_ = TabMenuGroup::create(List<Live<TabMenu>>{Tab_MyGuild, Tab_List, Tab_Manage, Tab_Union, Tab_OtherInfo});
    tabs_->OnTabChanged.add(*this, [](GuildWindow& self, TabMenu&) { self.followTab(); });
  }
  if (info) info->InitTabs();
  if (unionPage) unionPage->InitTabs();
}

void GuildWindow::Show(bool show) {
  // Ends the subscriptions when hiding and also before showing again; open() then renews them.
  infoChanged_.end();
  masterChanged_.end();
  WidgetWindow::Show(show);
  if (show) open();
}

void GuildWindow::open() {
  GuildBasicWidget::AttendToGuild();
  InitTabs();
  for (auto& page : pagesOf(*this)) setActive(page, false);  // hides the previous page until the reply arrives
  // May run long after this call, when the reply arrives, so it checks that the window still
  // exists and is active. It calls the base class's Show() because the window's own would start
  // open() again.
  auto appear = [self = Live(*this)] {
    if (self && self->isActive()) self->WidgetWindow::Show(true);
  };
  // An applicant has a join state too, so he sees the guild he has applied to. A player without
  // one starts with the list.
  if (auto own = Session::guildJoinState()) {
    if (info) info->selectBasic();
    showGuild(own->guildId, appear);
    tabs_->setSelected(Tab_MyGuild);
    followParam();
  } else {
    showList();
    if (list) list->onComplete = appear;
  }
  if (auto store = DataStore::instance) {
    infoChanged_ = store->GuildInfoChanged.listen(*this, &GuildWindow::OnGuildInfoChanged);
    masterChanged_ = store->GuildMasterChanged.listen(*this, &GuildWindow::OnGuildMasterChanged);
  }
  using enum IngamePushManager::PushType;
  if (auto notices = IngamePushManager::Instance)
    for (auto seen : {Guild_JoinConfirm, Guild_JoinDeny, Guild_Ban, Guild_Destroy}) notices->Remove(seen);
}

// --- pages

void GuildWindow::showChild(Live<WidgetBase> page, Live<TabMenu> tab) {
  // This also hides the page for founding a guild, which showCreate() puts over the list without
  // hiding it.
  for (auto& other : pagesOf(*this))
    if (other && other != page && other->isActive()) other->Show(false);
  if (tabs_) tabs_->setSelected(tab);
  if (page) page->Show(true);
  Invalidate();
}

// Removes the tab of the other guild, and ignores replies to open requests.
void GuildWindow::closeOtherGuild() {
  ++requestNumber_;
  otherGuildId_ = 0;
  otherGuildName_ = "";
}

void GuildWindow::showList() {
  closeOtherGuild();
  showChild(list, Tab_List);
}
void GuildWindow::showCreate() {
  if (create) create->Show(true);
}
void GuildWindow::showUnion() {
  closeOtherGuild();
  showChild(unionPage, Tab_Union);
}

void GuildWindow::requestGuild(uint64_t guildId, const Text& guildName, Then then) {
  auto request = make<GuildGetBasicInfo>();
  request->id = guildId;
  request->guildName = guildName;
  // Must come before the callback is built, which copies the number raised here. If the number was
  // 4, this request carries 5; a further one carries 6, and the reply to 5 is then ignored.
  closeOtherGuild();
  NetMsgExtension::Request(
      request, *this,
      [then, number = requestNumber_](GuildWindow& self, GuildGetBasicInfo::Result& reply) {
        // The id comes from the reply, since a request by name is sent with id 0.
        if (self.isActive() && number == self.requestNumber_) then(self, reply.guildInfo->Id);
      },
      [](GuildWindow& self, const ReqError& error) {
        // The guild has been disbanded since the list was loaded.
        if (error.serverError && self.list && self.list->isActive()) self.list->Search();
      });
}

void GuildWindow::showGuild(uint64_t guildId, Callback<> onComplete) {
  if (!guildId) guildId = DataStore::myGuildId();
  // Stored before the guild is looked up, because a guild that DataStore already has completes
  // within this call.
  onComplete_ = std::move(onComplete);
  if (!DataStore::instance || !DataStore::instance->getGuild(guildId))
    return requestGuild(guildId, nullptr, &GuildWindow::OnGuildInfo);
  // Must precede OnGuildInfo(), which sets the other guild's id and name again if the guild isn't
  // the player's own.
  closeOtherGuild();
  OnGuildInfo(guildId);
}

void GuildWindow::showGuildByName(const Text& guildName, Callback<> onComplete) {
  onComplete_ = std::move(onComplete);
  requestGuild(0, guildName, &GuildWindow::OnGuildInfo);
}

void GuildWindow::OnGuildInfo(uint64_t guildId) {
  // Empties the field before the call, so the callback runs once, and a new one that it may set
  // isn't lost.
  if (auto done = std::exchange(onComplete_, {})) done();
  if (!info) return;
  bool isOwn = guildId == DataStore::myGuildId();
  if (!isOwn) {
    otherGuildId_ = guildId;
    otherGuildName_ = DataStore::instance->getGuild(guildId)->info->guildName;
  }
  InitTabs();
  info->Set(guildId);
  showChild(info, isOwn ? Tab_MyGuild : Tab_OtherInfo);
}

void GuildWindow::showGuildManage(uint64_t guildId) {
  if (!guildId) guildId = DataStore::myGuildId();
  // Captures nothing, so it can serve both as the handler of a reply and for a direct call when
  // the guild is already known.
  auto show = [](GuildWindow& self, uint64_t id) {
    if (!self.manage) return;
    self.manage->Set(id);
    self.showChild(self.manage, self.Tab_Manage);
  };
  if (!DataStore::instance || !DataStore::instance->getGuild(guildId)) return requestGuild(guildId, nullptr, show);
  closeOtherGuild();
  show(*this, guildId);
}

// Always requests the guild's data, since its stones may have been spent in the meantime.
void GuildWindow::showBattlePage(ContentType content, Live<TabMenu> GuildInfoWindow::* tab, uint64_t guildId) {
  if (ContentsLockManager::isBattleLocked(content)) return;
  // Opening must come first: open() raises the request number, which would outdate an earlier
  // request, and replies are dropped while the window is inactive.
  if (!isActive()) WindowManager::open(type(), false, {}, {});
  requestGuild(guildId ? guildId : DataStore::myGuildId(), nullptr, [tab](GuildWindow& self, uint64_t id) {
    if (!self.info) return;
    self.info->Set(id);
    self.showChild(self.info, self.Tab_MyGuild);
    // The tab is passed as a pointer to a member and looked up only now, on the page that exists
    // when the reply arrives.
    self.info->selectTab((*self.info).*tab);
  });
}

void GuildWindow::showGuildRaid(uint64_t guildId) {
  showBattlePage(ContentType::Battle_GuildRaid, &GuildInfoWindow::Tab_Raid, guildId);
}
void GuildWindow::showGuildExpDungeon(uint64_t guildId) {
  showBattlePage(ContentType::Battle_GuildExpDungeon, &GuildInfoWindow::Tab_ExpDungeon, guildId);
}
void GuildWindow::showGuildCastleBattle(uint64_t guildId) {
  showBattlePage(ContentType::Battle_Castle, &GuildInfoWindow::Tab_CastleBattle, guildId);
}
void GuildWindow::showGuildPvP(uint64_t guildId) {
  showBattlePage(ContentType::Battle_GuildPvP, &GuildInfoWindow::Tab_GuildBattle, guildId);
}

// --- tabs

bool GuildWindow::followParam() {
  auto page = getParam<Param>();
  if (page == "raid") showGuildRaid(0);
  if (page == "expdungeon") showGuildExpDungeon(0);
  // Tells whether Param names a page, even if that page is locked and hasn't been opened.
  return page == "raid" || page == "expdungeon";
}

// Without a guild, each tab leads to the list. Tab_OtherInfo has no branch, as going to another
// page through these methods closes that tab.
void GuildWindow::followTab() {
  auto own = Session::guildJoinState();
  auto tab = tabs_->selected();
  if (!own || tab == Tab_List)
    showList();
  else if (tab == Tab_Manage)
    showGuildManage(own->guildId);
  else if (tab == Tab_Union)
    showUnion();
  else if (tab == Tab_MyGuild && !followParam())
    showGuild(own->guildId);
}

// The last two checks may call showGuild(), which leads to another redraw. Once it has selected
// Tab_MyGuild, neither check applies any more, so this ends.
void GuildWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  auto own = Session::guildJoinState();
  auto ownId = DataStore::myGuildId();
  bool hasAllies = DataStore::instance && !DataStore::instance->GetUnionGuildUnionIdList(ownId).isEmpty();
  auto seen = GuildRights::tabs(own, otherGuildId_, hasAllies,
                                ContentsLockManager::isLocked(ContentLockType::GuildUnion, false));
  setActive(Tab_MyGuild, seen.myGuild);
  if (Tab_MyGuild) {
    setActive(Tab_MyGuild->node().findBelow("Member"), seen.isMember);
    setActive(Tab_MyGuild->node().findBelow("Waiting"), !seen.isMember);
  }
  // A tab stays hidden if its page doesn't exist, whatever the player's rank.
  setActive(Tab_Manage, seen.manage && manage);
  setActive(Tab_Union, seen.allies && unionPage);
  setActive(Tab_OtherInfo, seen.otherInfo);
  if (Tab_OtherInfo && seen.otherInfo) Tab_OtherInfo->setText(otherGuildName_);
  if (list && list->isActive()) list->Invalidate();
  // The player has just lost the rank for the page that is shown.
  if (tabs_ && tabs_->selected() == Tab_Manage && own && !seen.manage) return showGuild(ownId);
  // The player has just joined the guild that is shown.
  if (ownId && otherGuildId_ == ownId && tabs_ && tabs_->selected() == Tab_OtherInfo) showGuild(ownId);
}

void GuildWindow::OnGuildInfoChanged(bool banned) {
  auto tab = tabs_->selected();
  // A banned player has to leave the pages of his former guild. The list and another guild's page
  // remain valid and are only redrawn.
  if (banned && tab != Tab_List && tab != Tab_OtherInfo)
    showList();
  else
    Invalidate();
}

void GuildWindow::OnGuildMasterChanged() {
  if (tabs_->selected() == Tab_Manage)
    showList();
  else
    followTab();
  if (info) info->selectBasic();
  // The ranks offered there depend on the leader's rank, which may have changed.
  if (manage && manage->change) manage->change->Close();
}

// Returns true only if the window itself has closed. A step back to another page returns false.
bool GuildWindow::Close() {
  if (manage && manage->isActive()) {
    // The page may refuse to close, for example to go back within itself. Only when it has closed
    // does the player's own guild appear.
    if (manage->Close()) showGuild(0);
    return false;
  }
  if (!info || !info->isActive()) return WidgetWindow::Close();
  if (info->guildId() != DataStore::myGuildId()) {
    showList();
    return false;
  }
  info->Close();
  // The window closes only if this has hidden the guild page.
  return !info->isActive() && WidgetWindow::Close();
}

}  // namespace Kelvo
