/*
 * Checks how opening hours are read from table cells and how the current or next period follows
 * from a weekday and a second of the day. The first test reads single rows, and the fixture's
 * tests query a small loaded table. Where hours are read, the clock is first fixed to UTC, so that
 * the expected seconds don't depend on the machine.
 */
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"

#include "KelvoBattleLib/protocol/RecordChecks.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "TovakCoreLib/log/LogLines.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace KelvoBattleLib {
namespace {

using enum DayOfWeek;
using namespace FieldInfoDataExtension;

std::string periodsOf(const std::string& cells) {
  auto rows = readLines<FieldInfoData>("f,,,,,,,,,," + cells);
  std::string text;
  for (auto& period : rows[0]->periods)
    text += format("{0}:{1} {2}-{3} ", period->round, period->dayOfWeek, period->startSec, period->endSec);
  return text;
}

TEST(FieldInfo, ReadsWeeklyPeriods) {
  FixedClock clock("UTC0");
  EXPECT_EQ(periodsOf("wednesday;Monday,1200,1300"), "0:Monday 43200-46800 1:Wednesday 43200-46800 ");
  // 23:00 and 01:00 at +9 are 14:00 and 16:00 here, seconds 50400 and 57600. The period whose
  // start equals its end is dropped. Rounds are numbered after sorting, so 09:00 gets round 0.
  EXPECT_EQ(periodsOf("Monday,2300+9,0100+9,Monday,1000,1000,Monday,0900,0930"),
            "0:Monday 32400-34200 1:Monday 50400-57600 ");
  auto everyDay = readLines<FieldInfoData>("f,,,,,,,,,,,2000,2100")[0];
  EXPECT_EQ(everyDay->periods.convertAll(&PeriodOfDay::dayOfWeek),
            (List<DayOfWeek>{Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday}));
  // An empty cell gives 0 through orElse in COLUMNS, not the member's default of 10800.
  EXPECT_EQ(everyDay->duration, 0);
  expectOnWire<FieldInfoData>();

  // An unknown weekday or a period without an end fails the row, which is reported once.
  for (auto bad : {"Monday;Moonday,1200,1300", "Monday,1200"}) {
    int failures = 0;
    readRows<FieldInfoData>("f,,,,,,,,,," + std::string(bad), "", [&](auto&) { ++failures; }, {.headers = false});
    EXPECT_EQ(failures, 1) << bad;
  }
}

struct FieldInfoTableTest : WithTables {};

TEST_F(FieldInfoTableTest, ReturnsTheCurrentAndTheNextPeriod) {
  FixedClock clock("UTC0");
  auto table = put<FieldInfoTable>(
      "raid,Battle_GuildRaid,,,,,,,,,Monday,0010,0030,Monday,0020,0040,Friday,2300,0100\n"
      "open,Battle_Arena\n");
  auto round = [](Ptr<const PeriodOfDay> period) { return period ? period->round : -1; };
  // Periods are given by their round, with -1 for none. At 1300 the periods 600-1800 and 1200-2400
  // overlap, so available is 0 but last is 1. From Monday 2401 the next start is Friday 82800: 4 *
  // 86400 + 82800 - 2401 = 425999 seconds.
  const struct {
    DayOfWeek day;
    int second;
    int available, nearest, last, toStart, toEnd;
  } cases[] = {
      {Monday, 599, -1, 0, -1, 1, 1201},           {Monday, 600, 0, 0, 0, 0, 1200},
      {Monday, 1300, 0, 0, 1, 427'100, 500},       {Monday, 2400, 1, 1, 1, 426'000, 0},
      {Monday, 2401, -1, 2, -1, 425'999, 346'799}, {Friday, 82'900, -1, 0, -1, 176'900, 178'100},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(toText(c.day) + " " + std::to_string(c.second));
    EXPECT_EQ(table->IsAvailableTime2("raid", c.second, c.day), c.available >= 0);
    EXPECT_EQ(table->IsAvailableTimeOfTimedContents(ContentType::Battle_GuildRaid, c.second, c.day), c.available >= 0);
    EXPECT_EQ(round(table->GetAvailablePeriod("raid", c.second, c.day)), c.available);
    EXPECT_EQ(round(table->GetNearestPeriod("raid", c.second, c.day)), c.nearest);
    auto times = table->GetRemainSecsToStart("raid", c.second, c.day);
    EXPECT_EQ(round(times->inPeriod), c.last);
    EXPECT_EQ(times->secsToStart, c.toStart);
    EXPECT_EQ(times->secsToEnd, c.toEnd);
  }
  EXPECT_EQ(CalcSecsTo(86'000, Saturday, 0, Sunday), 400);
  // An earlier second on the same weekday is reached only next week: 604800 - 1.
  EXPECT_EQ(CalcSecsTo(101, Monday, 100, Monday), 604'799);
}

TEST_F(FieldInfoTableTest, FieldWithoutPeriodsIsAlwaysOpen) {
  auto table = put<FieldInfoTable>("open,Battle_Arena\n");
  LogLines log;
  // An unknown id gives the same answers as a field without periods, and neither logs anything
  // here.
  for (auto id : {"open", "unknown"}) {
    EXPECT_TRUE(table->IsAvailableTime2(id, 0, Monday));
    EXPECT_FALSE(table->GetNearestPeriod(id, 0, Monday));
    EXPECT_FALSE(table->GetRemainSecsToStart(id, 0, Monday));
  }
  EXPECT_FALSE(table->IsAvailableTimeOfTimedContents(ContentType::Battle_Arena, 0, Monday));
  EXPECT_TRUE(log.take().empty());
  EXPECT_FALSE(table->GetAvailablePeriod("open", 0, Monday));
  EXPECT_EQ(log.take(), std::vector<std::string>{"W GetAvailablePeriod is only for periodic fieldinfo open"});
}

}  // namespace
}  // namespace KelvoBattleLib
