/*
 * Checks the conversions between dates, ticks, seconds and game days, and the game time taken from
 * a server tick. Results depend on the current clock and time zone, so a test creates a FixedClock
 * before it calls functions such as getGameDay or toLocal, and moves it by hand to reach an edge.
 * The helpers below turn text into points in time and back into local clock readings, which keeps
 * the expected values readable. The last TimeUtil tests check that a clock which ends, or which
 * belongs to another thread, leaves the outer clock as it was.
 */
#include "TovakCoreLib/time/TimeUtil.h"

#include <gtest/gtest.h>

#include <thread>

#include "TovakCoreLib/time/FixedClock.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/time/ThreadClock.h"

namespace TovakCoreLib {
namespace {

using namespace TimeUtil;

// POSIX TZ strings, in which the sign is the reverse of the usual one: KST-9 is nine hours ahead
// of UTC and EST5 five hours behind. M3.2.0 and M11.1.0 start daylight saving time on the second
// Sunday of March and end it on the first Sunday of November.
constexpr const char* seoul = "KST-9";
constexpr const char* newYork = "EST5EDT,M3.2.0,M11.1.0";
constexpr const char* newfoundland = "NST3:30NDT,M3.2.0,M11.1.0";

// Throws on text that can't be parsed, so a typo in a table stops the test instead of comparing a
// default date. The result has no offset yet and counts as local time in toOffset.
DateTime at(const char* text) {
  DateTime time;
  if (!tryParse(text, time)) throw Error(text);
  return time;
}
DateOffset utc(const char* text) { return {at(text), 0}; }
// Depends on the time zone at the moment of the call, so the FixedClock with the wanted zone must
// already exist.
std::string onClock(const DateOffset& time) { return toText(toLocal(time).clock()); }
std::string onClock(USec usec) { return onClock(FromUSec(usec)); }

// Day 0 starts on 2017-01-04 at 00:00 standard time, and a week is seven game days from there. For
// example, 2017-01-31 is day 27 in week 27 / 7 = 3, and the next day starts week 4.
TEST(TimeUtil, DaysWeeksAndMonthsEndInEveryTimeZone) {
  struct Case {
    const char* now;
    int day, week, year, month;
    const char *nextDay, *nextWeek;
  };
  struct Zone {
    const char* name;
    std::vector<Case> cases;
  };
  const Zone zones[] = {
      {seoul,
       {{"2017-01-04 00:00:00", 0, 0, 2017, 1, "2017-01-05 00:00:00", "2017-01-11 00:00:00"},
        {"2017-01-10 23:59:59", 6, 0, 2017, 1, "2017-01-11 00:00:00", "2017-01-11 00:00:00"},
        {"2017-01-11 00:00:00", 7, 1, 2017, 1, "2017-01-12 00:00:00", "2017-01-18 00:00:00"},
        {"2017-01-31 23:59:59", 27, 3, 2017, 1, "2017-02-01 00:00:00", "2017-02-01 00:00:00"},
        {"2017-02-01 00:00:00", 28, 4, 2017, 2, "2017-02-02 00:00:00", "2017-02-08 00:00:00"},
        {"2020-02-29 23:59:00", 1151, 164, 2020, 2, "2020-03-01 00:00:00", "2020-03-04 00:00:00"},
        {"2020-03-01 00:00:00", 1152, 164, 2020, 3, "2020-03-02 00:00:00", "2020-03-04 00:00:00"}}},
      // A game day always lasts 24 hours, so it starts an hour later during daylight saving time.
      {newYork,
       {{"2017-01-10 23:59:59", 6, 0, 2017, 1, "2017-01-11 00:00:00", "2017-01-11 00:00:00"},
        {"2017-03-12 23:59:00", 67, 9, 2017, 3, "2017-03-13 01:00:00", "2017-03-15 01:00:00"},
        {"2017-08-01 00:59:00", 208, 29, 2017, 7, "2017-08-01 01:00:00", "2017-08-02 01:00:00"},
        {"2017-08-01 01:00:00", 209, 29, 2017, 8, "2017-08-02 01:00:00", "2017-08-02 01:00:00"},
        {"2017-12-31 23:59:00", 361, 51, 2017, 12, "2018-01-01 00:00:00", "2018-01-03 00:00:00"},
        {"2018-01-01 00:00:00", 362, 51, 2018, 1, "2018-01-02 00:00:00", "2018-01-03 00:00:00"}}},
      {newfoundland,
       {{"2017-01-04 00:00:00", 0, 0, 2017, 1, "2017-01-05 00:00:00", "2017-01-11 00:00:00"},
        {"2017-11-05 23:59:00", 305, 43, 2017, 11, "2017-11-06 00:00:00", "2017-11-08 00:00:00"},
        {"2017-11-30 23:59:00", 330, 47, 2017, 11, "2017-12-01 00:00:00", "2017-12-06 00:00:00"},
        {"2017-12-01 00:00:00", 331, 47, 2017, 12, "2017-12-02 00:00:00", "2017-12-06 00:00:00"}}},
  };
  // The first New York row in March is day 67, which began at 00:00 standard time. Clocks went
  // forward that night, so 24 hours later they show 01:00 on March 13.
  for (auto& zone : zones) {
    FixedClock clock(zone.name);
    for (auto& c : zone.cases) {
      SCOPED_TRACE(std::string(zone.name) + " " + c.now);
      clock.set(at(c.now));
      EXPECT_EQ(getGameDay(), c.day);
      EXPECT_EQ(getGameDay(NowTicks()), c.day);
      EXPECT_EQ(getGameDay(GetCurrentUSec()), c.day);
      EXPECT_EQ(getGameWeek(), c.week);
      // Months are numbered through the years, so January 2018 follows December 2017 without a
      // gap: 2017 * 12 + 12 = 24216 and 2018 * 12 + 1 = 24217. The month changes with the game
      // day, which is why 00:59 on August 1 still belongs to July in New York.
      EXPECT_EQ(getGameMonth(), c.year * 12 + c.month);
      EXPECT_EQ(onClock(getNextGameDayUsec()), c.nextDay);
      EXPECT_EQ(getNextGameDayTick(), USecToTick(getNextGameDayUsec()));
      EXPECT_EQ(onClock(getNextGameWeekUSec()), c.nextWeek);
    }
  }
}

// One second before day 1000, getGameDay still gives 999 while calcGameDay already gives 1000.
// Callers can't swap the two functions near the end of a day.
TEST(TimeUtil, GameDaysOfAUSecStartEarly) {
  FixedClock clock("UTC0", DateTime(2017, 1, 4).addDays(1000).addSeconds(-1));
  EXPECT_EQ(getGameDay(), 999);
  EXPECT_EQ(calcGameDay(GetCurrentUSec()), 1000);
  EXPECT_EQ(getGameHour(), 23);
  EXPECT_EQ(getSecsOfDay(), std::pair(86399, DayOfWeek::Monday));

  // Days before the first one are rounded toward zero, so one second before the start is still day
  // 0. In calcGameDay the unsigned difference wraps instead: 4294967295 / 86400 gives 49710.
  clock.set(at("2017-01-03 23:59:59"));  // before the first day
  EXPECT_EQ(getGameDay(), 0);
  EXPECT_EQ(calcGameDay(GetCurrentUSec()), 49710);
  // One and a half days before the start is day -1, and -1 / 7 rounds to week 0.
  clock.set(at("2017-01-02 12:00:00"));
  EXPECT_EQ(getGameDay(), -1);
  EXPECT_EQ(getGameWeek(), 0);
}

TEST(TimeUtil, ConvertsDatesToSecondsSince1970) {
  FixedClock clock(seoul);
  EXPECT_EQ(ToUSec(utc("1970-01-01 00:00:01")), 1u);
  EXPECT_EQ(ToUSec(utc("2017-01-04")), 1483488000u);
  EXPECT_EQ(ToUSec(toOffset(at("2017-01-04 09:00:00"))), 1483488000u);
  // USec is unsigned, so -1.5 loses its fraction and wraps from -1 to the largest 32-bit value.
  // The next line checks that this value survives the way to ticks and back.
  EXPECT_EQ(ToUSec(utc("1970-01-01").addSeconds(-1.5)), 4294967295u);
  EXPECT_EQ(TickToUSec(USecToTick(4294967295u)), 4294967295u);
  EXPECT_EQ(toText(ConvertToDateTime(USecToTick(1483488000)).clock()), "2017-01-04 09:00:00");
  clock.set(at("2020-05-05 23:00:00"));
  // The seconds count from local midnight of the current day, so 3600 gives 01:00 on May 5
  // although the clock already shows 23:00.
  EXPECT_EQ(onClock(SecOfDayToUSec(3600)), "2020-05-05 01:00:00");
}

// 02:30 on March 8 doesn't exist and is read at UTC-5, giving 07:30 UTC, which is later than the
// 07:00 UTC of 03:00. On November 1, 01:30 occurs twice and means the second time, 06:30 UTC.
TEST(TimeUtil, SkippedAndRepeatedHoursAreStandardTime) {
  FixedClock clock(newYork);
  const std::pair<const char*, const char*> cases[] = {
      {"2020-03-08 01:59:59", "2020-03-08 06:59:59"}, {"2020-03-08 02:30:00", "2020-03-08 07:30:00"},
      {"2020-03-08 03:00:00", "2020-03-08 07:00:00"}, {"2020-11-01 00:59:59", "2020-11-01 04:59:59"},
      {"2020-11-01 01:30:00", "2020-11-01 06:30:00"}, {"2020-11-01 02:00:00", "2020-11-01 07:00:00"},
  };
  for (auto& [local, expected] : cases) EXPECT_EQ(toText(toOffset(at(local)).utc()), expected) << local;
  // The way back is not unique: both points in time show 01:30, so a repeated local time doesn't
  // identify the first of them.
  EXPECT_EQ(onClock(utc("2020-11-01 05:30:00")), "2020-11-01 01:30:00");
  EXPECT_EQ(onClock(utc("2020-11-01 06:30:00")), "2020-11-01 01:30:00");
}

// Seconds of type USec stop at zero where ticks can go negative. The overload is chosen by the
// argument's type, so changing a variable from USec to int64_t changes both the unit and the
// result for times in the past.
TEST(TimeUtil, RemainingAndElapsedTimes) {
  FixedClock clock;
  USec now = GetCurrentUSec();
  int64_t ticks = NowTicks();
  EXPECT_EQ(GetRemainUSec(now + 5), 5u);
  EXPECT_EQ(GetRemainUSec(now - 5), 0u);
  EXPECT_EQ(GetElapsedUSec(now - 5), 5u);
  EXPECT_EQ(GetElapsedUSec(now + 5), 0u);
  EXPECT_EQ(CalcElapsedDaysByUSec(now - 2 * 86400), 2);
  EXPECT_EQ(CalcElapsedUSecByDays(-1), now - 86400);
  // The fraction is dropped, since USec holds whole seconds.
  EXPECT_EQ(CalcElapsedUSecBySeconds(2.5f), now + 2);

  EXPECT_EQ(GetRemainSeconds(now - 10), 0);
  // Of the 12.9 seconds, 10 have passed; the remaining 2.9 are cut to 2. The tick version below
  // keeps the fraction.
  EXPECT_EQ(GetRemainSeconds(now - 10, 12.9f), 2);
  EXPECT_EQ(GetRemainSeconds(ticks - 10 * ticksPerSecond), -10);
  EXPECT_EQ(GetRemainSeconds(ticks - 10 * ticksPerSecond, 12.5f), 2.5f);
  EXPECT_EQ(CalcElapsedTimeFromNowInSec(1.5f), ticks + 15'000'000);

  EXPECT_EQ(CalcRemainTime(ticks, 5), 5);
  // The current moment itself counts as expired, and one tick or second later as not reached.
  EXPECT_TRUE(isExpired(now) && isExpired(ticks) && isExpired(Now()));
  EXPECT_TRUE(isNotReach(now + 1) && isNotReach(ticks + 1) && isNotReach(Now().addTicks(1)));
  clock.AddTestTick(5);
  EXPECT_EQ(CalcRemainTime(ticks, 5), 0);
  clock.pass(2 * 86400 + 1);
  EXPECT_EQ(CalcElapsedDays(ticks), 2);
}

// A time equal to the start is returned unchanged, while one that is a minute earlier moves to the
// next day. The same holds for weekdays: Tuesday at 06:00 has passed by 06:30, so the result is a
// week later.
TEST(TimeUtil, NextTimesOfTheDayAndWeek) {
  FixedClock clock(newYork);
  auto morning = utc("2020-05-05 10:30:00");  // a Tuesday, 06:30 on the clock
  EXPECT_EQ(toText(GetNextOnUtc(morning, 10, 0).utc()), "2020-05-06 10:00:00");
  EXPECT_EQ(GetNextOnUtc(morning, 10, 30), morning);
  EXPECT_EQ(onClock(GetNextOnLocal(morning, 6, 30)), "2020-05-05 06:30:00");
  EXPECT_EQ(onClock(GetNextOnLocal(morning, 6, 29)), "2020-05-06 06:29:00");
  EXPECT_EQ(onClock(GetNextOnDayOfWeekLocal(morning, DayOfWeek::Monday, 9, 0)), "2020-05-11 09:00:00");
  EXPECT_EQ(onClock(GetNextOnDayOfWeekLocal(morning, DayOfWeek::Tuesday, 6, 0)), "2020-05-12 06:00:00");
  EXPECT_EQ(toText(GetNextOnDayLocal(morning, 1)), "2020-05-06 04:00:00");
  EXPECT_EQ(toText(GetNextOnDayLocal(morning, 0)), "2020-06-05 04:00:00");
  // Daylight saving time starts that night, so the result is an hour later on the clock.
  EXPECT_EQ(onClock(GetNextOnLocal(toOffset(at("2020-03-07 12:00:00")), 9, 0)), "2020-03-08 10:00:00");
}

TEST(TimeUtil, ParsesTimesOfDay) {
  struct Case {
    const char* zone;
    const char* text;
    int seconds;
  };
  // Without a suffix the time is local. In "0500+9" it is at UTC+9, thus 20:00 UTC and 21:00 at
  // UTC+1, or 75600 seconds. Offsets count in whole hours, so for IST-5:30 the suffix +5 changes
  // nothing.
  const Case cases[] = {
      {"CET-1", "0930", 34200},     {"CET-1", "0500+9", 75600}, {"BRT3", "2300+0", 72000}, {"KST-9", "2300+0", 28800},
      {"IST-5:30", "0100+5", 3600}, {"CET-1", "05:00", -1},     {"CET-1", "930", -1},      {"CET-1", "", -1},
  };
  for (auto& c : cases) {
    FixedClock clock(c.zone);
    EXPECT_EQ(ParseHourMinToSeconds(c.text), c.seconds) << c.text;
  }
  EXPECT_THROW(ParseHourMinToSeconds("0500+X"), FormatError);
  // The sign applies to both parts, as in -930 / 100 = -9 and -930 % 100 = -30.
  auto negative = ParseHourMin("-930");
  ASSERT_TRUE(negative);
  EXPECT_EQ(std::pair(negative->hour, negative->min), std::pair(-9, -30));
  FixedClock clock(newfoundland);
  EXPECT_EQ(GetMyTimeZoneHour(), -3);
}

// The inner block matters: the clock from StartTest must be destroyed before the provider and the
// time basis of the outer one can be compared again.
TEST(TimeUtil, TestClockRestoresThePreviousOne) {
  FixedClock clock(seoul);
  auto basis = timebasis();
  {
    auto test = StartTest();
    EXPECT_EQ(GetTickProvider(), &test);
    EXPECT_EQ(getGameDay(), 0);
    test.AddTestDays(1);
    // A day has 864000000000 ticks, which a float can't hold exactly. The nearest float is
    // 864000016384.
    EXPECT_EQ(test.GetTestTick(), 864000016384);
    EXPECT_EQ(getGameDay(), 1);
  }
  EXPECT_EQ(GetTickProvider(), &clock);
  EXPECT_EQ(timebasis(), basis);
  // 1092 days after 2017-01-04 is 2020-01-01.
  EXPECT_EQ(getGameDay(), 1092);
}

TEST(TimeUtil, ThreadCanUseItsOwnClock) {
  FixedClock clock;
  int64_t game = GameTime::getGameTick();
  // Both the clock and the server tick set in here stay with this thread. Joining it before the
  // checks below ensures that its changes would show if they reached the main thread.
  std::thread([&] {
    useThreadClock();
    EXPECT_GT(NowTicks(), clock.GetNow());  // the fixed clock is set to 2020
    GameTime::setServerTick(5000, NowTicks());
    EXPECT_LT(GameTime::getGameTick(), ticksPerMinute);
  }).join();
  EXPECT_EQ(NowTicks(), clock.GetNow());
  EXPECT_EQ(GameTime::getGameTick(), game);
}

// The server tick belongs to the middle of the round trip, so only the second half is added. With
// a trip of 3 ticks, half is 3 / 2 = 1 and the game tick 5000 + 3 - 1 = 5002.
TEST(GameTime, ServerTickIsFromTheMiddleOfTheRoundTrip) {
  FixedClock clock;
  int64_t sent = NowTicks();
  const std::pair<int, int> cases[] = {{3, 1}, {-3, -1}, {1000, 500}};  // the local clock may be set back
  for (auto [roundTrip, half] : cases) {
    clock.SetTestTick(roundTrip);
    GameTime::setServerTick(5000, sent);
    EXPECT_EQ(GameTime::getGameTick(), 5000 + roundTrip - half);
  }
  EXPECT_TRUE(GameTime::isSynced());
  GameTime::Logout();
  EXPECT_FALSE(GameTime::isSynced());
  // Logging out ends the synced state but keeps the game tick, which the last case left at 5000 +
  // 1000 - 500.
  EXPECT_EQ(GameTime::getGameTick(), 5500);
  GameTime::addTestLocalTick(GameTime::secToTicks(0.1f));
  EXPECT_EQ(GameTime::getGameTick(), 5500 - 1'000'000);
  EXPECT_EQ(GameTime::TicksToSecond(-10'000'000), 4294967295u);
}

}  // namespace
}  // namespace TovakCoreLib
