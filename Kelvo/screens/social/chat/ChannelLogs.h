#pragma once
#include "Kelvo/screens/social/chat/ChatClient.h"
#include "KelvoBattleLib/messages/guild/GuildLifeMessages.h"

namespace Kelvo {

// Lines of the chat window on each channel: lists of its own, which hold more than the client's log.
class ChannelLogs {
 public:
  using Logs = ChatClient::Logs;
  ChannelLogs();

  // The channels that are open to the player now, in their order. A character without ties has the first two.
  static List<ChatType> open();
  // Where a line stands first.
  static ChatType tabOf(ChatType type);

  Logs& getList(ChatType tab);                         // made when it is missing
  void AddMsg(ChatType tab, const Ref<ChatLog>& log);  // one for a channel without a list is dropped
  void hear(const Ref<ChatLog>& log);
  void setGuildHistory(const GuildChatHistory::Result& history);  // with the guild's news of its unions

 private:
  Dict<ChatType, Logs> lists_ = empty;
};

}  // namespace Kelvo
