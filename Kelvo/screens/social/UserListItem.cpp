/*
 * Shows one player in a list and offers the actions that fit the relation to him. Set stores the
 * player and hides the action buttons; onAvatar turns on the fitting ones when the data arrives,
 * which may be later. Rows can be given another player at any time, so the callbacks for avatars
 * and for confirmations work with an id fixed beforehand instead of relying on the row's current
 * player.
 */
#include "Kelvo/screens/social/UserListItem.h"

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/screens/social/BlockedUsers.h"
#include "Kelvo/screens/social/chat/ChatWindow.h"
#include "Kelvo/screens/social/FriendList.h"
#include "Kelvo/screens/social/party/InviteWindow.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/game/MonsterClassWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(UserListItem)

using SceneHelper::setActive;

void UserListItem::plain(Node& node) {
  using namespace PlainParts;
  constexpr Vector2 button{68, 40};
  setFixedLayout(node, {400, 72}, look.row);
  avatar = addPlain<AvatarWidget>(node, "avatar");
  // Leaves room at the right for three buttons with their gaps: 3 * (68 + 4) = 216, plus the
  // margin.
  stretch(avatar->node(), {0, 0}, {1, 1}, {4, 0}, {3 * (button.x + 4) + look.gap, 0});
  avatar->addPlainLastLogin();
  avatar->setGrayOnOffline = true;
  auto& buttons = addPart(node, "btnLayout", {}, {});
  stretch(buttons, {0, 0}, {1, 1}, {}, {look.gap, 0});
  btnLayout = lineUp(buttons, 1, 4);
  auto add = [&](const char* name, const char* caption) -> Live<Button> {
    return addTextButton(buttons, name, {}, button, caption);
  };
  Btn_addFriend = add("Btn_addFriend", "Add");
  Btn_breakRelation = add("Btn_breakRelation", "Remove");
  Btn_breakRelation->node().get<Image>()->bare = look.otherButton;
  Btn_blockCencel = add("Btn_blockCencel", "Unblock");
  Btn_showDetail = add("Btn_showDetail", "Look");
  Btn_invite = add("Btn_invite", "Invite");
  auto& invited = addText(buttons, "invited", {}, button, look.small);
  invited.setText("Invited");
  this->invited = invited.node();
}

void UserListItem::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &UserListItem::whisper);
  GUIHelper::AddButtonHandler(Btn_showDetail, *this, &UserListItem::showDetail);
  GUIHelper::AddButtonHandler(Btn_breakRelation, *this, &UserListItem::breakRelation);
  GUIHelper::AddButtonHandler(Btn_addFriend, *this, &UserListItem::addFriend);
  GUIHelper::AddButtonHandler(Btn_blockCencel, *this, &UserListItem::cancelBlock);
  // Reads the callback at the time of the press, so Set may supply or replace it after onWake.
  GUIHelper::AddButtonHandler(Btn_invite, *this, [](UserListItem& self) {
    if (self.inviteCallback_) self.inviteCallback_(self.teamId());
  });
}

// An id of 0 and an empty name stand for a row without a player.
uint64_t UserListItem::teamId() const { return idName_ ? idName_->GetId() : 0; }
Text UserListItem::teamName() const { return idName_ ? idName_->GetName() : Text(""); }

// Players nearby may be blocked, too.
static FriendType tieOf(const ITeamIdName& user) {
  auto tie = user.GetFriendType();
  // A relation known to the record wins; the block list is asked only when there is none.
  return tie == FriendType::None && BlockedUsers::isBlocked(user.GetId()) ? FriendType::Block : tie;
}

// --- content

void UserListItem::Set(const Ref<ITeamIdName>& idName, Callback<uint64_t> inviteCallback, Callback<> onPhotoLoaded) {
  idName_ = idName;
  inviteCallback_ = std::move(inviteCallback);
  // Hidden until onAvatar knows the relation, or else a reused row would offer the actions of its
  // previous player.
  for (auto& button : {Btn_breakRelation, Btn_showDetail, Btn_addFriend, Btn_blockCencel}) setActive(button, false);
  // Outside an InviteWindow this is null, and the player counts as not invited.
  auto invitations = node().getAbove<InviteWindow>();
  bool isInvited = invitations && invitations->isInvited(teamId());
  setActive(Btn_invite, inviteCallback_ && !isInvited);
  setActive(invited, isInvited);
  avatar->SetReqTeamId(teamId(), teamName());
  avatar->ClearAvatarInfo();
  // `self` turns false if the row is destroyed before the avatar arrives.
  AvatarManager::Get(teamId(), node(), [self = Live(*this), onPhotoLoaded](uint64_t id, auto& info) {
    if (!self || id != self->teamId()) return;  // the row shows another player by now
    self->onAvatar(info);
    if (onPhotoLoaded) onPhotoLoaded();
  });
}

void UserListItem::onAvatar(const Ref<AvatarGuildSchema>& info) {
  // Without data, the name from Set stays, and the buttons below are still updated.
  if (info) avatar->SetReqTeamId(teamId(), info->teamName);
  avatar->SetAvatarInfo(info);
  using enum FriendType;
  auto tie = tieOf(*idName_);
  // A player who has sent a request (Requested) gets both this button, to decline, and
  // Btn_addFriend, to accept. For Requesting there is only this one, to cancel.
  setActive(Btn_breakRelation, tie == Requesting || tie == Requested || tie == Friend);
  setActive(Btn_showDetail, true);
  setActive(Btn_addFriend, tie == None || tie == Requested);
  setActive(Btn_blockCencel, tie == Block);
}

Text UserListItem::getRelation() const {
  // Blocked players get no text, whatever their rank in the guild.
  if (!idName_ || idName_->GetFriendType() == FriendType::Block) return "";
  auto rank = DataStore::instance ? DataStore::instance->GetGuildMemberType(teamId()) : GuildSchema::MemberType::None;
  auto known = FriendList::instance ? FriendList::instance->GetFriendInfo(teamId()) : nullptr;
  Text relation = "";
  // A guild rank above Waiting takes precedence over friendship. A guild member who is also a
  // friend is therefore shown with the rank.
  if (rank > GuildSchema::MemberType::Waiting)
    relation = toText(rank);
  else if (known)
    relation = toText(known->type);
  // An empty relation stays without markup, so that callers can test it with isEmpty.
  return relation.isEmpty() ? relation : Text(format("<size=18><color=#808080>{0}</color></size>", relation));
}

// --- actions

void UserListItem::whisper() {
  auto window = MainUI::chatWindow();
  // The row as a whole is a button, so blocked players must be turned away here rather than by
  // hiding something.
  if (!idName_ || !window || tieOf(*idName_) == FriendType::Block) return;
  if (auto invitations = node().getAbove<InviteWindow>()) invitations->Close();  // it would cover the chat
  window->Show(teamId(), ChatWindow::MenuCategory::Chat);
}

void UserListItem::showDetail() { MainUI::showOtherChrInfo(teamId()); }

static const char* questionFor(FriendType tie) {
  if (tie == FriendType::Requesting) return "cancelfriendrequesting.confirm";
  return tie == FriendType::Requested ? "declinefriendrequested.confirm" : "removefriend.confirm";
}

void UserListItem::breakRelation() {
  auto tie = idName_->GetFriendType();
  // Keeps the id and the relation the question was about, since both may have changed when the
  // answer comes. If a request was accepted meanwhile, "cancel the request" must not end the new
  // friendship.
  MessageWindow::ask(questionFor(tie), [tie, id = teamId()] {
    if (!FriendList::instance || FriendList::instance->IsFriend(id) != tie) return;  // the relation has changed
    FriendList::instance->end(id);
  });
}

void UserListItem::addFriend() { FriendList::request(teamId()); }

void UserListItem::cancelBlock() {
  if (!BlockedUsers::isBlocked(teamId())) return;
  // The id is captured for the same reason as in breakRelation. The chat window is redrawn only
  // after the unblocking has gone through.
  MessageWindow::ask("chat.blockuserremove", {teamName()},
                     [id = teamId()] { BlockedUsers::unblock(id, [] { MainUI::InvalidateChatWindow(); }); });
}

}  // namespace Kelvo
