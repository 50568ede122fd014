/*
 * Tests the waiting room, and some windows related to dungeons, against a scripted server: tests
 * push notices or register answers, then look at the widgets and at the requests sent. The room
 * tests open room 5, in which the player is team 7, so he leads it only when a notice names 7 as
 * master. Since messages take effect with a delay, checks wait for the expected state before they
 * look at details. The other tests cover the invitation popup, the ticket timer and the choice of
 * the daily dungeon.
 */
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "host/World.h"
#include "Kelvo/screens/dungeons/DailyDungeonWindow.h"
#include "Kelvo/screens/rooms/DungeonRoomInvitePopUp.h"
#include "Kelvo/screens/rooms/DungeonTicketTimerWidget.h"
#include "Kelvo/screens/rooms/DungeonWaitingRoom.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {
namespace {

using State = DungeonWaitingRoom::StartingState;

struct WaitingRoomTest : ScreenTest {
  WaitingRoomTest() {
    host::loadWorld("build/world", "data/shields.json");
    // Tests start at tick 0 and move the clock themselves, so a cooldown of 30 seconds can pass
    // without waiting.
    clock.SetTestTick(0);
  }
  // The tables are global, so they are cleared lest a later test rely on them.
  ~WaitingRoomTest() override { Data::use(nullptr); }
  DungeonWaitingRoom& openRoom(uint64_t roomId = 5) {
    auto& room = open<DungeonWaitingRoom>("ui/windows/DungeonWaitingRoom.template");
    room.Set(roomId, "lair_monday", true, false);
    return room;
  }
  // The notice names the leader too, so an empty list of teams just passes on the lead.
  void enter(uint64_t roomId, uint64_t master, std::initializer_list<uint64_t> teams) {
    auto news = make<DungeonRoomEnterNotify>();
    news->roomId = roomId;
    news->masterId = master;
    for (auto id : teams) {
      auto team = make<AvatarGuildSchema>();
      team->teamId = id;
      news->addEnteringTeam(team);
    }
    server.push(news);
  }
  // Writes the room as one line: the team id of each slot, 0 if free, with "!" after the leader,
  // then the displayed count. "1! 7 0 0 0 2" means that 1 leads, 7 is a member, three slots are
  // free and the label says 2.
  static std::string slotsOf(DungeonWaitingRoom& room) {
    std::string text;
    for (auto& slot : room.slots)
      text += std::to_string(slot->teamId()) + (slot->MasterMark->active() && !slot->isEmpty() ? "! " : " ");
    return text + room.userNum->text().str();
  }
  bool reads(DungeonWaitingRoom& room, std::string_view slots) {
    return wait([&] { return slotsOf(room) == slots; });
  }
  TimeUtil::TestTickProvider clock;
};

TEST_F(WaitingRoomTest, ShowsItsMembers) {
  auto& room = openRoom();
  enter(6, 1, {1});  // ignored, since it is about another room
  enter(5, 1, {1, 7});
  EXPECT_TRUE(reads(room, "1! 7 0 0 0 2")) << slotsOf(room);
  // slotsOf lists hidden slots too, so it gives five although only the first four are visible
  // here.
  EXPECT_TRUE(room.slots[3]->node().active());
  EXPECT_FALSE(room.slots[4]->node().active()) << "this dungeon allows four members";
  // Teams 1 and 7 are announced again and must not count twice. Six teams remain for five slots,
  // so team 5 appears only in the count.
  enter(5, 1, {1, 7, 2, 3, 4, 5});
  EXPECT_TRUE(reads(room, "1! 7 2 3 4 6")) << slotsOf(room) << ": the count must include members without a slot";
  EXPECT_FALSE(room.Btn_Start->node().active());
  auto news = make<DungeonRoomLeaveNotify>();
  news->roomId = 5;
  news->masterId = 7;
  news->leavingTeam = 1;
  server.push(news);
  // The slot of team 1 stays free instead of going to team 5; the last number is the count, 6 - 1
  // = 5.
  EXPECT_TRUE(reads(room, "0 7! 2 3 4 5")) << slotsOf(room);
  EXPECT_TRUE(room.Btn_Start->node().active());
  EXPECT_TRUE(room.slots[2]->Btn_Ban->node().active());
  // Slot 1 holds the player himself, and even a leader can't ban himself.
  EXPECT_FALSE(room.slots[1]->Btn_Ban->node().active());
  tap(room.slots[2]->Btn_Ban->node());
  EXPECT_EQ(sent<DungeonRoomBan>()->teamId, 2u);
}

TEST_F(WaitingRoomTest, OnlyTheLeaderChangesOptions) {
  auto& room = openRoom();
  enter(5, 1, {1, 7});
  ASSERT_TRUE(reads(room, "1! 7 0 0 0 2"));
  tap(room.Tab_AutoStart->node());
  EXPECT_FALSE(room.Tab_AutoStart->selected());
  enter(5, 7, {});
  ASSERT_TRUE(wait([&] { return room.isMaster(); }));
  tap(room.Tab_ChangeOption->node());
  auto asked = sent<DungeonRoomChangeOption>();
  ASSERT_TRUE(asked);
  // Each request carries both options. The room opened as public without autostart, so this tap
  // flips only the first, and the next request must keep that change while it flips the second.
  EXPECT_FALSE(asked->isPublic);
  EXPECT_FALSE(asked->isAutoStart);
  tap(room.Tab_AutoStart->node());
  asked = sent<DungeonRoomChangeOption>();
  EXPECT_FALSE(asked->isPublic);
  EXPECT_TRUE(asked->isAutoStart);
}

TEST_F(WaitingRoomTest, FollowsTheStartingStateOfTheServer) {
  auto& room = openRoom();
  auto start = [&](uint64_t battleId) {
    auto news = make<DungeonRoomStart::WillBeStartedNotify>();
    news->battleId = battleId;
    server.push(news);
    return wait([&] { return room.startingState() == State::WillBeStarted; });
  };
  auto cancel = [&] {
    server.push(make<DungeonRoomStart::CanceledNotify>());
    return wait([&] { return room.startingState() == State::None; });
  };
  // The room is minimized first, so that the start has to bring it back to full size.
  room.ShowFull(false);
  EXPECT_TRUE(start(0));  // there is no battle yet, so DungeonRoomReady isn't sent
  EXPECT_TRUE(room.full->active());
  EXPECT_FALSE(room.minimized->finding->active()) << "the two texts would overlap";
  // Without this step the next start would find the state already reached, and its wait would
  // prove nothing.
  EXPECT_TRUE(cancel());
  EXPECT_TRUE(start(9));
  EXPECT_TRUE(sent<DungeonRoomReady>());
  // A second message would mean that the start without a battle had been answered too.
  EXPECT_TRUE(server.take<DungeonRoomReady>().empty());
  // Hiding the room counts as leaving it, even while a start is pending.
  room.Show(false);
  EXPECT_TRUE(sent<DungeonQueue_Dequeue>());
  EXPECT_EQ(room.roomId, 0);
}

TEST_F(WaitingRoomTest, CannotInviteAPlayerTwiceInARow) {
  using Answer = DungeonRoomInvite::ResultCode;
  auto& room = openRoom();
  std::atomic answer = Answer::Busy;
  server.on<DungeonRoomInvite>([&](auto&) {
    auto reply = make<DungeonRoomInvite::Result>();
    reply->result = answer;
    return reply;
  });
  // Sends an invitation and returns once its reply has arrived. NoTicket serves as the mark for
  // that, so it can't be used as an expected answer. The extra frame lets the room handle the
  // reply before the next step.
  auto invite = [&](Answer expected) {
    answer = expected;
    auto asked = client.packets<DungeonRoomInvite::Result>().listen([&](auto&) { answer = Answer::NoTicket; });
    room.onInvite(3);
    EXPECT_TRUE(wait([&] { return answer == Answer::NoTicket; }));
    frame();
  };
  invite(Answer::Busy);
  invite(Answer::Success);  // allowed, since the first invitation failed
  // Called directly, since this invitation falls within the cooldown and is never sent; the helper
  // would wait for its reply in vain. So four calls make three messages.
  room.onInvite(3);
  clock.AddTestTick(31 * ticksPerSecond);
  invite(Answer::Success);
  EXPECT_EQ(server.take<DungeonRoomInvite>().size(), 3);
}

TEST_F(WaitingRoomTest, InvitationClosesOnlyWhenTheRoomIsEntered) {
  using Answer = DungeonQueue_Enqueue::ResultCode;
  std::atomic answer = Answer::RoomIsFull;
  server.on<DungeonQueue_Enqueue>([&](auto&) {
    auto reply = make<DungeonQueue_Enqueue::Result>();
    reply->result = answer;
    return reply;
  });
  auto& call = addPlain<DungeonRoomInvitePopUp>(canvas.node(), "call");
  call.Show("lair_monday", 5, 0, make<AvatarGuildSchema>());
  call.OnAccept();
  EXPECT_FALSE(wait([&] { return !call.isActive(); }, 0.3f)) << "must stay open while the room is full";
  EXPECT_EQ(sent<DungeonQueue_Enqueue>()->roomId, 5u);
  answer = Answer::Success;
  call.OnAccept();
  EXPECT_TRUE(wait([&] { return !call.isActive(); }));

  // The server would still answer Success, so it is the used-up tickets that keep the popup open.
  team->UseSimpleTicket(ContentType::Battle_BossDungeon, TimeUtil::getGameDay(), 3);
  call.Show("lair_monday", 5, 0, make<AvatarGuildSchema>());
  call.OnAccept();
  EXPECT_FALSE(wait([&] { return !call.isActive(); }, 0.3f)) << "no ticket is left";
}

TEST_F(WaitingRoomTest, TimerShowsTheRemainingTimeOfTheDay) {
  constexpr auto content = ContentType::Battle_ResourceDungeon;  // 1200 seconds a day
  auto& timer = addPlain<DungeonTicketTimerWidget>(canvas.node(), "timer");
  timer.Init(content);
  // The end of the previous game day is the start of this one.
  auto midnight = uint32_t(TimeUtil::CalcEndOfDayInUSec(TimeUtil::getGameDay() - 1));
  auto shown = [&](uint32_t since, uint32_t now) {
    timer.UpdateElapsedSec(since, now);
    return timer.tmp_labelTimer->text().str();
  };
  // 5 of the 1200 seconds are used, which leaves 1195, or 19 minutes and 55 seconds.
  EXPECT_EQ(shown(midnight + 100, midnight + 105), "19 : 55");
  EXPECT_EQ(shown(midnight - 500, midnight + 60), "19 : 00") << "only the time since midnight counts";
  // 59 seconds are left, and the minutes are dropped below one minute. Beyond 1200 seconds the
  // display stops at 00 instead of turning negative.
  EXPECT_EQ(shown(midnight, midnight + 1141), "59");
  EXPECT_EQ(shown(midnight, midnight + 5000), "00");
  timer.isExiting = true;
  EXPECT_EQ(shown(midnight, midnight), "00");
  timer.Init(ContentType::Battle_NormalDungeon);
  EXPECT_FALSE(timer.node().active()) << "must be hidden for a dungeon without a time limit";
}

TEST_F(WaitingRoomTest, EachDayHasItsOwnDungeon) {
  server.on<DailyDungeon_StartBattle>([](auto&) { return make<DailyDungeon_StartBattle::Result>(); });
  auto& window = open<DailyDungeonWindow>("ui/windows/DailyDungeonWindow.template");
  window.InvalidateNow();
  auto start = [&] {
    std::string dungeon;
    wait([&] {  // a click has no effect until the previous request is answered
      // Taking the requests removes them, so a second call of start can't return the dungeon of
      // the first.
      auto asked = server.take<DailyDungeon_StartBattle>();
      if (asked.empty())
        window.battleWidget->StartBattle();
      else
        dungeon = asked[0]->dungeonId.str();
      return !asked.empty();
    });
    return dungeon;
  };
  auto dungeonOf = [](int day) { return "watch_" + lower(toText(DayOfWeek(day))); };
  // The remainder wraps the week: day 6 is followed by day 0. Without a selection the window must
  // start today's dungeon.
  int today = int(TimeUtil::getSecsOfDay().second), tomorrow = (today + 1) % 7;
  EXPECT_EQ(start(), dungeonOf(today));
  window.OnStageSelected(*window.stageBtns[tomorrow]);
  EXPECT_EQ(start(), dungeonOf(tomorrow));
}

}  // namespace
}  // namespace Kelvo
