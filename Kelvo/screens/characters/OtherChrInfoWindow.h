#pragma once
#include <optional>

#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct DetailTeamInfo;
}

namespace Kelvo {

class OtherChrInfoDetailPanel;
class OtherChrInfoLicensePanel;
class TabMenu;
class TabMenuGroup;

// Window about another player: abilities, profile, and buttons to send requests. Opened by MainUI::showOtherChrInfo().
class OtherChrInfoWindow : public WidgetWindow {
 public:
  Live<TabMenu> Tab_Detail, Tab_License;
  Live<OtherChrInfoDetailPanel> Panel_detail;
  Live<OtherChrInfoLicensePanel> Panel_license;
  Live<Button> Btn_InviteToParty, Btn_AddFriend, Btn_Whisper, Btn_Propose, Btn_Adopt, Btn_ReportBadUser;
  Live<Button> Btn_RecommendGuild, Btn_Unblock;  // always hidden
  FIELDS(base<WidgetWindow>(this), Tab_Detail, Tab_License, Panel_detail, Panel_license, Btn_InviteToParty,
         Btn_AddFriend, Btn_Whisper, Btn_Propose, Btn_Adopt, Btn_ReportBadUser, Btn_RecommendGuild, Btn_Unblock)
  void plain(Node& node);

  static Live<OtherChrInfoWindow> showing(uint64_t teamId);  // null unless the window currently shows this player
  void Set(const Ref<DetailTeamInfo>& info);
  uint64_t teamId() const;  // 0 until a player has been set
  Text teamName() const;
  void OnRemovedPropose();  // called when the shown player has left the signed-in player's family
  void OnRemovedFriend();

  void Show(bool show) override;
  void onWake() override;

 private:
  void showButtons();
  void showPage();
  void onInviteToParty();
  void onAddFriend();
  void onWhisper();
  void onUnblock();
  void onReportBadUser();
  void onPropose();
  void onAdopt();

  Ref<DetailTeamInfo> info_;
  Ref<TabMenuGroup> tabs_;
  std::optional<double> reporting_;  // when the report form was opened; empty once it has closed
};

}  // namespace Kelvo
