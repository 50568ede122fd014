/*
 * Lets the player choose someone from tabbed user lists and passes the choice to the component
 * that opened the window. Show(context) has to come first, since the context decides which tabs
 * exist and receives the pick. Changes to friends or to the party redraw the window while it is
 * active.
 */
#include "Kelvo/screens/social/party/InviteWindow.h"

#include "engine/ui/Plain.h"
#include "Kelvo/platform/IngamePushManager.h"
#include "Kelvo/screens/social/FriendList.h"
#include "Kelvo/screens/social/party/PartyManager.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/Layer.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(InviteWindow)

void InviteWindow::onWake() {
  Layer::add(node(), *this, &InviteWindow::Close);
  GUIHelper::AddButtonHandler(Btn_Close, *this, &InviteWindow::Close);
}

void InviteWindow::onBegin() {
  // Takes any arguments, so one callback fits all three sources. The Live handle keeps a late call
  // from touching a destroyed window.
  auto redraw = [self = Live(*this)](auto&...) {
    if (self && self->isActive()) self->Invalidate();
  };
  friends_ = FriendList::Subscribe(redraw);
  FriendList::onMet.add(*this, redraw);
  if (auto party = PartyManager::instance) party_ = party->Subscribe(redraw);
}

List<UserListTab> InviteWindow::tabs() const {
  using enum UserListTab;
  if (inviteContext_ && inviteContext_->onlyGuild()) return {Guild};
  return {Friend, Guild, Recents, NearBy};
}

void InviteWindow::Show(Live<Context> context) {
  inviteContext_ = context;
  // The last tab stays selected if it is still offered. After Recents, a context for guild members
  // only offers just Guild, so Guild is selected.
  if (!tabs().contains(selectedUserTab_)) selectedUserTab_ = tabs().first();
  Show(true);
  UserLists::loadGuild(*this, updatingIcon);
}

void InviteWindow::selectUserListTab(UserListTab tab) {
  selectedUserTab_ = tab;
  Invalidate();
}

void InviteWindow::DoInvalidate() {
  // The opener may be gone by the time the player picks, so the context is checked then.
  userListWidget->Show(selectedUserTab_, [context = inviteContext_](uint64_t teamId) {
    if (context) context->onInvite(teamId);
  });
  auto pick = whileAlive(*this, &InviteWindow::selectUserListTab);
  userTabGrid->show<ChatUserTab>(tabs(), [=, selected = selectedUserTab_](UserListTab tab, ChatUserTab& row) {
    row.Set(tab, tab == selected, pick);
  });
  if (auto notices = IngamePushManager::Instance) {
    notices->Remove(IngamePushManager::PushType::Friend_Accepted);
    notices->Remove(IngamePushManager::PushType::Friend_Broken);
  }
}

}  // namespace Kelvo
