#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/screens/social/chat/ChatLog.h"

namespace Kelvo {

// Whom the character whispers with. This device remembers the partners, not what was said. The chat client owns it, and
// files each whisper here.
class WhisperManager : public Living {
 public:
  // Conversation with one of them.
  struct WhisperContainer : Object {
    uint64_t teamId = 0;
    List<Ref<ChatLog>> chatLogs = empty;  // the oldest first

    void OnChat(const Ref<ChatLog>& log);  // one with neither text nor emotion is nothing
    void OnChat(const Text& msg);          // what the client says itself
    uint32_t GetLastChatReceiveTime() const { return chatLogs.isEmpty() ? 0 : chatLogs.last()->receiveTime; }
  };

  static inline Live<WhisperManager> instance;
  WhisperManager() { instance = *this; }

  Event<uint64_t> onUpdateChanged;  // with whom the client itself has said something

  void init();   // reads those of the signed-in character; for the same one, all that was said stays
  void clear();  // a character was chosen

  void AddChat(const Ref<ChatLog>& log);
  // Begins with somebody, and says a text there unless it is empty.
  void AddChat(uint64_t id, const Text& msg);
  void AddError(uint64_t targetId, const Text& serverErrorMsg);
  void Remove(uint64_t user);

  const List<Ref<WhisperContainer>>& Whispers() const { return whispers_; }  // in the order in which they began
  Ref<WhisperContainer> Get(uint64_t id) const;
  bool ExistUser(uint64_t id) const { return bool(Get(id)); }
  List<uint64_t> TeamIds() const { return whispers_.convertAll(&WhisperContainer::teamId); }
  uint64_t FirstUser() const { return whispers_.isEmpty() ? 0 : whispers_.first()->teamId; }
  uint32_t LastReceiveTime() const;

 private:
  WhisperContainer& getOrAdd(uint64_t id);
  void saveCurrentUsers() const;

  List<Ref<WhisperContainer>> whispers_ = empty;
  uint64_t teamId_ = 0;  // of the character they belong to
};

}  // namespace Kelvo
