/*
 * Lets two players talk through one server: the game client that PlayTest drives, and a bare
 * network client without a screen. What the second one sends is checked in the balloons and chat
 * logs of the first, and what the first one sends is read straight from the second connection.
 * Much of it arrives later, so the checks poll with wait(). The single test is one long
 * conversation whose steps build on each other, from greeting to blocking to a whisper.
 */
#include "engine/ui/Label.h"
#include "host/HostChecks.h"
#include "Kelvo/battle/hud/ChatBalloon.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/social/BlockedUsers.h"
#include "Kelvo/screens/social/ChatClient.h"
#include "Kelvo/screens/social/SystemMsgStore.h"
#include "KelvoBattleLib/messages/people/ChatMessages.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "KelvoBattleLib/messages/session/SignInMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"

namespace Kelvo {
namespace {

struct ChatPlayTest : PlayTest {
  ChatPlayTest() : PlayTest({.news = true}) {}
  // Somebody else in the first field.
  struct Other {
    std::unique_ptr<host::PlainClient> client;
    uint64_t id = 0;
    // Returns only when the server has sent the line back, so whatever the test does next comes
    // after it. Lines of other speakers that arrive meanwhile are taken from the queue and
    // dropped.
    void say(const char* text) {
      ChatPublic line;
      line.msg = text;
      client->send(line);
      while (client->next<ChatPublic::Result>()->senderId != id) continue;  // it has been passed on
    }
  };
  // The order matters: the login server hands out the otp, the game server exchanges it for the
  // authKey, and the client needs that key before it creates a character. The new character is
  // expected at the end of the returned list.
  Other addPlayer(const char* name) {
    Auth who;
    who.userNid = 99;
    who.packetver = SerializerHelper::version;
    AuthToGameServer come;
    come.userNid = who.userNid;
    come.otp = host::PlainClient("127.0.0.1:" + std::to_string(server->loginPort)).ask(who)->otp;
    auto client = std::make_unique<host::PlainClient>(server->gameAddress.str());
    client->authKey = client->ask(come)->authKey.reveal();
    CreateTeam wish;
    wish.teamname = name;
    wish.raceType = RaceType("Saint");
    SelectTeam choice;
    choice.teamId = client->ask(wish)->teamlist.last()->teamId;
    client->ask(choice);
    client->ask(EnterBattleState());
    return {std::move(client), choice.teamId};
  }
  // Looks for a part of the text in balloons that are showing, so a caller can leave out the
  // markup around a name.
  static bool isSaid(std::string_view text) {
    return std::ranges::any_of(findAll<ChatBalloon>(), [&](auto& one) {
      return one->ShouldShow() && one->tmp_text->text().view().find(text) != text.npos;
    });
  }
};

TEST_F(ChatPlayTest, TwoPlayersTalkUntilOneHasEnough) {
  enter();
  auto bea = addPlayer("Bea");
  ASSERT_TRUE(wait([&] { return bool(WorldProxy::instance->findPlayerByTeamId(bea.id)); }));
  EXPECT_EQ(ChatClient::Instance->fieldId(), WorldProxy::getFieldId());
  ChatClient::Instance->sendChat(ChatType::Public, "Hello!");
  EXPECT_EQ(bea.client->next<ChatPublic::Result>()->msg, "Hello!");
  bea.say("Good morning, <chr>Ann</chr>");
  EXPECT_TRUE(wait([] { return isSaid("Good morning"); }));
  EXPECT_TRUE(isSaid("Hello!"));
  EXPECT_TRUE(wait([] { return isSaid("Well said"); })) << "by somebody of the camp";

  auto& events = *SystemMsgStore::Instance;
  ASSERT_TRUE(wait([&] { return events.GetCount() == 3; })) << "two of the server, and where Ann is";
  EXPECT_TRUE(events.GetAt(1)->BuildString().view().starts_with("Guilds may bid"));

  auto isHeard = [](const char* msg) {
    return ChatClient::Instance->ChatLogs().any([=](auto& line) { return line->msg == msg; });
  };
  BlockedUsers::block(bea.id, "Bea");
  ASSERT_TRUE(wait([&] { return BlockedUsers::isBlocked(bea.id); }));
  // The blocked line goes first and the player's own second. Once the own line is in the log, the
  // other has had its chance to appear, so its absence means something.
  bea.say("Are you there?");
  ChatClient::Instance->sendChat(ChatType::Public, "Silence at last.");
  EXPECT_TRUE(wait([&] { return isHeard("Silence at last."); }));
  EXPECT_FALSE(isHeard("Are you there?"));

  auto mira = server->people.find("Mira")->id();
  ChatClient::Instance->sendChat(ChatType::Whisper, "Psst", "", mira);
  // Only one whisper is sent here, yet the conversation must grow to two lines.
  EXPECT_TRUE(wait([=] {
    auto whispers = WhisperManager::instance->Get(mira);
    return whispers && whispers->chatLogs.size() == 2;
  }));
}

}  // namespace
}  // namespace Kelvo
