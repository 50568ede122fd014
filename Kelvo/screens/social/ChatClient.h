#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/screens/social/ChatLog.h"

namespace Kelvo {

ENUM(ChatType, System = -1, Public, Guild, Party, Friend, World, Global, Whisper, WaitingRoom, Pvp, Family, GuildUnion);

// What is said to the player, and by him.
class ChatClient : public Module<ChatClient> {
 public:
  using Logs = List<Ref<ChatLog>>;
  Event<uint64_t, const Text&, const Text&> onChanged;  // who spoke, and with which gesture
  virtual const Logs& ChatLogs() const = 0;
  virtual void AddMsg(const Ref<ChatLog>& log) = 0;
  virtual void Send(ChatType type, const Text& msg) = 0;
  virtual void clearLog() = 0;
  virtual void RemoveChatLogs(ChatType /*type*/) {}
};

}  // namespace Kelvo
