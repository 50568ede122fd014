/*
 * Declares the panel for one member's rank and dismissal: its controls, the member on display and
 * the callbacks that carry out the choice. Set supplies member and callbacks, and Show derives the
 * ranks on offer.
 */
#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "TovakCoreLib/base/Event.h"

namespace Kelvo {

class AvatarWidget;

// Lets a leader change a member's rank or ban him.
class GuildMemberChangeWidget : public WidgetBase {
 public:
  Live<AvatarWidget> avatar;
  Live<Dropdown> memberTypeDrop;
  Live<Node> masterMark;
  Live<Label> tmp_memberType, tmp_point, tmp_joinDate;
  Live<Button> Btn_Ban, Btn_Confirm;
  FIELDS(avatar, memberTypeDrop, masterMark, tmp_memberType, tmp_point, tmp_joinDate, Btn_Ban, Btn_Confirm)
  void plain(Node& node);

  using Change = Callback<const Ref<GuildMemberInfo>&, GuildSchema::MemberType>;
  using Ban = Callback<const Ref<GuildMemberInfo>&>;
  void Set(const Ref<GuildMemberInfo>& member, Change onChangeMemberType, Ban onBan);
  void OnConfirm();

  void Show(bool show) override;
  void onWake() override;

 private:
  Ref<GuildMemberInfo> info_;
  // Ranks behind the entries of memberTypeDrop, in the same order. Show refills it when a member
  // is set.
  List<GuildSchema::MemberType> options_ = empty;
  Change onChangeMemberType_;
  Ban onBan_;
};

}  // namespace Kelvo
