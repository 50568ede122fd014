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
  std::unique_ptr<host::PlainClient> addPlayer(const char* name) {
    Auth who;
    who.userNid = 99;
    who.packetver = SerializerHelper::version;
    AuthToGameServer come;
    come.userNid = who.userNid;
    come.otp = host::PlainClient("127.0.0.1:" + std::to_string(server->loginPort)).ask(who)->otp;
    auto other = std::make_unique<host::PlainClient>(server->gameAddress.str());
    other->authKey = other->ask(come)->authKey.reveal();
    CreateTeam wish;
    wish.teamname = name;
    wish.raceType = RaceType("Saint");
    SelectTeam choice;
    choice.teamId = other->ask(wish)->teamlist.last()->teamId;
    other->ask(choice);
    other->ask(EnterBattleState());
    return other;
  }
  static bool isSaid(std::string_view text) {
    return std::ranges::any_of(findAll<ChatBalloon>(), [&](auto& one) {
      return one->ShouldShow() && one->tmp_text->text().view().find(text) != text.npos;
    });
  }
};

TEST_F(ChatPlayTest, TwoPlayersTalkUntilOneHasEnough) {
  enter();
  auto bea = addPlayer("Bea");
  ASSERT_TRUE(wait([] { return WorldProxy::instance->combatants().size() > 1; }));
  EXPECT_EQ(ChatClient::Instance->fieldId(), WorldProxy::getFieldId());
  ChatClient::Instance->sendChat(ChatType::Public, "Hello!");
  EXPECT_EQ(bea->next<ChatPublic::Result>()->msg, "Hello!");
  ChatPublic answer;
  answer.msg = "Good morning, <chr>Ann</chr>";
  auto beaId = bea->ask(answer)->senderId;
  EXPECT_TRUE(wait([] { return isSaid("Good morning"); }));
  EXPECT_TRUE(isSaid("Hello!"));

  auto& events = *SystemMsgStore::Instance;
  ASSERT_TRUE(wait([&] { return events.GetCount() == 3; })) << "two of the server, and where Ann is";
  EXPECT_TRUE(events.GetAt(1)->BuildString().view().starts_with("Guilds may bid"));

  BlockedUsers::block(beaId, "Bea");
  ASSERT_TRUE(wait([=] { return BlockedUsers::isBlocked(beaId); }));
  auto isLast = [](const char* msg) { return ChatClient::Instance->GetLastChatLog()->msg == msg; };
  answer.msg = "Are you there?";
  bea->ask(answer);
  ChatClient::Instance->sendChat(ChatType::Public, "Silence at last.");
  EXPECT_TRUE(wait([&] { return isLast("Silence at last."); }));
  EXPECT_FALSE(ChatClient::Instance->ChatLogs().any([](auto& line) { return line->msg == "Are you there?"; }));
}

}  // namespace
}  // namespace Kelvo
