/*
 * Tests how guild members are sorted, how donations are counted, how the guild window moves
 * between its pages, and how a guild lives from founding to dismissal. The first two tests need no
 * window. The GuildWindowTest cases script the server's replies and then check both what the
 * window shows and which requests it sent, so they drain old requests before they count new ones.
 * GuildJourney plays against a running server with a second player, where client and server hold
 * separate copies of the state.
 */
#include "Kelvo/screens/guild/GuildWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/guild/GuildBasicWidget.h"
#include "Kelvo/screens/guild/GuildInfoWindow.h"
#include "Kelvo/screens/guild/GuildListWindow.h"
#include "Kelvo/screens/guild/GuildWindowTest.h"
#include "Kelvo/screens/guild/managing/GuildManagerWindow.h"
#include "Kelvo/screens/guild/members/GuildDonateWidget.h"
#include "Kelvo/screens/guild/members/GuildMemberItemWidget.h"
#include "Kelvo/screens/guild/members/GuildMemberRequests.h"
#include "Kelvo/screens/guild/members/GuildMemberSort.h"
#include "Kelvo/screens/guild/members/GuildMembersWidget.h"
#include "Kelvo/TestPlayer.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/guild/GuildUnionMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace Kelvo {
namespace {

using MemberType = GuildSchema::MemberType;
constexpr auto potion = ItemType(9), banner = ItemType(20117), ember = ItemType(20190);

// Sorts one list by several methods in turn without resetting it, so each expected order must come
// from the method and not from the order left by the one before.
TEST(GuildMemberSort, SupportsFiveOrders) {
  using enum MemberType;
  int week = TimeUtil::getGameWeek();
  List<Ref<GuildMemberInfo>> members = {memberOf(1, Member, 50, "adam", 5), memberOf(2, Master, 10, "Zoe", 9),
                                        memberOf(3, Elder, 40, "가람", 7),  memberOf(4, Elder, 30, "7up", 8),
                                        memberOf(5, SubMaster, 20),         memberOf(6, Member, 15, "ธนา", 6)};
  // Member 1 has 3 points from this week, while the 9 points of member 2 are a week old and must
  // count as 0.
  members[0]->contributionOfWeek = 3;
  members[0]->thisWeek = week;
  members[1]->contributionOfWeek = 9;
  members[1]->thisWeek = week - 1;
  // Method 0 goes by rank, and 1 by the latest login. Method 2 goes by this week's points, where
  // members without points follow by join date: 10, 15, 20, 30, 40. Method 3 goes by join date
  // alone. Method 4 goes by name: Hangul, then Latin regardless of case, then Thai, then digits,
  // and last the member without an avatar. The unknown method 9 falls back to the order of ids.
  const std::pair<int, const char*> cases[] = {{0, "2 5 4 3 6 1"}, {1, "2 4 3 6 1 5"}, {2, "1 2 6 5 4 3"},
                                               {3, "2 6 5 4 3 1"}, {4, "3 1 2 6 4 5"}, {9, "1 2 3 4 5 6"}};
  for (auto& [method, order] : cases) {
    GuildMemberSort::sort(members, method);
    EXPECT_EQ(join(members.convertAll([](auto& member) { return member->teamId; }), " "), order) << method;
  }
}

TEST(GuildDonation, CombinesStacksOfOneKind) {
  // This test has no fixture, so it loads the world itself and has to clear the data at its end.
  host::loadWorld("build/world", "data/shields.json");
  Inventory bag;
  for (auto [kind, amount] : {std::pair(banner, 5), {potion, 9}, {ember, 2}, {banner, 7}})
    bag.stackables.add(make<MaterialSchema>(0, kind, amount));
  GuildDonation donation;
  // Lists what can still be donated, as one number per kind.
  auto left = [&] { return join(donation.left(bag).convertAll([](auto& stone) { return stone->num; }), " "); };
  // The two banner stacks of 5 and 7 count as 12, the embers follow with 2, and potions are left
  // out because they can't be donated.
  EXPECT_EQ(left(), "12 2");
  donation.add(banner, 5);
  donation.add(ember, 1);
  EXPECT_EQ(left(), "7 1");
  // With 5 + 7 = 12 banners selected none is left, so the kind disappears from the list instead of
  // showing 0.
  donation.add(banner, 7);
  EXPECT_EQ(left(), "1");
  donation.remove(banner);
  EXPECT_EQ(left(), "12 1") << "the other type must stay selected";
  Data::use(nullptr);
}

// Close returns false as long as it only steps back within the window, and true once the window
// itself closes.
TEST_F(GuildWindowTest, ClosesOnePageAtATime) {
  auto& window = open();
  EXPECT_TRUE(window.list->isActive());
  window.showGuildByName("Guild 2", {});
  ASSERT_TRUE(shows(window, other));
  frame();
  EXPECT_EQ(window.Tab_OtherInfo->getText(), "Guild 2");
  EXPECT_FALSE(window.Close());
  EXPECT_TRUE(window.list->isActive());
  EXPECT_TRUE(window.Close());

  // The window is closed at this point. Showing it again as a member must lead to the player's own
  // guild instead of the list.
  joinAs(MemberType::Member);
  window.Show(true);
  ASSERT_TRUE(shows(window, own));
  frame();
  auto& basic = *window.info->basic;
  tap(basic.Btn_Donate->node());
  EXPECT_TRUE(basic.donate->isActive());
  // The open donation panel counts as a page of its own, so the first Close hides just the panel.
  EXPECT_FALSE(window.Close());
  EXPECT_FALSE(basic.donate->isActive());
  EXPECT_TRUE(window.Close());
}

TEST_F(GuildWindowTest, OnlyGuildsThatTakeThePlayerCanBeJoined) {
  auto& window = open();
  window.showGuildByName("Guild 2", {});
  ASSERT_TRUE(shows(window, other));
  auto& basic = *window.info->basic;
  // The test edits the guild's data directly, which redraws nothing. The button's state is
  // therefore read after an explicit Invalidate and a frame.
  auto canJoin = [&] {
    basic.Invalidate();
    frame();
    return basic.Btn_Join->node().get<ButtonHandler>()->interactable();
  };
  EXPECT_TRUE(canJoin());
  auto& guild = *basic.guild;
  // The limit is inclusive: one level above the player's refuses him, while his own level is
  // enough.
  guild.info->joinReqLevel = team->level() + 1;
  EXPECT_FALSE(canJoin());
  guild.info->joinReqLevel = team->level();
  guild.info->joinType = GuildSchema::JoinType::InviteOnly;
  EXPECT_FALSE(canJoin());
  guild.info->joinType = GuildSchema::JoinType::Open;

  // Fills the guild up to one free place, where joining still works, and then takes that place.
  // The repeated id 100 doesn't matter, since the count goes by entries.
  int places = Data::table<GameParameters>()->guildParameters->GetMaxMemberNum(guild.Level());
  while (guild.getMemberCount() < places - 1) guild.members.add(memberOf(100, MemberType::Member));
  EXPECT_TRUE(canJoin());
  guild.members.add(memberOf(100, MemberType::Member));
  EXPECT_FALSE(canJoin());
}

TEST_F(GuildWindowTest, ContributionsOfAWeekEndWithIt) {
  // Replaces the texts so that the label holds nothing but the number, which can then be compared
  // exactly.
  ModuleManager::ReleaseModule<LocalStringMgr>();
  withTexts({{"GuildWindow", "week", "{0}"}});
  // The clock must stand still before the week is read below, or a change of week during the test
  // could spoil the result.
  FixedClock clock;
  joinAs(MemberType::Member);
  auto& window = open();
  ASSERT_TRUE(shows(window, own));
  auto member = DataStore::instance->getGuild(own)->getMember(7);
  // The points count only if they are marked with the current week.
  member->thisWeek = TimeUtil::getGameWeek();
  member->contributionOfWeek = 3;
  window.info->selectTab(window.info->Tab_Members);
  // The first pass expects the 3 points. Then the clock moves on by 7 * 86400 seconds, one week,
  // and the second pass expects 0 although nobody has touched the member's data.
  for (const char* points : {"3", "0"}) {
    frame();
    frame();
    EXPECT_EQ(window.info->members->node().getBelow<GuildMemberItemWidget>(false)[0]->tmp_point->text(), points);
    clock.pass(7 * 86400);
  }
}

// The rank changes while the page for managing is open. The refresh has to notice this and lead
// back to the page of the player's own guild.
TEST_F(GuildWindowTest, LosingTheRankClosesThePageForManaging) {
  auto joinState = joinAs(MemberType::Elder);
  auto& window = open();
  ASSERT_TRUE(shows(window, own));
  window.showGuildManage(own);
  ASSERT_TRUE(window.manage->isActive());
  joinState->memberType = MemberType::Member;
  GuildWindow::Refresh(false);
  EXPECT_TRUE(shows(window, own));
  EXPECT_FALSE(window.manage->isActive());
}

TEST_F(GuildWindowTest, RequestsUnknownGuildsAndRefreshesBeforeBattles) {
  joinAs(MemberType::Member);
  auto& window = open();
  ASSERT_TRUE(shows(window, own));
  tap(window.info->Tab_Farm->node());
  EXPECT_TRUE(find<Toast>()->tmp_msg->text().view().ends_with("not_implemented"));
  // Discards the requests sent so far, so that the count below covers just the two calls of
  // showGuild.
  server.take<GuildGetBasicInfo>();
  std::string story;
  // Guild 2 isn't known yet, so both calls send a request. Only the callback of the later call may
  // run, because it replaces the earlier one.
  window.showGuild(other, [&] { story += "first "; });
  window.showGuild(other, [&] { story += "second "; });
  ASSERT_TRUE(shows(window, other));
  EXPECT_EQ(story, "second ");
  EXPECT_EQ(server.take<GuildGetBasicInfo>().size(), 2);
  window.showGuild(own);
  // Checked without waiting, since a reply from the server would come too late for this line.
  EXPECT_TRUE(window.info->guildId() == own) << "a known guild must show without a request";
  // The id 0 stands for the player's own guild. Although that guild is known, the raid page
  // requests it again to have fresh data.
  window.showGuildRaid(0);
  EXPECT_EQ(sent<GuildGetBasicInfo>()->id, own);

  // Non-members see only the first page.
  window.showGuild(other);
  window.info->selectTab(window.info->Tab_Members);
  EXPECT_TRUE(window.info->IsSelectedTab(window.info->Tab_Basic));

  // A banned player is returned to the list.
  window.showGuild(own);
  frame();
  // Leaves the question about leaving open, so that the ban arrives while a message window is
  // waiting for an answer.
  tap(window.info->basic->Btn_Leave->node());
  ASSERT_TRUE(MessageWindow::isMessageWindowActive());
  auto ban = make<GuildBanMember::Result>();
  ban->guildId = own;
  ban->memberId = 7;
  // The ban comes without a request from this player, as it does when another member dismisses
  // him.
  server.push(ban);
  EXPECT_TRUE(wait([&] { return window.list->isActive(); }));
  EXPECT_FALSE(Session::guildJoinState());
  EXPECT_FALSE(MessageWindow::isMessageWindowActive()) << "the question about leaving the guild must be closed";
}

// A refused guild request means that the list is out of date, so the window must load the list
// again.
TEST_F(GuildWindowTest, OpeningADisbandedGuildUpdatesTheList) {
  auto& window = open();
  ASSERT_TRUE(wait([&] { return window.list->guildList.size() == 1; }));
  // Drops the request that loaded the first page. Otherwise the check at the end would find it and
  // pass without a new one.
  server.take<GuildGetList>();
  refuse<GuildGetBasicInfo>();
  window.showGuild(other);
  EXPECT_TRUE(wait([&] { return !server.take<GuildGetList>().empty(); }));
}

// After a failure the list must ask for the same page again. If it counted the failed page as
// loaded, the second request would be for page 2 and guild 2 would be skipped.
TEST_F(GuildWindowTest, RequestsAFailedPageAgain) {
  auto& list = *open().list;
  ASSERT_TRUE(wait([&] { return list.guildList.size() == 1; }));
  server.take<GuildGetList>();
  auto answer = [](auto& request) {
    auto reply = make<GuildGetList::Result>();
    reply->guilds = {guild(uint64_t(request.page) + 1)};
    return reply;
  };
  refuse<GuildGetList>();
  list.GetNextPage();
  EXPECT_EQ(sent<GuildGetList>()->page, 1);
  // The refusal must have arrived before the next attempt, which would otherwise start while page
  // 1 is still being requested.
  settle();
  server.on<GuildGetList>(answer);
  list.GetNextPage();
  EXPECT_EQ(sent<GuildGetList>()->page, 1);
  // Page 1 brings guild 2, which joins guild 1 from page 0.
  EXPECT_TRUE(wait([&] { return list.guildList.size() == 2; }));
}

// Showing the player's guild reports his attendance for the day. A refused report must not count,
// so showing the window again sends another one, and after a success no more are sent.
TEST_F(GuildWindowTest, AttendsOncePerDayAndAgainAfterAnError) {
  auto joinState = joinAs(MemberType::Master);
  refuse<GuildAttendance>();
  auto& window = open();
  EXPECT_TRUE(sent<GuildAttendance>());
  // A time of 0 means that the player hasn't attended, which is what lets the next Show try again.
  EXPECT_TRUE(wait([&] { return joinState->attendanceTime == 0; }));
  server.on<GuildAttendance>([](auto&) {
    auto reply = make<GuildAttendance::Result>();
    reply->memberId = 7;
    reply->attendanceTime = uint32_t(TimeUtil::GetCurrentUSec());
    return reply;
  });
  window.Show(true);
  EXPECT_TRUE(sent<GuildAttendance>());
  window.Show(true);
  // Looking at another guild must not report attendance either.
  window.showGuild(other);
  ASSERT_TRUE(shows(window, other));
  EXPECT_TRUE(server.take<GuildAttendance>().empty());

  // The callback of a union request waits in the data store for its reply. An error has to remove
  // it, or it could be run by the reply to a later request.
  refuse<GuildUnionRequest>();
  window.info->basic->OnUnionRequest();
  EXPECT_EQ(sent<GuildUnionRequest>()->targetGuildId, other);
  settle();
  EXPECT_FALSE(DataStore::instance->takeUnionCallback(DataStore::UnionAction::Request));
}

// --- two players

struct GuildJourney : PlayTest {
  GuildJourney() : PlayTest({.fullBags = true}) {}
  static Ref<DataStore::Guild> guild() { return DataStore::instance->getMyGuild(); }
  static MemberType rankOf(uint64_t id) { return DataStore::instance->GetGuildMemberType(id); }
};

TEST_F(GuildJourney, FoundsAGuildAndReplacesAnAbsentMaster) {
  enter();
  TestPlayer bea(*server, "Bea");
  auto ann = Session::teamId();
  // Client and server each keep their own copy of the team, so the level is raised on both.
  onBothSides([](TeamInfo& team) { team.team->level = 7; });
  press("tabMainMenu");
  press("Btn_Guild");
  press("Btn_FoundAGuild");
  press("Name_of_your_guild");
  type("Owls");
  press("Btn_Found");
  ASSERT_TRUE(wait([] { return guild() && seen("Btn_Donate"); })) << lastLines();
  EXPECT_EQ(hero()->info()->guildName, "Owls");

  // Bea has no screen and plays by sending messages. Ann's client learns of the new member from
  // the server, hence the wait for a count of 2.
  GuildRequestJoin wish;
  wish.guildId = guild()->Id();
  EXPECT_EQ(bea.client->ask(wish)->guildJoinState->memberType, MemberType::Member);
  EXPECT_TRUE(wait([] { return guild()->getMemberCount() == 2; }));

  // The bag holds two stacks, and the donation takes from both.
  auto split = [=](Inventory& bag) {
    // Makes 30 + 20 = 50 banners in two stacks. A donation of 45 is more than either stack holds
    // and must leave 5.
    bag.findMaterial(banner)->num = 30;
    bag.stackables.add(make<MaterialSchema>(ann, banner, 20));
  };
  // The server's state belongs to its loop, so the test changes and reads it there rather than
  // from its own thread.
  server->loop.call([&] { split(*server->findTeam(ann)->team->inventory); });
  split(*Session::getTeamInfo()->inventory);
  press("Btn_Donate");
  auto& panel = *GuildWindow::instance->info->basic->donate;
  // Selects the amount directly instead of through the controls, so the panel must be redrawn
  // before the button is pressed.
  panel.donating.add(banner, 45);
  panel.Invalidate();
  press("Btn_Give");
  ASSERT_TRUE(wait([] { return guild()->info->skylight == 45; })) << lastLines();
  EXPECT_TRUE(wait([&] { return Session::getTeamInfo()->inventory->countMaterial(banner) == 5; }));
  server->loop.call([&] { EXPECT_EQ(server->findTeam(ann)->team->inventory->countMaterial(banner), 5); });
  EXPECT_EQ(guild()->getMember(ann)->totalSkylight, 45);
  GuildWindow::instance->Close();

  // Ann hands the guild over to Bea, and replaces her after Bea has been absent for 40 days.
  GuildMemberRequests::askToChangeRank(*guild()->getMember(bea.id), MemberType::Master, {});
  press("Btn_Yes");
  ASSERT_TRUE(wait([&] { return rankOf(bea.id) == MemberType::Master && rankOf(ann) == MemberType::Member; }));
  EXPECT_EQ(guild()->info->masterName, "Bea");
  constexpr uint32_t fortyDays = 40 * 24 * 60 * 60;
  server->loop.call([&] {
    server->findTeam(bea.id)->team->team->lastLoginTime -= fortyDays;
    // Ann's time of joining is moved back as well, both here and in her session, because server
    // and client each hold a copy.
    server->guilds.membershipOf(ann)->joined -= fortyDays;
  });
  Session::guildJoinState()->joined -= fortyDays;
  // Removes the guild from the client's store, which makes showGuild request it again. Without
  // this the page would still use Bea's old login time.
  DataStore::instance->removeGuild(guild()->Id());
  GuildWindow::instance->showGuild(0);
  ASSERT_TRUE(wait([] { return bool(guild()); })) << lastLines();  // the page appears with the reply
  press("Tab_Members");
  press("Btn_Replace");
  press("Btn_Yes");
  ASSERT_TRUE(wait([&] { return rankOf(ann) == MemberType::Master && rankOf(bea.id) == MemberType::Member; }))
      << lastLines();

  // This is Bea's row. She is a plain member again after the swap, so Ann can dismiss her as the
  // new master.
  press("members/Item_01/Btn_Dismiss");
  press("Btn_Yes");
  EXPECT_TRUE(wait([] { return guild()->getMemberCount() == 1; })) << lastLines();
  // The dismissed player must be told as well, so the message is looked for at Bea's client.
  EXPECT_EQ(bea.client->next<GuildBanMember::Result>()->memberId, bea.id);
}

}  // namespace
}  // namespace Kelvo
