#pragma once
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"

namespace KelvoBattleLib {
struct FamilyMemberInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

class SmartGrid;

// Kind of contact. `Request` also contains blocked players.
ENUM(UserListTab, Family, Propose, Child, Guild, Friend, Request, Block, Recents, NearBy, World);

namespace UserLists {
using Users = List<Ref<ITeamIdName>>;
Users GetList(UserListTab tab);  // all kinds except families
List<Ref<FamilyMemberInfo>> GetFamilyList(UserListTab tab);
List<Ref<FamilySchema>> GetFamilyRequests(UserListTab tab);
int count(UserListTab tab);  // the number shown on the tab

// Requests the player's guild if DataStore doesn't have it. Shows the icon until the reply arrives, then redraws the
// widget.
void loadGuild(WidgetBase& widget, Live<Node> updatingIcon);
}  // namespace UserLists

// The players of one tab. If there is a callback for invitations, each player has a button for it.
class UserListWidget : public WidgetBase {
 public:
  Live<SmartGrid> userGrid, familyUserGrid;
  FIELDS(userGrid, familyUserGrid)
  void plain(Node& node);

  using WidgetBase::Show;
  void Show(UserListTab kind, Callback<uint64_t> inviteCallback = {});
  void DoInvalidate() override;
  void onWake() override;

 private:
  UserListTab curListKind_ = UserListTab::Friend;
  Callback<uint64_t> inviteCallback_;
};

// A tab for one of these lists, with the number of players.
class ChatUserTab : public TabMenu {
 public:
  FIELDS(base<TabMenu>(this))
  void plain(Node& node);
  void Set(UserListTab tab, bool selected, Callback<UserListTab> pick);
};

}  // namespace Kelvo
