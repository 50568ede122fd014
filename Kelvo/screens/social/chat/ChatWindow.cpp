/*
 * Runs the chat window: connects its controls, keeps track of the selected page, channel or
 * whisper partner, and fills the visible parts. Most presses and events change a few fields and
 * call Invalidate; DoInvalidate then reads the open channels again, corrects the selection and
 * draws from it. The selection is the pair selectedTab_ and selectedWhisper_, which selectReceiver
 * sets and which drawing and sending both read. Typed text goes through SendChat to ChatClient and
 * comes back through OnChat, which stores the message and drops the copy kept in case it is lost.
 * Older guild messages are requested here, but they arrive through doUpdateGuildChatHistory.
 */
#include "Kelvo/screens/social/chat/ChatWindow.h"

#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/core/data/FamilyList.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/platform/IngamePushManager.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/guild/unions/GuildUnionFilterWidget.h"
#include "Kelvo/screens/guild/unions/UnionWidget.h"
#include "Kelvo/screens/social/chat/BadWordChecker.h"
#include "Kelvo/screens/social/chat/ChatFindUserWidget.h"
#include "Kelvo/screens/social/chat/ChatLogWidget.h"
#include "Kelvo/screens/social/chat/ChatTab.h"
#include "Kelvo/screens/social/chat/ChatWindowMini.h"
#include "Kelvo/screens/social/chat/EmotionWidget.h"
#include "Kelvo/screens/social/chat/MacroChatWidget.h"
#include "Kelvo/screens/social/chat/SystemLogItem.h"
#include "Kelvo/screens/social/chat/WhisperMenu.h"
#include "Kelvo/screens/social/chat/WorldChatWidget.h"
#include "Kelvo/screens/social/FriendList.h"
#include "Kelvo/screens/social/SocialWidget.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/game/GuildMarkWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/Layer.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/util/Global.h"

namespace Kelvo {

RECORDS(ChatWindow)

using SceneHelper::setActive;
using enum ChatWindow::MenuCategory;
using PushType = IngamePushManager::PushType;

// Asks the session at each call, so callers notice that the player has joined or left a guild even
// before onGuild is raised.
static bool isGuildMember() {
  auto state = Session::guildJoinState();
  return GuildJoinStateSchema::hasJoinedGuild(state, GuildSchema::MemberType::Member);
}

// --- lifecycle

void ChatWindow::onWake() {
  instance = *this;
  ChatNotifierWidget::clearSeenChannels();
  Layer::add(fullPanel, *this, &ChatWindow::Hide);
  // The layer flips the toggle instead of hiding the finder, because showParts derives the
  // finder's visibility from the button. Hiding the node alone would bring it back at the next
  // redraw. A finder therefore needs its button.
  if (findUser) Layer::add(findUser->node(), *this, [](ChatWindow& self) { self.onToggle(*self.Btn_FindUser); });
  // Only the first pair names its type; the other braces take theirs from it. The lambda copies
  // the category, since the loop variables are gone when a tab is pressed.
  for (auto [tab, category] : {std::pair(Btn_Chat, Chat), {Btn_UserList, UserList}, {Btn_SystemLog, SystemLog}})
    if (tab) tab->callback.add(*this, [=](ChatWindow& self, TabMenu&) { self.selectCategory(category); });
  for (auto& tab : {Btn_FindUser, Btn_UnionFilter, Btn_Notice})
    if (tab) tab->callback.add(*this, &ChatWindow::onToggle);
  for (auto [tab, type] : {std::pair(Btn_World, ChatType::World), {Btn_Global, ChatType::Global}})
    if (tab) tab->callback.add(*this, [=](ChatWindow& self, TabMenu&) { self.onSpeaker(type); });
  GUIHelper::AddButtonHandler(Btn_Hide, *this, &ChatWindow::Hide);
  GUIHelper::AddButtonHandler(Btn_GuildLink, *this, &ChatWindow::onGuildLink);
  GUIHelper::AddButtonHandler(Btn_Macro, *this,
                              [](ChatWindow& self) { self.macroWidget->Show(!self.macroWidget->isActive()); });
  input->limit = TextLength::Chat;
  input->onChanged.add(*this, [](ChatWindow& self, const Text&) { GUIHelper::RemoveTagOfInput(*self.input); });
  // Uses onSubmit, since any other press or a lost connection raises onEnd as well.
  input->onSubmit.add(*this, &ChatWindow::SendChat);
  if (findUser) findUser->onFound.add(*this, [](ChatWindow& self) { self.Btn_FindUser->setSelected(false); });
  setActive(guildMark, false);
  setActive(historyIcon, false);
  SetChatWorld({});
}

void ChatWindow::onBegin() {
  Hide();
  // This callback isn't tied to an owner as the handlers added with *this are, so it checks itself
  // whether the window still exists.
  if (emotionWidget)
    emotionWidget->init([self = Live(*this)](Ptr<const EmotionData> emotion) {
      if (self) self->onEmotion(emotion);
    });
  // Skipping the redraw loses nothing: Show and selectCategory both redraw the page when the
  // player comes to it.
  auto redrawUsers = [](ChatWindow& self) {
    if (self.isPage(UserList)) self.Invalidate();
  };
  friends_ = FriendList::Subscribe([=, self = Live(*this)](auto&) {
    if (self) redrawUsers(*self);
  });
  FriendList::onMet.add(*this, redrawUsers);
  FamilyList::onChanged.add(*this, [=](ChatWindow& self, FamilyList&) { redrawUsers(self); });
  // A reward may contain speakers, so only their number is updated, without drawing the page
  // again.
  Session::onApplyReward.add(*this, [](ChatWindow& self, const Ref<RewardInfo>&) { self.refresh(); });
  if (DataStore::instance) DataStore::instance->GuildInfoChanged.add(*this, &ChatWindow::onGuild);
  if (auto events = SystemMsgStore::Instance)
    events->onLogAdded.add(*this, [](ChatWindow& self, auto&) {
      if (self.isPage(SystemLog)) self.Invalidate();
    });
  if (auto chat = ChatClient::Instance) {
    chat->OnChat.add(*this, &ChatWindow::OnChat);
    chat->onLost.add(*this, &ChatWindow::onLost);
    // The public channel's tab shows the name of the field, so this redraws the tabs on every page
    // and also while the window is closed.
    chat->OnChannelChanged.add(*this, [](ChatWindow& self, uint64_t, const Text&) { self.Invalidate(); });
  }
  if (auto whispers = WhisperManager::instance)
    whispers->onUpdateChanged.add(*this, [](ChatWindow& self, uint64_t) { self.Invalidate(); });
  // Sets the first selection and also requests the first redraw, which creates the tabs although
  // the panel is closed.
  selectChatTab(ChatType::Public);
}

bool ChatWindow::isFullOpened() const { return fullPanel && fullPanel->active(); }

void ChatWindow::Show(uint64_t whisperTo, MenuCategory category, UserListTab userListTab) {
  node().setActive(true);
  setActive(fullPanel, true);
  setActive(historyIcon, false);
  if (TutorialMgr::Instance) TutorialMgr::Instance->ShowTutorial(fullPanel, TutorialInfoType::Info_02);
  UserLists::loadGuild(*this, updatingIcon);
  curCategory_ = category;
  // For the other pages the argument is ignored, and the people page keeps the tab it had.
  if (category == UserList) selectedUserTab_ = userListTab;
  SetChatWorld({});
  auto whispers = WhisperManager::instance;
  // A new partner has to be added before he is selected. DoInvalidate takes a partner whom
  // WhisperManager doesn't know for a lost one and would switch to the first channel.
  if (whisperTo && whispers && !whispers->ExistUser(whisperTo)) whispers->AddChat(whisperTo, "");
  // Updates chatTabs_ before the selection below looks into it.
  refreshTab();
  // Without a partner, any whisper that was selected is left, since selectReceiver then gets 0 as
  // the partner. The previous channel is kept if it is still open; otherwise the first one is
  // taken, so at least one channel has to be open.
  if (whisperTo)
    selectReceiver(ChatType::Whisper, whisperTo);
  else
    selectReceiver(chatTabs_.contains(selectedTab_) ? selectedTab_ : chatTabs_.first());
  chatList->toNewest();
  whisperMenu->list->toNewest();
  setActive(macroWidget, false);
  auto menu = MainUI::mainMenuWindow();
  if (menu && menu->chatMini) setActive(menu->chatMini->macroWidget, false);
  if (menu) {  // closes the lists that the chat would partly cover
    menu->CloseToggleMenu();
    for (Live<MenuDropDown> list : std::initializer_list<Live<MenuDropDown>>{menu->socialWidget, menu->unionWidget})
      if (list) list->Hide();
  }
  // While the panel was closed, DoInvalidate stopped after the tabs, so the page may still show
  // old content until this call.
  InvalidateNow();
}

void ChatWindow::Hide() {
  // Also forgets the unconfirmed message, so onLost has nothing to put back into the input after
  // the window was closed.
  clearInput();
  if (findUser) findUser->Clear();  // otherwise the end of the input would start a search
  setActive(fullPanel, false);
  if (Btn_FindUser) Btn_FindUser->setSelected(false);
}

// --- selection

void ChatWindow::selectCategory(MenuCategory category) {
  // Pressing the tab of the current page has no effect. Without this check it would turn off a
  // speaker that the player has just chosen.
  if (category == curCategory_) return;
  curCategory_ = category;
  SetChatWorld({});
  Invalidate();
  if (category == UserList && TutorialMgr::Instance)
    TutorialMgr::Instance->ShowTutorial(fullPanel, TutorialInfoType::Info_03);
}

// Shared by the finder, the allies filter and the guild's notice. It only flips the button and
// asks for a redraw; showParts and showNotice read the button's state and show or hide what
// belongs to it. The finder is emptied when it opens, not when it closes.
void ChatWindow::onToggle(TabMenu& toggle) {
  toggle.setSelected(!toggle.selected());
  if (&toggle == Btn_FindUser.get() && toggle.selected()) findUser->Clear();
  Invalidate();
}

// DoInvalidate calls this too, so a changed list leads to one more redraw. That one finds both
// lists equal and asks for no other.
void ChatWindow::refreshTab() {
  auto before = std::exchange(chatTabs_, ChannelLogs::open());
  if (chatTabs_ != before) Invalidate();
  for (auto tab : chatTabs_) logs_.getList(tab);  // only channels that have a list store messages
}

// Clears the input and ends typing if the receiver changes, since the text was meant for the previous one.
void ChatWindow::selectReceiver(ChatType type, uint64_t partner) {
  // The partner has to be compared as well: going from whispers with player 7 to those with player
  // 9 leaves the type at Whisper. Selecting the same receiver again keeps the typed text.
  if (selectedTab_ != type || selectedWhisper_ != partner) {
    clearInput();
    if (input && input->isSelected()) EventSystem::current()->select(nullptr);
  }
  selectedTab_ = type;
  selectedWhisper_ = partner;
  // Any selection gives up the return to a lost channel. For this reason DoInvalidate stores its
  // record after selecting the substitute, and copies it before selecting the channel that came
  // back.
  lostChannel_.reset();
}
void ChatWindow::selectChatTab(ChatType type) {
  selectReceiver(type);
  chatList->toNewest();
  Invalidate();
}
void ChatWindow::selectWhisperTab(uint64_t teamId) {
  selectReceiver(ChatType::Whisper, teamId);
  whisperMenu->list->toNewest();
  Invalidate();
}
void ChatWindow::selectUserListTab(UserListTab tab) {
  selectedUserTab_ = tab;
  Invalidate();
}
void ChatWindow::selectSystemLogTab(ChatType type) {
  selectedSystemTab_ = type;
  Invalidate();
}

// --- content

void ChatWindow::refresh() {
  if (worldChatWidget) worldChatWidget->UpdateItemCount();
}

// The order matters: first the open channels, then a valid selection, then the tabs, and last the
// page. Each step reads what the one before has settled.
void ChatWindow::DoInvalidate() {
  // In seconds, as long as the server waits for a reconnect. A party that appears later is another one.
  constexpr double timeout = 60;
  refreshTab();
  // A channel that disappeared at second 100 can still be selected again at second 160, but no
  // longer at 161.
  if (lostChannel_ && frameTime.sinceStart > lostChannel_->since + timeout) lostChannel_.reset();
  // A partner is looked up in WhisperManager and a channel in chatTabs_. Without a manager, a
  // selected partner counts as gone.
  bool isThere = selectedWhisper_ ? WhisperManager::instance && WhisperManager::instance->ExistUser(selectedWhisper_)
                                  : chatTabs_.contains(selectedTab_);
  if (!isThere) {
    // Built before selectChatTab, which clears unconfirmed_ through clearInput, and stored after
    // it, since selecting resets lostChannel_.
    LostChannel gone{selectedTab_, unconfirmed_, frameTime.sinceStart};
    selectChatTab(chatTabs_.first());
    lostChannel_ = gone;
  } else if (lostChannel_ && chatTabs_.contains(lostChannel_->tab) && input->text().isEmpty() && !input->isSelected()) {
    // Reached only if the input is empty and not in use, so the return never takes away a text
    // that is being typed. The copy is needed because selectChatTab resets lostChannel_ before the
    // text is put back.
    auto gone = *lostChannel_;
    selectChatTab(gone.tab);
    input->setText(gone.unconfirmed);
  }
  showTabs();  // the badges are updated even while the window is closed
  if (!isFullOpened()) return;
  showParts();
  refresh();
  if (curCategory_ == UserList)
    showUsers();
  else if (curCategory_ == SystemLog)
    refreshSystemLog();
  else
    showChat();
  showNotice();
}

// Derives what is visible from the page, the selection and the toggle buttons. Other methods only
// change those and invalidate; showing a part directly would last until the next redraw.
void ChatWindow::showParts() {
  bool isChat = curCategory_ == Chat;
  for (auto [tab, category] : {std::pair(Btn_Chat, Chat), {Btn_UserList, UserList}, {Btn_SystemLog, SystemLog}})
    if (tab) tab->setSelected(category == curCategory_);
  for (auto& grid : {chatTabGrid, whisperTabGrid}) grid->setVisible(isChat);
  userTabGrid->setVisible(curCategory_ == UserList);
  systemTabGrid->setVisible(curCategory_ == SystemLog);
  systemLog->setVisible(curCategory_ == SystemLog);
  setActive(userList, curCategory_ == UserList);
  setActive(inputLine, isChat);
  setActive(emotionWidget, isChat);
  // The channel list and the whisper list share the same place, and whether a partner is selected
  // decides between them.
  setActive(chatList, isChat && !selectedWhisper_);
  setActive(whisperMenu, isChat && selectedWhisper_);
  // Only closes the list of macros. Btn_Macro opens it, and a redraw of the chat page leaves it as
  // it is.
  if (!isChat) setActive(macroWidget, false);
  setActive(findUser, Btn_FindUser && Btn_FindUser->selected());
  setActive(Btn_Global, !ContentsLockManager::isLocked(ContentLockType::GlobalChat, false));
  bool hasAllies = isChat && selectedTab_ == ChatType::GuildUnion;
  // Turned off on leaving the union channel, so the filter is closed when the player comes back to
  // it.
  if (!hasAllies && Btn_UnionFilter) Btn_UnionFilter->setSelected(false);
  setActive(Btn_UnionFilter, hasAllies && unionFilter);
  bool filters = Btn_UnionFilter && Btn_UnionFilter->selected();
  setActive(unionFilter, filters);
  if (filters) unionFilter->DoInvalidate();
}

static void removeNotices(std::initializer_list<PushType> types) {
  if (auto notices = IngamePushManager::Instance)
    for (auto type : types) notices->Remove(type);
}

void ChatWindow::showTabs() {
  auto pick = whileAlive(*this, &ChatWindow::selectChatTab);
  auto field = ChatClient::Instance ? ChatClient::Instance->fieldId() : Text("");
  auto selected = selectedWhisper_ ? ChatType::Whisper : selectedTab_;
  chatTabGrid->show<ChatTab>(chatTabs_,
                             [=](ChatType type, ChatTab& tab) { tab.Set(type, type == selected, pick, field); });
  auto pickWhisper = whileAlive(*this, &ChatWindow::selectWhisperTab);
  whisperTabGrid->show<WhisperTab>(
      WhisperManager::instance ? WhisperManager::instance->TeamIds() : List<uint64_t>(empty),
      [=, partner = selectedWhisper_](uint64_t id, WhisperTab& tab) { tab.Set(id, id == partner, pickWhisper); });

  // The whispers get the height that the channels leave free.
  if (!chatTabGrid->scroll || !whisperTabGrid->scroll) return;
  auto& cells = *chatTabGrid->node().get<GridLayout>();
  // With cells 40 high, a spacing of 4 and a padding of 4 above and below, five channels need (40
  // + 4) * 5 + 8 = 228. The spacing is counted after the last cell too.
  float height = (cells.cell().y + cells.spacing().y) * float(chatTabs_.size()) + cells.padding().total(Axis::Vertical);
  Rect::of(chatTabGrid->scroll->node()).setSize(Axis::Vertical, height);
  // Fills the column except for that height at its top, where the channels are.
  PlainParts::stretch(whisperTabGrid->scroll->node(), {0, 0}, {1, 1}, {}, {0, height});
}

void ChatWindow::showUsers() {
  using enum UserListTab;
  List<UserListTab> tabs = {Family, Propose, Child, Guild, Friend, Request, Recents, NearBy};
  // Compares enum values, so it removes whatever comes up to Child in UserListTab. A new value
  // placed before Child would disappear with the family's tabs.
  if (ContentsLockManager::isLocked(ContentLockType::Family, false))
    tabs.removeIf([](auto tab) { return tab <= Child; });
  auto pick = whileAlive(*this, &ChatWindow::selectUserListTab);
  userTabGrid->show<ChatUserTab>(tabs, [=, selected = selectedUserTab_](UserListTab tab, ChatUserTab& row) {
    row.Set(tab, tab == selected, pick);
  });
  userList->Show(selectedUserTab_);
  // Opening the page is enough to remove these notices, whichever of its tabs is selected.
  removeNotices({PushType::Friend_Accepted, PushType::Friend_Broken});
}

// Reuses ChatTab for two fixed types. Neither is the public channel, so no field name is passed.
void ChatWindow::refreshSystemLog() {
  auto pick = whileAlive(*this, &ChatWindow::selectSystemLogTab);
  systemTabGrid->show<ChatTab>(
      List<ChatType>{ChatType::System, ChatType::Pvp},
      [=, selected = selectedSystemTab_](ChatType type, ChatTab& tab) { tab.Set(type, type == selected, pick, ""); });
  // Without a store for Pvp, its tab falls back to the general events. If that store is missing as
  // well, the grid keeps its rows.
  if (selectedSystemTab_ == ChatType::Pvp && PvpSystemMsgStore::Instance) {
    PvpSystemMsgStore::Instance->refresh();
    SystemLogItem::show<PvpSystemMsgStore>(*systemLog);
  } else if (SystemMsgStore::Instance) {
    SystemLogItem::show<SystemMsgStore>(*systemLog);
  }
  // Goes back to the start at every redraw, including one caused by a new event while the player
  // reads further down.
  systemLog->setPos(0);
}

void ChatWindow::showChat() {
  setActive(Btn_GuildLink, isGuildMember());
  // Takes the mark away from a player who has left his guild. SendChat checks the membership as
  // well, for a message sent before this redraw.
  if (!isGuildMember()) setActive(guildMark, false);
  // Asked at every redraw until a reply has come, so a failed request is repeated by the next
  // redraw. getGuildChatHistory itself prevents a second request while one is running.
  if (!receivedGuildChatHistory_) getGuildChatHistory();
  auto whisper = WhisperManager::instance ? WhisperManager::instance->Get(selectedWhisper_) : nullptr;
  if (whisper)
    showWhisper(*whisper);
  else
    showChannel();
}

void ChatWindow::showWhisper(WhisperManager::WhisperContainer& whisper) {
  whisperMenu->Show(whisper);
  // Has to be cleared before Notify, so that badges checked in response find the whispers read.
  whisper.isUnread = false;
  NotifierManager::Notify(NotifierManager::NotifyType::Whisper);
  // The notices are found by the partner's team name, which this lookup supplies. The manager is
  // tested inside the callback, since the answer may come later.
  AvatarManager::Get(whisper.teamId, node(), [](uint64_t, auto& partner) {  // removes notices of his friend requests
    if (!partner || !IngamePushManager::Instance) return;
    for (auto type : {PushType::Friend_RequestSent, PushType::Friend_Requested})
      IngamePushManager::Instance->RemoveByData(type, partner->teamName);
  });
}

void ChatWindow::showChannel() {
  // Only the guild's channel can load older messages, so only it passes a loader and a count. The
  // count is -1 until the first reply.
  if (selectedTab_ == ChatType::Guild)
    chatList->Show(
        logs_.getList(selectedTab_),
        [self = Live(*this)](int index) {
          if (self) self->start(self->loadMoreHistory(index));
        },
        guildChatHistoryRemainCount_);
  else
    chatList->Show(logs_.getList(selectedTab_));
  seen(selectedTab_);
}

// Shows the guild's notice above its channel: one line, or the whole text.
void ChatWindow::showNotice() {
  auto guild = DataStore::instance ? DataStore::instance->getMyGuild() : nullptr;
  bool isShown = curCategory_ == Chat && selectedTab_ == ChatType::Guild && guild && !guild->chatNotice.isEmpty();
  setActive(Btn_Notice, isShown);
  setActive(guildNotice, isShown);
  if (!isShown || !guildNotice) return;
  bool isWhole = Btn_Notice && Btn_Notice->selected();
  guildNotice->setText(guild->chatNotice);
  guildNotice->setWraps(isWhole);
  guildNotice->setShortens(true);
  // Read after the text and the wrapping are set, because both decide the preferred height. The
  // short form has a fixed height, 45 by default.
  guildNotice->rect().setSize(Axis::Vertical,
                              isWhole ? guildNotice->preferredHeight() : guildChatNoticeMinimizedHeight);
}

// Works on the cells of the grid, so it only reaches tabs that showTabs has already created. Cells
// may be empty or without a badge.
void ChatWindow::seen(ChatType channel) {
  for (auto& cell : chatTabGrid->Objs())
    if (auto tab = cell ? cell->get<ChatTab>() : nullptr)
      if (auto badge = tab->badge(); badge && badge->chatType() == channel) badge->SetOff();
}

// --- messages

void ChatWindow::OnChat(const Ref<ChatLog>& log) {
  logs_.addLog(log);
  // Any message of the player himself counts as the confirmation, whatever channel it came from.
  if (log->senderId == Session::teamId()) unconfirmed_ = "";
  if (ChannelLogs::tabOf(log->type) == ChatType::World) CharacterWindow::InvalidateWnd();  // shows the speaker items
  if (isPage(Chat) || !isFullOpened()) Invalidate();  // a closed window only updates its badges
}

// Restores a lost message to the input, unless the player has changed the channel or typed something else.
void ChatWindow::onLost(ChatType type, uint64_t partner) {
  // Compares tabs instead of types, because a message for Global is written in the World tab.
  if (ChannelLogs::tabOf(type) == selectedTab_ && partner == selectedWhisper_ && input->text().isEmpty())
    input->setText(unconfirmed_);
}

void ChatWindow::clearInput() {
  if (input) input->setText("");
  unconfirmed_ = "";
}

// Called for the typed text and for macros. The text passes the word filter first and gets the
// link to the guild afterwards, so the filter doesn't touch the tag. Text that starts with a slash
// is discarded without being sent.
void ChatWindow::SendChat(const Text& typed) {
  if (typed.isEmpty() || !ChatClient::Instance) return;
  lostChannel_.reset();  // keeps this channel selected, even if the one that disappeared returns
  if (typed.view().starts_with('/')) return clearInput();
  auto text = BadWordChecker::Instance ? BadWordChecker::Instance->checkAndConverter(typed) : typed;
  auto channel = selectedTab_;
  if (channel == ChatType::World) {
    // The World tab only sends with a speaker turned on. Otherwise the text is dropped and the
    // speaker is turned off.
    if (!worldChatWidget->isOn()) Toast::ShowMsg(Toast::Key("chatting.usespeakitem"));
    if (!worldChatWidget->isOn() || !worldChatWidget->checkLevel()) {
      clearInput();
      return SetChatWorld({});
    }
    // Changes only where this message goes; the World tab stays selected.
    if (worldChatWidget->isOn(ChatType::Global)) channel = ChatType::Global;
  }
  // For a guild named Oak, "hi" becomes "<guild>Oak</guild>hi".
  if (guildMark && guildMark->isActive() && isGuildMember())
    text = format("<guild>{0}</guild>{1}", Session::guildJoinState()->guildName, text);
  if (!ChatClient::Instance->sendChat(channel, text, "", selectedWhisper_)) return;  // keeps the text for another try
  if (input && input->text() == typed) {  // a macro doesn't clear the typed text
    // Copied first, since `typed` may refer to the input's own text, which clearInput empties. The
    // copy is stored after clearInput, which resets unconfirmed_ too. It holds the text as typed,
    // without filter and tag, so it can be sent again as it is.
    auto said = typed;
    clearInput();
    unconfirmed_ = said;
  }
  // A speaker is good for one message; the player turns it on again for the next one.
  SetChatWorld({});
}

void ChatWindow::onEmotion(Ptr<const EmotionData> emotion) {
  bool isRefused = selectedTab_ == ChatType::World && !worldChatWidget->checkLevel();
  // The list also closes if the level is too low. It stays open only when sending fails, so the
  // player can try again.
  if (isRefused || EmotionWidget::send(selectedTab_, emotion, selectedWhisper_)) emotionWidget->Hide();
}

// --- speakers

void ChatWindow::onSpeaker(ChatType type) {
  // Has to come first: changing the page turns the speaker off, which would undo the choice below.
  selectCategory(Chat);
  if (WorldChatWidget::countOf(type) < 1) {
    auto page = GoToShop::FindMenuCategory(WorldChatWidget::itemOf(type), StoreMenuCategory::None);
    GoToShop::Offer("insufficient_chatworlditem", page);
    return;
  }
  bool wasOn = worldChatWidget->isOn(type);
  // Pressing the active speaker turns it off, and pressing the other one switches to it. With
  // World on, a press on Global leaves only Global on.
  SetChatWorld(wasOn ? std::nullopt : std::optional(type));
  selectChatTab(ChatType::World);
  if (worldChatWidget->isOn(ChatType::Global)) setActive(guildMark, false);
}

// An empty optional equals neither type, so both buttons are then unselected. At most one of them
// is on.
void ChatWindow::SetChatWorld(std::optional<ChatType> type) {
  if (worldChatWidget) worldChatWidget->SetActiveItem(type);
  if (Btn_World) Btn_World->setSelected(type == ChatType::World);
  if (Btn_Global) Btn_Global->setSelected(type == ChatType::Global);
}

// --- guild

// Turns the link to the guild on or off. While the guild's mark is shown, messages contain the link, except those to
// all worlds.
void ChatWindow::onGuildLink() {
  if (!guildMark) return;
  bool isShown = isGuildMember() && !worldChatWidget->isOn(ChatType::Global) && !guildMark->isActive();
  setActive(guildMark, isShown);
  if (!isShown) return;
  // Read only after isGuildMember was true, since the join state is dereferenced without a check.
  auto& guild = *Session::guildJoinState();
  guildMark->Set(guild.guildId, guild.mark);
}

void ChatWindow::onGuild(bool banned) {
  refreshTab();
  Invalidate();
  // A player who is still a member only needs the redraw. Otherwise the history counts as not
  // received, so that it is requested again for the next guild.
  if (!banned && isGuildMember()) return;
  receivedGuildChatHistory_ = false;
  // Selecting Public here, ahead of the redraw, keeps DoInvalidate from recording the guild's
  // channel as lost. It would otherwise be selected again if the player joined a guild within a
  // minute.
  if (selectedTab_ == ChatType::Guild || selectedTab_ == ChatType::GuildUnion) selectChatTab(ChatType::Public);
}

static constexpr int historyTimeout = 10'000;  // ms

// The handlers only keep the two flags; doUpdateGuildChatHistory stores the messages. After an
// error receivedGuildChatHistory_ stays false, which lets showChat ask again.
void ChatWindow::getGuildChatHistory() {
  if (isRequestingHistory_ || !isGuildMember()) return;
  isRequestingHistory_ = true;
  NetMsgExtension::Request(
      make<GuildChatHistory>(), *this,
      [](ChatWindow& self, GuildChatHistory::Result&) {
        self.receivedGuildChatHistory_ = true;
        self.isRequestingHistory_ = false;
      },
      [](ChatWindow& self, const ReqError&) { self.isRequestingHistory_ = false; }, historyTimeout);
}

// Called by ChatClient for each reply, whichever class has sent the request.
void ChatWindow::doUpdateGuildChatHistory(const GuildChatHistory::Result& history) {
  guildChatHistoryRemainCount_ = history.totalCount;
  logs_.setGuildHistory(history);
  if (isPage(Chat) && selectedTab_ == ChatType::Guild) Invalidate();
}

// Started by the guild's list when it needs messages before `index`. The icon is shown at once and
// the request follows two seconds later. The messages arrive through doUpdateGuildChatHistory, so
// both handlers only finish the waiting.
Routine ChatWindow::loadMoreHistory(int index) {
  setActive(historyIcon, true);
  co_await seconds(2);
  auto request = make<GuildChatHistory>();
  request->index = index;
  // Runs after success and after failure alike. If an error skipped it, the icon would stay and
  // the list would go on waiting.
  auto end = [](ChatWindow& self) {
    if (self.isDestroyed()) return;
    setActive(self.historyIcon, false);
    self.Invalidate();  // the list waits until messages are set again
  };
  NetMsgExtension::Request(
      request, *this, [=](ChatWindow& self, GuildChatHistory::Result&) { end(self); },
      [=](ChatWindow& self, const ReqError&) { end(self); }, historyTimeout);
}

}  // namespace Kelvo
