#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/net/IReceiveFilter.h"
#include "Kelvo/screens/social/chat/ChatLog.h"
#include "Kelvo/screens/social/chat/WhisperManager.h"

namespace Kelvo {

// Sends and receives chat messages. The player's own messages appear when the server sends them back.
class ChatClient : public Module<ChatClient>, public IReceiveFilter {
 public:
  using Logs = List<Ref<ChatLog>>;
  static constexpr int MaxLog = 100;
  static constexpr int MaxChatInCooltime = 3;

  bool EnableChat = true;  // if false, everything that the player sends is silently refused
  Text LastWhisperTarget;

  Event<const Ref<ChatLog>&> OnChat;              // raised for each new message
  Event<ChatType, uint64_t> onLost;               // a message was lost with the connection; channel and receiver
  Event<uint64_t, const Text&> OnEmotion;         // player and emotion; raised after the message
  Event<uint64_t, const Text&> OnChannelChanged;  // the new channel and its field
  uint64_t channelId() const { return channelId_; }
  const Text& fieldId() const { return fieldId_; }

  // Returns whether the message was sent. Only whispers have a target.
  bool sendChat(ChatType type, const Text& msg, const Text& emotion = "", uint64_t targetId = 0);
  // Counts each attempt to send, on all channels together. If it returns false, shows a toast with the remaining time.
  bool CheckCooltime();

  // Oldest first, at most MaxLog.
  const Logs& ChatLogs() const { return logs_; }
  static void AddMsg(Logs& list, const Ref<ChatLog>& log);
  void addLog(const Ref<ChatLog>& log);  // adds a message and raises the events; ignores null
  Ref<ChatLog> GetLastChatLog() const { return logs_.get(logs_.size() - 1); }
  Ref<ChatLog> GetLastChatLog(ChatType type) const;
  static bool filter(const ChatLog& log, ChatType tab) { return log.type == tab || log.type == ChatType::System; }
  Logs getFilteredChatList(ChatType tab) const;
  void RemoveChatLogs(ChatType chatType);
  void clearLog() { logs_.clear(); }

  static bool IsSelectedUnionGuild(uint64_t guildId);  // whether the messages of this guild are shown
  static List<uint64_t> GetSelectedUnionGuildIds();    // guilds that receive the player's messages to the union

  void enterChannel(uint64_t channelId, const Text& fieldId);
  void OnMsg(const Ref<NetMsgResult>& message) override;
  Routine Init() override { co_return; }

 private:
  template <class M>
  void send(ChatType type, const Ref<M>& request, uint64_t targetId);

  Logs logs_ = empty;
  WhisperManager whispers_;
  uint64_t channelId_ = 0;
  Text fieldId_;
  int chatCool_used_ = 0;
  uint32_t chatCool_rechargeTime_ = 0;  // Unix seconds
};

}  // namespace Kelvo
