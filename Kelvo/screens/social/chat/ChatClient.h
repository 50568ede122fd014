#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/core/OnceEvent.h"
#include "Kelvo/net/IReceiveFilter.h"
#include "Kelvo/screens/social/chat/ChatLog.h"
#include "Kelvo/screens/social/chat/WhisperManager.h"

namespace Kelvo {

// Chat with the server. The player's own lines come back from there like all others.
class ChatClient : public Module<ChatClient>, public IReceiveFilter {
 public:
  using Logs = List<Ref<ChatLog>>;
  static constexpr int MaxLog = 100;
  static constexpr int MaxChatInCooltime = 3;

  bool EnableChat = true;  // false refuses everything that he says, without a word
  Text LastWhisperTarget;

  OnceEvent<const Ref<ChatLog>&> OnChat;              // a new line
  Event<ChatType, uint64_t> onLost;                   // a line, with the link; whom it was for
  OnceEvent<uint64_t, const Text&> OnEmotion;         // who shows which one; after its line
  OnceEvent<uint64_t, const Text&> OnChannelChanged;  // channel and field
  uint64_t channelId() const { return channelId_; }
  const Text& fieldId() const { return fieldId_; }

  // Whether the line has gone out. Only a whisper has somebody it is for.
  bool sendChat(ChatType type, const Text& msg, const Text& emotion = "", uint64_t targetId = 0);
  // Counts each try, over all channels. Tells the player how long he has to wait.
  bool CheckCooltime();

  // The oldest first; no more than MaxLog.
  const Logs& ChatLogs() const { return logs_; }
  static void AddMsg(Logs& list, const Ref<ChatLog>& log);
  void hear(const Ref<ChatLog>& log);  // adds a line and tells of it; none is nothing
  Ref<ChatLog> GetLastChatLog() const { return logs_.get(logs_.size() - 1); }
  Ref<ChatLog> GetLastChatLog(ChatType type) const;
  static bool filter(const ChatLog& log, ChatType tab) { return log.type == tab || log.type == ChatType::System; }
  Logs getFilteredChatList(ChatType tab) const;
  void RemoveChatLogs(ChatType chatType);
  void clearLog() { logs_.clear(); }

  static bool IsSelectedUnionGuild(uint64_t guildId);  // its lines aren't muted
  static List<uint64_t> GetSelectedUnionGuildIds();    // those that hear what he says to the union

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
