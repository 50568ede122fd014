#include "Kelvo/core/data/DataStoreHandlers.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/platform/IngamePushManager.h"
#include "Kelvo/screens/characters/OtherChrInfoWindow.h"
#include "Kelvo/screens/social/BlockedUsers.h"
#include "Kelvo/screens/social/FriendList.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/messages/people/FriendMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"

// Friends who are added or removed, and where they are.
namespace Kelvo::DataStoreHandlers {

using AvatarManager::withName;
using Push = IngamePushManager::PushType;

static void push(Push type, uint64_t teamId, const Text& teamName) {
  if (auto notices = IngamePushManager::Instance) notices->PushFriend(type, teamId, teamName);
}

// Removes the notice of a friend request that has been answered or withdrawn.
static void removeRequest(const Text& name) {
  if (auto notices = IngamePushManager::Instance) notices->RemoveByData(Push::Friend_Requested, name);
}

static void onFriendAdded(DataStore&, FriendListAddNotify& message) {
  auto& list = FriendList::instance;
  if (!message.friendInfo || !list) return;
  auto entry = *message.friendInfo;
  bool wasAsked = list->IsFriend(entry.id) == FriendType::Requesting;
  list->Add(message.friendInfo);
  MainUI::InvalidateChatWindow();
  if (entry.type == FriendType::Requested && BlockedUsers::isBlocked(entry.id)) return;
  withName(entry.id, [id = entry.id, type = entry.type, wasAsked](const Text& name) {
    if (type == FriendType::Requested) return push(Push::Friend_Requested, id, name);
    if (type != FriendType::Friend) return Toast::ShowMsg(Toast::KeyWithParam("friend.request", {name}));
    removeRequest(name);
    if (wasAsked) push(Push::Friend_Accepted, id, name);
  });
}

static Push refusalBy(FriendEventType who) {
  switch (who) {
    case FriendEventType::Me:
      return Push::Friend_Request_Refused;
    case FriendEventType::Other:
      return Push::Friend_Request_Refuse;
    default:
      return Push::Friend_Request_Cancel;
  }
}

static void onFriendRemoved(DataStore&, FriendListRemoveNotify& message) {
  auto& list = FriendList::instance;
  if (!list) return;
  auto before = list->IsFriend(message.friendId);
  bool wasRequest = message.type == FriendType::Requesting || message.type == FriendType::Requested;
  bool isBlocked = BlockedUsers::isBlocked(message.friendId);
  withName(message.friendId, [=, id = message.friendId, who = message.eventType](const Text& name) {
    if (wasRequest) removeRequest(name);
    if (isBlocked) return;
    if (before != FriendType::None) push(Push::Friend_Broken, id, name);
    if (wasRequest && who != FriendEventType::None) push(refusalBy(who), id, name);
  });
  list->Remove(message.friendId);
  if (auto group = Session::socialGroup()) group->onLeave(message.friendId);
  MainUI::InvalidateChatWindow();
  if (auto window = OtherChrInfoWindow::showing(message.friendId)) window->OnRemovedFriend();
}

static void onMemberEntered(DataStore&, SocialMemberEnterNotify& message) {
  if (auto group = Session::socialGroup()) group->onEnter(message.member);
  if (message.member) AvatarManager::SetOnline(message.member->teamId, true);
}
static void onMemberLeft(DataStore&, SocialMemberLeaveNotify& message) {
  if (auto group = Session::socialGroup()) group->onLeave(message.teamId);
  AvatarManager::SetOnline(message.teamId, false);
}
static void onMemberMoved(DataStore&, SocialMemberBattleStateNotify& message) {
  if (auto group = Session::socialGroup()) group->onStateChange(message.member);
}

MessageHandlers friendHandlers() {
  return messageHandlers<onFriendAdded, onFriendRemoved, onMemberEntered, onMemberLeft, onMemberMoved>();
}

}  // namespace Kelvo::DataStoreHandlers
