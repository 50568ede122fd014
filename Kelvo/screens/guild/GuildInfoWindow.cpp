/*
 * Runs the tabbed window of one guild: it ties tabs to pages, decides whether a tab may open and
 * feeds the page on show. The tab group consults checkTab and reports a change to selectTab, which
 * ends in RefreshInfo; that finds the page in pages(), hands it data and opens or invalidates it.
 * The guild is looked up by guildId_ whenever it is needed, so Set has to come before Show. Show
 * builds the tabs on its first run and goes back to the first tab when the guild has changed.
 */
#include "Kelvo/screens/guild/GuildInfoWindow.h"

#include <algorithm>

#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/quests/GameGuideMgr.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/guild/battles/GuildCastleBattleWindow.h"
#include "Kelvo/screens/guild/battles/GuildExpDungeonWidget.h"
#include "Kelvo/screens/guild/battles/GuildPvPWidget.h"
#include "Kelvo/screens/guild/battles/GuildRaidsWidget.h"
#include "Kelvo/screens/guild/GuildBasicWidget.h"
#include "Kelvo/screens/guild/GuildStoreWidget.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/screens/guild/members/GuildMembersWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainScreens.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildInfoWindow)

using enum ContentType;
using MemberType = GuildSchema::MemberType;

void GuildInfoWindow::plain(Node& node) {
  using namespace PlainParts;
  node.name = "guild";
  for (auto [tab, name] : {std::pair(&Tab_Basic, "Tab_Guild"),
                           {&Tab_Members, "Tab_Members"},
                           {&Tab_Raid, "Tab_Raids"},
                           {&Tab_ExpDungeon, "Tab_Dungeons"},
                           {&Tab_Store, "Tab_Store"},
                           {&Tab_CastleBattle, "Tab_Castles"},
                           {&Tab_CastleStore, "Tab_CastleShop"},
                           {&Tab_GuildBattle, "Tab_Season"},
                           {&Tab_Farm, "Tab_Farm"}})
    *tab = addPlain<TabMenu>(node, name);
  auto& pages = addFlexibleArea(node, "pages", 380);
  basic = addPage<GuildBasicWidget>(pages, "basic");
  members = addPage<GuildMembersWidget>(pages, "members");
  raids = addPage<GuildRaidsWidget>(pages, "raids");
  expDungeon = addPage<GuildExpDungeonWidget>(pages, "dungeons");
  store = addPage<GuildStoreWidget>(pages, "store");
  castleBattle = addPage<GuildCastleBattleWindow>(pages, "castles");
  castleStore = addPage<GuildCastleStoreWidget>(pages, "castleshop");
  guildPvP = addPage<GuildPvPWidget>(pages, "season");
}

std::vector<GuildInfoWindow::Page> GuildInfoWindow::pages() const {
  // Entries without a third value keep ContentType::None and so are never locked. The list is
  // built from the current fields at each call. Tab_Farm has no entry, so checkTab refuses it.
  return {{Tab_Basic, basic},
          {Tab_Members, members},
          {Tab_Raid, raids, Battle_GuildRaid},
          {Tab_ExpDungeon, expDungeon, Battle_GuildExpDungeon},
          {Tab_Store, store},
          {Tab_CastleBattle, castleBattle, Battle_Castle},
          {Tab_CastleStore, castleStore},
          {Tab_GuildBattle, guildPvP, Battle_GuildPvP}};
}

void GuildInfoWindow::InitTabs() {
  // A second run would add the OnTabChanged handler again and lose the selected tab.
  if (tabs_) return;
  List<Live<TabMenu>> tabs = empty;
  for (auto& one : pages()) {
    tabs.add(one.tab);
    SceneHelper::setActive(one.tab, bool(one.page));
    if (one.page && !windows().contains(one.page)) addChildWindow(*one.page);
  }
  tabs_ = TabMenuGroup::create(tabs);
  // Selected before the handlers are attached, so this first choice reaches neither checkTab nor
  // selectTab; Show opens the page itself later.
  tabs_->setSelected(Tab_Basic);
  tabs_->OnTabCheck = [self = Live(*this)](TabMenu& tab) { return self && self->checkTab(tab); };
  tabs_->OnTabChanged.add(*this, [](GuildInfoWindow& self, TabMenu& tab) { self.selectTab(tab); });
  if (Tab_Farm) GUIHelper::SetInteractable(Live<Node>(Tab_Farm->node()), false, Toast::Key("not_implemented"));
}

// --- guild data

Ref<DataStore::Guild> GuildInfoWindow::guild() const {
  return DataStore::instance ? DataStore::instance->getGuild(guildId_) : nullptr;
}

bool GuildInfoWindow::checkAuthority(MemberType memberType) const {
  // Without loaded guild data the answer is false even for a member, so the pages for members stay
  // shut until DataStore has the guild.
  return guild() && Session::instance &&
         GuildJoinStateSchema::hasJoinedGuild(Session::guildJoinState(), memberType, guildId_);
}

void GuildInfoWindow::changeMemberType(uint64_t memberId, MemberType type) {
  auto shown = guild();
  // Changes the rank in the shown data only and sends no request. If the guild or the member is
  // unknown, nothing but the refresh happens.
  if (auto member = shown ? shown->getMember(memberId) : nullptr) member->memberType = type;
  Invalidate();
}

// --- tabs

static bool isLocked(ContentType battle, bool showToast) {
  return battle != ContentType::None && ContentsLockManager::isBattleLocked(battle, showToast);
}

bool GuildInfoWindow::IsSelectedTab(Live<TabMenu> tab) const { return tabs_ && tabs_->selected() == tab; }

void GuildInfoWindow::selectBasic() {
  if (tabs_) tabs_->setSelected(Tab_Basic);
}

bool GuildInfoWindow::mayOpen(TabMenu& tab) {
  // The lock on guilds as a whole comes first because it also covers the first tab, which is
  // otherwise open to everyone.
  if (ContentsLockManager::isLocked(ContentLockType::Guild)) return false;
  if (Tab_Basic == tab || checkAuthority(MemberType::Member)) return true;
  Toast::ShowMsg(Toast::Key("guild.notjoined"));
  // A tab may still be selected from the time when the player was a member; going back keeps it
  // from being tried at each Show.
  selectBasic();
  return false;
}

bool GuildInfoWindow::checkTab(TabMenu& tab) {
  auto all = pages();
  auto page = std::ranges::find_if(all, [&](auto& one) { return one.tab == tab; });
  // The order matters: a player outside the guild is told so before any lock on a battle is
  // mentioned, and the test against end() guards the access to content.
  return mayOpen(tab) && page != all.end() && !isLocked(page->content, true);
}

void GuildInfoWindow::selectTab(Live<TabMenu> tab) {
  // Checked here as well, because Show calls this directly without going through checkTab.
  if (!tab || !mayOpen(*tab)) return;
  // RefreshInfo reads the tab from the group and not from an argument, so the selection has to be
  // set first.
  if (tabs_) tabs_->setSelected(tab);
  RefreshInfo(true);
}

void GuildInfoWindow::RefreshInfo(bool isCallFromSelectTab) {
  auto shown = guild();
  // The castle store's tab comes and goes with the ownership of a castle. While the guild isn't
  // loaded, the tab stays as it was.
  if (shown) SceneHelper::setActive(Tab_CastleStore, castleStore && shown->isCastleOwner());
  auto tab = tabs_ ? tabs_->selected() : nullptr;
  auto all = pages();
  auto page = std::ranges::find_if(all, [&](auto& one) { return tab && one.tab == tab; });
  // The flag doubles as the toast switch: a locked page is explained when its tab is selected, but
  // not at each refresh in the background.
  if (page == all.end() || !page->page || isLocked(page->content, isCallFromSelectTab)) return;
  // The first page also takes a null guild, while the member list is only filled once there is
  // one.
  if (page->page == basic) basic->guild = shown;
  if (page->page == members && shown)
    members->Set(shown->members, checkAuthority(MemberType::Master), isCallFromSelectTab);
  if (page->page->isActive())
    page->page->Invalidate();
  else
    openChildWindow(page->page, {}, false);
}

// --- lifecycle

void GuildInfoWindow::Show(bool show) {
  if (!show) return WidgetWindow::Show(false);
  InitTabs();
  // The exchange stores the new id and compares the previous one. Going from 0 to 7 selects the
  // first tab; showing 7 again keeps the tab the player left.
  if (std::exchange(lastGuildId_, guildId_) != guildId_) selectBasic();
  node().setActive(true);  // pages can only open in an active window
  selectTab(tabs_->selected());
  if (auto tutorials = TutorialMgr::Instance; tutorials && IsSelectedTab(Tab_Basic))
    tutorials->ShowTutorial(node(),
                            checkAuthority(MemberType::Member) ? TutorialInfoType::Info_23 : TutorialInfoType::Info_22);
  WidgetWindow::Show(true);
}

void GuildInfoWindow::DoInvalidate() {
  if (guild()) RefreshInfo(false);
}

bool GuildInfoWindow::Close() {
  // Pages are closed in this order, and the first active one that refuses keeps the window open.
  // Those before it are closed by then.
  for (Live<WidgetBase> page : std::initializer_list<Live<WidgetBase>>{basic, members, raids, castleBattle})
    if (page && page->isActive() && !page->Close()) return false;
  return WidgetWindow::Close();
}

void GuildInfoWindow::OnJoin() {
  if (ContentsLockManager::isLocked(ContentLockType::Guild)) return;
  GuildBasicWidget::Join(guildId_, [] {
    // The window and the guide are looked up when the callback runs, since either may be gone by
    // the time the join is done.
    if (GuildWindow::instance) GuildWindow::instance->showGuild(0);
    if (auto guide = GameGuideMgr::Instance) guide->judgeGameGuide_EtcAction(GameGuideType::GuildStore, false);
  });
}

}  // namespace Kelvo
