/*
 * Tests the chat from incoming message to log, events and badges, and from sendChat to the request
 * and its refusal. Most checks rest on one shared string, story: the listeners and badges of the
 * fixture append to it in the order in which they are called, so one comparison covers content and
 * order. Incoming messages are given straight to OnMsg by heard, which returns and empties the
 * story. Tests of sending use the scripted server and a clock set by hand. Related parts, such as
 * whispers, blocked players, notifiers and macros, are tested with the same fixture.
 */
#include "Kelvo/screens/social/chat/ChatClient.h"

#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/net/ScriptedServer.h"
#include "Kelvo/screens/social/BlockedUsers.h"
#include "Kelvo/screens/social/chat/ChatNotifiers.h"
#include "Kelvo/screens/social/chat/ChatWindowMini.h"
#include "Kelvo/screens/social/chat/MacroChatData.h"
#include "Kelvo/screens/social/FriendList.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/guild/GuildUnionMessages.h"
#include "KelvoBattleLib/messages/people/ChatMessages.h"
#include "KelvoBattleLib/messages/people/FamilyMessages.h"
#include "KelvoBattleLib/messages/people/FriendMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/model/TeamChecks.h"
#include "KelvoBattleLib/tables/content/SocialTables.h"
#include "TovakCoreLib/util/Uid.h"

namespace Kelvo {
namespace {

constexpr uint64_t player = 7, bea = 8, rude = 9;

std::string story;

// Stands in for a badge on the screen and writes the name of its node on each Invalidate. The
// nodes are named after the notify type, which gives "Chat! " or "Whisper! ".
struct Badge : NotifierWidget {
  void Invalidate() override { story += node().name + "! "; }
};

struct ChatTest : ServerTest {
  ChatTest() {
    withTexts({{"emotionmsg", "wave", "Hello!"},
               {"errormsgs", "away", "He isn't there."},
               {"uniontype", "Union_Complete", "A union with {0}"},
               {"chatmacros", "default", "Hi;;Bye"}});
    // Of the two emotions, wave has a text in emotionmsg and smile has none. The tests need both
    // cases.
    team.put<EmotionTable>("wave,,Ani,wave\nsmile,,Emoticon,a\n");
    DataStore::init();
    module<ChatClient>();
    signIn();
    team.character->blockUserInfo->Add(rude, "Rude");
    chat().OnChat.add(
        [](const Ref<ChatLog>& line) { story += format("{0} {1}: {2} ", line->type, line->senderName, line->msg); });
    chat().OnEmotion.add([](uint64_t id, const Text& emotion) { story += format("{0} {1}s ", id, emotion); });
    for (auto type : {NotifierManager::NotifyType::Chat, NotifierManager::NotifyType::Whisper,
                      NotifierManager::NotifyType::FamilyChat})
      NotifierManager::RegisterWidget(type, create(std::string(toText(type))).add<Badge>());
    // The story is emptied after the first frame, so that output from the setup does not get into
    // the first comparison.
    frame();
    story = "";
  }
  // Tests can call this again to replace the session while the same character and chat modules
  // stay, as after a reconnect.
  void signIn() {
    Session::init();
    Session::instance->setTeamInfo(team.character, nullptr, nullptr, empty, empty);
  }
  static ChatClient& chat() { return *ChatClient::Instance; }
  static WhisperManager& whispers() { return *WhisperManager::instance; }
  // Fills in a message of type T and returns what it caused. Every sender except the player is
  // named "Bea", so a message from the blocked player also reads "Bea".
  template <class T>
  static std::string after(uint64_t sender, const char* msg, const char* emotion = "", uint64_t receiver = 0) {
    auto message = make<T>();
    message->senderId = sender;
    message->senderName = sender == player ? "Ann" : "Bea";
    message->msg = msg;
    message->emotion = emotion;
    // Sets the receiver on message types that have such a field, and lets the others compile
    // without it.
    if constexpr (requires { message->receiver; }) message->receiver = receiver;
    return heard(message);
  }
  static std::string heard(const Ref<NetMsgResult>& message) {
    chat().OnMsg(message);
    // Empties the story while returning it, so each expectation sees the effects of its own
    // message alone.
    return std::exchange(story, "");
  }
  WithCharacter team;
};

TEST_F(ChatTest, AddsAMessageAndABadgeForEachChannel) {
  EXPECT_EQ(after<ChatPublic::Result>(bea, "Hi"), "Public Bea: Hi Chat! ");
  // The order follows the code: addLog raises OnChat, then OnEmotion, and the handler notifies the
  // badge last. The empty message is shown with the text of the emotion.
  EXPECT_EQ(after<ChatPublic::Result>(bea, "", "wave"), "Public Bea: Hello! 8 waves Chat! ");
  EXPECT_EQ(after<ChatPublic::Result>(bea, "Ha", "smile"), "Public Bea: Ha 8 smiles Chat! ");
  EXPECT_EQ(after<ChatWhisper::Result>(bea, "Psst", "", player), "Whisper Bea: Psst Whisper! ");
  EXPECT_EQ(after<FamilyChat::Result>(bea, "Dear", "", player), "Family Bea: Dear FamilyChat! ");
  // Party, waiting room, guild and union messages have no badge, since their handlers do not call
  // Notify.
  EXPECT_EQ(after<PartyChat::Result>(bea, "Go"), "Party Bea: Go ");
  EXPECT_EQ(after<DungeonRoomChat::Notify>(bea, "Ready"), "WaitingRoom Bea: Ready ");
  // Guild messages carry the sender and text in a nested chat item, which after cannot fill.
  auto inGuild = [](const char* text) {
    auto message = make<GuildChat::Result>();
    message->chat = make<GuildChatItem>();
    message->chat->senderId = bea;
    message->chat->senderName = "Bea";
    message->chat->chatNid = Uid::genUnique();
    message->chat->msg = text;
    return heard(message);
  };
  EXPECT_EQ(inGuild("Raid?"), "Guild Bea: Raid? ");
  // Here the emotion is written in the text itself. It is taken out and leaves an empty message,
  // hence the two spaces before the 8.
  EXPECT_EQ(inGuild("/e:smile"), "Guild Bea:  8 smiles ");
  constexpr uint64_t foxes = 5;
  auto fromAlly = [] {
    auto message = make<GuildUnionChat::Result>();
    message->chat = make<GuildUnionChatItem>();
    message->chat->senderId = bea;
    message->chat->senderName = "Bea";
    message->chat->senderGuildId = foxes;
    message->chat->chatNid = Uid::genUnique();
    message->chat->msg = "Allies!";
    return heard(message);
  };
  EXPECT_EQ(fromAlly(), "GuildUnion Bea: Allies! ");
  DataStore::instance->SetUnionChatMuted(foxes, true);
  // The same message from the same ally now leaves no trace, because onUnion asks
  // IsSelectedUnionGuild before it logs anything.
  EXPECT_EQ(fromAlly(), "");

  // Not even a badge may appear, so the handlers must check for blocked players before they
  // notify.
  EXPECT_EQ(after<ChatPublic::Result>(rude, "!"), "");
  EXPECT_EQ(after<ChatWhisper::Result>(rude, "!", "", player), "");
  EXPECT_EQ(after<FamilyChat::Result>(rude, "!"), "");
  EXPECT_EQ(after<PartyChat::Result>(rude, "!"), "Party Bea: ! ") << "blocked players must stay visible in the party";

  EXPECT_EQ(chat().GetLastChatLog(ChatType::Public)->emotion, "smile");
  // The two are "Go" and the "!" of the blocked player. System lines would count here too, since
  // filter lets them through on each tab.
  EXPECT_EQ(chat().getFilteredChatList(ChatType::Party).size(), 2);
  chat().RemoveChatLogs(ChatType::Party);
  EXPECT_FALSE(chat().GetLastChatLog(ChatType::Party));
  // With the newest one, 151 messages are added to a log limited to 100, so the oldest must go and
  // the newest must stay.
  for (int i = 0; i < 150; ++i) after<PartyChat::Result>(bea, "x");
  after<PartyChat::Result>(bea, "newest");
  EXPECT_EQ(chat().ChatLogs().size(), ChatClient::MaxLog);
  EXPECT_EQ(chat().GetLastChatLog()->msg, "newest");
  Session::instance->Logout();
  EXPECT_EQ(after<ChatPublic::Result>(bea, "Hi"), "");
}

// Each pair holds what a player typed and what the log must show. Plain "<" and ">" stay, and a
// chr tag becomes a coloured link. The split tags show why one pass is not enough: taking <u> out
// of "<si<u>ze=900>BIG" leaves "<size=900>BIG", which is a tag again.
TEST_F(ChatTest, OnlyLinksKeepTheirTags) {
  for (auto [typed, shown] : {
           std::pair("I <3 you > me", "I <3 you > me"),
           {"<size=900>BIG</size>", "BIG"},
           {"<si<u>ze=900>BIG", "BIG"},
           {"<<b>size=900>BIG", "BIG"},
           {"<chr>Bea</chr>!", "<color=#0099cc><u><link=chr>Bea</link></u></color>!"},
           {"<chr ><Color=red>x", "x"},
           {"emotionmsg@wave", "Hello!"},
       }) {
    after<ChatPublic::Result>(bea, typed);
    EXPECT_EQ(chat().GetLastChatLog()->msg, shown) << typed;
  }
  // This emotion is in no table and contains a tag itself. The check is on the text that the mini
  // window would show, not on the log.
  auto strange = ChatLog::Create({.type = ChatType::Public, .senderId = bea, .emotion = "<size=900>BIG"});
  EXPECT_EQ(ChatWindowMini::ApplyChatMessage(*strange).view().find("size"), std::string_view::npos);
  auto news = make<GuildNewsNotify>();
  news->news = make<GuildNewsSchema>(Uid::genUnique(), 5);
  news->news->type = GuildNewsType::Union_Complete;
  news->news->strArg = "Owls";
  DataStore::instance->OnMsg(news);
  // The guild's name replaces {0} of the union text, inside a colour tag that the game adds.
  EXPECT_EQ(chat().GetLastChatLog()->msg, "A union with <color=#4479ff>Owls</color>");
  auto lines = chat().ChatLogs().size();
  // News of the type Join must not add a line to the chat.
  news->news->type = GuildNewsType::Join;
  DataStore::instance->OnMsg(news);
  EXPECT_EQ(chat().ChatLogs().size(), lines);
}

// The partner is the other side of a whisper: the receiver if the player sent it, else the sender.
// A sender of 0 counts as the player, so "to him" belongs to 12, while "from nobody" has the
// player on both sides and creates no partner.
TEST_F(ChatTest, GroupsWhispersByPartner) {
  after<ChatWhisper::Result>(player, "Psst", "", bea);
  after<ChatWhisper::Result>(bea, "What?", "", player);
  after<ChatWhisper::Result>(0, "from nobody", "", player);
  after<ChatWhisper::Result>(0, "to him", "", 12);
  EXPECT_EQ(whispers().TeamIds(), (List<uint64_t>{bea, 12}));
  EXPECT_EQ(whispers().countUnread(), 1) << "his own whispers are no news";
  EXPECT_EQ(whispers().Get(bea)->chatLogs.size(), 2);
  // Index 1 is "What?", the second message that the log received.
  EXPECT_EQ(whispers().Get(bea)->chatLogs.last(), chat().ChatLogs()[1]) << "must be the same object as in the log";

  signIn();
  EXPECT_EQ(whispers().Get(bea)->chatLogs.size(), 2) << "whispers must be kept after a reconnect";
  // After clear and init the partners are back but their messages and unread counts are not.
  whispers().clear();
  whispers().init();
  EXPECT_EQ(whispers().TeamIds(), (List<uint64_t>{bea, 12}));
  EXPECT_TRUE(whispers().Get(bea)->chatLogs.isEmpty());
  EXPECT_EQ(whispers().countUnread(), 0);

  // Opens a conversation without a message. Of the two errors, "away" has a text in errormsgs and
  // adds a line; the unknown key adds none, so the size is 1.
  whispers().AddChat(13, "");
  whispers().AddError(13, "away");
  whispers().AddError(13, "no such text");
  EXPECT_EQ(whispers().Get(13)->chatLogs.size(), 1);
  // The removal has to outlast clear and init, or the partner would come back with the stored
  // list.
  whispers().Remove(bea);
  whispers().clear();
  whispers().init();
  EXPECT_EQ(whispers().TeamIds(), (List<uint64_t>{12, 13}));
}

TEST_F(ChatTest, EachWorldMessageUsesUpASpeaker) {
  auto speaker = team.parameters->ChatWorldItem;
  auto& bag = *team.character->inventory;
  bag.addMaterial(speaker, 1);
  // World messages carry the sender in an avatar record, so after cannot build them.
  auto say = [](uint64_t id) {
    auto message = make<ChatWorld::Result>();
    message->avt = make<AvatarGuildSchema>();
    message->avt->teamId = id;
    message->avt->teamName = "Ann";
    message->msg = "Hear!";
    return heard(message);
  };
  EXPECT_EQ(say(bea), "World Ann: Hear! Chat! ");
  EXPECT_EQ(bag.countMaterial(speaker), 1);
  // The first badge comes from takeSpeaker, which runs before the message is logged, and the
  // second from the end of onWorld. A message from someone else has just the second and costs no
  // speaker.
  EXPECT_EQ(say(player), "Chat! World Ann: Hear! Chat! ");
  EXPECT_EQ(bag.countMaterial(speaker), 0);
  EXPECT_EQ(say(player), "Chat! World Ann: Hear! Chat! ")
      << "must show the message even if the bag has no speaker item";
}

// The blank message does not count, but the one for the waiting room does, although it is not
// sent: with "one" and "two" it fills the window opened at 0. The fourth attempt at 9 is refused,
// and at 10 a new window begins.
TEST_F(ChatTest, AllowsThreeMessagesPerCooldown) {
  auto moment = TimeUtil::timebasis().addDays(8.5);
  auto at = [&](double seconds) { team.clock.set(moment.addSeconds(seconds)); };
  at(0);
  EXPECT_FALSE(chat().sendChat(ChatType::Public, "  ")) << "others would see an empty balloon";
  EXPECT_TRUE(chat().sendChat(ChatType::Public, "one"));
  EXPECT_TRUE(chat().sendChat(ChatType::World, "two"));
  EXPECT_FALSE(chat().sendChat(ChatType::WaitingRoom, "in no room"));
  at(9);
  EXPECT_FALSE(chat().sendChat(ChatType::Public, "four"));
  at(10);
  EXPECT_TRUE(chat().sendChat(ChatType::Guild, "five", "wave")) << "a refused message must not extend the pause";
  EXPECT_EQ(sent<ChatPublic>()->msg, "one");
  EXPECT_FALSE(sent<ChatWorld>()->globalChat);
  EXPECT_EQ(sent<GuildChat>()->emotion, "wave");

  // Answers a request with an error that names the request by its packet index. The message is a
  // key of errormsgs, not the text to show.
  auto refuse = [](auto& request) {
    auto error = make<ServerError>();
    error->reqPacketIdx = request.packetIdx;
    error->msg = "away";
    return error;
  };
  server.on<PartyChat>(refuse);
  server.on<ChatWhisper>(refuse);
  // "five" has opened the window, so this is its second attempt and the whisper below its third.
  // Another send here would be refused unless the clock moves on.
  chat().sendChat(ChatType::Party, "x");
  EXPECT_TRUE(wait([] { return !story.empty(); }));
  EXPECT_EQ(story, "Party : He isn't there. ");
  // A refused whisper raises no chat event. Its error goes to the conversation with the receiver,
  // which is created for it, so the test waits for that.
  chat().sendChat(ChatType::Whisper, "x", "", bea);
  EXPECT_TRUE(wait([] { return whispers().ExistUser(bea); }));
}

TEST_F(ChatTest, BlocksAndUnblocksPlayers) {
  server.on<BlockUserAdd>([](auto&) { return make<BlockUserAdd::Result>(); });
  server.on<BlockUserRemove>([](auto& request) {
    auto reply = make<BlockUserRemove::Result>();
    reply->teamId = request.teamId;
    return reply;
  });
  // Gives the player a whisper conversation with Bea, and the next lines make her a friend, since
  // blocking has to undo both.
  after<ChatWhisper::Result>(bea, "Psst", "", player);
  auto tie = make<FriendInfo>();
  tie->id = bea;
  tie->type = FriendType::Friend;
  FriendList::set(make<FriendList>(List{tie}));
  BlockedUsers::block(bea, "Bea", [] { story += "done"; });
  EXPECT_TRUE(wait([] { return story.ends_with("done"); }));
  EXPECT_EQ(sent<FriendListRemoveRequest>()->friendId, bea);
  EXPECT_TRUE(BlockedUsers::isBlocked(bea));
  EXPECT_FALSE(whispers().ExistUser(bea));
  BlockedUsers::unblock(bea);
  EXPECT_TRUE(wait([] { return !BlockedUsers::isBlocked(bea); }));
}

// Each check reports the lines added since the one before, so a second check without a new message
// gives 0.
TEST_F(ChatTest, BadgesReportEachMessageOnce) {
  ChatNotifier lines;
  EXPECT_EQ(lines.check(), 0);
  after<ChatPublic::Result>(bea, "Hi");
  EXPECT_EQ(lines.check(), 1);
  EXPECT_EQ(lines.check(), 0);
  chat().clearLog();
  EXPECT_EQ(lines.check(), 0) << "an empty log must not count as unread";
}

TEST_F(ChatTest, StoresMacrosForEachCharacterAndLanguage) {
  auto loaded = [] {
    MacroChatData data;
    data.ensureLoaded();
    return data;
  };
  // The default text is split at its semicolons, and the empty entry in the middle is kept on the
  // first load but not on the second.
  EXPECT_EQ(loaded().macros, (List<Text>{"Hi", "", "Bye"}));
  EXPECT_EQ(loaded().macros, (List<Text>{"Hi", "Bye"}));
  auto data = loaded();
  data.macros = {"Come, now"};
  data.saveCurrent();
  // Stored macros are separated by commas, so "Come, now" comes back as two entries, the second
  // with a leading blank.
  EXPECT_EQ(loaded().macros, (List<Text>{"Come", " now"}));
  auto language = LocalData::CurNation();
  LocalData::setCurNation(LanguageType::Thai);
  // The same object must notice that the language has changed. Nothing was saved for Thai, so the
  // three default entries return.
  data.ensureLoaded();
  EXPECT_EQ(data.macros.size(), 3);
  LocalData::setCurNation(language);
  data.ensureLoaded();
  EXPECT_EQ(data.macros.first(), "Come");
  team.character->team->Id = 99;
  data.ensureLoaded();
  EXPECT_EQ(data.macros.first(), "Hi") << "another character must not get them";
}

}  // namespace
}  // namespace Kelvo
