/*
 * Tests the tower, world boss and battle status windows against loaded game tables, a test clock
 * and a server that collects requests. The fixture writes the progress straight into the team and
 * moves the time with `pass`. A test then redraws the window or runs a frame, and checks labels,
 * buttons and the messages that were sent.
 */
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "host/World.h"
#include "Kelvo/screens/tower/BattleStatusTimeWindow.h"
#include "Kelvo/screens/tower/ClearRewardWidget.h"
#include "Kelvo/screens/tower/InfTowerWindow.h"
#include "Kelvo/screens/tower/WorldBossWindow.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/messages/dungeons/GlobalFieldMessages.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {
namespace {

struct TowerWindows : ScreenTest {
  TowerWindows() {
    host::loadWorld("build/world", "data/shields.json");
    clock.SetTestTick(0);
  }
  // Detaches the tables, so that a later test can't go on using those of this fixture.
  ~TowerWindows() override { Data::use(nullptr); }
  template <class W>
  W& open() {
    return ScreenTest::open<W>(format("ui/windows/{0}.template", typeName<W>()));
  }
  // Replaces the whole record. With a week other than the current one it stands for old progress,
  // which InfTowerWindow::info() must report as 0 cleared floors.
  void setCleared(int floor, int week = TimeUtil::getGameWeek()) {
    team->infTower = make<InfTowerSchema>(7);
    team->infTower->week = week;
    team->infTower->cleared = floor;
  }
  // Takes the number of rows as the highest floor, which assumes one row for each floor, counted
  // from 1.
  static int top() { return Data::table<InfTowerTable>()->GetAll().size(); }
  void pass(uint32_t seconds) { clock.AddTestTick(int64_t(seconds) * ticksPerSecond); }
  static bool canPress(Live<Button> button) { return button->node().get<ButtonHandler>()->interactable(); }
  TimeUtil::TestTickProvider clock;
};

TEST_F(TowerWindows, ShowsTheTowerAroundTheNextFloor) {
  auto& window = open<InfTowerWindow>();
  // The four rows end with the next floor: after 10 cleared floors that is 11, hence 8 to 11. Near
  // the ground they start at 0 instead, and at the top they end with the last floor, as there is
  // no next one.
  struct {
    int cleared;
    std::vector<int> floors;
    bool canClimb;
  } cases[] = {{0, {0, 1, 2, 3}, true},
               {2, {0, 1, 2, 3}, true},
               {10, {8, 9, 10, 11}, true},
               {top(), {top() - 3, top() - 2, top() - 1, top()}, false}};
  for (auto& [cleared, floors, canClimb] : cases) {
    setCleared(cleared);
    window.InvalidateNow();
    for (int row = 0; row < 4; ++row) EXPECT_EQ(window.stageList->floorAt(row), floors[row]) << cleared;
    EXPECT_EQ(window.noRecordTitle->active(), cleared == 0);
    EXPECT_EQ(canPress(window.Btn_Start), canClimb);
  }
  // The last case left all floors cleared, so this tap must send nothing. The second tap, with 3
  // floors cleared, sends the one request that is found below.
  tap(window.Btn_Start->node());
  setCleared(3);
  window.InvalidateNow();
  tap(window.Btn_Start->node());
  EXPECT_TRUE(sent<InfTower_StartBattle>());
  EXPECT_TRUE(server.take<InfTower_StartBattle>().empty()) << "no request while all floors are cleared";
}

TEST_F(TowerWindows, TowerIsClosedAtTheEndOfTheWeek) {
  setCleared(5, TimeUtil::getGameWeek() - 1);
  auto& window = open<InfTowerWindow>();
  EXPECT_EQ(InfTowerWindow::info()->cleared, 0);
  setCleared(5);
  // With 660 seconds left the tower is open, and 120 seconds later, with 540 left, it is closed.
  // After 600 more the new week is 60 seconds old: the tower is open again, and the 5 floors no
  // longer count.
  pass(TimeUtil::GetRemainUSec(TimeUtil::getNextGameWeekUSec()) - 660);
  frame();
  EXPECT_TRUE(canPress(window.Btn_Start));
  pass(120);
  frame();
  EXPECT_FALSE(canPress(window.Btn_Start));
  EXPECT_EQ(InfTowerWindow::info()->cleared, 5);
  pass(600);
  frame();
  EXPECT_TRUE(canPress(window.Btn_Start));
  EXPECT_EQ(InfTowerWindow::info()->cleared, 0);
}

TEST_F(TowerWindows, RewardsCloseBeforeTheWindow) {
  setCleared(6);
  // Changes the loaded row in place. The list then has one entry fewer than there are floors, so a
  // position in it no longer matches the floor. With 6 floors cleared, the player's own reward
  // must still be that of floor 7.
  auto& second = const_cast<InfTowerData&>(*Data::row<InfTowerTable>(2));
  auto reward = std::exchange(second.reward, "");
  auto& window = open<InfTowerWindow>();
  tap(window.Btn_ShowReward->node());
  auto& ladder = *window.rewardWidget;
  EXPECT_TRUE(ladder.isActive());
  EXPECT_EQ(ladder.getRewards().size(), top() - 1);
  auto icons = ladder.myReward->node().getBelow<ItemIconWidget>(false);
  ASSERT_FALSE(icons.empty());
  EXPECT_EQ(icons[0]->tmp_num->text(), "10") << "must be the reward of floor 7, even if lower floors have none";
  second.reward = reward;

  // The first call closes only the reward list, and returns false because the window itself stays
  // open.
  EXPECT_FALSE(window.Close());
  EXPECT_FALSE(ladder.isActive());
  // Only the top floor is left to climb, and then the player's own reward is hidden.
  setCleared(top() - 1);
  window.onShowRewarInfo(true);
  EXPECT_FALSE(ladder.myReward->node().active());
  // Opening the rules closes the reward list. The next Close is used up by the rules, so only the
  // one after it closes the window.
  window.onShowRule(true);
  EXPECT_FALSE(ladder.isActive());
  EXPECT_FALSE(window.Close());
  EXPECT_TRUE(window.Close());
}

TEST_F(TowerWindows, RewardListShowsPointsAsItemsAndOmitsGroups) {
  RewardItems items = empty;
  for (auto type : {RewardItemType::Item, RewardItemType::ItemGroup, RewardItemType::ItemGroupStore}) {
    auto item = make<RewardItem>();
    item->type = type;
    items.add(item);
  }
  List<Ref<const RewardPoint>> points = {make<RewardPoint>(RewardType::Gold, 5000, 8000),
                                         make<RewardPoint>(RewardType::None, 1, 1)};
  // Five entries go in and two come out: the item, and the gold as an item that keeps its range of
  // 5000 to 8000. Both groups and the point of type None are dropped.
  auto shown = ClearRewardWidget::rewardValidate(items, points);
  ASSERT_EQ(shown.size(), 2);
  EXPECT_EQ(shown[0]->type, RewardItemType::Item);
  EXPECT_EQ(std::tuple(shown[1]->type, shown[1]->min, shown[1]->max), std::tuple(RewardItemType::Gold, 5000, 8000));
}

TEST_F(TowerWindows, RedrawsOnlyWhenAnotherBossIsSelected) {
  auto& window = open<WorldBossWindow>();
  ASSERT_EQ(window.selected()->id, "thornwood");
  // This text survives only if the rule isn't written again, so it reveals a redraw. Boss 0 is
  // already selected when the window opens, so selecting it must change nothing.
  window.tmp_rule->setText("as it was");
  window.OnSelectedTimeStage(0);
  EXPECT_EQ(window.tmp_rule->text(), "as it was");
  window.OnSelectedTimeStage(1);
  EXPECT_EQ(window.selected()->id, "kingscourt");
  EXPECT_NE(window.tmp_rule->text(), "as it was");

  tap(window.m_enterPlay->node());
  auto request = sent<WorldBoss_Enter>();
  ASSERT_TRUE(request);
  // The index counts from 0, so the second boss is sent as 1, along with its id.
  EXPECT_EQ(std::pair(request->dungeonIndex, request->dungeonId), std::pair(1, Text("kingscourt")));
}

TEST_F(TowerWindows, RequestsTheGuildWarOncePerPhase) {
  auto guild = make<GuildJoinStateSchema>();
  guild->guildId = 3;
  Session::instance->setGuildJoinState(guild);
  server.on<GetGuildPvPRanking>([](auto&) { return make<GetGuildPvPRanking::Result>(); });
  auto& window = open<BattleStatusTimeWindow>();
  auto info = make<BattleStatusTime::Info>();
  info->contentType = ContentType::Battle_GuildPvP;
  info->endTime = TimeUtil::GetCurrentUSec() + 9000;
  window.AddTimeInfo(info);
  std::vector<std::string> counts;
  window.updateCountFunc = [&](const Text& count) { counts.push_back(count.str()); };
  // Runs frames until `times` counts have been reported in all. The limit of 1000 frames makes a
  // missing count fail the test instead of blocking it.
  auto update = [&](size_t times) {
    for (int i = 0; i < 1000 && counts.size() < times; ++i) {
      frame();
      window.UpdateAll();
    }
  };
  update(1);
  EXPECT_EQ(window.GetCount(), 1);
  EXPECT_TRUE(sent<GetGuildPvPRanking>());
  // Two more counts and five more frames must not repeat the request for the same phase.
  update(3);
  for (int i = 0; i < 5; ++i) frame();
  EXPECT_TRUE(server.take<GetGuildPvPRanking>().empty());
  // Once the player has no guild, the guild war drops out of the list: the fourth count is 0 and
  // the window closes.
  Session::instance->setGuildJoinState(nullptr);
  update(4);
  EXPECT_EQ(counts, (std::vector<std::string>{"1", "1", "1", "0"}));
  EXPECT_FALSE(window.isActive());
}

}  // namespace
}  // namespace Kelvo
