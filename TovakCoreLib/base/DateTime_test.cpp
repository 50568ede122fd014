/*
 * Checks calendar arithmetic, range limits, offsets and parsing against fixed values.
 */
#include "TovakCoreLib/base/DateTime.h"

#include <gtest/gtest.h>

#include "TovakCoreLib/base/Error.h"

namespace TovakCoreLib {
namespace {

TEST(DateTime, CalculatesAndParsesDates) {
  DateTime time(2024, 2, 29, 13, 5, 9, DateKind::Utc);
  EXPECT_EQ(toText(time), "2024-02-29 13:05:09");
  EXPECT_EQ(time.dayOfWeek(), DayOfWeek::Thursday);
  EXPECT_EQ(toText(time.addMonths(12)), "2025-02-28 13:05:09");
  // 25 months before February 2024 is January 2022, which has a 29th, so the day isn't clamped.
  EXPECT_EQ(toText(time.addMonths(-25)), "2022-01-29 13:05:09");
  // 0.6 ms is rounded to one whole millisecond.
  EXPECT_EQ(time.addSeconds(0.0006) - time, ticksPerMillisecond);
  EXPECT_EQ(DateTime(1970, 1, 1).ticks(), 621355968000000000);
  EXPECT_EQ(toText(DateTime(DateTime::maxTicks)), "9999-12-31 23:59:59");
  EXPECT_THROW(DateTime(DateTime::maxTicks).addTicks(1), Error);
  EXPECT_THROW(DateTime(2023, 2, 29), Error);
  // 09:00 at 540 minutes ahead of UTC is the same instant as midnight UTC.
  EXPECT_TRUE(DateOffset(DateTime(2024, 1, 1, 9), 540) == DateOffset(DateTime(2024, 1, 1), 0));

  DateTime read;
  EXPECT_TRUE(tryParse("2017-1-4 9:30", read));
  EXPECT_EQ(toText(read), "2017-01-04 09:30:00");
  EXPECT_EQ(read.kind(), DateKind::Unspecified);
  // One instant in three spellings. The last one crosses midnight: 19:00 plus 5:30 is 00:30 on the
  // next day.
  for (auto moment : {"2017-01-04T00:30:00Z", "2017-01-04T09:30:00+09:00", "2017-01-03 19:00 -0530"}) {
    EXPECT_TRUE(tryParse(moment, read)) << moment;
    EXPECT_EQ(toText(read), "2017-01-04 00:30:00") << moment;
    EXPECT_EQ(read.kind(), DateKind::Utc);
  }
  EXPECT_TRUE(tryParse("2017-01-04 09:30:00.25", read));
  EXPECT_EQ(read.millisecond(), 250);
  // Covers missing parts, impossible dates, bad fractions, bad offsets, and a time that leaves the
  // range once converted to UTC.
  for (auto bad :
       {"", "2017", "2017-13-01", "2017-01-04 9", "soon", "2017-01-04 09:30:00.rubbish", "2017-01-04 09:30:00:1",
        "2017-01-04 09:30:00.", "2017-01-04 09:30:00+25:00", "2017-01-04 09:30:00Zulu", "0001-01-01 00:00+01:00"})
    EXPECT_FALSE(tryParse(bad, read)) << bad;
}

}  // namespace
}  // namespace TovakCoreLib
