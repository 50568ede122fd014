#pragma once
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class AvatarWidget;
class GuildDonateWidget;
class GuildMarkWidget;
class MessageWindow;
class SmartGrid;
class TabMenu;

// Shows how often the player has attended his guild.
class GuildAttendanceWidget : public WidgetBase {
 public:
  Live<Label> tmp_count, tmp_name;
  FIELDS(tmp_count, tmp_name)
  void Set(int count);
};

// Main page of a guild, with its news. Other players can join here, members can donate or leave, and leaders of another
// guild can request a union.
class GuildBasicWidget : public WidgetWindow {
 public:
  Live<GuildMarkWidget> mark;
  Live<Label> tmp_guildnameWithLevel, tmp_memberType, tmp_members, tmp_notice, tmp_ranking, tmp_skylight, joinReqLevel,
      tmp_contribution, tmp_activePoint;
  Live<Node> masterMark, joinType_open, joinType_needAllow, joinType_inviteOnly, joinPanel, unionIcon;
  Live<AvatarWidget> masterAvatar;
  Live<Slider> contributionSlider, activePointSlider;
  Live<Button> Btn_Join, Btn_Leave, Btn_CancelJoin, Btn_Donate, Btn_attendance, Btn_unionDestroy;
  Live<TabMenu> Tab_unionReqest;  // selected while a union request is pending
  Live<GuildAttendanceWidget> attendance;
  Live<SmartGrid> newsGrid;
  Live<GuildDonateWidget> donate;
  FIELDS(base<WidgetWindow>(this), mark, tmp_guildnameWithLevel, masterMark, tmp_memberType, masterAvatar, tmp_members,
         tmp_notice, tmp_ranking, tmp_skylight, joinType_open, joinType_needAllow, joinType_inviteOnly, joinReqLevel,
         tmp_contribution, tmp_activePoint, contributionSlider, activePointSlider, joinPanel, Btn_Join, Btn_Leave,
         Btn_CancelJoin, Btn_Donate, Btn_attendance, Tab_unionReqest, Btn_unionDestroy, unionIcon, attendance, newsGrid,
         donate)
  void plain(Node& node);

  Ref<DataStore::Guild> guild;  // call Invalidate() after setting it directly
  void Set(const Ref<DataStore::Guild>& shown);

  static void AttendToGuild();                             // automatic, at most once per game day
  static void Join(uint64_t guildId, Callback<> onReply);  // joins, or applies if the guild requires approval
  void OnAttendance();
  void OnJoin();
  void OnLeave();
  void OnCancelJoin();
  void OnDonate();
  void OnUnionRequest();
  void OnUnionDestroy();

  void Show(bool show) override;
  bool Close() override;  // closes an open donation panel first
  void DoInvalidate() override;
  void onWake() override;
  void onDisable() override;

 private:
  void showFace();
  void showButtons();
  Ref<GuildUnionSchema> findUnion() const;
  template <class M>
  void requestUnion(DataStore::UnionAction action, GuildNewsType answer, const Ref<M>& request);

  uint32_t unionRequestCooltimeEndTime_ = 0;
  Live<MessageWindow> leaveQuestion_;
};

}  // namespace Kelvo
