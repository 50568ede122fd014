/*
 * Checks how events group their rewards, which steps a record has earned, when events run or end,
 * and how rewards are read from JSON. Most events are built by with(), and positions() turns the
 * selected rewards into a string of their positions, so one comparison covers both selection and
 * order. Time stands still in the fixture's clock until a test moves it. The last test covers the
 * stage and weekday matching of service events.
 */
#include <gmock/gmock.h>

#include "KelvoBattleLib/model/people/MailRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/server/ServiceEventRecords.h"
#include "KelvoBattleLib/tables/fields/FieldKeys.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/LogLines.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace KelvoBattleLib {
namespace {

using enum EventDataType;
using testing::ElementsAre;

class Events : public testing::Test {
 protected:
  // Creates an event with one reward for each of these steps. A step of -1 stands for every day.
  static EventDataInfo with(EventDataType type, const List<int>& steps) {
    EventDataInfo event;
    event.eventType = type;
    for (int step : steps) {
      auto unit = make<EventRewardItemUnit>();
      unit->pos = event.rewards.size();
      unit->dayOrStep = step;
      unit->allDay = step < 0;
      event.rewards.add(unit);
    }
    return event;
  }
  static std::string positions(const EventDataInfo& event, int num, EventDataInfo::IncludeRewardType type = {}) {
    return join(event.GetRewardItems(num, type).convertAll(&EventRewardItemUnit::pos), " ");
  }
  FixedClock clock;
};

TEST_F(Events, GroupRewardsIntoStepsByEventType) {
  using enum EventDataInfo::IncludeRewardType;
  // All rewards have step 1, yet the pack spreads them over seven days, because it groups by
  // position.
  auto pack = with(StarterPack, {1, 1, 1, 1, 1, 1, 1});
  EXPECT_EQ(pack.GetMaxRewardNum(), 7);
  // Days 0 and 1 both give position 0, day 7 gives position 6, and day 8 gives an empty string.
  EXPECT_EQ(positions(pack, 0) + positions(pack, 1) + positions(pack, 7) + positions(pack, 8), "006");

  auto steps = with(Achievement, {3, 1, -1, 3});
  // This reward is second in the list but has the lowest step, so its task has to be the first
  // one.
  steps.rewards[1]->achievementTaskType = AchievementTaskType::SpecialCraft;
  EXPECT_EQ(steps.getRewardStepKeys(), (List{1, 3}));
  EXPECT_EQ(steps.GetMaxRewardNum(), 3);
  EXPECT_EQ(positions(steps, 3), "0 3");
  EXPECT_EQ(positions(steps, 3, IncludeAllDays), "2 0 3");
  // The number 9 is ignored. The reward for every day comes first, then step 3 before step 1, as
  // they were inserted.
  EXPECT_EQ(positions(steps, 9, AllRewards), "2 0 3 1");
  EXPECT_EQ(steps.getFirstAchievementTaskType(), AchievementTaskType::SpecialCraft);
  EXPECT_TRUE(steps.isSpecialType() && steps.isSpecialCraft() && !steps.isSpecialQuest());

  // Steps of Connect events count from 0, so day 2 selects step 1.
  EXPECT_EQ(positions(with(Connect, {0, 1}), 2), "1");
  // Hottime ignores the steps 4 and 5 and puts both rewards into step 0.
  EXPECT_EQ(positions(with(Hottime, {4, 5}), 0), "0 1");
  EXPECT_EQ(with(Achievement, {}).GetMaxRewardNum(), -1);
  EXPECT_EQ(with(Achievement, {}).getFirstAchievementTaskType(), AchievementTaskType::None);
}

TEST_F(Events, ReturnStepsWithAnEarnedReward) {
  auto steps = with(Achievement, {1, 2, 2, 3});
  for (auto& unit : steps.rewards) unit->condition = 5;
  auto week = with(Attendance_7, {1, 1, 1, 1, 1, 1, 1}), pack = with(StarterPack, {1, 1, 1});
  EventDataSchema record;
  record.day = 3;
  record.rewardedDay = 1;
  record.passRewardInfoBit(2);
  // rewardedDay 1 leaves days 2 and 3; the bit of day 2 doesn't matter for attendance.
  EXPECT_EQ(week.getEarnedSteps(record), (List{2, 3}));
  // Here just the bit counts, so day 1 is still open despite rewardedDay, and day 2 is not.
  EXPECT_EQ(pack.getEarnedSteps(record), (List{1, 3}));

  // Positions 1 and 2 form step 2. Position 3 completes step 3, but the unfinished step 2 has to
  // hold it back.
  for (int pos : {0, 1, 3}) record.setProgressByPos(pos, 5);
  EXPECT_TRUE(steps.getEarnedSteps(record).isEmpty()) << "one of two goals of the second step isn't reached";
  record.setProgressByPos(2, 5);
  EXPECT_EQ(steps.getEarnedSteps(record), (List{2, 3}));
  // Both types group by dayOrStep, so the groups cached above stay right after this change, and
  // only the day decides.
  steps.eventType = PremiumPass;
  steps.subType = 2;
  steps.startTime = TimeUtil::GetCurrentUSec();
  EXPECT_TRUE(steps.getEarnedSteps(record).isEmpty()) << "the pass of the second day starts tomorrow";
}

TEST_F(Events, AreActiveDuringTheirHours) {
  EventDataInfo event;
  event.startTime = 100;
  event.endTime = 200;
  for (auto [time, runs] : {std::pair(99, false), {100, true}, {200, true}, {201, false}}) {
    EXPECT_EQ(event.isActivated(time), runs) << time;
    EXPECT_EQ(event.ValidEventTime(time), runs) << time;
  }
  event.useActiveTime = true;
  // The hours 22 to 2 span midnight and exclude 2 itself. From 5 to 5 is an empty span, not a
  // whole day.
  const struct {
    int from, to, hour;
    bool runs;
  } cases[] = {{22, 2, 23, true}, {22, 2, 1, true},   {22, 2, 2, false}, {22, 2, 21, false},
               {9, 12, 9, true},  {9, 12, 12, false}, {5, 5, 5, false}};
  for (auto& [from, to, hour, runs] : cases) {
    event.activeTimeStartHour = from;
    event.activeTimeEndHour = to;
    // Only the clock selects the hour; the 150 passed below just lies within the event's period.
    clock.set(DateTime(2020, 1, 1, hour, 0, 0));
    EXPECT_EQ(event.isActivated(150), runs) << from << "-" << to << " at " << hour;
    EXPECT_FALSE(event.isActivated(201));
  }
}

TEST_F(Events, OpenPremiumPassPartsByDayAndEndStarterPacks) {
  auto now = TimeUtil::GetCurrentUSec();
  EventDataInfo pass;
  pass.eventType = PremiumPass;
  pass.startTime = now;
  for (uint32_t part : {0, 1, 2}) {
    pass.subType = part;
    EXPECT_EQ(pass.isTodayProgressAble(), part == 1);
  }
  clock.pass(86400);
  // subType is still 2 from the last pass of the loop, and the clock is now on the second day.
  EXPECT_TRUE(pass.isTodayProgressAble());

  auto pack = with(StarterPack, {1, 2});
  EventDataSchema record;
  EXPECT_FALSE(pack.isDeleteAble_StartPack_Time(record));
  record.startTime = now;
  // With the day passed above, nine days are over since the start: 2 rewards plus
  // StartPackMaxPeriod. The pack may go one second later.
  clock.pass(8 * 86400);
  EXPECT_FALSE(pack.isDeleteAble_StartPack_Time(record));
  clock.pass(1);
  EXPECT_TRUE(pack.isDeleteAble_StartPack_Time(record));
  record.passRewardInfoBit(1);
  EXPECT_FALSE(pack.isDeleteAble_StartPack_Reward(record));
  record.passRewardInfoBit(2);
  EXPECT_TRUE(pack.isDeleteAble_StartPack_Reward(record));
  EXPECT_FALSE(with(Connect, {1}).isDeleteAble_StartPack_Reward(record));
}

TEST_F(Events, ParseTheirRewardsFromJson) {
  // "yes" must be read as false for a_allday, and "False" shows that case is ignored.
  const std::string plain =
      R"({"a_day":"3","a_type":"","a_target":"abc","a_condition":"0","a_accumulate":"false","a_allday":"yes",)"
      R"("rate":"1.5","type":"item","id":"1001","count":"2","period":"0","isevent":"False"})";
  // `from` has to occur in the text: otherwise find() returns npos and replace() throws
  // std::out_of_range.
  auto changed = [&](std::string_view from, std::string_view to) {
    auto text = plain;
    return text.replace(text.find(from), from.size(), to);
  };
  LogLines lines;
  EventDataInfo event = with(Attendance_7, {});
  event.insertReward(4, plain);
  ASSERT_EQ(event.rewards.size(), 1);
  auto& unit = *event.rewards[0];
  EXPECT_EQ(unit.pos * 10 + unit.dayOrStep, 43);
  EXPECT_EQ(unit.rate, 1.5f);
  EXPECT_FALSE(unit.allDay || unit.accumulate || unit.rewardItem->isevent);
  EXPECT_EQ(unit.rewardItem->id, "1001");
  // Beyond the base of 26, this adds the lengths of "abc", "item", "1001" and "2".
  EXPECT_EQ(unit.getSize(), 26 + 3 + 4 + 4 + 1);
  // Six characters, though twelve bytes in UTF-8: the size counts characters.
  event.title = "Привет";
  EXPECT_EQ(event.getSize(), 32 + 6 + unit.getSize());

  auto gives = [&](EventDataType type, const Text& text) {
    return bool(EventDataInfo::ConverterRewardInfo(type, 0, text));
  };
  EXPECT_TRUE(gives(Connect, changed(R"("a_type":"")", R"("a_type":"KillMonster")")));
  EXPECT_FALSE(gives(Connect, changed(R"("type":"item")", R"("type":"")")));
  // Inserting "SpecialQuest" moves "item" by 12 characters, so the second replacement empties the
  // item type. The reward has to be kept nevertheless.
  EXPECT_TRUE(
      gives(Connect, changed(R"("a_type":"")", R"("a_type":"SpecialQuest")").replace(plain.find("item") + 12, 4, "")));
  EXPECT_TRUE(gives(Hottime, R"({"increase_rate":"0.2"})"));
  EXPECT_FALSE(gives(Hottime, R"({"increase_rate":"0"})"));
  EXPECT_FALSE(gives(Connect, ""));
  // Rewards that are merely empty are dropped without a log entry, unlike the unreadable ones
  // below.
  EXPECT_TRUE(lines.take().empty());
  // A missing a_accumulate stays empty, which parseBool() rejects. The others are a task name in
  // the wrong case, a day that isn't a number, and incomplete JSON.
  for (auto& bad : {changed(R"("a_accumulate":"false",)", ""), changed(R"("a_type":"")", R"("a_type":"killmonster")"),
                    changed(R"("3")", R"("x")"), std::string("{")}) {
    EXPECT_FALSE(gives(Connect, bad)) << bad;
    EXPECT_FALSE(lines.take().empty());
  }
}

TEST_F(Events, OfOperatorsMatchStagesAndDays) {
  ServiceEventDataSchema event;
  // Entry 5 equals the first argument and matches with either second argument. 900'030 and AllArea
  // match with 3 but not with 0.
  for (auto [stage, inArea, outside] :
       {std::tuple(900'030, true, false), {StageID::AllArea, true, false}, {5, true, true}, {6, false, false}}) {
    event.stageIdList = {stage};
    EXPECT_EQ(event.matchStageId(5, 3), inArea) << stage;
    EXPECT_EQ(event.matchStageId(5, 0), outside) << stage;
  }
  using namespace ServiceEventWeekDayUtil;
  // With Mask, the value has to contain all days asked for and may have more. Without it, both
  // have to be equal, so Mon + Tue doesn't match Mon.
  EXPECT_TRUE(hasWeekDay(-1, Sat) && hasWeekDay(Mask + Mon + Tue, Mon) && hasWeekDay(Mon + Tue, Mon + Tue));
  EXPECT_FALSE(hasWeekDay(Mask + Mon, Mon + Tue) || hasWeekDay(Mon + Tue, Mon));
}

}  // namespace
}  // namespace KelvoBattleLib
