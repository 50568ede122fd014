#pragma once
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"

namespace KelvoBattleLib {
struct FamilyMemberInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

class SmartGrid;

// Kind of contact. Blocked players stand under the requests, too.
ENUM(UserListTab, Family, Propose, Child, Guild, Friend, Request, Block, Recents, NearBy, World);

namespace UserLists {
using Users = List<Ref<ITeamIdName>>;
Users GetList(UserListTab tab);  // all but families
List<Ref<FamilyMemberInfo>> GetFamilyList(UserListTab tab);
List<Ref<FamilySchema>> GetFamilyRequests(UserListTab tab);
int count(UserListTab tab);  // as tabs tell it

// Asks the server about the player's guild, unless that is known. The icon is seen until then, and the widget redrawn.
void loadGuild(WidgetBase& asks, Live<Node> updatingIcon);
}  // namespace UserLists

// The players of one tab. With an action for invitations each has a button for it.
class UserListWidget : public WidgetBase {
 public:
  Live<SmartGrid> userGrid, familyUserGrid;
  FIELDS(userGrid, familyUserGrid)
  static void plain(Node& node);

  using WidgetBase::Show;
  void Show(UserListTab kind, Callback<uint64_t> inviteCallback = {});
  void DoInvalidate() override;
  void onWake() override;

 private:
  UserListTab curListKind_ = UserListTab::Friend;
  Callback<uint64_t> inviteCallback_;
};

// A tab of such lists, with the number of players.
class ChatUserTab : public TabMenu {
 public:
  FIELDS(base<TabMenu>(this))
  static void plain(Node& node);
  void Set(UserListTab tab, bool selected, Callback<UserListTab> pick);
};

}  // namespace Kelvo
