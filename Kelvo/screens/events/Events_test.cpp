/*
 * Runs the event screens against a simulated server and a movable clock. A test makes events with
 * event(), gives the player records of them with addRecord() and delivers the events with
 * receiveEvents(), in this order, before it opens a window. It then taps, moves the clock or
 * answers claims, and compares the screen with a short text in which each day or step has its own
 * mark. The fixtures derived from EventScreenTest add the events of one screen and the method that
 * reads its marks.
 */
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "host/World.h"
#include "Kelvo/core/contents/EventDataManager.h"
#include "Kelvo/core/contents/GlobalDropManager.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/screens/events/EventAchievementRewardWindow.h"
#include "Kelvo/screens/events/EventDataRewardWindow.h"
#include "Kelvo/screens/events/EventDescTools.h"
#include "Kelvo/screens/events/EventNotifiers.h"
#include "Kelvo/screens/events/EventPremiumPassWindow.h"
#include "Kelvo/screens/events/EventWindows.h"
#include "Kelvo/screens/events/GlobalDropStatusUI.h"
#include "Kelvo/screens/events/StarterPackMainWindow.h"
#include "Kelvo/screens/store/StoreHelper.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "Kelvo/ui/text/UILabel.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/quests/EventMessages.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/people/MailRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/server/ServiceEventRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {
namespace {

using enum EventDataType;

struct EventScreenTest : ScreenTest {
  EventScreenTest() {
    host::loadWorld("build/world", "data/shields.json");
    team->inventory = make<Inventory>(7);
    team->tempInventory = make<TempInventory>(7);
    team->teamEvents = empty;
    user->info = make<EventDataUserSchema>(1);
    user->eventList = empty;
    Session::instance->applyEventUserInfo(user);
    GameTime::setSynced(true);
    auto& manager = create("manager", &canvas.node()).add<WindowManager>();
    // Both roots need a window that fills the canvas: ordinary windows are opened under one, and
    // the starter pack is looked up in the overlay.
    for (auto* root : {&manager.root, &manager.overlayRoot}) {
      *root = create("windows", &manager.node()).add<WidgetWindow>();
      Rect::of((*root)->node()).fill();
    }
    Rect::of(manager.node()).fill();
  }
  ~EventScreenTest() override { Data::use(nullptr); }

  // Creates an event with a reward for each of the conditions, one per day or step.
  Ref<EventDataInfo> event(uint64_t id, EventDataType type, std::initializer_list<int> conditions) {
    // The event is returned as a shared reference, so a test can still change it afterwards, as
    // long as it does so before receiveEvents().
    auto made = make<EventDataInfo>();
    made->eventId = id;
    made->eventType = type;
    made->restrictType = EventRestrictType::User;
    made->title = format("event {0}", id);
    made->endTime = TimeUtil::GetCurrentUSec() + TimeUtil::DayToUSec(30);
    for (int condition : conditions) {
      auto& reward = *made->rewards.add(make<EventRewardItemUnit>());
      // The reward is already in the list here, hence the 1 subtracted to get a position that
      // starts at 0.
      reward.pos = made->rewards.size() - 1;
      // Connect and ReturnUser count from 0 and the other types from 1. The third reward of an
      // Attendance_7 event has position 2 and day 3, while the first of a Connect event has day 0.
      reward.dayOrStep = reward.pos + (type == Connect || type == ReturnUser ? 0 : 1);
      reward.condition = condition;
      reward.achievementTaskType = AchievementTaskType::KillMonsterAny;
      reward.rewardItem = make<MailRewardItem>();
      reward.rewardItem->type = "point";
      reward.rewardItem->id = "1";
      reward.rewardItem->count = "100";
    }
    running.add(made);
    return made;
  }
  // Delivers the whole content of running in a message with state 0, followed by an empty one with
  // state 2. Call it again after running has changed.
  void receiveEvents() {
    auto push = make<GetEventDataList::Result_EventData>();
    for (int state : {0, 2}) {
      push->listState = state;
      push->eventInfolist = state == 0 ? running : empty;
      events.OnMsg(push);
    }
  }
  // Every reward gets the same progress, so which steps are reached depends on their conditions
  // alone: progress 35 reaches 10 and 30, but not 50.
  static Ref<EventDataSchema> recordOf(const EventDataInfo& event, int day, int rewarded, int progress = 0) {
    auto record = make<EventDataSchema>(1, event);
    record->day = day;
    record->rewardedDay = rewarded;
    for (int i = 0; i < event.rewards.size(); ++i) record->setProgressByPos(i, progress);
    return record;
  }
  // The restrictType decides whether the record goes to the character or to the account, so it has
  // to be set before this call. The returned record is the stored one, through which tests change
  // progress and read back claims.
  Ref<EventDataSchema> addRecord(const Ref<EventDataInfo>& event, int day, int rewarded, int progress = 0) {
    bool isOwn = event->restrictType == EventRestrictType::Character;
    return (isOwn ? team->teamEvents : user->eventList).add(recordOf(*event, day, rewarded, progress));
  }
  // Answers each claim with 100 gold.
  void answerClaims(std::function<void(EventDataSchema&, int)> change) {
    // Captured by value, because the handler runs after this method has returned.
    server.on<EventDataRewardRequest>([=, known = running](const EventDataRewardRequest& request) {
      auto reply = make<EventDataRewardRequest::Result>();
      auto event = known.getIf([&](auto& one) { return one->eventId == request.eventId; });
      // The reply carries a new record, not the player's. Its progress of 1000 is above every
      // condition used here, and change() has to set whatever else must differ from day 3 with
      // nothing claimed.
      reply->eventDataSchema = recordOf(*event, 3, 0, 1000);
      change(*reply->eventDataSchema, request.day);
      // The amount is the same however many days a claim covers, so gold() divided by 100 is the
      // number of claims that were answered.
      auto& given = *reply->rewards.add(make<EventDataReward>());
      given.reward = make<RewardInfo>();
      given.reward->points->Add(RewardType::Gold, 100);
      return reply;
    });
  }
  template <class W>
  W& open() {
    auto window = WindowManager::open<W>();
    run(0.5f);  // until the lists have been laid out
    return *window;
  }
  int64_t gold() const { return team->getPoint(RewardType::Gold); }
  // Advances in frames of 0.1. Tests that move the clock run 1.5 afterwards, which is longer than
  // the initial check period of 1 in EventWindow.
  void run(float duration) {
    for (float time = 0; time < duration; time += 0.1f) frame(0.1f);
  }
  // An empty handle counts as not seen, so tests can ask about parts that may be gone. A Node is
  // asked directly, other parts through their node.
  template <class T>
  static bool seen(const Live<T>& part) {
    if constexpr (std::is_same_v<T, Node>)
      return part && part->activeInScene();
    else
      return part && part->node().activeInScene();
  }

  // Declared before events, so that the test clock is in place when the module is fetched and is
  // destroyed after the members below it.
  TimeUtil::TestTickProvider clock;
  List<Ref<EventDataInfo>> running = empty;
  Ref<EventUserInfo> user = make<EventUserInfo>();
  EventDataManager& events = module<EventDataManager>();
};

// --- attendance

TEST_F(EventScreenTest, ListsActiveEventsNewestFirst) {
  // Events 5, 9 and 14 are expected. Event 11 has nothing left to claim, event 12 belongs to the
  // achievement window, and event 13 is like event 5 but for its serverIdx.
  addRecord(event(5, Attendance_7, {0, 0}), 1, 0);
  addRecord(event(9, Connect, {0}), 1, 0);
  addRecord(event(11, Attendance_14, {0, 0}), 2, 2);  // all rewards claimed
  addRecord(event(12, Achievement, {1}), 1, -1);
  auto elsewhere = event(13, Attendance_7, {0, 0});
  elsewhere->serverIdx = 77;
  addRecord(elsewhere, 1, 0);
  auto night = event(14, Connect, {0});
  // These hours run past midnight, so a plain test for start <= hour < end would find no hour at
  // all.
  night->useActiveTime = true;
  night->activeTimeStartHour = 22;
  night->activeTimeEndHour = 2;
  // With this the list has to draw on the character's records as well as on those of the account.
  night->restrictType = EventRestrictType::Character;
  addRecord(night, 1, 0);
  receiveEvents();
  auto& window = open<EventDataWindow>();
  auto tabs = [&] {
    std::string titles;
    // The grid can hold tabs that are switched off, and these must not count as listed.
    for (auto& tab : window.tabGrid->Objs())
      if (tab->active()) titles += tab->getBelow<PlainLabel>(true).front()->text().str() + "; ";
    return titles;
  };
  EXPECT_EQ(tabs(), "event 14; event 9; event 5; ")
      << "event 14 must be listed, since it is active in the first hour of the game's day";
  tap(*window.tabGrid->Objs()[2]);
  EXPECT_EQ(window.selectedEventId(), 5u);
  // Moves the game from hour 0 to hour 2. The end hour is exclusive, so event 14 leaves the list
  // while the two others stay.
  clock.AddTestTick(2 * ticksPerHour);
  run(1.5f);
  EXPECT_EQ(tabs(), "event 9; event 5; ");
  // Event() gives an end 30 days ahead, so 40 days end whatever is left.
  clock.AddTestTick(40 * ticksPerDay);
  run(1.5f);
  EXPECT_EQ(tabs(), "");
  EXPECT_TRUE(seen(window.noeventMsg));
  EXPECT_FALSE(seen(window.Btn_AllRewardGet));
  EXPECT_FALSE(window.panel());
}

struct CalendarTest : EventScreenTest {
  // The cast holds as long as the selected event has a panel, so don't call this on an empty list.
  EventDataRewardWindow& panel() { return static_cast<EventDataRewardWindow&>(*window->panel()); }
  // Gives one character per cell: x is claimed, o can be claimed, - is still ahead, and a space is
  // a hidden cell. Five rewards in the calendar of seven therefore end in two spaces.
  std::string days() {
    std::string text;
    for (auto& day : panel().rewards())
      text += !seen(day) ? ' ' : seen(day->disabled[0]) ? 'x' : seen(day->Btn_Reward) ? 'o' : '-';
    return text;
  }
  Live<EventDataWindow> window;
};

// The record stands at day 3 with day 1 claimed, which leaves days 2 and 3 to claim. The badge
// must count the same two.
TEST_F(CalendarTest, EachDayIsClaimedOnce) {
  auto week = event(1, Attendance_7, {0, 0, 0, 0, 0});
  auto record = addRecord(week, 3, 1);
  receiveEvents();
  window = open<EventDataWindow>();
  EXPECT_EQ(days(), "xoo--  ");
  EventDataNotifier badge;
  EXPECT_EQ(badge.check(), 2);
  answerClaims([](auto& schema, int day) { schema.rewardedDay = day; });
  auto button = [&](int day) -> Node& { return panel().rewards()[day - 1]->Btn_Reward->node(); };
  // The second tap on day 2 comes while its claim is still open and must send nothing. Three taps
  // thus bring two replies, or 200 gold.
  for (int day : {2, 2, 3}) tap(button(day));
  EXPECT_TRUE(wait([&] { return gold() == 200; })) << "two claims must be open at once, and none of them sent twice";
  // The record is the one added above, so the reply must have been merged into it and not stored
  // beside it.
  EXPECT_EQ(record->rewardedDay, 3);
  EXPECT_EQ(days(), "xxx--  ");
  EXPECT_EQ(badge.check(), 0);

  // A new day begins. Then the event is removed while a claim is open.
  user->info->checkedGameDay = TimeUtil::getGameDay();
  // The checked game day was set to the day before this step, so the game notices a new day while
  // it runs. The record goes from day 3 to 4, which makes the fourth cell claimable.
  clock.AddTestTick(ticksPerDay);
  run(6);
  EXPECT_EQ(days(), "xxxo-  ");
  // No tap, since that takes two frames, in which the reply might arrive.
  window->Btn_AllRewardGet->getBelow<Button>(true).front()->onClick.raise();
  running.clear();
  receiveEvents();
  window->refreshList();
  auto asked = [&] { return server.take<EventDataRewardRequest>().size(); };
  // Without this wait the gold could be unchanged merely because the claim had not been sent yet.
  EXPECT_TRUE(wait([&] { return asked() > 0; }));
  run(0.5f);
  // The reply would bring 100 more, but its event is gone by now, so the gold must stay as it was.
  EXPECT_EQ(gold(), 200);
}

TEST_F(CalendarTest, TwoWeekCalendarHasTwoRows) {
  addRecord(event(1, Attendance_14, {0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}), 9, 8);
  auto back = event(2, ReturnUser, {0});
  // The start isn't set by event(), and the period shown below needs both ends.
  back->startTime = back->endTime - TimeUtil::DayToUSec(30);
  addRecord(back, 1, 0);
  receiveEvents();
  ModuleManager::ReleaseModule<LocalStringMgr>();
  // With this text the label consists of its argument alone, so the ~ found below has to come from
  // the period itself.
  withTexts({{"eventdata", "until", "{0}"}});
  window = open<EventDataWindow>();
  // Event 2 is the newer one and is selected first. Its type has no calendar, so there are no day
  // cells.
  EXPECT_TRUE(panel().rewards().isEmpty());
  run(2);
  auto period = panel().fmtEndDate->labelTxt().str();
  EXPECT_NE(period.find('~'), period.npos) << period;
  window->selectEventData(1);
  // Days 1 to 8 are claimed, day 9 is due and five are ahead. That fills both rows, with no hidden
  // cell.
  EXPECT_EQ(days(), "xxxxxxxxo-----");
}

// --- goals

struct StepsTest : EventScreenTest {
  StepsTest() {
    hunt = event(1, Achievement, {10, 30, 50});
    hunt->restrictType = EventRestrictType::Character;
  }
  // Gives the progress and then a word per step. An exclamation mark shows the step in progress,
  // and a full stop shows a row without its connecting line, which should be just the last one.
  std::string steps() {
    auto& panel = static_cast<EventAchievementRewardWindow&>(*window->panel());
    std::string text = panel.fmtTarget->labelTxt().str() + ":";
    for (auto& row : panel.listGrid->Objs()) {
      auto step = row->get<EventAchievementRewardListItem>();
      if (row->active())
        text += format(" {0}{1}{2}",
                       seen(step->objComplete) ? "taken"
                       : seen(step->objReward) ? "take"
                                               : "ahead",
                       step->isProcessingStep() ? "!" : "", seen(step->imgLine_D) ? "" : ".");
    }
    return text;
  }
  Ref<EventDataInfo> hunt;
  Live<EventAchievementWindow> window;
};

TEST_F(StepsTest, AreClaimedUpToTheLastOneReached) {
  auto record = addRecord(hunt, 1, -1, 35);
  receiveEvents();
  window = open<EventAchievementWindow>();
  EXPECT_EQ(steps(), "35: take take ahead!.");
  EXPECT_EQ(EventAchievementNotifier().check(), 2);
  answerClaims([](auto& schema, int day) { schema.rewardedDay = day; });
  tap(window->Btn_AllRewardGet->getBelow<Button>(true).front()->node());
  auto request = sent<EventDataRewardRequest>();
  ASSERT_TRUE(request);
  // One request with the last step reached stands for the earlier ones too: steps 1 and 2 are
  // claimed with day 2.
  EXPECT_EQ(request->day, 2);
  EXPECT_TRUE(wait([&] { return record->rewardedDay == 2; }));
  EXPECT_EQ(team->teamEvents.size(), 1);
  EXPECT_EQ(user->eventList.size(), 0) << "must be stored with the character, not with the account";
  // Steps count from 1, so a rewardedDay of 0 means that none is claimed. Without progress no step
  // is marked as in progress either.
  record->progress = {};
  record->rewardedDay = 0;
  window->DoInvalidate();
  EXPECT_EQ(steps(), "0: ahead ahead ahead.");
  clock.AddTestTick(40 * ticksPerDay);
  run(1.5f);
  EXPECT_TRUE(seen(window->noeventMsg)) << "must show that there is no event after its end";

  // Made after the clock was moved, since the end is reckoned from the current time. An event made
  // earlier would be over by now.
  auto next = event(77, Achievement, {1});
  next->restrictType = EventRestrictType::Character;
  receiveEvents();
  server.on<GetEventDataList>([=](auto&) {
    auto reply = make<GetEventDataList::Result>();
    reply->teamEvents = {recordOf(*next, 1, -1)};
    return reply;
  });
  // The event itself is known already, but the player's record of it arrives with this reply, and
  // the open window has to react to that.
  events.reqEventDataList({});
  EXPECT_TRUE(wait([&] { return window->selectedEventId() == 77; }))
      << "an event that begins while the window is open must be selected";
}

TEST_F(EventScreenTest, BoughtGoalsAreShownAtOnce) {
  auto goals = event(5, Achievement, {10}), special = event(6, Achievement, {1});
  special->rewards[0]->achievementTaskType = AchievementTaskType::SpecialQuest;
  receiveEvents();
  // The record comes with the purchase and isn't added beforehand, so it is onBuyResult that must
  // store it and open the window.
  auto opensAfterBuying = [&](const Ref<EventDataInfo>& bought) {
    BuyItem::Result reply;
    reply.storeId = "goodstart";
    reply.amount = 1;
    reply.reward = make<RewardInfo>();
    reply.reward->contentOpen->eventSchemas = {recordOf(*bought, 1, 0)};
    StoreHelper::onBuyResult(reply, false);
    auto window = WindowManager::get<EventAchievementWindow>(false);
    return window && window->isActive();
  };
  // Checked first, because a window opened for the other goals would still be active and hide a
  // mistake here.
  EXPECT_FALSE(opensAfterBuying(special)) << "its tasks are on other screens";
  EXPECT_TRUE(opensAfterBuying(goals));
}

// --- premium pass

struct PassTest : EventScreenTest {
  // Builds two tracks for each of seven days, with the day times 10 as the id and 1 more for the
  // premium track: 30 and 31 belong to day 3.
  PassTest() {
    auto start = TimeUtil::GetCurrentUSec();
    for (int day = 1; day <= 7; ++day)
      for (int sold : {0, 1}) {
        auto track = event(uint64_t(day * 10 + sold), PremiumPass, {1, 3});
        track->subType = uint32_t(day);
        track->checkValue = sold;
        track->startTime = start;
        // Leaves the free track of day 3 with one reward against two, so that its second line has
        // an empty side.
        if (!sold && day == 3) track->rewards.takeLast();
      }
  }
  Ref<EventDataInfo> track(uint64_t id) {
    return running.getIf([&](auto& one) { return one->eventId == id; });
  }
  void advanceDays(int days) {
    clock.AddTestTick(days * ticksPerDay);
    run(1.5f);
  }
};

TEST_F(PassTest, ShowsTheCurrentDay) {
  // Progress 2 reaches the condition 1 but not 3. Track 31 has no record yet, which means that the
  // premium pass isn't bought.
  addRecord(track(30), 1, -1, 2);
  receiveEvents();
  auto& window = open<EventPremiumPassWindow>();
  EXPECT_EQ(window.todayPassDay(), PrePassDay::Day1);
  advanceDays(2);
  EXPECT_EQ(window.todayPassDay(), PrePassDay::Day3);
  auto& body = *window.rewardBody;
  EXPECT_TRUE(seen(body.buyPremium));
  auto line = [&](int place) { return body.itemGrid->Objs()[place]->get<EventPremiumPassRewardItem>(); };
  EXPECT_TRUE(seen(line(0)->itemSubNormal->btnReward));
  EXPECT_FALSE(seen(line(0)->itemSubPremium->btnReward));
  EXPECT_TRUE(seen(line(1)->itemSubNormal->noreward));

  // A record of the premium track is what makes the pass count as bought.
  addRecord(track(31), 1, -1, 2);
  window.DoInvalidate();
  EXPECT_FALSE(seen(body.buyPremium));
  EXPECT_TRUE(seen(line(1)->itemSubPremium->btnDisable));
  // The first reward of both tracks is ready, and the second premium one still needs progress 3.
  EXPECT_EQ(EventPremiumPassNotifier().check(), 2);
  answerClaims([](auto& schema, int day) { schema.rewardedDay = day; });
  tap(*line(0)->itemSubPremium->btnReward);
  EXPECT_TRUE(wait([&] { return gold() == 100; }));
  EXPECT_TRUE(seen(line(0)->itemSubPremium->btnComplete));
  // The tracks are claimed separately, so a premium claim must leave the free reward open.
  EXPECT_FALSE(seen(line(0)->itemSubNormal->btnComplete));
  // With the 2 days from before, 7 have passed, which is one past the last day. The pass is over
  // although its events end after 30 days.
  advanceDays(5);
  EXPECT_TRUE(seen(window.objEmpty));
  EXPECT_FALSE(seen(window.rewardBody));

  for (auto& event : running) {  // the next pass begins while the window is open
    // Cloned before the change, so that the objects already delivered stay as they were.
    event = clone(event);
    event->eventId += 100;
    // The new start is 7 days after the old one, which is the current time, so the pass is at day
    // 1 again.
    event->startTime += TimeUtil::DayToUSec(7);
    event->endTime += TimeUtil::DayToUSec(7);
  }
  receiveEvents();
  run(1.5f);
  EXPECT_EQ(window.todayPassDay(), PrePassDay::Day1);
  EXPECT_TRUE(seen(window.rewardBody));
  EXPECT_FALSE(seen(window.objEmpty));
}

// The fixture has made events, but they aren't delivered here, so the game knows of no pass.
TEST_F(PassTest, ClosesIfThereIsNoPass) {
  auto& window = open<EventPremiumPassWindow>();
  frame();
  EXPECT_FALSE(window.isActive());
}

// --- starter packs

struct StarterPackTest : EventScreenTest {
  // Hidden cells add nothing here, unlike in CalendarTest, so the text is as long as the pack.
  std::string days() {
    std::string text;
    for (auto& cell : window->curPanel()->mainGrid->Objs()) {
      using enum StarterPackListItem::StarterPackState;
      auto state = cell->get<StarterPackListItem>()->state();
      if (cell->active()) text += state == AlreadyReward ? 'x' : state == RewardAble ? 'o' : '-';
    }
    return text;
  }
  Node& button(int day) {
    return window->curPanel()->mainGrid->Objs()[day - 1]->get<StarterPackListItem>()->Btn_Reward->node();
  }
  // Hides the open() of the base, since this window is opened by its own method and lives in the
  // overlay. The window is empty afterwards if there was nothing to show.
  void open() {
    events.checkStarterPackAble();
    StarterPackMainWindow::Open(false);
    window = WindowManager::getOverlay<StarterPackMainWindow>(false);
    run(0.5f);
  }
  Live<StarterPackMainWindow> window;
};

TEST_F(StarterPackTest, MissedDaysCanStillBeClaimed) {
  auto record = addRecord(event(1, StarterPack, {0, 0, 0, 0}), 3, 0);
  addRecord(event(2, StarterPack, {0, 0, 0, 0, 0, 0, 0, 0, 0}), 1, 0);
  receiveEvents();
  open();
  ASSERT_TRUE(window);
  // Packs mark claimed days one by one, so day 3 can be taken before day 2. Here day 1 is marked,
  // and 2 and 3 can be claimed.
  record->passRewardInfoBit(1);
  window->DoInvalidate();
  EXPECT_EQ(days(), "xoo-");
  user->info->checkedGameDay = TimeUtil::getGameDay();
  clock.AddTestTick(ticksPerDay);
  run(6);
  EXPECT_EQ(days(), "xooo");
  answerClaims([](auto& schema, int day) {
    // The record in the reply starts without marks, so day 1 has to be marked again along with the
    // claimed day. Without the day set to 4 it would say 3, and the last cell would fall back to
    // being ahead.
    for (int taken : {1, day}) schema.passRewardInfoBit(taken);
    schema.day = 4;
  });
  tap(button(2));
  EXPECT_TRUE(wait([&] { return gold() == 100; }));
  EXPECT_EQ(days(), "xxoo");
  // Four rewards go on the smaller panel, and the nine of event 2 on the larger one.
  EXPECT_EQ(window->curPanel()->curType, StarterPackPanel::PanelType::Type_7);
  window->onSelectEvent(2);
  EXPECT_EQ(window->curPanel()->curType, StarterPackPanel::PanelType::Type_14);
}

TEST_F(StarterPackTest, ClosesAfterTheLastReward) {
  addRecord(event(1, StarterPack, {0}), 1, 0);
  receiveEvents();
  open();
  tap(button(1));
  auto request = sent<EventDataRewardRequest>();
  ASSERT_TRUE(request);
  // No handler answers claims in this test, so the claim stays open while the window is closed and
  // opened again.
  window->Close();
  open();  // before the reply arrives
  auto reply = make<EventDataRewardRequest::Result>();
  // Ties the reply to the claim sent by the first window.
  reply->reqPacketIdx = request->packetIdx;
  reply->deleteEventId = 1;
  server.push(reply);
  // The reply deletes the event, which must close the second window, although it didn't send the
  // claim.
  EXPECT_TRUE(wait([&] { return !window; }));
  EXPECT_TRUE(user->eventList.isEmpty());
  open();
  EXPECT_FALSE(window) << "the window must stay closed without an event";
}

// --- bonus hours and texts

TEST_F(EventScreenTest, ShowsTheBonusesOfHotTimes) {
  auto& drops = module<GlobalDropManager>();
  auto top = make<Node>("");
  // The status under test is the copy on the canvas. The original just serves to build the layout.
  auto& status = *copy(addPlain<GlobalDropStatusUI>(*top, "hot").node(), &canvas.node()).get<GlobalDropStatusUI>();
  frame();
  EXPECT_FALSE(seen(status.mainIcon));
  auto push = make<GlobalDropEventList>();
  // The subType selects the bonus and the rate is a fraction: 0.5 for kind 1 is shown as 50%
  // experience, and 1.5 for kind 8 as 150% craft tier.
  for (auto [kind, rate] : {std::pair(1u, 0.5f), {8u, 1.5f}}) {
    auto hot = event(kind, Hottime, {1});
    hot->subType = kind;
    hot->rewards[0]->rate = rate;
    push->eventDataInfos.add(hot);
  }
  drops.OnMsg(push);
  frame();
  tap(status.mainIcon->node());
  EXPECT_EQ(status.hotTimeExp->text()->text(), "50%");
  EXPECT_EQ(status.hotTimeCraftTier->text()->text(), "150%");
  EXPECT_TRUE(seen(status.hotTimeExp));
  EXPECT_FALSE(seen(status.hotTimeStrengthen));
  frame();
  // The list must have grown to hold its title and two entries, which is more than two entries
  // high. The frame before lets the layout catch up.
  EXPECT_GT(status.descPanel->rect()->size().y, 2 * Rect::of(status.hotTimeExp->node()).size().y);
}

// Values are percentages. Above 100 they become a factor cut to one decimal, so 125 gives 1.2, and
// below 100 a fraction with the whole part of 100 / value, so 30 gives 1/3.
TEST(ServiceEvents, AreDescribedByTheirBonuses) {
  for (auto [value, text] : {std::pair(200, "2"),
                             {150, "1.5"},
                             {125, "1.2"},
                             {105, "1.0"},
                             {100, "1"},
                             {99, "1/1"},
                             {50, "1/2"},
                             {30, "1/3"}})
    EXPECT_EQ(ServiceEventDescTool::BonusValueToString(value), text);
  ServiceEventScheduleSchema schedule;
  schedule.data = make<ServiceEventDataSchema>();
  schedule.data->stageBonusItemDrop = 150;
  EXPECT_EQ(ServiceEventDescTool::BuildStageBonusText(schedule, "+"), "code.serviceeventdesctool.cs.4");
  schedule.data->stageBonusGold = 200;
  // Gold comes first although it was set last, so the order is that of the tool. No texts are
  // loaded, so the keys themselves appear.
  EXPECT_EQ(ServiceEventDescTool::BuildStageBonusText(schedule, "+"),
            "code.serviceeventdesctool.cs.1+code.serviceeventdesctool.cs.4");
}

}  // namespace
}  // namespace Kelvo
