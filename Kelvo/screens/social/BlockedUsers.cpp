#include "Kelvo/screens/social/BlockedUsers.h"

#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/social/chat/WhisperManager.h"
#include "Kelvo/screens/social/FriendList.h"
#include "KelvoBattleLib/messages/people/ChatMessages.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"

namespace Kelvo::BlockedUsers {

bool isBlocked(uint64_t teamId) {
  auto list = Session::blockUserInfo();
  return list && list->isBlock(teamId);
}

void block(uint64_t teamId, const Text& teamName, Callback<> onDone) {
  if (!Session::instance) return;
  auto request = make<BlockUserAdd>();
  request->teamId = teamId;
  request->teamName = teamName;
  NetMsgExtension::RequestWithLock(request, *Session::instance, [=](Session&, BlockUserAdd::Result&) {
    if (auto list = Session::blockUserInfo()) list->Add(teamId, teamName);
    if (WhisperManager::instance) WhisperManager::instance->Remove(teamId);
    auto tie = FriendList::instance ? FriendList::instance->IsFriend(teamId) : FriendType::None;
    if (tie == FriendType::Friend || tie == FriendType::Requesting) FriendList::instance->end(teamId);
    if (onDone) onDone();
  });
}

void unblock(uint64_t teamId, Callback<> onDone) {
  if (!Session::instance) return;
  auto request = make<BlockUserRemove>();
  request->teamId = teamId;
  NetMsgExtension::RequestWithLock(request, *Session::instance, [=](Session&, BlockUserRemove::Result& reply) {
    if (auto list = Session::blockUserInfo()) list->Remove(reply.teamId);
    if (onDone) onDone();
  });
}

}  // namespace Kelvo::BlockedUsers
