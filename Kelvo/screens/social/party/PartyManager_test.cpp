/*
 * Drives the party code from both ends: messages go in from a scripted server, and the tests check
 * the member lists, the requests sent and what is on screen. The first fixture gives the session a
 * team, then creates the manager and signs it in, so its lists build up from step to step within a
 * test. The second one runs inside a battle, since the experience bonus depends on who shares it.
 */
#include "engine/ui/Plain.h"
#include "Kelvo/battle/hud/HudTest.h"
#include "Kelvo/screens/social/party/PartyInviteListWidget.h"
#include "Kelvo/screens/social/party/PartyMemberWidget.h"
#include "Kelvo/screens/social/party/PartyTest.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/UiTest.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"

namespace Kelvo {
namespace {

// The hero's id is 7.
struct PartyTest : ScreenTest {
  PartyTest() {
    team->blockUserInfo = make<BlockUserInfo>();
    Session::instance->setTeamInfo(team, nullptr, nullptr, empty, empty);
    PartyManager::init();
    party().OnLogIn();
  }
  static PartyManager& party() { return *PartyManager::instance; }
  static Ref<PartyMemberState> online(uint64_t id) {
    auto state = make<PartyMemberState>();
    state->teamId = id;
    state->setOnline(true);
    return state;
  }
  // Gives the ids in list order, with a question mark after an entry without a state: 7 joined and
  // 8 invited read as "7 8? ". An absent list is "none", an empty one is "".
  static std::string members(PartyType type = PartyType::Field) {
    std::string text = party().GetMembers(type).isAbsent() ? "none" : "";
    for (auto& member : party().GetMembers(type)) text += format("{0}{1} ", member->teamId, member->state ? "" : "?");
    return text;
  }
};

TEST_F(PartyTest, UpdatesMembersFromServerMessages) {
  int heard = 0;
  auto listening = party().Subscribe([&](auto&, auto&) { ++heard; });
  EXPECT_EQ(heard, 1);
  EXPECT_EQ(members(), "none");
  // A state that comes while there is no party must not create one, nor call the listener.
  party().SetMemberState(PartyType::Field, 9, online(9));
  EXPECT_EQ(members(), "none");

  auto news = make<PartyStateNotify>();
  news->members = empty;
  for (auto id : {7, 8}) {
    auto& member = *news->members.add(make<PartyMember>());
    member.teamId = uint64_t(id);
    if (id == 7) member.state = online(7);
  }
  server.push(news);
  EXPECT_TRUE(wait([] { return members() == "7 8? "; }));
  EXPECT_TRUE(party().IsMaster());
  // 8 is in the list, but counts as a member only once a state arrives.
  EXPECT_FALSE(party().isMember(8));
  party().SetMemberState(PartyType::Field, 8, online(8));
  // A state for an unknown id adds that player at the end of the list.
  party().SetMemberState(PartyType::Field, 9, online(9));
  EXPECT_EQ(members(), "7 8 9 ");
  EXPECT_TRUE(party().isMember(8));
  party().RemovePartyMember(PartyType::Field, 8);
  EXPECT_EQ(members(), "7 9 ");
  // One call on subscribing, then one each for the message, the two states and the removal: 1 + 1
  // + 2 + 1. The state without a party added none.
  EXPECT_EQ(heard, 5);

  // The hero himself leaves, so the whole list goes, although 9 was still in it.
  auto gone = make<PartyMemberLeaveNotify>();
  gone->teamId = 7;
  server.push(gone);
  EXPECT_TRUE(wait([] { return members() == "none"; }));
}

// An invitation is declined after some time, when the player blocks its sender, or joins another party.
TEST_F(PartyTest, AnswersEveryInvitation) {
  auto& list = addPlain<PartyInviteListWidget>(canvas.node(), "invitations");
  auto invite = [&](uint64_t id) {
    auto call = make<PartyInvite::Notify>();
    call->partyId = call->invitor = id;
    list.AddInvitationNotify(call, true);
  };
  // Collects the ids of declined parties until `count` have come or the wait gives up. A decline
  // reaches the server as a PartyLeave.
  auto declined = [&](int count) {
    std::string ids;
    wait([&] {
      for (auto& one : server.take<PartyLeave>()) {
        ids += format("{0} ", one->partyId);
        --count;
      }
      return count <= 0;
    });
    return ids;
  };
  invite(1);
  invite(2);
  frame(20);
  invite(3);
  EXPECT_FALSE(list.RemoveInvitationNotify(4, true));
  // 1 and 2 have now waited for 31, but 3 only for 11, so it stays.
  frame(11);
  EXPECT_EQ(declined(2), "1 2 ");
  EXPECT_TRUE(list.isActive());
  invite(4);
  invite(5);
  frame();
  team->blockUserInfo->Add(3, "Rude");
  frame();
  EXPECT_EQ(declined(1), "3 ");
  invite(6);
  frame();
  auto rows = list.node().getBelow<PartyInviteWidget>(false);
  ASSERT_EQ(rows.size(), 3u);
  // The rows are 4, 5 and 6. Accepting the first must decline the other two.
  rows[0]->AcceptParty();
  EXPECT_EQ(declined(2), "5 6 ");
  EXPECT_EQ(sent<PartyJoin>()->partyId, 4u);
  EXPECT_FALSE(list.isActive());

  // Party and sender differ here, which shows that the answer names party 7 and not sender 3.
  auto call = make<PartyInvite::Notify>();
  call->partyId = 7;
  call->invitor = 3;
  server.push(call);
  EXPECT_EQ(declined(1), "7 ") << "a blocked player can't invite again";

  server.on<PartyJoin>([](auto&) {
    auto reply = make<PartyJoin::Result>();
    reply->expired = true;
    return reply;
  });
  PartyManager::JoinParty(8, 3);
  EXPECT_TRUE(wait([] { return find<Toast>() || MessageWindow::isMessageWindowActive(); }));
  EXPECT_FALSE(MessageWindow::isMessageWindowActive()) << "must not offer the channel of a party that has ended";
}

TEST_F(PartyTest, MenuActsOnTheSelectedMember) {
  auto agree = [this](Live<Button> button) {
    frame();
    tap(button->node());
    tap(MessageWindow::GetMessageWindow()->Btn_Yes->node());
  };
  auto& menu = UiTest::addPlainCopy<PartyPopUpMenu>(canvas.node());
  // Two rounds with one menu show that a press uses the latest id, not that of the first Show.
  for (uint64_t id : {8, 9}) {
    menu.Show(id, online(id), true, true);
    agree(menu.Btn_Ban);
    EXPECT_EQ(sent<PartyBan>()->teamId, id);
  }
  auto elsewhere = online(8);
  elsewhere->channelNumber = 4;
  menu.Show(8, elsewhere, false, true);
  EXPECT_FALSE(menu.Btn_Ban->node().active()) << "only the leader can send members away";
  agree(menu.Btn_Follow);
  EXPECT_EQ(sent<ChangeFieldChannel>()->newChannelNumber, 4);

  // The hero, 7, must lead a party, or the tap wouldn't offer to cancel the invitation.
  partyOf({7});
  auto& invited = UiTest::addPlainCopy<PartyMemberWidget>(canvas.node());
  invited.Set(9, nullptr, {}, {});
  frame();
  tap(invited.node());
  tap(MessageWindow::GetMessageWindow()->Btn_Yes->node());
  EXPECT_EQ(sent<PartyInviteCancel>()->targetId, 9u);
}

struct PartyBonus : FighterHudTest {
  PartyBonus() {
    auto rules = make<GameParameters>();
    rules->party = make<PartyParameters>();
    fight.put(rules);
  }
};

TEST_F(PartyBonus, CountsOnlyMembersInTheSameBattle) {
  auto& party = partyOf({1, 2, 3, 4});
  // 4 is in another battle, so three of the four count: 0.05. With 3 offline, two are left: 0.03.
  party.GetState(4)->battleStateId = simul->id() + 1;
  EXPECT_FLOAT_EQ(party.getPartyExpBonus(), 0.05f);
  party.GetState(3)->setOnline(false);
  EXPECT_FLOAT_EQ(party.getPartyExpBonus(), 0.03f);
  // A single entry in the dungeon party is enough to end the bonus of the field party.
  party.SetMembers(PartyType::Dungeon, {make<PartyMember>()});
  EXPECT_EQ(party.getPartyExpBonus(), 0);
}

}  // namespace
}  // namespace Kelvo
