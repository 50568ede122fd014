/*
 * Tests the achievement and daily mission windows, with their badges and claims, on the tables of
 * a loaded test world. The fixture gives the character fresh records, starts AchievementManager
 * and counts its update events. A test pushes messages through `server`, waits until that count
 * rises, and then looks at the records, the badges and the rows of an open window. Claims are
 * answered by handlers that the test registers on `server` beforehand.
 */
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "host/World.h"
#include "Kelvo/screens/achievements/AchievementListItem.h"
#include "Kelvo/screens/achievements/AchievementManager.h"
#include "Kelvo/screens/achievements/AchievementNotifiers.h"
#include "Kelvo/screens/achievements/AchievementWindow.h"
#include "Kelvo/screens/achievements/Goals.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "KelvoBattleLib/messages/quests/AchievementMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {
namespace {

using enum AchievementCategory;

// Uses the achievements of the test world.
struct AchievementTest : ScreenTest {
  // Goal ids: the first, second and fourth are achievements, while playTime is a daily mission.
  static constexpr int monsters = 1, level = 3, playTime = 1005, guild = 22;

  AchievementTest() {
    host::loadWorld("build/world", "data/shields.json");
    team->achievement = make<AchievementInfo<AchievementSchema>>();
    team->dailymission = make<AchievementInfo<DailyMissionSchema>>();
    team->inventory = make<Inventory>(7);
    team->tempInventory = make<TempInventory>(7);
    team->team->lastLoginTime = TimeUtil::GetCurrentUSec();
    AchievementManager::init();
    // Must follow init(), as it goes through the manager's instance. The subscription is kept in a
    // member so that it lasts as long as the counter it raises.
    heard = AchievementManager::instance->onUpdated.listen([this] { ++updates; });
  }
  // Leaves no tables selected for whichever test runs next.
  ~AchievementTest() override { Data::use(nullptr); }

  // Packs all pairs of goal id and count into one message, so that a single update covers them.
  // The message type M decides whether a count is added to the progress or replaces it.
  template <class M>
  void pushProgress(std::initializer_list<std::pair<int, int>> counts) {
    auto news = make<M>();
    for (auto [id, count] : counts) news->progress.set(id, count);
    pushAndWait(news);
  }
  void pushAndWait(Ref<NetMsgResult> news) {
    // Read before the push, so that an update raised during the push itself still counts as new.
    int before = updates;
    server.push(news);
    EXPECT_TRUE(wait([&] { return updates > before; }));
  }
  template <class W>
  W& open() {
    return ScreenTest::open<W>(format("ui/windows/{0}.template", typeName<W>()));
  }
  // `place` is the position in the grid, from 0, and not a goal id; which goal is there depends on
  // the sorting.
  static AchievementListItem& rowOf(AchievementWindowBase& window, int place) {
    return *window.achievementGrid->Objs()[place]->get<AchievementListItem>();
  }
  // Each id is followed by a space, so expected strings end with one too, as in "1003 ".
  static std::string listed(const AchievementWindowBase& window, AchievementCategory category) {
    std::string ids;
    for (auto& goal : window.getList(category)) ids += format("{0} ", goal->id);
    return ids;
  }
  static bool seen(Live<Button> part) { return part->node().active(); }

  int updates = 0;
  Subscription heard;
};

TEST_F(AchievementTest, PushesUpdateProgressAndBadges) {
  AchievementNotifier badge;
  pushProgress<AchievementAddProgressNotify>({{monsters, 9}, {777, 5}, {level, 4}});
  EXPECT_EQ(team->achievement->getProgress(monsters), 9);
  EXPECT_EQ(team->achievement->getProgress(level), 4);
  EXPECT_EQ(badge.check(), 0);
  // A set message with a lower count must not take progress away: 3 after 9 still reads 9. The
  // next message then adds 1, which makes 10.
  pushProgress<AchievementSetProgressNotify>({{monsters, 3}});
  EXPECT_EQ(team->achievement->getProgress(monsters), 9);
  pushProgress<AchievementAddProgressNotify>({{monsters, 1}});
  pushProgress<AchievementSetProgressNotify>({{level, 5}});
  EXPECT_EQ(badge.check(), 1);

  MissionNotifier today;
  pushProgress<AchievementAddProgressNotify>({{1006, 1}});
  EXPECT_EQ(today.check(), 1);
  // A completed quest is put in place first, so that the reset has something to clear besides the
  // mission progress.
  team->quest = make<QuestTotalInfo>();
  team->quest->AddCompleted(5);
  auto day = make<AchievementResetDailyMission>();
  day->day = 12;
  day->lastLoginTime = 34;
  pushAndWait(day);
  EXPECT_EQ(today.check(), 0);
  EXPECT_TRUE(team->quest->completeds.isEmpty()) << "daily quests must be available again";
  EXPECT_EQ(team->team->dailyMissionDay, 12);
  EXPECT_EQ(team->team->lastLoginTime, 34u);
  EXPECT_EQ(badge.check(), 1) << "achievements must not be reset with the daily missions";
}

// The passed category, Job, counts only while nothing can be claimed. Once goal 22 is reached, the
// next Show(true) picks Guild, although `param` is still Job.
TEST_F(AchievementTest, OpensTheCategoryWithAClaimableReward) {
  auto& window = open<AchievementWindow>();
  EXPECT_EQ(window.selectedCategory(), Battle);
  window.param = Job;
  window.Show(true);
  EXPECT_EQ(window.selectedCategory(), Job);
  EXPECT_FALSE(seen(window.Btn_ReceiveAll));
  pushProgress<AchievementAddProgressNotify>({{guild, 1}});
  // The open window takes up the pushed progress by itself within a frame; only the choice of
  // category waits for Show.
  frame();
  EXPECT_TRUE(seen(window.Btn_ReceiveAll));
  window.Show(true);
  EXPECT_EQ(window.selectedCategory(), Guild);
  int badges = 0;
  // Sums over all tabs, so a second badge on a wrong tab would make the total 2.
  for (auto& tab : window.tabGrid->Objs()) badges += tab->get<AchievementTab>()->notifier->Check();
  EXPECT_EQ(badges, 1) << "only the tab with the reward must have a badge";
}

// Claimable goals come first, then those in progress, untouched and finished ones. The order only changes when the
// window is shown again.
TEST_F(AchievementTest, SortsGoalsByState) {
  auto& window = open<AchievementWindow>();
  auto untouched = listed(window, Battle);
  // Step 4 together with the high progress makes this goal a finished one, which has to sink from
  // wherever it was to the end of the list.
  team->achievement->setStep(monsters, 4);
  team->achievement->setProgress(monsters, 10'000);
  pushProgress<AchievementAddProgressNotify>({{level, 4}, {5, 1}});
  EXPECT_EQ(listed(window, Battle), untouched);
  window.Show(true);
  // Goal 5 is claimable, 3 is in progress with a count of 4, goals 2, 4, 29 and 30 are untouched,
  // and 1 is finished. Rows 0, 1 and 6 below are therefore one each of claimable, in progress and
  // finished.
  EXPECT_EQ(listed(window, Battle), "5 3 2 4 29 30 1 ");
  EXPECT_TRUE(seen(rowOf(window, 0).Btn_Receive));
  EXPECT_TRUE(seen(rowOf(window, 1).Btn_Img));
  EXPECT_TRUE(seen(rowOf(window, 6).Btn_RewardComplete));
}

TEST_F(AchievementTest, HasATabForEachCategoryWithGoals) {
  auto& window = open<DailyMissionWindow>();
  std::vector<Live<Node>> tabs;
  // Counts only active nodes, since the grid may also hold tabs that are not in use.
  for (auto& tab : window.tabGrid->Objs())
    if (tab->active()) tabs.push_back(tab);
  ASSERT_EQ(tabs.size(), 5u);
  tap(*tabs.back());
  EXPECT_EQ(window.selectedCategory(), Job);
  EXPECT_EQ(listed(window, Job), "1003 ");
}

TEST_F(AchievementTest, MissionsShowExperienceForTheHerosLevel) {
  // Set before the window opens, because the rows are filled then. Only "not zero" is checked, so
  // the test does not depend on the exact amount in the tables.
  team->team->level = 10;
  EXPECT_NE(rowOf(open<DailyMissionWindow>(), 0).topaz->text(), "0");
}

// The first reply has no reward, which means that the inventory is full. It must not change anything.
TEST_F(AchievementTest, EachStepIsRewardedOnce) {
  int asked = 0;
  server.on<ReceiveAchievementReward>([&asked](auto&) {
    auto reply = make<ReceiveAchievementReward::Result>();
    // A step that must not be stored: Goals::claim returns before setStep when the reply has no
    // reward. The second reply has step 1, which the wait below looks for.
    reply->newstep = 4;
    if (++asked == 1) return reply;
    reply->newstep = 1;
    reply->reward = make<RewardInfo>();
    reply->reward->points->Add(RewardType::Gold, 100);
    return reply;
  });
  pushProgress<AchievementAddProgressNotify>({{monsters, 12}});
  auto& window = open<AchievementWindow>();
  auto& row = rowOf(window, 0);
  auto firstReward = row.goldText->text();
  // Taps again after the first, empty reply. While input is locked a request is still under way,
  // so no tap is made then.
  EXPECT_TRUE(wait([&] {
    if (seen(row.Btn_Receive) && !CustomRaycaster::IsLocked()) tap(row.Btn_Receive->node());
    return team->achievement->getStep(monsters) == 1;
  }));
  frame();
  // Exactly one reward has arrived, although the button was pressed more than once. The count of
  // 12 is enough for the first step but not for the second, so the button must stay hidden.
  EXPECT_EQ(team->getPoint(RewardType::Gold), 100);
  EXPECT_TRUE(row.node().active()) << "the row must show the next step";
  EXPECT_NE(row.goldText->text(), firstReward);
  EXPECT_FALSE(seen(row.Btn_Receive));
}

TEST_F(AchievementTest, ClaimsAllRewardsAtOnce) {
  server.on<ReceiveAchievementRewardAll>([](auto& request) {
    auto reply = make<ReceiveAchievementRewardAll::Result>();
    auto step = make<AchievementSchemaBase>(7, 1006);
    // The comparison yields 1 only if the window asked for daily missions. A request for the wrong
    // type would get step 0, and the wait below would fail.
    step->step = AchievementType(request.achievementType) == AchievementType::DailyMission;
    reply->newsteps = {step};
    return reply;
  });
  pushProgress<AchievementAddProgressNotify>({{1006, 1}});
  auto& window = open<DailyMissionWindow>();
  tap(window.Btn_ReceiveAll->node());
  EXPECT_TRUE(wait([&] { return team->dailymission->getStep(1006) == 1; }));
  frame();
  EXPECT_FALSE(seen(window.Btn_ReceiveAll));
}

// The shown progress includes the minutes since sign-in, minus one.
TEST_F(AchievementTest, PlayTimeAdvancesWithoutPushes) {
  TimeUtil::TestTickProvider clock;
  team->dailymission->setProgress(playTime, 29);
  auto& mission = *team->dailymission->infos[playTime];
  struct {
    int passed;  // seconds
    int64_t minutes;
  } cases[] = {{-5, 0}, {0, 0}, {119, 0}, {120, 1}, {179, 1}, {180, 2}};
  // Whole minutes less one, never below 0: 119 s give 1 - 1 = 0, 120 s give 2 - 1 = 1 and 180 s
  // give 3 - 1 = 2. At -5 the sign-in lies in the future, which must count as no time. With 29 in
  // the record, a single extra minute reaches the goal.
  for (auto& [passed, minutes] : cases) {
    team->team->lastLoginTime = uint32_t(TimeUtil::GetCurrentUSec() - passed);
    EXPECT_EQ(Goals::playedMinutes(), minutes) << passed;
    EXPECT_EQ(AchievementNotifierWidget::CheckSub_PlayTimeOnly(mission), minutes > 0) << passed;
  }
  // The minutes are added only when progress is read; the record itself keeps its value.
  EXPECT_EQ(mission.progress, 29);

  // The last case left the sign-in three minutes back, which would show the button at once.
  team->team->lastLoginTime = TimeUtil::GetCurrentUSec();
  auto& window = open<DailyMissionWindow>();
  window.selectCategory(Social);
  auto& row = rowOf(window, 0);
  EXPECT_FALSE(seen(row.Btn_Receive));
  // 121 s give one played minute, so 29 becomes 30. No message is pushed: the row must notice the
  // time by itself.
  clock.AddTestTick(121 * ticksPerSecond);
  frame();
  EXPECT_TRUE(seen(row.Btn_Receive));
}

}  // namespace
}  // namespace Kelvo
