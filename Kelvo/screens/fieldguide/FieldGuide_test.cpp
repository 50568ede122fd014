/*
 * Tests the field guide window, its badge and the change of week against a scripted server. The
 * fixture prepares a team of level 30 in week 1 with the season at phase 3; each test then pushes
 * messages or edits the guide's records and reads the widgets or the notifier. Effects of messages
 * arrive some frames later, so the tests wait() for them before checking more. Records changed
 * directly through guide() need an InvalidateNow() or a frame() before the buttons show the
 * change.
 */
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "host/World.h"
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/login/LoginProcess.h"
#include "Kelvo/net/SyncedTickProvider.h"
#include "Kelvo/screens/fieldguide/FieldGuideDetailWidget.h"
#include "Kelvo/screens/fieldguide/FieldGuideListWidget.h"
#include "Kelvo/screens/fieldguide/FieldGuideNotifiers.h"
#include "Kelvo/screens/fieldguide/FieldGuideThumbnailWidget.h"
#include "Kelvo/screens/fieldguide/FieldGuideWindow.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "KelvoBattleLib/messages/quests/FieldGuideMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {
namespace {

using enum FieldGuideType;

struct FieldGuideTest : ScreenTest {
  // The world is loaded first, because the steps after it work with its tables. The net receiver
  // is started by hand, as the fixture goes through no sign-in that would do it.
  FieldGuideTest() {
    host::loadWorld("build/world", "data/shields.json");
    team->team->level = 30;
    team->inventory = make<Inventory>(7);
    guide().UpdateSeasonInfo({3, 0});
    DataStore::init();
    FieldGuideWindow::GlobalNetReceiver::init();
  }
  ~FieldGuideTest() override { Data::use(nullptr); }

  FieldGuideInfo& guide() { return *team->fieldGuideInfo; }
  FieldGuideWindow& open() { return ScreenTest::open<FieldGuideWindow>("ui/windows/FieldGuideWindow.template"); }
  // The message names a target but carries no number, so one message stands for one kill. Pushing
  // 4 and later 1 completes an entry that asks for five.
  void pushCounts(const char* target, int times) {
    for (int i = 0; i < times; ++i) {
      auto news = make<FieldGuide_UpdateCompletingCount>();
      news->tid = target;
      server.push(news);
    }
  }
  // Returns whether all offered entries belong to this week and type.
  static bool offers(const FieldGuideWindow& window, int week, FieldGuideType type) {
    // The size is compared too, since an empty list has no wrong entry and would otherwise pass.
    auto& entries = window.list->datas();
    return entries.size() == FieldGuideInfo::AddCntLimit &&
           !entries.any([=](auto& entry) { return entry->week != week || entry->type != type; });
  }
  // Reads the handler's state, which is where SetInteractable() conditions show, without tapping.
  static bool canPress(Live<Button> button) { return button->node().get<ButtonHandler>()->interactable(); }

  // Moves the time that decides the week. The season's phase does not follow it and is set
  // separately through UpdateSeasonInfo().
  TimeUtil::TestTickProvider clock;
};

// Follows one entry from its first counts to the reward: at 4 of 5 neither badge nor button
// reacts, at 5 both do, and after the report both fall back.
TEST_F(FieldGuideTest, CompletedEntryCanBeReportedOnce) {
  server.on<FieldGuide_SubmitCompleted>([](auto&) {
    auto reply = make<FieldGuide_SubmitCompleted::Result>();
    reply->reward = make<RewardInfo>();
    reply->reward->points->Add(RewardType::Gold, 50);
    return reply;
  });
  auto& window = open();
  auto first = window.list->selected();
  ASSERT_EQ(first->id, 1);  // hunt five Thornlings
  pushCounts("Thornling", 4);
  // Entry 1, target 0: an entry counts each of its targets separately.
  EXPECT_TRUE(wait([&] { return team->getFieldGuideCompletingCount(1, 0) == 4; }));
  FieldguideNotifier badge;
  EXPECT_EQ(badge.check(), 0);
  auto& report = window.detail->btnSubmitCompleted;
  EXPECT_FALSE(canPress(report));
  pushCounts("Thornling", 1);
  EXPECT_TRUE(wait([&] { return badge.check() == 1; }));
  // The badge reads the records directly, but the button changes when the window is drawn again.
  frame();
  EXPECT_TRUE(canPress(report));
  tap(report->node());
  EXPECT_TRUE(wait([&] { return team->getPoint(RewardType::Gold) == 50; }));
  frame();
  EXPECT_FALSE(FieldguideNotifier::HasRewardRequestAvailable(*first, *team));
  EXPECT_FALSE(canPress(report));
  // Completes the hunt entries of the whole table but marks just the listed ones as rewarded. The
  // others stay completed and unreported, so a badge that ignored the weekly offer would show more
  // than 0.
  for (auto& entry : Data::table<FieldGuideTable>()->get(Hunt)) {
    guide().AddCompleted(entry->id);
    if (window.list->datas().contains(entry)) guide().AddElementRewarded(entry->id);
  }
  EXPECT_EQ(badge.check(), 0) << "unlisted entries must not count";
}

// An entry with two targets must credit the right one: three Frost Wisps change the second
// thumbnail to 3/10 and leave the first at 0/10.
TEST_F(FieldGuideTest, ShowsTheCountOfEachTarget) {
  auto& window = open();
  tap(*window.list->grid->Objs()[1]);
  ASSERT_EQ(window.list->selected()->id, 2);  // hunt ten Marsh Toads and ten Frost Wisps
  pushCounts("FrostWisp", 3);
  auto countAt = [&](int place) {
    return window.detail->thumbnailGrid->Objs()[place]->get<FieldGuideThumbnailWidget>()->countText->text().str();
  };
  EXPECT_TRUE(wait([&] { return countAt(1) == "3/10"; })) << countAt(1);
  EXPECT_EQ(countAt(0), "0/10");
}

// Entries beyond the player's level are not offered, yet they can be completed already. When a new
// level brings one of them into the offer, the badge must count it without any new kill.
TEST_F(FieldGuideTest, BadgeCountsEntriesWithinReachOfANewLevel) {
  team->team->level = 1;
  // The level was lowered by hand after the fixture set the season, so the offer is computed again
  // for level 1.
  FieldGuideInfo::UpdateSeedData(guide().seasonInfo.phase, 1);
  FieldguideNotifier badge;
  // Completes all hunt entries of the week, offered or not, while the next loop rewards the
  // offered ones. What remains is completed but out of reach, hence a badge of 0.
  for (auto& entry : Data::table<FieldGuideTable>()->getByWeek(Hunt, guide().weeks)) guide().AddCompleted(entry->id);
  for (auto& entry : FieldGuideInfo::GetOffered(Hunt, guide().weeks)) guide().AddElementRewarded(entry->id);
  EXPECT_EQ(badge.check(), 0);
  auto reward = make<RewardInfo>();
  reward->exp->gainExp = 100'000;
  // Goes through the session like a real reward, so that the rise in level has its usual effects.
  // The displays for items and points are turned off.
  Session::applyReward(reward, {.showGetItem = false, .showGetPoint = false});
  EXPECT_GT(team->level(), 1);
  EXPECT_EQ(badge.check(), 1);
}

// Five entries are completed but only four reported, which is not enough. The fifth report enables
// the button, and receiving the reward disables it again.
TEST_F(FieldGuideTest, SpecialRewardRequiresReportedEntries) {
  server.on<FieldGuide_GetSpecialReward>([](auto&) { return make<FieldGuide_GetSpecialReward::Result>(); });
  auto& window = open();
  for (int id = 1; id <= 5; ++id) guide().AddCompleted(id);
  for (int id = 1; id <= 4; ++id) guide().AddElementRewarded(id);
  window.InvalidateNow();
  EXPECT_FALSE(canPress(window.btnGetSpecialReward));
  guide().AddElementRewarded(5);
  window.InvalidateNow();
  EXPECT_TRUE(canPress(window.btnGetSpecialReward));
  tap(window.btnGetSpecialReward->node());
  EXPECT_TRUE(wait([&] { return !guide().specialRewarded.isEmpty(); }));
  frame();
  EXPECT_FALSE(canPress(window.btnGetSpecialReward));
}

// The server's clock is seven days ahead of the local one, and the week must follow the server.
// From week 1 this leads to week 2.
TEST_F(FieldGuideTest, ShowsTheWeekOfTheServer) {
  module<SyncedTickProvider>();
  auto reply = make<TimeSync::Result>();
  reply->servertick = TimeUtil::NowTicks() + 7 * ticksPerDay;
  reply->timebasis = TimeUtil::timebasis();
  // Hands the reply straight to the login state, so no connection is needed.
  make<LoginProcess::EnterBattleState>()->OnMsg(reply);
  EXPECT_EQ(team->getFieldGuideWeeks(), 2);
}

// Time and phase both move on before the notification is pushed, since the window reads them when
// it reacts. The selection must move as well, because the old entry is no longer in the list.
TEST_F(FieldGuideTest, NewWeekHasOtherEntries) {
  auto& window = open();
  EXPECT_TRUE(offers(window, 1, Hunt));
  clock.AddTestDays(7);
  guide().UpdateSeasonInfo({4, 0});
  auto news = make<FieldguideStateNotify>();
  news->phase = 4;
  server.push(news);
  EXPECT_TRUE(wait([&] { return offers(window, 2, Hunt); }));
  EXPECT_TRUE(window.list->datas().contains(window.list->selected())) << "the page must show an entry of the new week";
  // Showing the window again with another parameter must switch the type but keep the new week.
  window.param = Acquisition;
  window.Show(true);
  EXPECT_TRUE(offers(window, 2, Acquisition));
}

// The server has announced phase 4 while the device is still an hour short of the new week. Until
// then the old entries must stay. Nothing is pushed between the two frames, so the window has to
// notice the change of week by itself.
TEST_F(FieldGuideTest, NewWeekBeginsOnADeviceWhoseClockIsSlow) {
  auto& window = open();
  clock.AddTestTick(7 * ticksPerDay - ticksPerHour);
  guide().UpdateSeasonInfo({4, 0});  // the server's announcement
  frame();
  EXPECT_TRUE(offers(window, 1, Hunt));
  clock.AddTestTick(ticksPerHour);
  frame();
  EXPECT_TRUE(offers(window, 2, Hunt));
}

}  // namespace
}  // namespace Kelvo
