/*
 * Files whispers under the other player, whoever sent them, and tracks which conversations are
 * unread. init loads the partners saved for the signed-in character; afterwards the list is saved
 * again when a partner is added or removed, but not for each message. Messages from the server and
 * from the client itself both go through getOrAdd, so a conversation starts with its first
 * message.
 */
#include "Kelvo/screens/social/chat/WhisperManager.h"

#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/social/chat/ChatClient.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/base/Split.h"

namespace Kelvo {

void WhisperManager::WhisperContainer::OnChat(const Ref<ChatLog>& log) {
  if (log && !(log->msg.isEmpty() && log->emotion.isEmpty())) ChatClient::AddMsg(chatLogs, log);
}
void WhisperManager::WhisperContainer::OnChat(const Text& msg) {
  if (!msg.isEmpty()) OnChat(ChatLog::Create({.type = ChatType::Whisper, .msg = msg}));
}

void WhisperManager::init() {
  if (teamId_ == Session::teamId()) return;
  // Must come before the assignment, since clear sets teamId_ back to 0.
  clear();
  teamId_ = Session::teamId();
  auto saved = ClientSaveData::HeroDependency::Get<WhisperManager>(teamId_);
  for (auto part : split(saved, ",")) {
    uint64_t id = 0;
    // Skips unreadable and repeated parts: "12,x,12" gives one conversation, with 12.
    if (!tryParse(part, id) || ExistUser(id)) continue;
    whispers_.add(make<WhisperContainer>())->teamId = id;
  }
}

void WhisperManager::clear() {
  whispers_.clear();
  teamId_ = 0;
  NotifierManager::Notify(NotifierManager::NotifyType::Whisper);
}

void WhisperManager::saveCurrentUsers() const {
  ClientSaveData::HeroDependency::Set(Session::teamId(), Text(typeName<WhisperManager>()), join(TeamIds(), ","));
}

WhisperManager::WhisperContainer& WhisperManager::getOrAdd(uint64_t id) {
  if (auto known = Get(id)) return *known;
  auto added = whispers_.add(make<WhisperContainer>());
  added->teamId = id;
  saveCurrentUsers();
  return *added;
}

void WhisperManager::AddChat(const Ref<ChatLog>& log) {
  auto player = Session::teamId();
  // For player 7, a log from 7 to 9 and one from 9 to 7 both belong to partner 9. Sender 0 counts
  // as the player.
  auto partner = log->senderId == 0 || log->senderId == player ? log->receiver : log->senderId;
  if (!partner || partner == player) return;
  auto& whispers = getOrAdd(partner);
  whispers.OnChat(log);
  // Only the partner's messages set the mark, and a reply by the player doesn't remove it.
  whispers.isUnread |= log->senderId == partner;
}

void WhisperManager::AddChat(uint64_t id, const Text& msg) {
  if (!id) return;
  getOrAdd(id).OnChat(msg);
  onUpdateChanged.raise(id);
}

void WhisperManager::AddError(uint64_t targetId, const Text& serverErrorMsg) {
  if (auto text = ChatLog::errorText(serverErrorMsg); !text.isEmpty()) AddChat(targetId, text);
}

void WhisperManager::Remove(uint64_t user) {
  if (!whispers_.removeIf([=](auto& one) { return one->teamId == user; })) return;
  saveCurrentUsers();
  NotifierManager::Notify(NotifierManager::NotifyType::Whisper);
}

Ref<WhisperManager::WhisperContainer> WhisperManager::Get(uint64_t id) const {
  return id ? whispers_.getIf([=](auto& one) { return one->teamId == id; }) : nullptr;
}

}  // namespace Kelvo
