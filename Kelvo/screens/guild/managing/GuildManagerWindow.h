#pragma once
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class GuildManageApplicantsWidget;
class GuildManageBasicWidget;
class GuildManageMembersWidget;
class GuildMemberChangeWidget;
class TabMenu;
class TabMenuGroup;

// Management of a guild by its leaders: its rules and its mark, its members, and who wants to become one.
class GuildManagerWindow : public WidgetWindow {
 public:
  Live<GuildManageBasicWidget> basic;
  Live<GuildManageMembersWidget> members;
  Live<GuildManageApplicantsWidget> applicants;
  Live<TabMenu> Tab_Basic, Tab_Members, Tab_Applicants;
  Live<GuildMemberChangeWidget> change;  // over all of it
  FIELDS(base<WidgetWindow>(this), basic, members, applicants, Tab_Basic, Tab_Members, Tab_Applicants, change)
  static void plain(Node& node);

  void Set(uint64_t guildId);  // for one that the store doesn't know the last one stays
  const Ref<DataStore::Guild>& guild() const { return guild_; }
  // Here alone; the server isn't told.
  void banMember(uint64_t memberId);
  void changeMemberType(uint64_t memberId, GuildSchema::MemberType type);

  void Show(bool show) override;
  bool Close() override;  // what lies over it first
  void DoInvalidate() override;
  void onWake() override;

 private:
  List<Live<WidgetBase>> panels() const;
  Ref<TabMenuGroup> tabs_;
  Ref<DataStore::Guild> guild_;
};

}  // namespace Kelvo
