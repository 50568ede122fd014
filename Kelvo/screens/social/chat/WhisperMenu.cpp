/*
 * Shows one whisper conversation and the actions on its partner. Show switches to the
 * conversation's partner, asks AvatarManager for his name and photo, sets the buttons according to
 * friendship and blocking, and hands the messages to the list. The partner's id is known at once,
 * but his name may come later, so the actions work with teamId_. Blocking and leaving both end by
 * returning the window to the channels.
 */
#include "Kelvo/screens/social/chat/WhisperMenu.h"

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/screens/social/BlockedUsers.h"
#include "Kelvo/screens/social/chat/ChatLogWidget.h"
#include "Kelvo/screens/social/chat/ChatWindow.h"
#include "Kelvo/screens/social/FriendList.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/game/PhotoWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(WhisperMenu)

using SceneHelper::setActive;

// The partner is above the messages.
void WhisperMenu::plain(Node& node) {
  using namespace PlainParts;
  constexpr float line = look.icon + look.gap;
  node.add<FitContent>();
  avatar = addPart(node, "avatar", {}, Vector2::one * look.icon).add<AvatarWidget>();
  avatar->Photo = addPlain<PhotoWidget>(avatar->node(), "Photo");
  pin(avatar->node(), {0, 1}, {});
  this->name = addText(node, "name", {}, {200, look.icon}, look.normal);
  this->name->side = TextSide::Left;
  pin(this->name->node(), {0, 1}, {line, 0});
  float x = 0;
  for (auto [button, name, caption] : {std::tuple(&Btn_Leave, "Btn_Leave", "Leave"),
                                       {&Btn_Block, "Btn_Block", "Block"},
                                       {&Btn_AddFriend, "Btn_AddFriend", "Add friend"}}) {
    *button = addTextButton(node, name, {}, {88, 40}, caption);
    // Placed from the right edge leftwards, each 88 wide plus a gap, so "Leave" is the rightmost
    // and "Add friend" the leftmost.
    pin((*button)->node(), {1, 1}, {x, -look.gap});
    x -= 88 + look.gap;
  }
  list = addPlain<ChatLogList>(node, "list");
  stretch(list->node(), {0, 0}, {1, 1}, {}, {0, line});
}

void WhisperMenu::onWake() {
  GUIHelper::AddButtonHandler(Btn_AddFriend, *this, &WhisperMenu::addFriend);
  GUIHelper::AddButtonHandler(Btn_Block, *this, &WhisperMenu::block);
  GUIHelper::AddButtonHandler(Btn_Leave, *this, &WhisperMenu::leave);
}

void WhisperMenu::showName(const Text& teamName) {
  teamName_ = teamName;
  if (name) name->setText(teamName);
}

void WhisperMenu::Show(const WhisperManager::WhisperContainer& whisper) {
  setActive(Live<Node>(node()), true);
  // The old name and photo are cleared only when the partner changes, so showing the same
  // conversation again, for instance after a new message, doesn't make them flicker.
  if (std::exchange(teamId_, whisper.teamId) != whisper.teamId) {
    showName("");
    avatar->SetReqTeamId(teamId_, "");  // otherwise a press on the photo would show the previous partner
    avatar->ClearAvatarInfo();
  }
  AvatarManager::Get(teamId_, node(), [self = Live(*this)](uint64_t id, auto& info) {
    // The answer may arrive after the menu is gone or shows someone else. Without the check of the
    // id, a late answer for partner 8 would put his name above the messages of partner 9.
    if (!self || !info || id != self->teamId_) return;
    self->showName(info->teamName);
    self->avatar->SetReqTeamId(id, info->teamName);
    self->avatar->SetAvatarInfo(info);
  });
  auto tie = FriendList::instance ? FriendList::instance->IsFriend(teamId_) : FriendType::None;
  setActive(Btn_AddFriend, tie < FriendType::Friend);
  // While a request is pending the button can't be used again, and the toast gives the reason.
  GUIHelper::SetInteractable(Btn_AddFriend, tie != FriendType::Requesting, Toast::Key("friend.already_requested"));
  setActive(Btn_Block, !BlockedUsers::isBlocked(teamId_));
  list->Show(whisper.chatLogs);
}

void WhisperMenu::addFriend() { FriendList::request(teamId_); }

static void backToChannels() {
  if (auto window = ChatWindow::instance) window->Show(0, ChatWindow::MenuCategory::Chat);
}

void WhisperMenu::block() {
  // The id and name are copied when the question is asked, so the answer applies to that partner
  // even if the menu has switched to another meanwhile. The window returns to the channels from
  // the callback of block.
  MessageWindow::ask("chat.blockuseradd", {teamName_},
                     [id = teamId_, name = teamName_] { BlockedUsers::block(id, name, [] { backToChannels(); }); });
}

void WhisperMenu::leave() {
  if (WhisperManager::instance) WhisperManager::instance->Remove(teamId_);
  backToChannels();
}

}  // namespace Kelvo
