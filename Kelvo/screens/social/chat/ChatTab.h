#pragma once
#include "Kelvo/screens/social/chat/ChatLog.h"
#include "Kelvo/ui/lists/TabMenu.h"

namespace Kelvo {

// Badge for unread messages of a channel. It is only turned on while the chat window is closed, and turned off when the
// player looks at the channel.
class ChatNotifierWidget : public NotifierWidget {
 public:
  void plain(Node& node);
  void watch(ChatType chatType);
  ChatType chatType() const { return chatType_; }
  int Check() override;
  void SetOff() override;
  static void clearSeenChannels();  // call it when another character signs in

 private:
  ChatType chatType_{};
};

// Badge for unread whispers with one player.
class WhisperNotifierWidget : public NotifierWidget {
 public:
  void plain(Node& node);
  void watch(uint64_t id);
  int Check() override;

 private:
  uint64_t id_ = 0;
};

// The tab of a channel. The public channel is named after the field.
class ChatTab : public TabMenu {
 public:
  FIELDS(base<TabMenu>(this))
  void plain(Node& node);
  void Set(ChatType chatType, bool selected, Callback<ChatType> pick, const Text& enteredChatFieldId);
  Live<ChatNotifierWidget> badge() const;
};

// The tab for whispers with one player.
class WhisperTab : public TabMenu {
 public:
  FIELDS(base<TabMenu>(this))
  void plain(Node& node);
  void Set(uint64_t id, bool selected, Callback<uint64_t> pick);
  Live<WhisperNotifierWidget> badge() const;

 private:
  uint64_t teamId_ = 0;
};

}  // namespace Kelvo
