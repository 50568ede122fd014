#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/screens/social/chat/ChatLog.h"

namespace Kelvo {

// The character's whispers, by partner. The device stores the partners, but not the messages. Owned by ChatClient,
// which adds each whisper here.
class WhisperManager : public Living {
 public:
  // The whispers with one partner.
  struct WhisperContainer : Object {
    uint64_t teamId = 0;
    List<Ref<ChatLog>> chatLogs = empty;  // oldest first
    bool isUnread = false;                // until the player looks at the messages

    void OnChat(const Ref<ChatLog>& log);  // ignores messages without text and emotion
    void OnChat(const Text& msg);          // adds a message from the client itself
  };

  static inline Live<WhisperManager> instance;
  WhisperManager() { instance = *this; }

  Event<uint64_t> onUpdateChanged;  // partner to whose whispers the client has added a message itself

  void init();   // loads the partners of the signed-in character; no-op if he is still the same
  void clear();  // called when a character is selected

  void AddChat(const Ref<ChatLog>& log);
  // Adds the partner if necessary, and a message from the client itself unless the text is empty.
  void AddChat(uint64_t id, const Text& msg);
  void AddError(uint64_t targetId, const Text& serverErrorMsg);
  void Remove(uint64_t user);

  const List<Ref<WhisperContainer>>& Whispers() const { return whispers_; }  // oldest conversation first
  Ref<WhisperContainer> Get(uint64_t id) const;
  bool ExistUser(uint64_t id) const { return bool(Get(id)); }
  List<uint64_t> TeamIds() const { return whispers_.convertAll(&WhisperContainer::teamId); }
  uint64_t FirstUser() const { return whispers_.isEmpty() ? 0 : whispers_.first()->teamId; }
  int countUnread() const { return whispers_.count(&WhisperContainer::isUnread); }  // counts partners

 private:
  WhisperContainer& getOrAdd(uint64_t id);
  void saveCurrentUsers() const;

  List<Ref<WhisperContainer>> whispers_ = empty;
  uint64_t teamId_ = 0;  // the character to whom the whispers belong
};

}  // namespace Kelvo
