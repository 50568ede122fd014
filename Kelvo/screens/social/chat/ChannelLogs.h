#pragma once
#include "Kelvo/screens/social/chat/ChatClient.h"
#include "KelvoBattleLib/messages/guild/GuildLifeMessages.h"

namespace Kelvo {

// The messages of each channel, for the chat window. The lists hold more than the log of ChatClient.
class ChannelLogs {
 public:
  using Logs = ChatClient::Logs;
  ChannelLogs();

  // Returns the channels that the player can use now, in display order. World and Public are always available.
  static List<ChatType> open();
  // Returns the tab on which messages of this type are shown.
  static ChatType tabOf(ChatType type);

  Logs& getList(ChatType tab);                         // creates the list if it is missing
  void AddMsg(ChatType tab, const Ref<ChatLog>& log);  // ignores channels without a list
  void addLog(const Ref<ChatLog>& log);
  void setGuildHistory(const GuildChatHistory::Result& history);  // also adds the guild's news about unions

 private:
  Dict<ChatType, Logs> lists_ = empty;
};

}  // namespace Kelvo
