#pragma once
#include "Kelvo/screens/social/UserListWidget.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Lets the player select whom to invite.
class InviteWindow : public WidgetWindow {
 public:
  struct Context {  // implemented by the component that opens the window
    virtual ~Context() = default;
    virtual bool onlyGuild() const { return false; }
    virtual void onInvite(uint64_t teamId) = 0;
    virtual bool isInvited(uint64_t teamId) const = 0;
  };

  Live<Node> updatingIcon;
  Live<SmartGrid> userTabGrid;
  Live<UserListWidget> userListWidget;
  Live<Button> Btn_Close;
  FIELDS(base<WidgetWindow>(this), updatingIcon, userTabGrid, userListWidget, Btn_Close)
  void plain(Node& node);

  using WidgetWindow::Show;
  void Show(Live<Context> context);
  bool isInvited(uint64_t teamId) const { return inviteContext_ && inviteContext_->isInvited(teamId); }
  void DoInvalidate() override;
  void onWake() override;
  void onBegin() override;

 private:
  List<UserListTab> tabs() const;
  void selectUserListTab(UserListTab tab);

  Live<Context> inviteContext_;
  UserListTab selectedUserTab_ = UserListTab::Block;  // never offered here, so the first tab opens
  Subscription friends_, party_;
};

}  // namespace Kelvo
