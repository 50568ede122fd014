/*
 * Turns each chat message from the server into a log entry, a badge or a window. ChatClient::OnMsg
 * looks up the handler by message through chatHandlers and calls it while a team is signed in. A
 * typical handler skips blocked senders, copies the message into a ChatLine, lets ChatLog::Create
 * make the log from it, and gives that to ChatClient::addLog, which ignores null. Guild history,
 * system events and server texts bypass the log and go to their own window or store.
 */
#include "Kelvo/screens/social/chat/ChatHandlers.h"

#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/screens/social/chat/ChatClient.h"
#include "Kelvo/screens/social/chat/ChatWindow.h"
#include "Kelvo/screens/social/chat/SystemMsgStore.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/guild/GuildUnionMessages.h"
#include "KelvoBattleLib/messages/people/ChatMessages.h"
#include "KelvoBattleLib/messages/people/FamilyMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

using enum NotifierManager::NotifyType;

// A sender id of 0 stands for the player himself.
static bool isBlocked(uint64_t senderId) {
  // Without block data nobody counts as blocked.
  auto blocked = Session::blockUserInfo();
  return blocked && blocked->isBlock(senderId ? senderId : Session::teamId());
}

// Copies the fields that all chat messages have in common.
template <class T>
static ChatLine lineOf(ChatType type, const T& message) {
  return {.type = type,
          .senderId = message.senderId,
          .senderName = message.senderName,
          .msg = message.msg,
          .emotion = message.emotion};
}

static void onChannel(ChatClient& chat, ChatChannelNotify& message) {
  chat.enterChannel(message.battleStateId, message.fieldId);
}

static void onPublic(ChatClient& chat, ChatPublic::Result& message) {
  if (isBlocked(message.senderId)) return;
  auto line = lineOf(ChatType::Public, message);
  line.chaoGrade = message.chaoGrade;
  chat.addLog(ChatLog::Create(line));
  NotifierManager::Notify(Chat);
}

// Extends lineOf for messages that have a receiver. The server's time of sending is stored as the
// time of receipt, so the log does not depend on when the message arrived.
template <class T>
static ChatLine lineBetween(ChatType type, const T& message) {
  auto line = lineOf(type, message);
  line.receiver = message.receiver;
  line.receiveTime = message.sendTime;
  line.isSystemMsg = message.isSystemMsg;
  return line;
}

// The conversation and the chat log share one log object. The conversation is filled first, so it
// is up to date when addLog raises OnChat. AddChat is skipped for null, whereas addLog handles
// null itself.
static void onWhisper(ChatClient& chat, ChatWhisper::Result& message) {
  if (isBlocked(message.senderId)) return;
  auto line = lineBetween(ChatType::Whisper, message);
  line.chaoGrade = message.chaoGrade;
  auto log = ChatLog::Create(line);
  if (log) WhisperManager::instance->AddChat(log);
  chat.addLog(log);
  NotifierManager::Notify(Whisper);
}

static void onFamily(ChatClient& chat, FamilyChat::Result& message) {
  if (isBlocked(message.senderId)) return;
  chat.addLog(ChatLog::Create(lineBetween(ChatType::Family, message)));
  NotifierManager::Notify(FamilyChat);
}

// Waiting room and party messages are not checked for blocked senders: players who fight together
// must see what everyone in the group writes. They also have no badge.
static void onRoom(ChatClient& chat, DungeonRoomChat::Notify& message) {
  chat.addLog(ChatLog::Create(lineOf(ChatType::WaitingRoom, message)));
}
static void onParty(ChatClient& chat, PartyChat::Result& message) {
  chat.addLog(ChatLog::Create(lineOf(ChatType::Party, message)));
}
// Guild and union messages hold their data in a nested chat item, which must be present.
// ChatLog::Create has overloads that read it directly, so no ChatLine is needed.
static void onGuild(ChatClient& chat, GuildChat::Result& message) { chat.addLog(ChatLog::Create(*message.chat)); }
static void onUnion(ChatClient& chat, GuildUnionChat::Result& message) {
  // A muted guild is dropped before a log is made, so neither the log nor the events see it.
  if (ChatClient::IsSelectedUnionGuild(message.chat->senderGuildId)) chat.addLog(ChatLog::Create(*message.chat));
}

static void onGuildHistory(ChatClient&, GuildChatHistory::Result& message) {
  // The history goes straight to the chat window, not into the log of ChatClient. Without a window
  // it is ignored.
  if (ChatWindow::instance) ChatWindow::instance->doUpdateGuildChatHistory(message);
}

// --- world chat

// Removes the speaker that each message to the world costs.
static void takeSpeaker(bool global) {
  auto rules = Data::table<GameParameters>();
  if (!rules) return;
  // Messages to all servers cost a different item from those to the own world.
  auto type = global ? rules->ChatGlobalWorldItem : rules->ChatWorldItem;
  // The team info can be used without a check because ChatClient::OnMsg calls no handler without
  // it.
  auto& bag = *Session::getTeamInfo()->inventory;
  // The server has already sent the message at this point, so a missing item is just logged and
  // the message still appears.
  if (bag.hasMaterial(type, 1))
    bag.removeMaterial(type, 1);
  else
    Logger::warning(format("World message sent, but the bag has no speaker item {0}", type));
  Logger::log(format("material.type:{0}, num:{1}", type, bag.countMaterial(type)));
  // The player's own message therefore notifies twice, here and at the end of onWorld.
  NotifierManager::Notify(Chat);
}

static void onWorld(ChatClient& chat, ChatWorld::Result& message) {
  constexpr int always = 100'000'000;  // seconds
  auto& sender = *message.avt;
  // The cost is taken when the server sends the player's own message back, not when he sends it,
  // so a refused message costs nothing here.
  if (sender.teamId == Session::teamId()) takeSpeaker(message.globalChat);
  auto server = LoginModule::Instance ? LoginModule::Instance->gameServerAuth() : nullptr;
  // Messages within the own world are not foreign, nor are global ones while the own server is
  // unknown. A global message with worldIdx 3 is foreign on a server with ServerIdx 1, and its
  // avatar is then kept for 100,000,000 seconds, about three years.
  bool foreign = message.globalChat && server && message.worldIdx != server->ServerIdx;
  AvatarManager::UpdateAvatar(message.avt,
                              foreign ? always : AvatarManager::cachingTime);  // other servers can't be asked again
  chat.addLog(ChatLog::Create({.type = message.globalChat ? ChatType::Global : ChatType::World,
                               .senderId = sender.teamId,
                               .senderName = sender.teamName,
                               .msg = message.msg,
                               .emotion = message.emotion,
                               .chaoGrade = sender.chaoGrade,
                               .worldIdx = message.worldIdx}));
  NotifierManager::Notify(Chat);
}

// --- system messages

static void onEvent(ChatClient&, SystemMsgNotify& message) {
  if (SystemMsgStore::Instance) SystemMsgStore::Instance->Add(message.msg);
}

static void onServerText(ChatClient&, ServerMsgNotify& message) {
  using enum ServerMsgNotify::MsgType;
  // The raw text takes precedence, and the category and key are looked up if it is empty. If both
  // are empty, nothing is shown.
  auto text = message.rawMsg;
  if (text.isEmpty()) text = LocalStringMgr::getString(message.category, message.key, true);
  if (text.isEmpty()) return;
  if (message.msgType == MsgWindowOk) MessageWindow::ShowOkMsg(text);
  // Message types other than these two show nothing.
  if (message.msgType == ServerMsgNotify::MsgType::Toast) Toast::ShowMsg(text);
}

// The table is built on the first call and shared from then on. It lists functions without their
// message types, so these follow from the second parameter of each handler. A new handler takes
// effect once it is named here.
const MessageTable<ChatClient>& chatHandlers() {
  static const MessageTable<ChatClient> handlers = {
      messageHandlers<onChannel, onPublic, onWhisper, onFamily, onRoom, onParty, onGuild, onUnion, onGuildHistory,
                      onWorld, onEvent, onServerText>()};
  return handlers;
}

}  // namespace Kelvo
