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

// Guild management for leaders: settings and mark, members, and applicants.
class GuildManagerWindow : public WidgetWindow {
 public:
  Live<GuildManageBasicWidget> basic;
  Live<GuildManageMembersWidget> members;
  Live<GuildManageApplicantsWidget> applicants;
  Live<TabMenu> Tab_Basic, Tab_Members, Tab_Applicants;
  Live<GuildMemberChangeWidget> change;  // covers the whole window
  FIELDS(base<WidgetWindow>(this), basic, members, applicants, Tab_Basic, Tab_Members, Tab_Applicants, change)
  void plain(Node& node);

  void Set(uint64_t guildId);  // keeps the previous guild if DataStore doesn't have this one
  const Ref<DataStore::Guild>& guild() const { return guild_; }
  // These two change only the local data and send no request.
  void banMember(uint64_t memberId);
  void changeMemberType(uint64_t memberId, GuildSchema::MemberType type);

  void Show(bool show) override;
  bool Close() override;  // closes an open panel first
  void DoInvalidate() override;
  void onWake() override;

 private:
  List<Live<WidgetBase>> panels() const;
  Ref<TabMenuGroup> tabs_;
  Ref<DataStore::Guild> guild_;
};

}  // namespace Kelvo
