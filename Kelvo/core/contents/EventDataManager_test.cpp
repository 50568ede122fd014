/*
 * Feeds server messages to the managers for events, hot times, item sources, crafting and notices,
 * and checks what they then report. Most event tests share one player record between the fixture
 * and the session, so a change made in a test is what the managers read. Messages usually go
 * straight to OnMsg; tests of requests, lost connections or late replies use the scripted server
 * and wait for it. Time-driven behaviour needs two steps: the clock is moved first, then frames
 * are run so that the managers notice it. Later fixtures load a small world for recipes and item
 * sources, or play through the real start of a game.
 */
#include "Kelvo/core/contents/EventDataManager.h"

#include "engine/Settings.h"
#include "host/World.h"
#include "Kelvo/core/contents/AcquirableInfoManager.h"
#include "Kelvo/core/contents/CraftInfoManager.h"
#include "Kelvo/core/contents/GlobalDropManager.h"
#include "Kelvo/core/contents/NoticeDataManager.h"
#include "Kelvo/core/contents/SpecialInfoManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/ScriptedServer.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/notices/NoticeDirectMsg.h"
#include "KelvoBattleLib/messages/quests/EventMessages.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "TovakCoreLib/time/FixedClock.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {
namespace {

// Makes one reward for each condition. Positions count from 0 and steps from 1, so {40} gives a
// single reward with pos 0, step 1 and condition 40. The end time is the largest possible, so an
// event stays active unless a test changes it.
Ref<EventDataInfo> event(uint64_t id, EventDataType type, std::initializer_list<int> conditions = {}) {
  auto made = make<EventDataInfo>();
  made->eventId = id;
  made->eventType = type;
  made->restrictType = EventRestrictType::User;
  made->endTime = std::numeric_limits<uint32_t>::max();
  for (int condition : conditions) {
    auto reward = make<EventRewardItemUnit>();
    reward->pos = made->rewards.size();
    reward->dayOrStep = reward->pos + 1;
    reward->condition = condition;
    made->rewards.add(reward);
  }
  return made;
}

// Signs a player in and gives the session the same EventUserInfo object that the tests edit. Both
// members are initialized before the constructor body runs, so the manager already exists when the
// sign-in happens.
struct EventTest : ServerTest {
  EventTest() {
    signIn();
    Session::instance->applyEventUserInfo(user);
    user->info = make<EventDataUserSchema>(1);
    user->eventList = empty;
  }
  // Delivers one part of the event list without the network. State 2 marks the last part, so a
  // test that needs just a complete list sends a single piece(2, ...).
  void piece(int state, std::initializer_list<Ref<EventDataInfo>> events) {
    auto push = make<GetEventDataList::Result_EventData>();
    push->listState = state;
    push->eventInfolist = events;
    events_.OnMsg(push);
  }
  // Progress values are stored by position from 0, in the order of the event's conditions. The
  // record is also added to the player's list, and calling this twice for one event leaves two
  // records there.
  Ref<EventDataSchema> record(uint64_t id, int rewarded, std::initializer_list<int> progress = {}) {
    auto made = make<EventDataSchema>();
    made->eventId = id;
    made->rewardedDay = rewarded;
    int pos = 0;
    for (int value : progress) made->setProgressByPos(pos++, value);
    user->eventList.add(made);
    return made;
  }
  Ref<EventUserInfo> user = make<EventUserInfo>();
  EventDataManager& events_ = module<EventDataManager>();
};

// Parts are collected out of sight: event 1 can't be found until the part with state 2 arrives,
// even though that part is empty.
TEST_F(EventTest, ListTakesEffectWithItsLastPart) {
  piece(0, {event(1, EventDataType::Connect)});
  EXPECT_FALSE(events_.getEventData(1));
  piece(1, {event(2, EventDataType::Connect)});
  piece(2, {});
  EXPECT_TRUE(events_.getEventData(1) && events_.getEventData(2));
  // A new first part already discards the list in use, before its own last part has come.
  piece(0, {});
  EXPECT_FALSE(events_.getEventData(1));
}

TEST_F(EventTest, EventsBeginChangeAndEndWhileThePlayerIsOnline) {
  piece(2, {event(1, EventDataType::Connect)});
  auto news = make<EventData_NewData>();
  news->eventDataInfos = {event(1, EventDataType::Connect), event(2, EventDataType::Connect)};
  // Tells the second copy of event 1 from the first, whose end time is the maximum. Finding 5
  // afterwards shows that a known event is replaced rather than kept.
  news->eventDataInfos[0]->endTime = 5;
  events_.OnMsg(news);
  EXPECT_EQ(events_.getEventData(1)->endTime, 5);
  EXPECT_TRUE(events_.getEventData(2));
  auto gone = make<EventData_DeleteData>();
  gone->eventIds = {1};
  events_.OnMsg(gone);
  EXPECT_FALSE(events_.getEventData(1));
}

// Having asked once must not count as having loaded the list: after a new connection, the next
// stage has to send the request again.
TEST_F(EventTest, RequestsTheListAgainAfterALostConnection) {
  events_.OnBattleStageInit(nullptr);
  ASSERT_TRUE(sent<GetEventDataList>());
  connect();
  events_.OnBattleStageInit(nullptr);
  EXPECT_TRUE(sent<GetEventDataList>());
}

// The event is announced first because progress is refused for an event that the manager doesn't
// know. The reward itself carries the progress record, so the event counts as started without
// another request.
TEST_F(EventTest, BoughtEventBeginsAtOnce) {
  piece(2, {event(1, EventDataType::PremiumPass)});
  auto reward = make<RewardInfo>();
  reward->contentOpen->eventSchemas.add(make<EventDataSchema>())->eventId = 1;
  Session::applyReward(reward, {.showGetItem = false, .showGetPoint = false});
  EXPECT_TRUE(events_.getEventDataSchema(1));
}

// A special quest belongs to an event through its chapter, which must equal the condition of a
// reward with the SpecialQuest task, here 40. The progress is a team record, not one of the
// player's own.
TEST_F(EventTest, SpecialQuestCanBeDoneOnceADay) {
  auto& special = module<SpecialInfoManager>();
  auto feast = event(1, EventDataType::Achievement, {40});
  feast->rewards[0]->achievementTaskType = AchievementTaskType::SpecialQuest;
  special.updateAllspecialInfoList({feast});
  QuestData quest;
  quest.category = QuestCategory::Special;
  quest.chapter = 40;
  auto done = make<EventDataSchema>();
  done->eventId = 1;
  Session::getTeamInfo()->teamEvents = {done};
  // For this event type the record holds game day numbers instead of a count of steps. With
  // yesterday's number (-1) the quest is open again; with today's (0) it is done.
  for (auto [day, isDone] : {std::pair(-1, false), {0, true}}) {
    done->day = done->rewardedDay = TimeUtil::getGameDay() + day;
    EXPECT_EQ(special.isClearedQuest(quest), isDone) << day;
  }
}

// The conditions are 1 to 4. With two steps rewarded, progress {1, 2, 3, 0} leaves just step 3 to
// claim. With {1, 2, 0, 4}, the incomplete step 3 also blocks step 4, which gives -1.
TEST_F(EventTest, StepsCanBeClaimedUpToTheFirstIncompleteOne) {
  piece(2, {event(1, EventDataType::Achievement, {1, 2, 3, 4}), event(2, EventDataType::Connect, {1}),
            event(3, EventDataType::Attendance_7, {1})});
  auto last = [&](int rewarded, std::initializer_list<int> progress) {
    return events_.getAchievementRewardAbleUnit(*record(1, rewarded, progress)).getRewardAbleLastStep();
  };
  EXPECT_EQ(last(2, {1, 2, 3, 0}), 3);
  EXPECT_EQ(last(2, {1, 2, 0, 4}), -1);
  EXPECT_EQ(last(0, {1, 2, 3, 4}), 4);
  // Both events have one reward and a rewardedDay of 1. That completes the attendance event, but a
  // connect event is complete only once the number exceeds its last reward.
  EXPECT_FALSE(events_.isRewardCompleted(*record(2, 1)));
  EXPECT_TRUE(events_.isRewardCompleted(*record(3, 1)));
}

TEST_F(EventTest, StoreOffersOnlyExistingEvents) {
  auto pack = event(1, EventDataType::StarterPack, {1});
  pack->checkValue = 7;
  piece(2, {pack});
  // `offered` is whether checkUnable keeps the entry, `opens` is whether isHaveContentOpen accepts
  // it. They differ for "starter": without a slash it isn't treated as an event link, so it stays
  // in the store but opens nothing.
  struct Case {
    StoreCategory category;
    const char* link;
    bool offered, opens;
  };
  for (auto& [category, link, offered, opens] :
       std::initializer_list<Case>{{StoreCategory::ContentOpen, "Starter/7", true, true},
                                   {StoreCategory::ContentOpen, "starter/8", false, false},
                                   {StoreCategory::ContentOpen, "starter/x", false, false},
                                   {StoreCategory::ContentOpen, "starter", true, false},
                                   {StoreCategory::ContentOpen, "", false, false},
                                   {StoreCategory::Reward, "starter/8", true, false}}) {
    StoreData row;
    row.category = category;
    row.rewardId1 = link;
    EXPECT_EQ(events_.checkUnable({Ptr<const StoreData>(&row)}).size(), int(offered)) << link;
    EXPECT_EQ(events_.isHaveContentOpen(row), opens) << link;
  }
}

// The last checked day lies before today, so a day change is due, and the second event has already
// ended.
TEST_F(EventTest, NewDayAddsAttendanceAndRemovesEndedEvents) {
  auto over = event(2, EventDataType::Attendance_7, {1, 1});
  over->endTime = 1;
  piece(2, {event(1, EventDataType::Attendance_7, {1, 1}), over});
  auto days = record(1, 0);
  record(2, 0);
  user->info->checkedGameDay = -5;
  GameTime::Logout();
  // The day is checked on a countdown rather than in each frame, so enough frames must pass for it
  // to run out.
  for (int i = 0; i < 60; ++i) frame();
  EXPECT_EQ(days->day, 0) << "the server's day isn't known yet";
  GameTime::setSynced(true);
  for (int i = 0; i < 60; ++i) frame();
  // Attendance grows by one however large the gap since the last checked day is. The ended event's
  // record is removed in the same pass, which leaves one.
  EXPECT_EQ(days->day, 1);
  EXPECT_EQ(user->eventList.size(), 1);
}

// The active hours run from 22 past midnight to 2, so the end is smaller than the start. The event
// starts 60 after the clock's first reading and has therefore begun by the first move, to hour 3.
TEST_F(EventTest, RequestsHourlyRewardsWhenTheirHourBegins) {
  TimeUtil::TestTickProvider clock;
  auto night = event(1, EventDataType::Connect, {1});
  night->startTime = TimeUtil::GetCurrentUSec() + 60;
  night->useActiveTime = true;
  night->activeTimeStartHour = 22;
  night->activeTimeEndHour = 2;
  piece(2, {night});
  auto taken = record(1, 0);
  auto advanceTo = [&](int hour) {
    clock.SetTestTick(hour * ticksPerHour);
    for (int i = 0; i < 60; ++i) frame();
  };
  for (int hour : {3, 12, 21}) advanceTo(hour);
  advanceTo(22);
  taken->rewardedDay = 1;
  advanceTo(23);
  taken->rewardedDay = 0;
  // Hour 25 is hour 1 of the next day, still within the active hours. rewardedDay was 1 during
  // hour 23 and is back to 0 here.
  advanceTo(25);
  size_t asked = 0;
  // Each take hands over the requests received since the last one, so their numbers are added up.
  // The exact comparison afterwards catches a third request.
  EXPECT_TRUE(wait([&] { return (asked += server.take<GetEventDataList>().size()) >= 2; }));
  EXPECT_EQ(asked, 2);
}

struct Panel : Component {
  int drawn = 0;
  void redraw() { ++drawn; }
};

// Two running events of kind 4 add up to 0.5 + 0.25 = 0.75 and form one entry in the list. The
// third has ended and isn't listed.
TEST_F(EventTest, AddsUpActiveHotTimesOfTheSameType) {
  auto& drops = module<GlobalDropManager>();
  auto hot = [](uint64_t id, uint32_t kind, float rate, uint32_t end) {
    auto made = event(id, EventDataType::Hottime, {1});
    made->subType = kind;
    made->rewards[0]->rate = rate;
    made->endTime = end;
    return made;
  };
  auto push = make<GlobalDropEventList>();
  uint32_t always = std::numeric_limits<uint32_t>::max();
  push->eventDataInfos = {hot(1, 4, 0.5f, always), hot(2, 4, 0.25f, always), hot(3, 1, 1, 1)};
  auto& panel = create("Panel").add<Panel>();
  // Each Subscribe draws the panel at once, which makes 2. The panel is still registered only
  // once, so the first push adds one drawing, and the second push, which changes nothing, adds
  // none.
  for (int i = 0; i < 2; ++i) drops.Subscribe(panel, &Panel::redraw);
  EXPECT_EQ(panel.drawn, 2);
  drops.OnMsg(push);
  drops.OnMsg(push);
  EXPECT_EQ(panel.drawn, 3);
  EXPECT_FLOAT_EQ(drops.rate(HotTimeType::ItemStrengthen), 0.75f);
  EXPECT_EQ(drops.GetList().size(), 1);

  // Must exist before the end time is computed, so that the event ends 60 after this clock's time.
  // Passing 61 and running a frame is then enough to drop the rate, with no message from the
  // server.
  FixedClock clock;
  push->eventDataInfos = {hot(4, 4, 0.5f, TimeUtil::GetCurrentUSec() + 60)};
  drops.OnMsg(push);
  EXPECT_FLOAT_EQ(drops.rate(HotTimeType::ItemStrengthen), 0.5f);
  clock.pass(61);
  frame();
  EXPECT_EQ(drops.rate(HotTimeType::ItemStrengthen), 0);
}

// Uses the small test world.
struct SourcesTest : ServerTest {
  SourcesTest() {
    host::loadWorld("build/world", "data/shields.json");
    module<AcquirableInfoManager>();
    signIn();
  }
  // The tables are shared by the whole program, so they are detached here to keep this world out
  // of later tests.
  ~SourcesTest() override { Data::use(nullptr); }
};

TEST_F(SourcesTest, FindsAllSourcesInOrder) {
  // Joins the field, the NPC and the resource type without a separator: "campmerchant" is the
  // merchant in the field camp. The order of the sources is part of what is compared, and an item
  // without sources gives an empty text.
  auto of = [](ItemType type) {
    std::string text;
    for (auto& source : AcquirableInfoManager::GetAcquirableDatas(type)) {
      text += std::string(toText(source->contentType)) + " " + source->fieldId.str() + source->npcId.str();
      if (source->resourceType != ResourceData::ResourceType::none) text += std::string(toText(source->resourceType));
      text += source->fieldBossRaceType.isAbsent() ? "; " : "boss; ";
    }
    return text;
  };
  EXPECT_EQ(
      of(ItemType::HPPotion_01),
      "Battle_ExpDungeon trial0; Battle_ExpDungeon trial1; Battle_ExpDungeon trial2; "
      "Battle_DailyDungeon watch_sunday; Battle_DailyDungeon watch_monday; Battle_DailyDungeon watch_tuesday; "
      "Battle_DailyDungeon watch_wednesday; Battle_DailyDungeon watch_thursday; Battle_DailyDungeon watch_friday; "
      "Battle_DailyDungeon watch_saturday; Battle_NormalDungeon hollow; Battle_NormalDungeon duelhall; "
      "Battle_NormalDungeon vault; Battle_ChaosDungeon chaoscave; Craft ; QuestChapter01 campmerchant; "
      "QuestChapter01 forest; QuestChapter01 forest2; QuestChapter01 forest3; QuestChapter01 hollow2; "
      "QuestChapter01 ridge; QuestChapter01 ridge2; QuestChapter01 ridge3; ");
  for (auto [id, sources] : {std::pair("Sunleaf",
                                       "Battle_ResourceDungeon herbgardenharvest; QuestChapter01 campharvest; "
                                       "QuestChapter01 forestharvest; "),
                             {"Clear_Water", "QuestChapter01 campmerchant; "},
                             {"Toad_Skin", "QuestChapter01 forest; QuestChapter01 forest2; QuestChapter01 forest3; "},
                             {"Soup", ""}})
    EXPECT_EQ(of(parseEnum<ItemType>(id)), sources) << id;
}

TEST_F(SourcesTest, DescribesTheSources) {
  // Fixed texts make the result independent of the real translations. The shop text takes the
  // field as {0} and the NPC as {1}, hence "Mo of Camp".
  withTexts({{"acquirables", "craft", "{0} ({1})"},
             {"acquirables", "craft_reqlv", "{0} needs {1}"},
             {"acquirables", "field", "in {0}"},
             {"acquirables", "npcshop", "{1} of {0}"},
             {"jobnames", "alchemy", "Alchemy"},
             {"fieldnames", "camp", "Camp"},
             {"fieldnames", "forest", "Forest"},
             {"fieldnames", "ridge", "Ridge"},
             {"characternames", "merchant", "Mo"}});
  std::string texts;
  for (auto type : {ItemType::HPPotion_01, parseEnum<ItemType>("HPPotion_02")})
    for (auto& source : AcquirableInfoManager::GetAcquirableDatas(type))
      if (!toText(source->contentType).starts_with("Battle_")) texts += source->BuildString().str() + "; ";
  EXPECT_TRUE(texts.starts_with("Alchemy (1); Mo of Camp; in Forest; in Ridge; ")) << texts;
  EXPECT_TRUE(texts.ends_with("; Alchemy needs 5; ")) << texts;
}

// Being listed isn't enough for a recipe to count here; its entry must also be enabled. The empty
// CraftInfo makes the coat unlearned at first, and the reward must enable it without a reload.
TEST_F(SourcesTest, LearnedRecipeCanBeUsedAtOnce) {
  module<CraftInfoManager>();
  auto coat = parseEnum<ItemType>("Traveller_Body_03");
  signIn()->craft = make<CraftInfo>();
  auto isVisible = [&] {
    return CraftInfoManager::GetCraftable(parseEnum<ItemType>("Linen")).any([&](auto& entry) {
      return entry->itemType == coat && entry->enable;
    });
  };
  EXPECT_FALSE(isVisible());
  auto reward = make<RewardInfo>();
  reward->craftRecipes = {coat};
  Session::applyReward(reward, {.showGetItem = false, .showGetPoint = false});
  EXPECT_TRUE(isVisible());
}

TEST_F(SourcesTest, ListsAnEventRecipeWhileTheEventRuns) {
  auto& special = module<SpecialInfoManager>();
  module<CraftInfoManager>();
  signIn();
  auto mask = parseEnum<ItemType>("Festival_Mask_01");
  // Asks two managers, the one that tells where an item comes from and the one that lists what can
  // be made of Linen. They must agree at every stage of the event.
  auto isMade = [&] {
    bool told = AcquirableInfoManager::GetAcquirableDatas(mask).any(
        [](auto& source) { return source->contentType == ContentType::Craft; });
    bool listed = CraftInfoManager::GetCraftable(parseEnum<ItemType>("Linen")).any([&](auto& entry) {
      return entry->itemType == mask;
    });
    EXPECT_EQ(told, listed);
    return told;
  };
  EXPECT_FALSE(isMade());
  // For a SpecialCraft task, the condition is the number of the item that can be made.
  auto craft = event(1, EventDataType::Achievement, {int(mask)});
  craft->title = "Carnival";
  craft->rewards[0]->achievementTaskType = AchievementTaskType::SpecialCraft;
  special.updateAllspecialInfoList({craft});
  EXPECT_TRUE(isMade());
  EXPECT_EQ(special.getSpecialCraftTitle("costume"), "Carnival");
  special.updateAllspecialInfoList(empty);
  EXPECT_FALSE(isMade());
}

struct EventTestWithNews : PlayTest {
  EventTestWithNews() : PlayTest({.news = true}) {}
};

TEST_F(EventTestWithNews, LoadsEventsAndNoticesWithTheFirstField) {
  enter();
  auto& events = *EventDataManager::Instance;
  // Waits for both, since the player's progress and the special events are held by different
  // managers and either may be ready first.
  EXPECT_TRUE(wait([&] { return events.getEventDataSchema(1) && SpecialInfoManager::Instance->isAbleSpecialCraft(); }));
  EXPECT_EQ(events.getEventData(1)->GetMaxRewardNum(), 7);
  EXPECT_EQ(GlobalDropManager::Instance->GetList().size(), 1) << "one lucky hour";
  EXPECT_TRUE(NoticeDataManager::Instance->directMsgUI->node().active());
  bool answered = false;
  NoticeDataManager::Instance->reqNoticesList([&] { answered = true; });
  EXPECT_TRUE(wait([&] { return answered; }));
  EXPECT_EQ(NoticeDataManager::Instance->getAbleNoticeInfoList(NoticeDataManager::NoticeDataType::Notice).size(), 2);
}

struct NoticesTest : ServerTest {};

// The stored ids become "7;5": x isn't a number, the second 5 is a duplicate, and the server
// doesn't list 3. Notice 5 has ended but keeps its mark because it is still listed. Of the two
// notices with id 7, the later one wins.
TEST_F(NoticesTest, RemembersReadNoticesWhileTheServerListsThem) {
  constexpr auto setting = "NoticeEventReadInfo";
  settings().set(setting, Text("7;x;5;5;3"));
  auto& notices = module<NoticeDataManager>();
  server.on<GetNoticeList>([](auto&) {
    auto reply = make<GetNoticeList::Result>();
    for (auto [id, title, end] : {std::tuple(5, "Soup", 1u), {7, "Old", ~0u}, {7, "New", ~0u}, {9, "Feast", ~0u}}) {
      auto notice = make<NoticeInfoScheme>();
      notice->uid = id;
      notice->type = NoticeType::Notice;
      notice->title = title;
      notice->endTime = end;
      reply->infolist.add(notice);
    }
    return reply;
  });
  int answers = 0;
  notices.reqNoticesList([&] { ++answers; });
  ASSERT_TRUE(wait([&] { return answers == 1; }));
  EXPECT_EQ(settings().get(setting, Text()), "7;5");
  EXPECT_EQ(notices.getNoticeInfo(7)->title, "New");
  // Notices 7 and 9 remain; 5 is listed but has ended.
  EXPECT_EQ(notices.getAbleNoticeInfoList(NoticeDataManager::NoticeDataType::Notice).size(), 2);
  notices.setReadNoticeEvent(9);
  EXPECT_EQ(settings().get(setting, Text()), "7;5;9");
  signIn();
  auto deleted = make<Notice_DeleteMsg>();
  deleted->uid = 9;
  notices.OnMsg(deleted);
  EXPECT_EQ(notices.getAbleNoticeInfoList(NoticeDataManager::NoticeDataType::Notice).size(), 1);

  server.cut();
  notices.reqNoticesList([&] { ++answers; });
  connect();
  EXPECT_EQ(answers, 2) << "the callback must run even if there is no reply";
}

// The interval is in minutes and the first showing comes one second after the start: 1001, 1121,
// 1241. A showing due right now counts as the next one. After 1241 the next would be 1361, past
// the end at 1250, so the result is 0.
TEST(Notices, AreShownAtTheirInterval) {
  NoticeInfoScheme notice;
  notice.startTime = 1000;
  notice.endTime = 1000 + 250;
  notice.repeatTerm = 2;
  for (auto [now, next] : {std::pair(0, 1001), {1001, 1001}, {1002, 1121}, {1121, 1121}, {1241, 1241}, {1242, 0}})
    EXPECT_EQ(nextShowing(notice, now), next) << now;
  notice.endTime = std::numeric_limits<uint32_t>::max();
  // In 32 bits, 0x80000000 * 60 would wrap to exactly 0, as if there were no interval. The true
  // value lies far beyond the latest possible end time, so no second showing is left.
  notice.repeatTerm = 0x80000000u;  // exceeds 32 bits when converted to seconds
  EXPECT_EQ(nextShowing(notice, 1002), 0);
}

}  // namespace
}  // namespace Kelvo
