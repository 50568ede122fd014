#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "host/World.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/scenes/UnifiedSceneBase.h"
#include "Kelvo/screens/dungeons/BossDungeonWindow.h"
#include "Kelvo/screens/dungeons/BuyTickets.h"
#include "Kelvo/screens/dungeons/Countdown.h"
#include "Kelvo/screens/dungeons/DailyDungeonWindow.h"
#include "Kelvo/screens/dungeons/DungeonDifficulties.h"
#include "Kelvo/screens/dungeons/ExpDungeonWindow.h"
#include "Kelvo/screens/dungeons/GlobalFieldWindow.h"
#include "Kelvo/screens/dungeons/NormalDungeonWindow.h"
#include "Kelvo/screens/dungeons/ResourceDungeonWindow.h"
#include "Kelvo/screens/dungeons/RewardPreviewPanel.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/text/UILabel.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/dungeons/GlobalFieldMessages.h"
#include "KelvoBattleLib/messages/dungeons/ResourceDungeonMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/TicketSchema.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {
namespace {

struct DungeonWindows : ScreenTest {
  DungeonWindows() {
    host::loadWorld("build/world", "data/shields.json");
    team->team->level = 30;
    team->inventory = make<Inventory>(7);
    clock.SetTestTick(0);
  }
  ~DungeonWindows() override { Data::use(nullptr); }
  template <class W>
  W& open() {
    return ScreenTest::open<W>(format("ui/windows/{0}.template", typeName<W>()));
  }
  static bool canPress(Live<Button> button) { return button->node().get<ButtonHandler>()->interactable(); }
  // Sets the clock to an hour of a Monday.
  void setHour(int hour) {
    auto [second, day] = TimeUtil::getSecsOfDay();
    clock.AddTestTick((int64_t(hour) * 3600 - second) * ticksPerSecond);
  }
  void useTickets(ContentType type, int count) { team->UseSimpleTicket(type, TimeUtil::getGameDay(), count); }
  TimeUtil::TestTickProvider clock;
};

TEST_F(DungeonWindows, ButtonsFollowOpeningHoursAndTickets) {
  auto& window = open<NormalDungeonWindow>();
  window.SelectField("vault");
  setHour(12);
  frame();
  EXPECT_FALSE(canPress(window.Btn_Start));
  setHour(19);
  frame();
  EXPECT_TRUE(canPress(window.Btn_Start));
  EXPECT_EQ(window.limitTime->text(), "3/3");
  team->team->level = 19;
  window.InvalidateNow();
  EXPECT_FALSE(canPress(window.Btn_Start));
  EXPECT_EQ(window.tmp_reqLv->text()->text(), "20");
  EXPECT_EQ(window.tmp_reqLv->text()->colour, window.disableColor);
  window.SelectField("hollow");  // always open, and without a required level
  EXPECT_TRUE(canPress(window.Btn_Start));
  EXPECT_EQ(window.tmp_reqLv->text()->text(), "-");
  EXPECT_FALSE(window.hours->active());
  useTickets(ContentType::Battle_NormalDungeon, 3);
  window.InvalidateNow();
  EXPECT_FALSE(canPress(window.Btn_Start));
  EXPECT_EQ(window.limitTime->text(), "0/3");
}

TEST_F(DungeonWindows, DailyDungeonShowsItsTicketsAndRules) {
  useTickets(ContentType::Battle_DailyDungeon, 1);
  auto& window = open<DailyDungeonWindow>();
  EXPECT_EQ(window.battleWidget->tmp_remainTicket->text(), "1/2");
  tap(window.Btn_Rule->node());
  tap(*window.node().findBelow("Tab_Friday"));
  frame();
  EXPECT_TRUE(window.RuleObj->active());
  EXPECT_EQ(window.tmp_rule->text(), LocalStringMgr::getString("dungeondesc", "watch_friday"));
}

TEST_F(DungeonWindows, ClosingHidesTheRulesFirst) {
  auto& window = open<NormalDungeonWindow>();
  tap(window.Btn_Rule->node());
  EXPECT_TRUE(window.RuleObj->active());
  EXPECT_FALSE(window.Close());
  EXPECT_FALSE(window.RuleObj->active());
  EXPECT_FALSE(window.Btn_Rule->selected());
  EXPECT_TRUE(window.Close());
}

TEST_F(DungeonWindows, RulesCanBeOpenedAgainAfterTheRewards) {
  auto& window = open<NormalDungeonWindow>();
  tap(window.Btn_Rule->node());
  window.onShowRewarInfo(true);
  EXPECT_FALSE(window.RuleObj->active());
  tap(window.Btn_Rule->node());
  EXPECT_TRUE(window.RuleObj->active());
}

TEST_F(DungeonWindows, MarkDungeonsInWhichPlayersFightEachOther) {
  auto stages = open<NormalDungeonWindow>().node().getBelow<NormalDungeonStage>(false);
  EXPECT_EQ(std::ranges::count_if(stages, [](auto& stage) { return stage->pkMode->active(); }), 1) << "the duel hall";
}

TEST_F(DungeonWindows, SelectedDungeonIsRemembered) {
  auto& window = open<NormalDungeonWindow>();
  EXPECT_EQ(window.selected()->id, "hollow");  // the first one
  window.OnSelect(dynamic_cast<const NormalDungeonData*>(Data::row<FieldTable>("duelhall").get()));
  window.SelectField("vault");  // selected from elsewhere, so it isn't remembered
  window.SelectField("oremine");
  EXPECT_EQ(window.selected()->id, "vault");
  window.Show(true);
  EXPECT_EQ(window.selected()->id, "duelhall");
  window.OnStart();
  EXPECT_EQ(sent<NormalDungeon_StartBattle>()->dungeonId, "duelhall");
  ClientSaveData::NormalDungeonSelected.set("gone");
  window.Show(true);
  EXPECT_EQ(window.selected()->id, "hollow");
}

TEST_F(DungeonWindows, RewardsAreThoseOfTheChosenDifficulty) {
  auto& window = open<BossDungeonWindow>();
  auto& panel = *window.rewardInfo;
  auto choose = [&](int difficulty) {
    window.OnLevelSelected(difficulty);
    frame();
    return panel.node().getBelow<RewardCategoryCell>(false).size();
  };
  choose(0);
  window.OnViewReward();
  EXPECT_EQ(choose(0), 2);  // whetstones and potions
  EXPECT_EQ(choose(1), 3);  // jewel boxes, too
  panel.SelectRewardKind(RewardTypeCategory::Accessory);
  choose(1);
  EXPECT_TRUE(panel.objRewardInfoItemList->active()) << "a redraw must keep the list open";
  choose(0);
  EXPECT_FALSE(panel.objRewardInfoItemList->active());

  auto pick = [&](int difficulty) { window.levelGrid->Objs()[difficulty]->get<BossDungeonLevel>()->OnClick(); };
  pick(1);
  pick(2);
  window.OnCreate();
  EXPECT_EQ(sent<DungeonRoomCreate>()->difficulty, 1) << "the hero's level is too low for the third one";
  window.Show(true);
  window.OnJoin();
  EXPECT_TRUE(sent<DungeonQueue_Enqueue>());
}

TEST_F(DungeonWindows, MoreTicketsCostAMaterial) {
  constexpr auto content = ContentType::Battle_NormalDungeon;
  constexpr auto hourglass = ItemType(7816);
  server.on<AddPaidTickets>([content](auto&) {
    auto reply = make<AddPaidTickets::Result>();
    reply->ticket = make<TicketSchema>(7, content, TimeUtil::getGameDay());
    reply->ticket->AddPaid(1, TimeUtil::getGameDay());
    return reply;
  });
  bool bought = false;
  BuyTickets::confirmAndBuy(content, [&] { bought = true; });  // offers the shop, since the player has no hourglass
  ASSERT_TRUE(MessageWindow::isMessageWindowActive());
  MessageWindow::CloseWnd();
  team->inventory->addMaterial(hourglass, 3);
  BuyTickets::confirmAndBuy(content, [&] { bought = true; });
  MessageWindow::GetMessageWindow()->Btn_Yes->onClick.raise();
  EXPECT_TRUE(wait([&] { return bought; }));
  EXPECT_EQ(team->inventory->countMaterial(hourglass), 1);
  EXPECT_EQ(team->GetTicketRechargedCount(content, TimeUtil::getGameDay()), 1);
  bought = false;
  BuyTickets::buyNow(ContentType::Battle_ExpDungeon, [&] { bought = true; });
  EXPECT_TRUE(wait([&] { return bought; })) << "must be possible to pay with crystals";

  team->inventory->addMaterial(hourglass, 9);
  auto all = make<TicketSchema>(7, content, TimeUtil::getGameDay());
  for (int i = 0; i < 3; ++i) all->AddPaid(1, TimeUtil::getGameDay());
  team->SetTicket(all);
  BuyTickets::confirmAndBuy(content, {});
  EXPECT_EQ(MessageWindow::GetMessageWindow()->tmp_msg->text(),
            LocalStringMgr::getString("messagewindow", "maxdailyrechargecount"));
}

TEST_F(DungeonWindows, ClosingLeavesTheQueueFirst) {
  server.on<ResourceDungeon_GetStatus>([](auto&) { return make<ResourceDungeon_GetStatus::Result>(); });
  server.on<ResourceDungeon_StartBattle>([](auto&) {
    auto reply = make<ResourceDungeon_StartBattle::Result>();
    reply->reservationNumber = 4;
    return reply;
  });
  server.on<ResourceDungeon_Leave>([](auto&) { return make<ResourceDungeon_Leave::Result>(); });
  using enum ResourceDungeonWindow::State;
  auto& window = open<ResourceDungeonWindow>();
  window.OnLeave();
  EXPECT_TRUE(wait([&] { return window.dungeonStatus->text() != "-"; }));
  window.SelectField("herbgarden");
  tap(window.Btn_Start->node());
  EXPECT_EQ(sent<ResourceDungeon_StartBattle>()->dungeonId, "herbgarden");
  EXPECT_TRUE(wait([&] { return window.state() == Waiting; }));
  frame();
  EXPECT_EQ(window.dungeonQueueTicket->text(), "4");
  auto starts = make<ResourceDungeon_StartingNotify>();
  starts->startTime = TimeUtil::GetCurrentTick() + 3 * ticksPerSecond;
  server.push(starts);
  EXPECT_TRUE(wait([&] { return window.state() == Starting; }));
  EXPECT_FALSE(window.Close());
  EXPECT_TRUE(wait([&] { return window.state() == None; }));
  EXPECT_EQ(server.take<ResourceDungeon_Leave>().size(), 1u);
  EXPECT_TRUE(window.Close());
}

TEST_F(DungeonWindows, LeavingTheLineIgnoresLateReplies) {
  int place = 2;
  server.on<GlobalField_GetState>([](auto&) {
    auto reply = make<GlobalField_GetState::Result>();
    reply->openedFieldId = "borderland";
    return reply;
  });
  std::atomic<int> asked = 0, replies = 0;
  auto late = client.packets<GlobalField_EnterWaitingLine::Result>().listen([&](auto&) { ++replies; });
  server.on<GlobalField_EnterWaitingLine>([&](auto&) {
    ++asked;
    auto reply = make<GlobalField_EnterWaitingLine::Result>();
    reply->waitingNum = place;
    return reply;
  });
  auto& window = open<GlobalFieldWindow>();
  EXPECT_TRUE(wait([&] { return canPress(window.m_enterPlay); }));
  tap(window.m_enterPlay->node());
  EXPECT_TRUE(wait([&] { return window.tmp_waiting->text() == "2"; }));
  window.OnCancel();
  EXPECT_TRUE(wait([&] { return server.take<GlobalField_LeaveWaitingLine>().size() == 1; }));
  place = 0;
  window.OnEnterPlay();
  window.Close();
  EXPECT_TRUE(wait([&] { return server.take<GlobalField_LeaveWaitingLine>().size() == 1; }));
  EXPECT_TRUE(wait([&] { return replies == asked; }));
  window.OnCancel();
  EXPECT_TRUE(sent<GlobalField_LeaveWaitingLine>());
  EXPECT_TRUE(server.take<GlobalField_Enter>().empty());
}

TEST_F(DungeonWindows, DifficultyIsSavedOnlyWhenTheBattleStarts) {
  auto& window = open<ExpDungeonWindow>();
  EXPECT_EQ(window.selectedDifficulty()->idx, 0);
  window.OnStageSelected(Data::table<GameParameters>()->expDungeon->difficuties[2]);
  window.Close();
  EXPECT_EQ(ClientSaveData::ExpDungeonDifficulty.get(), 0);
  window.OnStart();
  window.OnStart();  // sends nothing while the first request is open
  BuyTickets::buyNow(ContentType::Battle_ExpDungeon, {});
  EXPECT_EQ(ClientSaveData::ExpDungeonDifficulty.get(), 2);
  EXPECT_TRUE(sent<AddPaidTickets>());
  auto starts = server.take<ExpDungeon_StartBattle>();
  ASSERT_EQ(starts.size(), 1u);
  EXPECT_EQ(starts[0]->dungeonId, "trial2");
  EXPECT_EQ(starts[0]->difficulty, 2);
}

TEST_F(DungeonWindows, CountdownShowsWholeSeconds) {
  auto& countdown = addPlain<Countdown>(canvas.node(), "countdown");
  countdown.node().setActive(false);
  countdown.SetStart(0);
  EXPECT_FALSE(countdown.node().active());
  countdown.SetStart(3);
  EXPECT_EQ(countdown.tmp_num->text(), "3");
  for (int i = 0; i < 15; ++i) frame();
  EXPECT_EQ(countdown.remainSec(), 1);
  EXPECT_EQ(countdown.tmp_num->text(), "1");
}

}  // namespace
}  // namespace Kelvo
