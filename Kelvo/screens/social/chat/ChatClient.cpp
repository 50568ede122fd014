/*
 * Holds the recent chat log, sends the player's messages and hands incoming ones to the handlers.
 * Received messages go from OnMsg through the handler table to addLog, which stores them and then
 * raises the events. Outgoing ones pass the checks in sendChat, get a request type that fits the
 * channel, and leave through send. A refusal by the server comes back later as an error line, or
 * as a line in the whisper conversation.
 */
#include "Kelvo/screens/social/chat/ChatClient.h"

#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/rooms/DungeonWaitingRoom.h"
#include "Kelvo/screens/social/chat/ChatHandlers.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/guild/GuildUnionMessages.h"
#include "KelvoBattleLib/messages/people/ChatMessages.h"
#include "KelvoBattleLib/messages/people/FamilyMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

// Drops messages while there is no team info. Handlers rely on this: takeSpeaker, for one, reads
// the inventory from it without a check.
void ChatClient::OnMsg(const Ref<NetMsgResult>& message) {
  if (Session::getTeamInfo()) chatHandlers().handle(*this, *message);
}

// --- log

void ChatClient::AddMsg(Logs& list, const Ref<ChatLog>& log) {
  if (!log) return;
  list.add(log);
  // One removal per added message is enough: a list of 100 grows to 101 and loses its oldest
  // entry.
  if (list.size() > MaxLog) list.removeAt(0);
}

void ChatClient::addLog(const Ref<ChatLog>& log) {
  if (!log) return;
  AddMsg(logs_, log);
  // The log is stored before the events are raised, so a listener already finds it with
  // GetLastChatLog.
  OnChat.raise(log);
  // A sender id of 0 means the player himself, so his own team id is reported.
  if (!log->emotion.isEmpty()) OnEmotion.raise(log->senderId ? log->senderId : Session::teamId(), log->emotion);
}

Ref<ChatLog> ChatClient::GetLastChatLog(ChatType type) const {
  // The test compares before it decrements, so a size of 3 visits 2, 1, 0 and an empty log visits
  // nothing.
  for (int i = logs_.size(); i-- > 0;)
    if (logs_[i]->type == type) return logs_[i];
  return nullptr;
}

ChatClient::Logs ChatClient::getFilteredChatList(ChatType tab) const {
  Logs found = empty;
  for (auto& log : logs_)
    if (filter(*log, tab)) found.add(log);
  return found;
}

void ChatClient::RemoveChatLogs(ChatType chatType) {
  // Changes just this log. Lists elsewhere that share the same messages, such as a whisper
  // conversation, keep them.
  logs_.removeIf([=](auto& log) { return log->type == chatType; });
}

void ChatClient::enterChannel(uint64_t channelId, const Text& fieldId) {
  // Both values are set before the event, so listeners that ask channelId() or fieldId() get the
  // new ones.
  channelId_ = channelId;
  fieldId_ = fieldId;
  OnChannelChanged.raise(channelId, fieldId);
}

// --- unions

bool ChatClient::IsSelectedUnionGuild(uint64_t guildId) {
  // Without a store no guild counts as muted.
  return !DataStore::instance || !DataStore::instance->IsUnionChatMuted(guildId);
}

List<uint64_t> ChatClient::GetSelectedUnionGuildIds() {
  List<uint64_t> guilds = empty;
  if (!DataStore::instance) return guilds;
  auto& store = *DataStore::instance;
  // A target guild id of 0 is skipped. Muting works both ways: a muted guild is neither shown nor
  // sent the player's messages.
  for (auto unionUid : store.GetUnionGuildUnionIdList(DataStore::myGuildId()))
    if (auto guild = store.GetUnionTargetGuildId(unionUid); guild && IsSelectedUnionGuild(guild)) guilds.add(guild);
  return guilds;
}

// --- sending

bool ChatClient::CheckCooltime() {
  auto now = TimeUtil::GetCurrentUSec();
  // The first attempt after the end of a window opens a new one, and later attempts do not move
  // its end. With a cooltime of 10, an attempt at 100 sets the end to 110; a fourth attempt at 109
  // is refused with 1 second left, and one at 110 starts afresh. Without the table the end equals
  // now, so the next call resets the count and nothing is refused.
  if (now >= chatCool_rechargeTime_) {
    auto rules = Data::table<GameParameters>();
    chatCool_used_ = 0;
    chatCool_rechargeTime_ = now + uint32_t(rules ? rules->ChatWorldCooltime : 0);
  }
  if (++chatCool_used_ <= MaxChatInCooltime) return true;
  Toast::ShowMsg(Toast::KeyWithParam("chat.cooltime", {chatCool_rechargeTime_ - now}));
  return false;
}

template <class M>
void ChatClient::send(ChatType type, const Ref<M>& request, uint64_t targetId) {
  auto onError = [=](ChatClient& self, const ReqError& error) {
    // No server error means that there was no answer with a reason, so listeners of onLost get the
    // channel and receiver instead of an error line.
    if (!error.serverError) return self.onLost.raise(type, targetId);
    auto& reason = error.serverError->msg;
    if (type == ChatType::Whisper) return self.whispers_.AddError(targetId, reason);
    // Errors for the remaining channels, such as Family or World, are shown on Public.
    bool ownTab = type == ChatType::Guild || type == ChatType::GuildUnion || type == ChatType::Party;
    self.addLog(ChatLog::Error(ownTab ? type : ChatType::Public, reason));
  };
  NetMsgExtension::Request(request, *this, nullptr, onError);
}

bool ChatClient::sendChat(ChatType type, const Text& msg, const Text& emotion, uint64_t targetId) {
  bool isBlank = trim(msg.view()).empty() && emotion.isEmpty();  // would show an empty balloon to others
  // The cooldown is checked last because CheckCooltime counts each call; a blank or disabled
  // message must not use up an attempt.
  if (!EnableChat || isBlank || !CheckCooltime()) return false;
  auto fillAndSend = [&](auto request) {
    request->msg = msg;
    request->emotion = emotion;
    send(type, request, targetId);
    // True means that the request was handed over. A refusal by the server arrives later, in the
    // error callback of send.
    return true;
  };
  switch (type) {
    case ChatType::Guild:
      return fillAndSend(make<GuildChat>());
    case ChatType::Party:
      return fillAndSend(make<PartyChat>());
    case ChatType::Family:
      return fillAndSend(make<FamilyChat>());
    case ChatType::World:
    case ChatType::Global: {
      auto request = make<ChatWorld>();
      request->globalChat = type == ChatType::Global;
      return fillAndSend(request);
    }
    case ChatType::Whisper: {
      auto request = make<ChatWhisper>();
      request->receiver = targetId;
      return fillAndSend(request);
    }
    case ChatType::GuildUnion: {
      auto request = make<GuildUnionChat>();
      request->guildIds = GetSelectedUnionGuildIds();
      return fillAndSend(request);
    }
    case ChatType::WaitingRoom: {
      // The room is looked up after the cooldown check, so an attempt without a room still counts.
      auto room = WindowManager::get<DungeonWaitingRoom>(false);
      if (!room) return false;
      auto request = make<DungeonRoomChat>();
      request->roomId = room->roomId;
      request->msg = msg;
      send(type, request, 0);
      return true;
    }
    // Public and the types without a case of their own, such as System, end up here.
    default:
      return fillAndSend(make<ChatPublic>());
  }
}

}  // namespace Kelvo
