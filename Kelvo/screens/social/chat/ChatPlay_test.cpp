/*
 * Plays the chat against a test server, with the client under test on one side and a TestPlayer on
 * the other. The fixture's helpers send a line as the other player and look for speech balloons.
 * Answers from the server take time, so the tests wait for them before they go on. They cover
 * talking and blocking, declined friend requests, and the chat window with its friend list and a
 * party invitation.
 */
#include "engine/ui/Label.h"
#include "Kelvo/battle/hud/ChatBalloon.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/platform/IngamePushManager.h"
#include "Kelvo/platform/IngamePushWidget.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/social/BlockedUsers.h"
#include "Kelvo/screens/social/chat/ChatClient.h"
#include "Kelvo/screens/social/chat/ChatLogWidget.h"
#include "Kelvo/screens/social/chat/ChatWindow.h"
#include "Kelvo/screens/social/chat/SystemMsgStore.h"
#include "Kelvo/screens/social/chat/WhisperMenu.h"
#include "Kelvo/screens/social/FriendList.h"
#include "Kelvo/screens/social/party/PartyManager.h"
#include "Kelvo/screens/social/UserListItem.h"
#include "Kelvo/TestPlayer.h"
#include "KelvoBattleLib/messages/people/ChatMessages.h"
#include "KelvoBattleLib/messages/people/FriendMessages.h"
#include "KelvoBattleLib/messages/people/PartyMessages.h"

namespace Kelvo {
namespace {

struct ChatPlayTest : PlayTest {
  ChatPlayTest() : PlayTest({.news = true}) {}
  // Reads results until one carries the sender's own id, so lines of other players that arrive
  // first are dropped.
  static void say(TestPlayer& who, const char* text) {
    ChatPublic line;
    line.msg = text;
    who.send(line);
    // Waits until the server has forwarded it.
    while (who.client->next<ChatPublic::Result>()->senderId != who.id) continue;
  }
  // Searches for a part of the text, and only in balloons that should show.
  static bool isSaid(std::string_view text) {
    return std::ranges::any_of(findAll<ChatBalloon>(), [&](auto& one) {
      return one->ShouldShow() && one->tmp_text->text().view().find(text) != text.npos;
    });
  }
};

TEST_F(ChatPlayTest, TwoPlayersChatUntilOneBlocksTheOther) {
  enter();
  TestPlayer bea(*server, "Bea");
  ASSERT_TRUE(wait([&] { return bool(WorldProxy::instance->findPlayerByTeamId(bea.id)); }));
  EXPECT_EQ(ChatClient::Instance->fieldId(), WorldProxy::getFieldId());
  ChatClient::Instance->sendChat(ChatType::Public, "Hello!");
  EXPECT_EQ(bea.client->next<ChatPublic::Result>()->msg, "Hello!");
  say(bea, "Good morning, <chr>Ann</chr>");
  // Looks only for the words before the tag, whose shown form may differ.
  EXPECT_TRUE(wait([] { return isSaid("Good morning"); }));
  EXPECT_TRUE(isSaid("Hello!"));
  EXPECT_TRUE(wait([] { return isSaid("Well said"); })) << "a villager must reply";

  auto& events = *SystemMsgStore::Instance;
  ASSERT_TRUE(wait([&] { return events.GetCount() == 3; }))
      << "must contain two events from the server and the hero's location";
  EXPECT_TRUE(events.GetAt(1)->BuildString().view().starts_with("Guilds can bid"));

  auto isHeard = [](const char* msg) {
    return ChatClient::Instance->ChatLogs().any([=](auto& line) { return line->msg == msg; });
  };
  // A friendship takes the same request from both sides: Bea's gives Requested, and the player's
  // own, with her id, turns it into Friend.
  FriendListAddRequest befriend;
  befriend.friendId = Session::teamId();
  bea.send(befriend);
  auto isTie = [&](FriendType type) {
    return wait([=, id = bea.id] { return FriendList::instance->IsFriend(id) == type; });
  };
  ASSERT_TRUE(isTie(FriendType::Requested));
  auto agree = make<FriendListAddRequest>();
  agree->friendId = bea.id;
  NetMsgExtension::Request(agree);
  ASSERT_TRUE(isTie(FriendType::Friend));
  BlockedUsers::block(bea.id, "Bea");
  ASSERT_TRUE(wait([&] { return BlockedUsers::isBlocked(bea.id); }));
  EXPECT_EQ(bea.client->next<FriendListRemoveNotify>()->friendId, Session::teamId())
      << "she must no longer see where the player is";
  // What Bea sends from here on must not reach the player, but her own client still has to receive
  // her line, or say() would not return.
  bea.send(befriend);
  bea.send(PartyCreate());
  PartyInvite invite;
  invite.targetId = Session::teamId();
  bea.send(invite);
  say(bea, "Are you there?");
  // This line marks the end: it is sent after Bea's, so once it is heard, hers should have arrived
  // too. Without it, the checks for absence below could pass just because they ran too early.
  ChatClient::Instance->sendChat(ChatType::Public, "Silence at last.");
  EXPECT_TRUE(wait([&] { return isHeard("Silence at last."); }));
  EXPECT_FALSE(isHeard("Are you there?"));
  EXPECT_FALSE(IngamePushManager::Instance->Has(IngamePushManager::PushType::Friend_Requested));
  EXPECT_TRUE(bea.client->received<PartyInviteRejectUser::Notify>());

  // One entry isn't enough: the whisper log with the bot must grow to two.
  auto mira = server->bots.find("Mira")->id();
  ChatClient::Instance->sendChat(ChatType::Whisper, "Psst", "", mira);
  EXPECT_TRUE(wait([=] {
    auto whispers = WhisperManager::instance->Get(mira);
    return whispers && whispers->chatLogs.size() == 2;
  }));
}

TEST_F(ChatPlayTest, NoticesTellWhoDeclinedAFriendRequest) {
  enter();
  TestPlayer bea(*server, "Bea");
  // Compares the whole text, so a notice left from an earlier step can't pass for the expected
  // one.
  auto isTold = [&](const char* text) {
    return wait([=] {
      return IngamePushPopUp::instance->isActiveAndEnabled() && IngamePushPopUp::instance->desc->text() == text;
    });
  };
  FriendListAddRequest ask;
  ask.friendId = Session::teamId();
  bea.send(ask);
  EXPECT_TRUE(isTold("Bea wants to be your friend."));
  // The request that removes a friend also declines somebody who has only asked.
  auto decline = make<FriendListRemoveRequest>();
  decline->friendId = bea.id;
  NetMsgExtension::Request(decline);
  EXPECT_TRUE(isTold("You declined Bea's request."));

  auto askBea = make<FriendListAddRequest>();
  askBea->friendId = bea.id;
  NetMsgExtension::Request(askBea);
  while (bea.client->next<FriendListAddNotify>()->friendInfo->type != FriendType::Requested) continue;
  // Bea refuses only after her client has seen the request, otherwise her refusal could reach the
  // server before there is anything to decline.
  FriendListRemoveRequest refuse;
  refuse.friendId = Session::teamId();
  bea.send(refuse);
  EXPECT_TRUE(isTold("Bea declined your friend request."));
}

// Uses the chat window like a player: reads and writes messages, and invites a friend.
TEST_F(ChatPlayTest, ChatsAndInvitesAFriendInTheWindow) {
  enter();
  // Disabled rows are skipped, as they may still hold old text.
  auto isRead = [](std::string_view text) {
    return std::ranges::any_of(findAll<ChatLogWidget>(), [&](auto& row) {
      return row->isActiveAndEnabled() && row->message->text().view().find(text) != text.npos;
    });
  };
  press("chatMini/background");
  press("Say");
  type("Hello!");
  type(Key::Enter);
  EXPECT_TRUE(wait([&] { return isRead("Hello!") && isRead("Well said"); }));
  press("Btn_FindUser");
  press("findUser/Name");
  type("Mira ");  // with a space, as phone keyboards write it
  press("Btn_Find");
  ASSERT_TRUE(wait([] { return bool(seen("PlayerWindow")); }, 10)) << lastLines();
  type(Key::Back);
  press("Btn_UserList");
  ASSERT_TRUE(wait([] { return bool(seen("Btn_showDetail")); })) << "the list must contain the initial friends";
  // A click on a friend's row must open the whisper menu; the test doesn't depend on which friend
  // it is.
  for (auto& row : findAll<UserListItem>())
    if (row->isActiveAndEnabled()) row->node().get<ButtonHandler>()->onClick();
  EXPECT_TRUE(wait([] { return ChatWindow::instance->whisperMenu->isActiveAndEnabled(); }, 10))
      << "only this player must read the next message";
  type(Key::Back);
  EXPECT_FALSE(ChatWindow::instance->isFullOpened());

  press("Btn_Create");
  press("Btn_CreateConfirm");
  press("Btn_Invite");
  press("Btn_invite");
  auto& party = *PartyManager::instance;
  // Two members are the player and the friend, so the invitation must have been accepted, not just
  // sent.
  EXPECT_TRUE(wait([&] { return party.GetMembers(PartyType::Field).size() == 2; }));
}

}  // namespace
}  // namespace Kelvo
