/*
 * Collects the players for each tab of contacts and shows them in one of two grids, for families
 * or for other players. The functions in UserLists read the current data from Session, DataStore
 * and FriendList on each call and keep no copy, so a redraw is enough to show a change.
 * UserListWidget redraws through DoInvalidate, and ChatUserTab counts with the same functions, so
 * the number on a tab agrees with its list.
 */
#include "Kelvo/screens/social/UserListWidget.h"

#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/core/data/FamilyList.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/social/BlockedUsers.h"
#include "Kelvo/screens/social/family/FamilyUserListItem.h"
#include "Kelvo/screens/social/FriendList.h"
#include "Kelvo/screens/social/UserListItem.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(UserListWidget, ChatUserTab)

// --- players of a tab

namespace UserLists {

template <class T>
static void add(Users& users, const List<Ref<T>>& more) {
  for (auto& one : more) users.add(one);
}

static void addGuild(Users& users) {
  constexpr auto Member = GuildSchema::MemberType::Member;
  auto state = Session::guildJoinState();
  // hasJoinedGuild is asked with the rank Member, the same limit that the loop below sets for the
  // others.
  if (!DataStore::instance || !GuildJoinStateSchema::hasJoinedGuild(state, Member)) return;
  for (auto& member : DataStore::instance->getGuildMembers(DataStore::myGuildId()))
    if (member->teamId != Session::teamId() && member->memberType >= Member) users.add(member);
}

static void addBlocked(Users& users) {
  auto blocked = Session::blockUserInfo();
  if (!blocked) return;
  // The block list holds just ids and names, so records are made here. Their type Block lets
  // UserListItem offer "Unblock".
  for (auto [id, name] : blocked->blockList) users.add(make<TeamIdName>(id, name, FriendType::Block));
}

Users GetList(UserListTab tab) {
  Users users = empty;
  // Null while there is no FriendList; the tabs that depend on it are then empty.
  auto friends = FriendList::instance;
  if (tab == UserListTab::Guild) addGuild(users);
  if (tab == UserListTab::Friend && friends) add(users, friends->Friends());
  if (tab == UserListTab::Request && friends) add(users, friends->Request());
  if (tab == UserListTab::Recents && friends) add(users, friends->Recents());
  if (tab == UserListTab::NearBy && friends) add(users, friends->NearBys());
  if (tab == UserListTab::Request || tab == UserListTab::Block) {
    Users blocked = empty;
    addBlocked(blocked);
    // Removes requests from blocked players before adding the blocked ones, so that nobody appears
    // twice. Requests from 5 and 8 with 8 and 9 blocked give 5, 8, 9, where 8 is shown as blocked.
    users.removeIf([&](auto& one) { return blocked.any([&](auto& other) { return other->GetId() == one->GetId(); }); });
    add(users, blocked);
  }
  return users;
}

List<Ref<FamilyMemberInfo>> GetFamilyList(UserListTab tab) {
  auto family = Session::familyList();
  return tab == UserListTab::Family && family ? family->Families() : List<Ref<FamilyMemberInfo>>(empty);
}
List<Ref<FamilySchema>> GetFamilyRequests(UserListTab tab) {
  auto family = Session::familyList();
  if (!family || (tab != UserListTab::Propose && tab != UserListTab::Child)) return empty;
  auto requests = tab == UserListTab::Propose ? family->ProposeRequest() : family->ChildRequest();
  requests.removeIf([](auto& request) {
    bool isFromBlocked = BlockedUsers::isBlocked(request->char_nid) || BlockedUsers::isBlocked(request->spouseId);
    // Drops a request only if family_nid is the player's own id and one of the two people named in
    // it is blocked.
    return request->family_nid == Session::teamId() && isFromBlocked;
  });
  return requests;
}

// At most one of the three lists has entries for a given tab, so the sum is the length of the list
// shown.
int count(UserListTab tab) { return GetFamilyList(tab).size() + GetFamilyRequests(tab).size() + GetList(tab).size(); }

void loadGuild(WidgetBase& widget, Live<Node> updatingIcon) {
  using SceneHelper::setActive;
  // Hidden first, so that the early return below can't leave the icon of a former request on.
  setActive(updatingIcon, false);
  auto guildId = DataStore::myGuildId();
  if (!guildId || (DataStore::instance && DataStore::instance->getGuild(guildId))) return;
  // Both outcomes of the request turn the icon off again, but only a reply redraws the widget.
  setActive(updatingIcon, true);
  auto request = make<GuildGetBasicInfo>();
  request->id = guildId;
  NetMsgExtension::Request(  // DataStore handles the reply itself
      request, widget,
      [=](WidgetBase& self, GuildGetBasicInfo::Result&) {
        setActive(updatingIcon, false);
        self.Invalidate();
      },
      [=](WidgetBase&, const ReqError&) { setActive(updatingIcon, false); });
}

}  // namespace UserLists

// --- UserListWidget

void UserListWidget::plain(Node& node) {
  node.add<FitContent>();
  // Both grids fill the same area; DoInvalidate makes one of them visible at a time.
  for (auto* grid : {&userGrid, &familyUserGrid}) {
    *grid = addPlain<SmartGrid>(node, grid == &userGrid ? "userGrid" : "familyUserGrid");
    Rect::of((*grid)->scroll->node()).fill();
    (*grid)->setEmptyText("ChatWindow", "nobody");
  }
  userGrid->node().get<GridLayout>()->setCell({500, 72});  // room for names and buttons in one line
  familyUserGrid->node().get<GridLayout>()->setCell({400, FamilyUserListItem::plainHeight});
}

void UserListWidget::onWake() {
  Session::onPhotoLoaded.add(*this, &UserListWidget::Invalidate);
  Session::onDungeonWaitingRoomChanged.add(*this, &UserListWidget::Invalidate);
}

void UserListWidget::Show(UserListTab kind, Callback<uint64_t> inviteCallback) {
  // The callback and the kind are stored before the widget is shown, because DoInvalidate reads
  // both.
  inviteCallback_ = std::move(inviteCallback);
  curListKind_ = kind;
  Show(true);
}

void UserListWidget::DoInvalidate() {
  // Relies on the order of UserListTab: Family, Propose and Child come first. A new kind placed
  // before Child would be treated as a family list.
  bool isFamily = curListKind_ <= UserListTab::Child;
  userGrid->setVisible(!isFamily);
  familyUserGrid->setVisible(isFamily);
  if (curListKind_ == UserListTab::Family)
    familyUserGrid->show<FamilyUserListItem>(UserLists::GetFamilyList(curListKind_));
  else if (isFamily)
    familyUserGrid->show<FamilyUserListItem>(UserLists::GetFamilyRequests(curListKind_));
  else
    userGrid->show<UserListItem>(UserLists::GetList(curListKind_),
                                 [invite = inviteCallback_](auto& user, UserListItem& row) { row.Set(user, invite); });
}

// --- ChatUserTab

void ChatUserTab::plain(Node& node) {
  TabMenu::plain(node);
  for (auto& part : off) part->get<Image>()->bare = look.row;  // the list of tabs has the usual colour of a tab
  PlainParts::useSmallText(node);
}

void ChatUserTab::Set(UserListTab tab, bool selected, Callback<UserListTab> pick) {
  // The count is taken now and stays until the next Set. For three players the caption ends in
  // "(3)".
  setText(format("{0} ({1})", LocalStringMgr::getString("chattype", toText(tab)), UserLists::count(tab)));
  setSelected(selected);
  // Set may run repeatedly on the same tab; without this, one press would call earlier picks as
  // well.
  callback.clear();
  callback.add(*this, [=](ChatUserTab&, TabMenu&) { pick(tab); });
}

}  // namespace Kelvo
