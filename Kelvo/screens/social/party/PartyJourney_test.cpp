/*
 * Plays through the life of a party on the real screen, with a second player connected to the same
 * server. She is invited and joins, sends a message, is selected and followed, and finally goes
 * offline. The steps depend on their order, since each uses the party and the screen left by those
 * before.
 */
#include "engine/ui/Label.h"
#include "engine/view/Screen.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/social/chat/ChatLogWidget.h"
#include "Kelvo/screens/social/chat/ChatWindow.h"
#include "Kelvo/screens/social/party/PartyManager.h"
#include "Kelvo/TestPlayer.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/messages/people/ChatMessages.h"
#include "KelvoBattleLib/messages/people/PartyMessages.h"

namespace Kelvo {

TEST_F(PlayTest, FollowsAPartyMemberAndReadsHerMessage) {
  enter();
  TestPlayer bea(*server, "Bea");
  // Runs on the loop of the server, which owns the accounts. The high level is what makes her
  // experience share read 0% further down.
  server->loop.call([&] { server->accounts.character(bea.id)->team->level = 60; });
  press("Btn_Create");
  press("Btn_CreateConfirm");
  PartyInvite call;
  call.targetId = bea.id;
  NetMsgExtension::Request(make<PartyInvite>(call));
  PartyJoin come;
  // She learns the party id from the invitation that reached her and needs it to join.
  come.partyId = bea.client->next<PartyInvite::Notify>()->partyId;
  bea.client->ask(come);

  press("states/more");
  ASSERT_TRUE(wait([] { return bool(seen("details/tmp_name")); })) << lastLines();
  EXPECT_EQ(seen("details/tmp_name")->get<PlainLabel>()->text(), "Party bonus");
  // A second press closes the details again.
  press("states/more");

  PartyChat greeting;
  greeting.msg = "Hello!";
  bea.send(greeting);

  // In portrait, the party is below the menu, and stays there when a member is pressed.
  screen = {720, 1280};
  ASSERT_TRUE(wait([] { return bool(seen("party/Item_01")); })) << lastLines();
  // The condition is never true, so this waits the full half second and lets the layout settle
  // before places are compared.
  auto pause = [&] { wait([] { return false; }, 0.5f); };
  pause();
  auto place = screenPlace(*seen("party/Item_01"));
  press("party/Item_01");
  pause();
  EXPECT_EQ(screenPlace(*seen("party/Item_01")), place);
  EXPECT_EQ(seen("popUp/name")->get<PlainLabel>()->text(), "Bea");
  EXPECT_EQ(seen("party/exp")->get<PlainLabel>()->text(), "0%") << "she is much stronger";
  press("party/Follow");
  EXPECT_FALSE(seen("party/Follow")) << "the next tap must close the menu, wherever it is";
  screen = {};

  press("chatMini/background");
  press("chatTabGrid/Item_02");
  EXPECT_TRUE(wait(
      [] {
        return std::ranges::any_of(findAll<ChatLogWidget>(), [](auto& row) {
          return row->isActiveAndEnabled() && row->message->text() == "Hello!";
        });
      },
      5));

  // Dropping the client ends her connection. She stays in the party, and her state has to turn
  // offline before the follow button is tried.
  bea.client.reset();
  MainUI::chatWindow()->Hide();
  ASSERT_TRUE(wait([&] { return !PartyManager::instance->GetState(bea.id)->online(); })) << lastLines();
  press("party/Item_01");
  press("party/Follow");
  EXPECT_TRUE(wait([] { return bool(seen("Toast")); }, 2));
  EXPECT_FALSE(MessageWindow::isMessageWindowActive()) << "there is no channel to follow her to";
}

}  // namespace Kelvo
