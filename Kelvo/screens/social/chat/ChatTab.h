#pragma once
#include "Kelvo/screens/social/chat/ChatLog.h"
#include "Kelvo/ui/lists/TabMenu.h"

namespace Kelvo {

// Tells that a channel has a line which the player hasn't seen. It lights while the chat window is closed, and goes out
// when he looks at the channel.
class ChatNotifierWidget : public NotifierWidget {
 public:
  static void plain(Node& node);
  void watch(ChatType chatType);
  ChatType chatType() const { return chatType_; }
  int Check() override;
  void SetOff() override;
  static void forget();  // what the last character has seen

 private:
  ChatType chatType_{};
};

// Badge for whispers with one player. It lasts until the next notice.
class WhisperNotifierWidget : public NotifierWidget {
 public:
  static void plain(Node& node);
  void watch(uint64_t id);
  uint64_t id() const { return id_; }
  int Check() override;
  void SetOff() override;

 private:
  uint64_t id_ = 0;
};

// A channel. The public one bears the name of the field.
class ChatTab : public TabMenu {
 public:
  FIELDS(base<TabMenu>(this))
  static void plain(Node& node);
  void Set(ChatType chatType, bool selected, Callback<ChatType> pick, const Text& enteredChatFieldId);
  Live<ChatNotifierWidget> badge() const;
};

// Somebody with whom the player whispers.
class WhisperTab : public TabMenu {
 public:
  FIELDS(base<TabMenu>(this))
  static void plain(Node& node);
  void Set(uint64_t id, bool selected, Callback<uint64_t> pick);
  Live<WhisperNotifierWidget> badge() const;

 private:
  uint64_t teamId_ = 0;
};

}  // namespace Kelvo
