#pragma once
#include "Kelvo/screens/social/ChatClient.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/guild/GuildLifeMessages.h"

namespace Kelvo {

class ChatWindow : public WidgetWindow {
 public:
  ENUM(UserListTab, Family, Propose, Child, Friend = 4, Request);
  static inline Live<ChatWindow> instance;
  bool isFullOpened() const { return false; }
  using WidgetWindow::Show;
  void Show(uint64_t /*whisperTo*/, const Text& /*name*/, UserListTab /*tab*/) {}
  void Hide() {}
  void refreshTab() {}
  void doUpdateGuildChatHistory(const GuildChatHistory::Result& /*history*/) {}
};

// The last line, on the main screen.
class ChatWindowMini : public WidgetBase {};

}  // namespace Kelvo
