/*
 * Drives the chat screens as a player would, with taps and typed text, against a simulated server,
 * and checks the requests that reach it and what the widgets show. The fixture sets up a logged-in
 * character with one friend and opens the chat window before each test. Tests then change the
 * party, guild or friend data, and usually let a frame pass or wait for a reply before they look,
 * because the screens don't all update at once. Rows are looked up again after such changes, since
 * grids fill and reuse their cells.
 */
#include "Kelvo/screens/social/chat/ChatWindow.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/screens/rooms/DungeonWaitingRoom.h"
#include "Kelvo/screens/social/chat/ChatLogWidget.h"
#include "Kelvo/screens/social/chat/ChatTab.h"
#include "Kelvo/screens/social/chat/ChatWindowMini.h"
#include "Kelvo/screens/social/chat/EmotionWidget.h"
#include "Kelvo/screens/social/chat/MacroChatWidget.h"
#include "Kelvo/screens/social/chat/WhisperMenu.h"
#include "Kelvo/screens/social/chat/WorldChatWidget.h"
#include "Kelvo/screens/social/FriendList.h"
#include "Kelvo/screens/social/party/InviteWindow.h"
#include "Kelvo/screens/social/party/PartyTest.h"
#include "Kelvo/screens/social/UserListItem.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/UiTest.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/messages/guild/GuildLifeMessages.h"
#include "KelvoBattleLib/messages/people/ChatMessages.h"
#include "KelvoBattleLib/messages/people/FriendMessages.h"
#include "KelvoBattleLib/messages/people/PartyMessages.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/TeamChecks.h"
#include "KelvoBattleLib/tables/content/SocialTables.h"

namespace Kelvo {
namespace {

// player is the test's own character, bea is a friend from the start, and rude is a stranger until
// a test adds a tie.
constexpr uint64_t player = 7, bea = 8, rude = 9;
constexpr auto Chat = ChatWindow::MenuCategory::Chat;

// The sender's name is Bea whatever id is passed, so only the id tells two senders apart.
Ref<ChatLog> lineOf(ChatType type, const Text& msg, uint64_t sender = bea) {
  return ChatLog::Create({.type = type, .senderId = sender, .senderName = "Bea", .msg = msg});
}
Ref<FriendInfo> tieTo(uint64_t id, FriendType type) {
  auto tie = make<FriendInfo>();
  tie->id = id;
  tie->type = type;
  return tie;
}

struct ChatWindowTest : ScreenTest {
  ChatWindowTest() {
    // The world chat test sends two messages in a row, and a cooldown would refuse the second.
    me.parameters->ChatWorldCooltime = 0;
    // smile has a size of 64 by 48 in its last columns and wave has none. The test of message
    // sizes depends on both.
    me.put<EmotionTable>("wave,,Ani,wave\nsmile,,Emoticon,a;b,0.5,64,48\n");
    // This flag is static, so a value left by an earlier test would still apply here.
    DungeonWaitingRoom::Active = false;
    DataStore::init();
    PartyManager::init();
    AvatarManager::OnLogIn();
    module<ChatClient>();
    // Session::instance is used on the next line, so init has to run first. The window is opened
    // last, when all the data it reads is in place.
    Session::init();
    Session::instance->setTeamInfo(me.character, nullptr, nullptr, empty, empty);
    FriendList::set(make<FriendList>(List<Ref<FriendInfo>>{tieTo(bea, FriendType::Friend)}));
    server.on<GetAvatarGuild>([](auto& request) {
      auto reply = make<GetAvatarGuild::Result>();
      reply->teamId = request.teamId;
      reply->avatar = make<AvatarGuildSchema>();
      reply->avatar->teamId = request.teamId;
      // Every id other than bea is answered with the name Rude.
      reply->avatar->teamName = request.teamId == bea ? "Bea" : "Rude";
      return reply;
    });
    window = &open<ChatWindow>("ui/windows/ChatWindow");
    window->Show(0, Chat);
    frame();
  }
  // The tap gives the input the focus and Enter submits. Text already in the input isn't cleared
  // first, which matters after a refused message.
  void typeAndSend(const Text& text) {
    tap(window->input->node());
    type(text);
    type(Key::Enter);
  }
  // Collects the visible rows of a grid. Null and inactive cells are skipped, so an index into the
  // result counts visible rows and can differ from the index in Objs().
  template <class Row>
  static std::vector<Live<Row>> rows(const std::vector<Live<Node>>& cells) {
    std::vector<Live<Row>> found;
    for (auto& cell : cells)
      if (cell && cell->activeInScene()) found.push_back(cell->get<Row>());
    return found;
  }
  void pickTab(ChatType channel) {
    for (auto& tab : rows<ChatTab>(window->chatTabGrid->Objs()))
      if (tab->badge()->chatType() == channel) return tap(tab->node());
    // This records a failure but doesn't stop the test, which goes on with the tab selected
    // before.
    ADD_FAILURE() << "there is no tab " << toText(channel);
  }
  // Replaces the whole party, and an empty list ends it. The frame lets the window act on
  // Invalidate before the test goes on.
  void partyIs(std::initializer_list<uint64_t> members) {
    partyOf(members);
    window->Invalidate();
    frame();
  }
  WithCharacter me;
  ChatWindow* window = nullptr;
};

TEST_F(ChatWindowTest, SendsToEachAvailableChannel) {
  // Without a guild or a party, only these two channels are open. The other two join the end of
  // the list once the player has both.
  EXPECT_EQ(ChannelLogs::open(), (List<ChatType>{ChatType::World, ChatType::Public}));
  auto guild = make<GuildJoinStateSchema>();
  guild->guildId = 5;
  guild->guildName = "Owls";
  guild->memberType = GuildSchema::MemberType::Member;
  Session::instance->setGuildJoinState(guild);
  partyOf({player, bea});
  window->Invalidate();
  frame();
  EXPECT_EQ(ChannelLogs::open(), (List<ChatType>{ChatType::World, ChatType::Public, ChatType::Guild, ChatType::Party}));

  pickTab(ChatType::Public);
  // The typed tags are removed before sending, while the guild tag that the link button inserts
  // further down is kept.
  typeAndSend("One <b>for</b> all");
  EXPECT_EQ(sent<ChatPublic>()->msg, "One for all");
  pickTab(ChatType::Party);
  typeAndSend("Two");
  EXPECT_EQ(sent<PartyChat>()->msg, "Two");
  pickTab(ChatType::Guild);
  tap(window->Btn_GuildLink->node());
  typeAndSend("Three");
  EXPECT_EQ(sent<GuildChat>()->msg, "<guild>Owls</guild>Three");
  typeAndSend("/cheat");
  EXPECT_EQ(window->input->text(), "");

  // The guild tab is still selected when the guild goes away, so the window has to fall back to
  // another channel, here Public.
  Session::instance->setGuildJoinState(nullptr);
  DataStore::instance->GuildInfoChanged.raise(true);
  EXPECT_EQ(window->selectedTab(), ChatType::Public);
  ChatClient::Instance->EnableChat = false;
  typeAndSend("Four");
  EXPECT_EQ(window->input->text(), "Four") << "a refused message must stay in the input";
  // "Four" is still in the input. Hiding has to drop it, or the next message would be "FourFive".
  window->Hide();
  ChatClient::Instance->EnableChat = true;
  window->Show(0, Chat);
  typeAndSend("Five");
  EXPECT_EQ(sent<ChatPublic>()->msg, "Five") << "only the text typed after reopening must be sent";
  // The earlier sent<GuildChat>() has already taken "Three", so anything found here would come
  // from "/cheat".
  EXPECT_TRUE(server.take<GuildChat>().empty()) << "commands must not be sent";
}

TEST_F(ChatWindowTest, LoadsTheHistoryOfEachNewGuild) {
  server.on<GuildChatHistory>([](auto&) { return make<GuildChatHistory::Result>(); });
  int replies = 0;
  auto heard = client.packets<GuildChatHistory::Result>().listen([&](auto&) { ++replies; });
  for (uint64_t guildId : {5, 6}) {
    auto guild = make<GuildJoinStateSchema>();
    guild->guildId = guildId;
    guild->memberType = GuildSchema::MemberType::Member;
    Session::instance->setGuildJoinState(guild);
    DataStore::instance->GuildInfoChanged.raise(false);
    frame();
    EXPECT_TRUE(sent<GuildChatHistory>()) << guildId;
    // Guild 5 expects 1 reply in total and guild 6 expects 2, hence the id less 4. Waiting here
    // keeps the first reply from arriving in the second round.
    EXPECT_TRUE(wait([&] { return replies == int(guildId) - 4; }));
    frame();
    // Leaving in between makes the next guild a new one, whose history has to be requested
    // although one was loaded before.
    Session::instance->setGuildJoinState(nullptr);
    DataStore::instance->GuildInfoChanged.raise(true);
  }
}

TEST_F(ChatWindowTest, TextForAWhisperOrPartyIsNeverSentToOthers) {
  window->Show(bea, Chat);
  frame();
  tap(window->input->node());
  type("Only you");
  DataStore::instance->GuildInfoChanged.raise(true);  // the player was banned, or a castle has a new owner
  frame();
  // The guild event must neither clear the draft nor change its receiver, so Enter still sends the
  // text to Bea.
  type(Key::Enter);
  EXPECT_EQ(sent<ChatWhisper>()->msg, "Only you");

  partyIs({player, bea});
  pickTab(ChatType::Party);
  tap(window->input->node());
  type("Only us");
  // The party ends while the player is still typing. Neither the words before this nor those after
  // it may stay in the input, where Enter would send them to another channel.
  partyIs({});
  type(", friends");
  EXPECT_EQ(window->input->text(), "");
  partyIs({player, bea});
  EXPECT_EQ(window->selectedTab(), ChatType::Party) << "the party must be selected again after a reconnect";

  ChatClient::Instance->EnableChat = false;  // as during the cooldown
  window->Show(bea, Chat);
  frame();
  typeAndSend("Still only you");
  EXPECT_EQ(window->input->text(), "Still only you");
  // The refused whisper stays only as long as its own tab is selected. Moving to a public channel
  // has to remove it.
  pickTab(ChatType::Public);
  EXPECT_EQ(window->input->text(), "");
  window->Show(bea, Chat);
  frame();
  // EnableChat is still false, so this text stays in the input too. It must not follow when the
  // partner changes from Bea to Rude.
  typeAndSend("Rude is rude");
  window->selectWhisperTab(rude);
  EXPECT_EQ(window->input->text(), "");
}

TEST_F(ChatWindowTest, UnfinishedTextIsNeverSent) {
  window->Show(bea, Chat);
  frame();
  tap(window->input->node());
  type("I don't");
  // Losing the focus ends the editing without Enter, which must not count as sending.
  EventSystem::current()->select(nullptr);  // as a lost connection does
  // This sends a text directly, past the input, so the unfinished draft must be neither added to
  // it nor lost.
  window->SendChat("Wait");
  EXPECT_EQ(sent<ChatWhisper>()->msg, "Wait");
  EXPECT_EQ(window->input->text(), "I don't") << "the typed text must be kept";
  tap(window->input->node());
  // The tap on the button takes the focus from the input and closes the window, and the draft must
  // not go out on the way.
  tap(window->Btn_Hide->node());
  EXPECT_FALSE(window->isFullOpened());
  EXPECT_TRUE(server.take<ChatWhisper>().empty());
}

TEST_F(ChatWindowTest, MessageLostWithTheConnectionReturnsToTheInput) {
  partyIs({player, bea});
  pickTab(ChatType::Party);
  typeAndSend("Help");
  // Sending has emptied the input. This event reports the party message as lost, with 0 as there
  // is no whisper partner, and brings the text back.
  ChatClient::Instance->onLost.raise(ChatType::Party, 0);
  EXPECT_EQ(window->input->text(), "Help");
  // The party ends and returns with the same members at once, as in a short reconnect, so the text
  // is hidden and then restored.
  partyIs({});
  EXPECT_EQ(window->input->text(), "") << "a message to a party that has ended must be removed";
  partyIs({player, bea});
  EXPECT_EQ(window->input->text(), "Help");

  typeAndSend("Only us");
  partyIs({});
  // The 90 frames and the different member tell this case from the reconnect above. The text was
  // meant for Bea, and Rude's party must not get it.
  frame(90);
  partyIs({player, rude});
  EXPECT_EQ(window->input->text(), "") << "a message to the previous party must not be restored";

  window->Show(bea, Chat);
  frame();
  typeAndSend("Come");
  EXPECT_EQ(window->input->text(), "");
  // Here the client has to notice the loss by itself instead of being told through onLost. That
  // takes time, so the test waits for the text.
  server.cut();
  EXPECT_TRUE(wait([&] { return window->input->text() == "Come"; }));
}

TEST_F(ChatWindowTest, WorldChatNeedsASpeakerAndALevel) {
  auto& speaker = *window->worldChatWidget;
  // A refusal here empties the input, unlike one caused by EnableChat, and also leaves the speaker
  // off and sends no request.
  auto isRefused = [&](const char* text) {
    typeAndSend(text);
    return window->input->text().isEmpty() && !speaker.isOn() && server.take<ChatWorld>().empty();
  };
  pickTab(ChatType::World);
  EXPECT_TRUE(isRefused("Hear me!"));
  tap(window->Btn_World->node());
  ASSERT_TRUE(MessageWindow::isMessageWindowActive()) << "must offer the shop, since the bag has no speaker item";
  MessageWindow::CloseWnd();
  frame();
  EXPECT_FALSE(speaker.isOn());

  // With the item in the bag the speaker can be switched on, but the character's level is still
  // too low, so the message is refused and the speaker goes off.
  me.character->inventory->addMaterial(me.parameters->ChatWorldItem, 2);
  tap(window->Btn_World->node());
  EXPECT_TRUE(speaker.isOn(ChatType::World));
  EXPECT_TRUE(isRefused("Hear me!"));
  // The level is set exactly to the limit, which shows that the limit itself is enough.
  me.character->team->level = speaker.levelLimit;
  // The first tap turns the speaker on for Global, the second moves it to World, and the third, on
  // the channel already chosen, turns it off.
  tap(window->Btn_Global->node());
  tap(window->Btn_World->node());
  tap(window->Btn_World->node());
  EXPECT_FALSE(speaker.isOn());
  for (bool global : {false, true}) {
    tap((global ? window->Btn_Global : window->Btn_World)->node());
    typeAndSend("Hear me!");
    auto request = sent<ChatWorld>();
    ASSERT_TRUE(request);
    EXPECT_EQ(request->globalChat, global);
    EXPECT_FALSE(speaker.isOn()) << "must be switched off after each message";
  }
}

TEST_F(ChatWindowTest, OffersEveryEmotion) {
  // This table replaces the one from the fixture. Its fifth entry, index 4, is the first in the
  // second row.
  me.put<EmotionTable>("a,,Emoticon\nb,,Emoticon\nc,,Emoticon\nd,,Emoticon\ne,,Emoticon\n");
  pickTab(ChatType::Public);
  tap(window->emotionWidget->Tab_Emoticon->node());
  tap(*window->emotionWidget->grid->Objs()[4]);
  auto message = sent<ChatPublic>();
  ASSERT_TRUE(message) << "the second row must be within reach";
  EXPECT_EQ(message->emotion, "e");
  // The same widget has to send to the whisper partner now, not to the public channel used above.
  window->Show(bea, Chat);
  frame();
  tap(window->emotionWidget->Tab_Emoticon->node());
  tap(*window->emotionWidget->grid->Objs()[0]);
  EXPECT_EQ(sent<ChatWhisper>()->receiver, bea);
}

TEST_F(ChatWindowTest, BlocksTheWhisperPartner) {
  server.on<BlockUserAdd>([](auto&) { return make<BlockUserAdd::Result>(); });
  window->Show(rude, Chat);
  frame();
  auto& menu = *window->whisperMenu;
  // The name comes with the server's reply. The block request below carries it, so the test waits
  // for it first.
  EXPECT_TRUE(wait([&] { return menu.name->text() == "Rude"; }));
  typeAndSend("Please stop");
  EXPECT_EQ(sent<ChatWhisper>()->receiver, rude);
  EXPECT_TRUE(menu.Btn_AddFriend->isActiveAndEnabled());
  window->selectWhisperTab(rude);
  tap(menu.Btn_Block->node());
  tap(MessageWindow::GetMessageWindow()->Btn_Yes->node());
  auto request = sent<BlockUserAdd>();
  EXPECT_EQ(request->teamName, "Rude");
  // The whisper goes away only after the server has answered the block request. With its tab gone,
  // the window returns to World and hides the menu.
  EXPECT_TRUE(wait([&] { return !WhisperManager::instance->ExistUser(rude); }));
  frame();
  EXPECT_EQ(window->selectedTab(), ChatType::World);
  EXPECT_FALSE(menu.isActiveAndEnabled());

  auto requests = UserLists::GetList(UserListTab::Request);
  ASSERT_EQ(requests.size(), 1);
  EXPECT_EQ(requests[0]->GetFriendType(), FriendType::Block);
  // Rude now has a block and a friend request but may be listed only once. Player 12 is added
  // later and still comes first, so the order isn't that of adding.
  FriendList::instance->Add(tieTo(rude, FriendType::Requested));
  FriendList::instance->Add(tieTo(12, FriendType::Requesting));
  EXPECT_EQ(UserLists::GetList(UserListTab::Request).convertAll(&ITeamIdName::GetId), (List<uint64_t>{12, rude}));
}

TEST_F(ChatWindowTest, SavesMacrosHoweverTheEditorCloses) {
  MacroChatData former;
  former.macros = {"Hi", "Bye"};
  former.saveCurrent();
  // Loads the macros into a new object each time, so it shows what was stored and not what the
  // editor holds.
  auto saved = [] {
    MacroChatData data;
    data.ensureLoaded();
    return join(data.macros, "|");
  };
  auto& macros = *window->macroWidget;
  auto& editor = *macros.editor;
  // Each edit changes the rows, so a frame passes before they are looked up again.
  auto edit = [&](int row) {
    frame();
    tap(rows<MacroChatItem>(macros.grid->Objs())[row]->Btn_Edit->node());
    tap(editor.input->node());
  };
  tap(window->Btn_Macro->node());
  EXPECT_EQ(rows<MacroChatItem>(macros.grid->Objs()).size(), 3u)
      << "must contain the two saved messages and the row that adds one";
  edit(0);
  type("!");
  type(Key::Enter);
  EXPECT_EQ(saved(), "Hi!|Bye");
  edit(1);
  // Three presses of Backspace remove the three letters of "Bye".
  for (int i = 0; i < 3; ++i) type(Key::Backspace);
  tap(editor.Btn_Confirm->node());
  EXPECT_EQ(saved(), "Hi!") << "must remove the emptied message and keep the other one";
  edit(0);
  type("?");
  // Deleting drops both the message and the unsaved "?". No messages are left, so the row that
  // adds one is at index 0 afterwards.
  tap(editor.Btn_Delete->node());
  EXPECT_EQ(saved(), "");
  frame();
  tap(rows<MacroChatItem>(macros.grid->Objs())[0]->Btn_Add->node());
  // The list is closed without a press of Confirm, and the added message with its default text has
  // to be saved all the same.
  macros.Show(false);
  auto added = LocalStringMgr::getString("chatmacros", "add");
  EXPECT_EQ(saved(), added);
  tap(window->Btn_Macro->node());
  window->selectChatTab(ChatType::Public);
  // A tap on the row itself sends the message, while the editor opens from its own button.
  tap(rows<MacroChatItem>(macros.grid->Objs())[0]->node());
  EXPECT_EQ(sent<ChatPublic>()->msg, added);
}

TEST_F(ChatWindowTest, InvitesFriends) {
  // Stands in for the screen that invites. It remembers the last invited id, and the window asks
  // it who is invited and which tabs to offer.
  struct Host : Component, InviteWindow::Context {
    void onInvite(uint64_t teamId) override { invited = teamId; }
    bool isInvited(uint64_t teamId) const override { return teamId == invited; }
    bool onlyGuild() const override { return guildOnly; }
    uint64_t invited = 0;
    bool guildOnly = false;
  };
  window->Hide();
  auto& host = create("host").add<Host>();
  auto& invitations = open<InviteWindow>("ui/windows/InviteWindow");
  invitations.Show(Live<InviteWindow::Context>(host));
  // Returns the first visible row, or null while the list is empty. It is called again in each
  // wait, since the rows appear only some frames later.
  auto row = [&]() -> Live<UserListItem> {
    auto found = rows<UserListItem>(invitations.userListWidget->userGrid->Objs());
    return found.empty() ? nullptr : found[0];
  };
  ASSERT_TRUE(wait([&] { return row() && row()->Btn_showDetail->isActiveAndEnabled(); }));
  EXPECT_TRUE(row()->Btn_breakRelation->isActiveAndEnabled());
  EXPECT_FALSE(row()->Btn_addFriend->isActiveAndEnabled());
  tap(row()->Btn_breakRelation->node());
  FriendList::instance->Add(tieTo(bea, FriendType::Requested));  // meanwhile she has sent him a new request
  tap(MessageWindow::GetMessageWindow()->Btn_Yes->node());
  EXPECT_EQ(FriendList::instance->IsFriend(bea), FriendType::Requested)
      << "must not accept the new request, since the question was about the old relation";
  // The tie is Requested by now. Making it Friend again brings the row with the invite button
  // back.
  FriendList::instance->Add(tieTo(bea, FriendType::Friend));
  ASSERT_TRUE(wait([&] { return row() && row()->Btn_invite->isActiveAndEnabled(); }));
  tap(row()->Btn_invite->node());
  EXPECT_EQ(host.invited, bea);
  invitations.Invalidate();
  EXPECT_TRUE(wait([&] { return row() && row()->invited->activeInScene(); }));
  EXPECT_FALSE(row()->Btn_invite->isActiveAndEnabled());
  // The one tab left is for the guild. The player has none, so the list has no row.
  host.guildOnly = true;
  invitations.Show(Live<InviteWindow::Context>(host));
  frame();
  EXPECT_EQ(rows<ChatUserTab>(invitations.userTabGrid->Objs()).size(), 1u);
  EXPECT_FALSE(row());
}

TEST_F(ChatWindowTest, PlayerHasTheButtonsForTheRelation) {
  using enum FriendType;
  auto& row = UiTest::addPlainCopy<UserListItem>(canvas.node());
  // A received request can be accepted or declined, so Requested has both the add and the remove
  // button. The question is empty where there is no remove button to ask it.
  struct {
    FriendType tie;
    bool add, remove, unblock;
    const char* question;
  } cases[] = {{None, true, false, false, ""},
               {Requested, true, true, false, "declinefriendrequested.confirm"},
               {Requesting, false, true, false, "cancelfriendrequesting.confirm"},
               {Friend, false, true, false, "removefriend.confirm"},
               {Block, false, false, true, ""}};
  for (auto& [tie, add, remove, unblock, question] : cases) {
    row.Set(make<TeamIdName>(bea, "Bea", tie));
    ASSERT_TRUE(wait([&] { return row.Btn_showDetail->node().active(); }));
    EXPECT_EQ(row.Btn_addFriend->node().active(), add) << toText(tie);
    EXPECT_EQ(row.Btn_breakRelation->node().active(), remove) << toText(tie);
    EXPECT_EQ(row.Btn_blockCencel->node().active(), unblock) << toText(tie);
    if (!remove) continue;
    frame();
    tap(row.Btn_breakRelation->node());
    EXPECT_EQ(MessageWindow::GetMessageWindow()->tmp_msg->text(), LocalStringMgr::getString("messagewindow", question));
    MessageWindow::CloseWnd();
  }
  // The loop ends with Block, so the row still shows the unblock button that is tapped below.
  Session::blockUserInfo()->Add(bea, "Bea");
  frame();
  tap(row.Btn_blockCencel->node());
  tap(MessageWindow::GetMessageWindow()->Btn_Yes->node());
  EXPECT_EQ(sent<BlockUserRemove>()->teamId, bea);
}

TEST_F(ChatWindowTest, LateReplyAboutAPlayerDoesNotRenameAnotherOne) {
  auto& row = UiTest::addPlainCopy<UserListItem>(canvas.node());
  auto show = [&](uint64_t id) {
    row.Set(make<TeamIdName>(id, "", FriendType::None));
    window->Show(id, Chat);
  };
  // Asks for the same player again and waits for the answer. Once it returns true, the reply about
  // this id has arrived.
  auto isKnown = [&](uint64_t id) {
    bool known = false;
    AvatarManager::Get(id, canvas.node(), [&](auto, auto&) { known = true; });
    return wait([&] { return known; });
  };
  // Bea is loaded first, so she can be shown at once later. Rude is then requested and left before
  // his reply arrives, and that late reply must not put his name on Bea's row or menu.
  show(bea);
  ASSERT_TRUE(isKnown(bea));
  show(rude);
  show(bea);
  ASSERT_TRUE(isKnown(rude));
  EXPECT_EQ(row.avatar->tmp_name->text(), "Bea");
  EXPECT_EQ(window->whisperMenu->name->text(), "Bea");
}

TEST_F(ChatWindowTest, UpdatesTheOpenListOfNearbyPlayers) {
  window->Show(0, ChatWindow::MenuCategory::UserList, UserListTab::NearBy);
  frame();
  // Two players are added to the list that is already open, but only one row may appear, because
  // the player himself is left out.
  FriendList::instance->AddNearBy(player, "");  // he has looked at his own details
  FriendList::instance->AddNearBy(rude, "");
  EXPECT_TRUE(wait([&] { return rows<UserListItem>(window->userList->userGrid->Objs()).size() == 1; }));
}

TEST_F(ChatWindowTest, ShowsAThousandMessagesWithAScreenfulOfRows) {
  ChatClient::Logs logs = empty;
  for (int i = 0; i < 1000; ++i) logs.add(lineOf(ChatType::Guild, format("line {0}", i)));
  auto& list = *window->chatList;
  auto newest = [&] { return rows<ChatLogWidget>(list.grid->Objs()).back()->message->text(); };
  auto show = [&] {
    list.Show(logs);
    frame();
    frame();
  };
  show();
  // The thousand messages share fewer than 20 cells, so the cost of the list doesn't grow with the
  // log.
  EXPECT_LT(list.grid->Objs().size(), 20u);
  EXPECT_EQ(newest(), "line 999");
  logs.add(lineOf(ChatType::Guild, "more"));
  show();
  EXPECT_EQ(newest(), "more") << "must scroll to the new message, since the list was at its end";

  drag(screenPlace(list.node()), screenPlace(list.node()) + Vector2(0, -200));
  // The list goes on moving after the drag. These frames let it come to rest, so that the position
  // measured next is stable.
  for (int i = 0; i < 100; ++i) frame();
  EXPECT_TRUE(list.isScrolledUp());
  auto read = rows<ChatLogWidget>(list.grid->Objs())[2];
  auto text = read->message->text();
  auto place = screenPlace(read->node());
  logs.add(lineOf(ChatType::Guild, "later"));
  // A full log loses its oldest message as a new one arrives, which moves every index by one. The
  // message being read has to stay where it was on the screen.
  logs.removeAt(0);
  show();
  // The row is found by its text, since a cell may show another message after the update.
  for (auto& row : rows<ChatLogWidget>(list.grid->Objs()))
    if (row->message->text() == text) EXPECT_NEAR(screenPlace(row->node()).y, place.y, 1);
  EXPECT_TRUE(list.isScrolledUp()) << "must keep the scroll position";
  tap(list.Btn_Newest->node());
  frame();
  EXPECT_EQ(newest(), "later");
}

TEST_F(ChatWindowTest, SizeOfAMessageDependsOnItsText) {
  auto& made = addPlain<ChatLogWidget>(canvas.node(), "row");
  auto sizeOf = [&](const Text& text, const Text& emotion = "") {
    auto log = ChatLog::Create({.type = ChatType::Public, .senderId = bea, .msg = text, .emotion = emotion});
    return made.getSize(*log);
  };
  // The expected height is the fixed margin plus one base height for each line, so two lines are
  // exactly one baseHeight taller than one.
  auto height = [&](int lines) { return made.span.y + made.baseHeight * float(lines); };
  EXPECT_EQ(sizeOf("Hi").y, height(1));
  EXPECT_LT(sizeOf("Hi").x, 60);
  EXPECT_EQ(sizeOf("Hi\nthere").y, height(2));
  auto text = sizeOf("What a long day it was, and how many miles we have walked through the forest together");
  // A text too long for one line gets the full width and wraps, while "Hi" above stays narrower
  // than 60.
  EXPECT_EQ(text.x, made.MaxWidth + made.span.x);
  EXPECT_GE(text.y, height(2));
  // A picture has exactly the size from the table, without the margin. The animation below is
  // shown as one line of text.
  EXPECT_EQ(sizeOf("", "smile"), Vector2(64, 48));
  EXPECT_EQ(sizeOf("", "wave").y, height(1));
}

TEST_F(ChatWindowTest, TellsWhoPlaysOnAnotherServer) {
  server.on<GetAvatarGuild>([](auto&) { return make<GetAvatarGuild::Result>(); });  // this one doesn't know him
  window->chatList->Show({ChatLog::Create({.type = ChatType::Global, .senderId = 99, .worldIdx = 3})});
  frame();
  tap(rows<ChatLogWidget>(window->chatList->grid->Objs())[0]->avatar->node());
  ASSERT_TRUE(find<Toast>()) << "a tap on the photo of an unknown player must show a toast";
  EXPECT_EQ(find<Toast>()->tmp_msg->text(), "<<toasts>>#userinfo.notsameserver");
}

TEST_F(ChatWindowTest, OpeningAChannelTurnsOffItsBadge) {
  auto badgeOf = [&](ChatType channel) {
    for (auto& tab : rows<ChatTab>(window->chatTabGrid->Objs()))
      if (tab->badge()->chatType() == channel) return tab->badge()->notifyIcon->active();
    return false;
  };
  // World is selected first, so Public isn't the open channel when its message arrives and the
  // window is shown again.
  pickTab(ChatType::World);
  frame();
  window->Hide();
  ChatClient::Instance->addLog(lineOf(ChatType::Public, "Anybody here?"));
  frame();
  window->Show(0, Chat);
  frame();
  EXPECT_TRUE(badgeOf(ChatType::Public));
  // A general chat notification must leave the badge on, since the message in Public is still
  // unread.
  NotifierManager::Notify(NotifierManager::NotifyType::Chat);
  EXPECT_TRUE(badgeOf(ChatType::Public));
  pickTab(ChatType::Public);
  frame();
  EXPECT_FALSE(badgeOf(ChatType::Public));

  for (auto partner : {bea, rude}) WhisperManager::instance->AddChat(lineOf(ChatType::Whisper, "Psst", partner));
  window->Invalidate();
  frame();
  auto partners = rows<WhisperTab>(window->whisperTabGrid->Objs());
  ASSERT_EQ(partners.size(), 2u);
  auto isLit = [&](int i) { return partners[i]->badge()->notifyIcon->active(); };
  EXPECT_TRUE(isLit(0) && isLit(1));
  // Both partners have an unread whisper. Opening Bea's tab may turn off only her badge.
  window->selectWhisperTab(bea);
  frame();
  EXPECT_FALSE(isLit(0));
  EXPECT_TRUE(isLit(1)) << "the badge of an unread whisper must stay on";
}

TEST(ChannelLogs, ShowEachMessageOnItsTabs) {
  ChannelLogs logs;
  // Public and Guild are asked for before any message arrives and Party isn't, so a Party message
  // below finds no list.
  for (auto type : {ChatType::Public, ChatType::Guild}) logs.getList(type);
  // Adds one new message of the type and returns the names of the tabs that contain it, in the
  // order World, Public, Guild.
  auto standsIn = [&](ChatType type) {
    auto log = make<ChatLog>();
    log->type = type;
    logs.addLog(log);
    std::string found;
    for (auto tab : {ChatType::World, ChatType::Public, ChatType::Guild})
      if (logs.getList(tab).contains(log)) found.append(toText(tab)).append(" ");
    return found;
  };
  EXPECT_EQ(standsIn(ChatType::World), "World Public ");
  EXPECT_EQ(standsIn(ChatType::Global), "World ");
  EXPECT_EQ(standsIn(ChatType::System), "Public ");
  EXPECT_EQ(standsIn(ChatType::Party), "") << "must be ignored, since the player isn't in a party";
  EXPECT_TRUE(logs.getList(ChatType::Party).isEmpty());
  for (int i = 0; i < 150; ++i) standsIn(i % 2 ? ChatType::Guild : ChatType::Public);
  // Public has now had 152 messages: 150 from the loops and the World and System ones above. It is
  // cut to MaxLog, while the guild keeps its 150, so a busy channel can't push out another's
  // messages.
  for (int i = 0; i < 150; ++i) standsIn(i % 2 ? ChatType::Guild : ChatType::Public);
  EXPECT_EQ(logs.getList(ChatType::Public).size(), ChatClient::MaxLog);
  EXPECT_EQ(logs.getList(ChatType::Guild).size(), 150);
}

TEST_F(ChatWindowTest, MiniChatShowsTheLastFiveMessages) {
  window->Hide();
  auto& mini = addPlain<ChatWindowMini>(canvas.node(), "mini");
  frame();
  auto addLog = [](ChatType type, const Text& msg) { ChatClient::Instance->addLog(lineOf(type, msg)); };
  for (int i = 0; i < 4; ++i) addLog(ChatType::Public, format("{0}", i));
  // The line break would let the sender fake a message from Ann. The panel has to show it as a
  // space within Bea's line.
  addLog(ChatType::Guild, "Hoot\n[Ann]Hoo");
  OptionManager::options().miniChatWorldOn.set(1);
  addLog(ChatType::World, "Loud");
  OptionManager::options().miniChatWorldOn.set(0);
  ChatClient::Instance->addLog(ChatLog::Create({.type = ChatType::System, .msg = "Rain", .isSystemMsg = true}));
  // Six messages were kept: 0 to 3, the guild line and the system line. "Loud" was dropped by the
  // option, and "0" made room for the sixth.
  EXPECT_EQ(mini.messages->text(),
            "[Bea]1\n[Bea]2\n[Bea]3\n[Bea]<color=#ccff00>Hoot [Ann]Hoo</color>\n<color=#ffaa00>[System]Rain</color>");

  tap(mini.backgroundToggle->node());
  EXPECT_EQ(mini.background->colour.r, 1);
  // A second panel reads the setting as it starts, which shows that the tap on the first one
  // stored it.
  auto& next = addPlain<ChatWindowMini>(canvas.node(), "next");
  frame();
  EXPECT_TRUE(next.backgroundToggle->on()) << "the setting must be stored for this character";
}

}  // namespace
}  // namespace Kelvo
