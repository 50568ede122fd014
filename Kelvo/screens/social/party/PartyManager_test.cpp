#include "engine/ui/Plain.h"
#include "Kelvo/battle/hud/HudTest.h"
#include "Kelvo/screens/social/FriendList.h"
#include "Kelvo/screens/social/mail/MailStock.h"
#include "Kelvo/screens/social/party/PartyInviteListWidget.h"
#include "Kelvo/screens/social/party/PartyTest.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/messages/people/MailMessages.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace Kelvo {
namespace {

// The hero's id is 7.
struct PartyTest : ScreenTest {
  PartyTest() {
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
  EXPECT_FALSE(party().isMember(8));
  party().SetMemberState(PartyType::Field, 8, online(8));
  party().SetMemberState(PartyType::Field, 9, online(9));
  EXPECT_EQ(members(), "7 8 9 ");
  EXPECT_TRUE(party().isMember(8));
  party().RemovePartyMember(PartyType::Field, 8);
  EXPECT_EQ(members(), "7 9 ");
  EXPECT_EQ(heard, 5);

  auto gone = make<PartyMemberLeaveNotify>();
  gone->teamId = 7;
  server.push(gone);
  EXPECT_TRUE(wait([] { return members() == "none"; }));
}

// An invitation is declined after some time, or when the player joins another party.
TEST_F(PartyTest, AnswersEveryInvitation) {
  auto& list = addPlain<PartyInviteListWidget>(canvas.node(), "invitations");
  auto invite = [&](uint64_t id) {
    auto call = make<PartyInvite::Notify>();
    call->partyId = id;
    list.AddInvitationNotify(call, true);
  };
  auto declined = [&] {
    std::string ids;
    wait([&] {
      for (auto& one : server.take<PartyLeave>()) ids += format("{0} ", one->partyId);
      return !ids.empty();
    });
    return ids;
  };
  invite(1);
  invite(2);
  frame(20);
  invite(3);
  EXPECT_FALSE(list.RemoveInvitationNotify(4, true));
  frame(11);
  EXPECT_EQ(declined(), "1 2 ");
  EXPECT_TRUE(list.isActive());
  invite(4);
  invite(5);
  frame();
  auto rows = list.node().getBelow<PartyInviteWidget>(false);
  ASSERT_EQ(rows.size(), 3u);
  rows[1]->AcceptParty();
  EXPECT_EQ(declined(), "3 5 ");
  EXPECT_EQ(sent<PartyJoin>()->partyId, 4u);
  EXPECT_FALSE(list.isActive());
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
  party.GetState(4)->battleStateId = simul->id() + 1;
  EXPECT_FLOAT_EQ(party.getPartyExpBonus(), 0.05f);
  party.GetState(3)->setOnline(false);
  EXPECT_FLOAT_EQ(party.getPartyExpBonus(), 0.03f);
  party.SetMembers(PartyType::Dungeon, {make<PartyMember>()});
  EXPECT_EQ(party.getPartyExpBonus(), 0);
}

// --- friends

TEST(FriendListTest, KeepsPlayersMetRecently) {
  auto tie = [](uint64_t id, FriendType type) {
    auto entry = make<FriendInfo>();
    entry->id = id;
    entry->type = type;
    return entry;
  };
  FriendList::set(make<FriendList>(List{tie(1, FriendType::Friend), tie(2, FriendType::Requested)}));
  int heard = 0;
  auto listening = FriendList::Subscribe([&](auto& list) { heard = heard * 10 + list.size(); });
  auto& list = *FriendList::instance;
  list.Add(tie(2, FriendType::Friend));
  list.Remove(9);
  EXPECT_EQ(list.Friends()[1]->id, 2u);
  for (uint64_t id = 1; id <= 21; ++id) list.AddNearBy(id, "");
  list.AddNearBy(5, "");
  ASSERT_EQ(list.NearBys().size(), 20);
  EXPECT_EQ(list.NearBys()[0]->id, 5u);
  EXPECT_EQ(list.NearBys().last()->type, FriendType::Friend);
  list.Remove(1);
  FriendList::set(make<FriendList>(nullptr));  // as after a reconnect
  EXPECT_EQ(heard, 2210);
  FriendList::set(nullptr);
}

// --- mails

struct MailTest : ScreenTest {
  MailTest() { MailStock::OnLogIn(); }
  static Ref<MailSchema> mail(uint64_t id, uint32_t time, uint32_t expires = 0) {
    auto made = make<MailSchema>(id, 7);
    made->createSec = time;
    made->expireSec = expires;
    return made;
  }
  static std::string held() {
    std::string ids;
    for (auto& one : MailStock::mails()) ids += format("{0} ", one->Id);
    return ids + format("of {0}", MailStock::mailCount());
  }
  FixedClock clock;
};

TEST_F(MailTest, PagesGoBackInTime) {
  auto now = uint32_t(TimeUtil::GetCurrentUSec());
  MailStock::refreshMails(false);
  MailStock::refreshMails(false);  // ignored, since a request is open
  EXPECT_EQ(sent<Mail_GetList>()->startTime, now + 600);
  MailStock::addMails({mail(1, 50), mail(2, 70), mail(3, 60, now - 1), mail(4, 60, now)});
  MailStock::addMails({mail(1, 50), mail(5, 40)});
  EXPECT_EQ(held(), "2 4 1 5 of 4");
  MailStock::clearRequestFlag();
  MailStock::refreshMails(false);
  EXPECT_EQ(sent<Mail_GetList>()->startTime, 40u);
  EXPECT_TRUE(server.take<Mail_GetList>().empty());

  server.push(make<Mail_NewMail::Result>());
  EXPECT_TRUE(wait([] { return MailStock::mailCount() == 5 && MailStock::needRefresh; }));
  MailStock::remove({MailStock::mails()[0]}, nullptr);
  EXPECT_EQ(held(), "4 1 5 of 4");
}

TEST_F(MailTest, KeepsMailsThatDontFitIntoTheBag) {
  using enum ApplyRewardResult;
  struct {
    std::vector<ApplyRewardResult> results;
    const char* left;
  } cases[] = {{{Success, InventoryFull}, "2 of 1"}, {{NotExist, Success}, "of 0"}, {{NotExist}, "2 of 1"}};
  for (auto& [results, left] : cases) {
    MailStock::StaticInit();
    MailStock::addMails({mail(1, 2), mail(2, 1)});
    server.on<Mail_ReceiveReward>([results](auto&) {
      auto reply = make<Mail_ReceiveReward::Result>();
      reply->results = empty;
      for (auto result : results) {
        auto& one = *reply->results.add(make<Mail_ReceiveReward::ResultElem>());
        one.mailUid = uint64_t(reply->results.size());
        one.result = result;
      }
      return reply;
    });
    bool done = false;
    MailStock::receive(MailStock::mails(), [&] { done = true; });
    EXPECT_TRUE(wait([&] { return done; }));
    EXPECT_EQ(held(), left);
  }
}

}  // namespace
}  // namespace Kelvo
