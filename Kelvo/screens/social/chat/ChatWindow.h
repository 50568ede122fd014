#pragma once
#include <optional>

#include "Kelvo/screens/social/chat/ChannelLogs.h"
#include "Kelvo/screens/social/UserListWidget.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct EmotionData;
}

namespace Kelvo {

class ChatFindUserWidget;
class ChatLogList;
class EmotionWidget;
class GuildMarkWidget;
class GuildUnionFilterWidget;
class MacroChatWidget;
class SmartGridEx;
class WhisperMenu;
class WorldChatWidget;

// Chat window with a tab for each channel and each whisper partner, and two more pages for players and the event log.
// There is a single instance on the main screen. It always receives messages; only its panel is opened and closed.
class ChatWindow : public WidgetWindow {
 public:
  ENUM(MenuCategory, UserList, Chat, SystemLog);
  using UserListTab = Kelvo::UserListTab;
  static inline Live<ChatWindow> instance;

  Live<Node> fullPanel;
  Live<TabMenu> Btn_Chat, Btn_UserList, Btn_SystemLog, Btn_FindUser, Btn_UnionFilter, Btn_Notice, Btn_World, Btn_Global;
  Live<Button> Btn_Hide, Btn_GuildLink, Btn_Macro;
  Live<SmartGrid> chatTabGrid, whisperTabGrid, userTabGrid, systemTabGrid;
  Live<ChatLogList> chatList;
  Live<WhisperMenu> whisperMenu;
  Live<UserListWidget> userList;
  Live<SmartGridEx> systemLog;
  Live<Node> inputLine;
  Live<TextInput> input;
  Live<GuildMarkWidget> guildMark;  // shown while messages contain a link to the guild
  Live<Label> guildNotice;
  Live<Node> updatingIcon, historyIcon;
  Live<WorldChatWidget> worldChatWidget;
  Live<EmotionWidget> emotionWidget;
  Live<MacroChatWidget> macroWidget;
  Live<ChatFindUserWidget> findUser;
  Live<GuildUnionFilterWidget> unionFilter;
  float guildChatNoticeMinimizedHeight = 45;
  FIELDS(base<WidgetWindow>(this), fullPanel, Btn_Chat, Btn_UserList, Btn_SystemLog, Btn_FindUser, Btn_UnionFilter,
         Btn_Notice, Btn_Hide, Btn_World, Btn_Global, Btn_GuildLink, Btn_Macro, chatTabGrid, whisperTabGrid,
         userTabGrid, systemTabGrid, chatList, whisperMenu, userList, systemLog, inputLine, input, guildMark,
         guildNotice, updatingIcon, historyIcon, worldChatWidget, emotionWidget, macroWidget, findUser, unionFilter,
         guildChatNoticeMinimizedHeight)
  void plain(Node& node);

  using WidgetWindow::Show;
  // Opens a page. If whisperTo isn't 0, also selects the whispers with this player, and starts them if necessary.
  void Show(uint64_t whisperTo, MenuCategory category, UserListTab userListTab = UserListTab::Friend);
  void Hide();
  bool isFullOpened() const;

  void refreshTab();  // updates the available channels
  void refresh();     // updates the number of speakers
  void AddMsg(ChatType chatType, const Ref<ChatLog>& log) { logs_.AddMsg(chatType, log); }
  void SendChat(const Text& text);  // sends to the selected channel
  void doUpdateGuildChatHistory(const GuildChatHistory::Result& history);

  void selectChatTab(ChatType type);
  void selectWhisperTab(uint64_t teamId);
  void selectUserListTab(UserListTab tab);
  void selectSystemLogTab(ChatType type);
  ChatType selectedTab() const { return selectedTab_; }

  void DoInvalidate() override;
  void onWake() override;
  void onBegin() override;

 private:
  void listen();
  void onGuild(bool banned);
  void OnChat(const Ref<ChatLog>& log);
  void onLost(ChatType type, uint64_t partner);

  bool isPage(MenuCategory category) const { return isFullOpened() && curCategory_ == category; }
  void selectCategory(MenuCategory category);
  void onToggle(TabMenu& toggle);
  void selectReceiver(ChatType type, uint64_t partner = 0);
  void showParts();
  void showTabs();
  void showUsers();
  void showChat();
  void showChannel();
  void showWhisper(WhisperManager::WhisperContainer& whisper);
  void showNotice();
  void refreshSystemLog();
  void seen(ChatType channel);

  void clearInput();
  void onEmotion(Ptr<const EmotionData> emotion);
  void onSpeaker(ChatType type);
  void SetChatWorld(std::optional<ChatType> type);  // World or Global; no value turns the speaker off
  void onGuildLink();

  void getGuildChatHistory();
  Routine loadMoreHistory(int index);

  ChannelLogs logs_;
  List<ChatType> chatTabs_ = empty;
  ChatType selectedTab_ = ChatType::Public;  // Whisper while a partner is selected
  struct LostChannel {
    ChatType tab;
    Text unconfirmed;
    double since;
  };
  std::optional<LostChannel>
      lostChannel_;  // the selected channel, if it has disappeared; a party returns after a reconnect
  ChatType selectedSystemTab_ = ChatType::System;
  uint64_t selectedWhisper_ = 0;
  Text unconfirmed_ = "";  // the last message sent there, until the server sends it back
  MenuCategory curCategory_ = MenuCategory::Chat;
  UserListTab selectedUserTab_ = UserListTab::Friend;
  // Whether the newest page has been received since the player joined the guild.
  bool receivedGuildChatHistory_ = false;
  bool isRequestingHistory_ = false;
  int guildChatHistoryRemainCount_ = -1;
  Subscription friends_;
};

}  // namespace Kelvo
