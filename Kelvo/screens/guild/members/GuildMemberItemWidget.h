#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "TovakCoreLib/base/Event.h"

namespace Kelvo {

class AvatarWidget;

// A member in a list. The list sets the callbacks of the buttons; a button without a callback does nothing.
class GuildMemberItemWidget : public WidgetBase {
 public:
  Live<AvatarWidget> icon;
  Live<Label> tmp_point, tmp_memberType, tmp_joindate, tmp_lastLoginTime, tmp_donate;
  Live<Node> masterMark;
  Live<Button> Btn_Accept, Btn_Ban, Btn_Change, Btn_DonateHistory, Btn_Degrade;
  FIELDS(icon, tmp_point, tmp_memberType, masterMark, tmp_joindate, tmp_lastLoginTime, tmp_donate, Btn_Accept, Btn_Ban,
         Btn_Change, Btn_DonateHistory, Btn_Degrade)
  static constexpr float plainHeight = 116;
  void plain(Node& node);

  using OnMember = Callback<const Ref<GuildMemberInfo>&>;
  OnMember onShowChangeMemberType, onBan, onShowDonateHistory, onDegrade;
  Callback<const Ref<GuildMemberInfo>&, GuildSchema::MemberType> onChangeMemberType;

  void Set(const Ref<GuildMemberInfo>& member, bool canChange);
  const Ref<GuildMemberInfo>& info() const { return info_; }
  void onWake() override;

 private:
  Ref<GuildMemberInfo> info_;
};

}  // namespace Kelvo
