/*
 * Checks the texts for durations, dates and file names. Tests that depend on the current time use
 * a FixedClock, so that no second passes between reading `now` and formatting.
 */
#include "TovakCoreLib/time/TimeStringUtil.h"

#include <gtest/gtest.h>

#include "TovakCoreLib/time/FixedClock.h"

namespace TovakCoreLib {
namespace {

using namespace TimeStringUtil;

TEST(TimeStringUtil, DurationsShowTheirLargestUnits) {
  struct Case {
    double seconds;
    const char *text, *shortened;
  };
  const Case cases[] = {
      {0, "0S", "0S"},        {59.9, "59S", "59S"},  {60, "1M", "1M"},      {61, "1M 1S", "1M"},    {3600, "1H", "1H"},
      {3659, "1H", "1H"},     {3660, "1H 1M", "1H"}, {86399, "1D", "1D"},  // the hours are rounded up
      {90000, "1D 1H", "1D"}, {172800, "2D", "2D"},  {-30, "-30S", "-30S"}, {-90000, "-1D", "-1D"},
  };
  for (auto& c : cases) {
    EXPECT_EQ(GetTimeString(c.seconds, fmtStr().plain), c.text) << c.seconds;
    EXPECT_EQ(GetTimeString(c.seconds, fmtStr().plain, true), c.shortened) << c.seconds;
  }
  EXPECT_EQ(SecToMinAndSecString(605.9f), "10:05");
  EXPECT_EQ(SecToMinAndSecString(5), "00:05");
  // A single second beyond the hour doesn't round it up, a whole minute does.
  EXPECT_EQ(SecToDayAndHour(3601).hour, 1);
  EXPECT_EQ(SecToDayAndHour(3660).hour, 2);
}

TEST(TimeStringUtil, FormatsFutureAndPastTimes) {
  FixedClock clock;
  USec now = TimeUtil::GetCurrentUSec();
  FmtStrSet remain;
  remain.hstr = "noch {0} Std.";
  EXPECT_EQ(GetRemainTimeString(now + 7200, remain), "noch 2 Std.");
  EXPECT_EQ(GetRemainTimeString(now, remain), "");
  EXPECT_EQ(GetRemainTimeString(now - 1, remain), "");
  // Only hstr was replaced, so the other units keep their default patterns.
  EXPECT_EQ(GetElapsedTimeString(now - 61, remain), "1M 1S");
  EXPECT_EQ(GetElapsedTimeString(now, remain), "");
  EXPECT_EQ(GetElapsedTimeString(now + 1, remain), "");

  // These texts are cut and not rounded: 86399 s is 23h. For 0, the # in the pattern prints no
  // digit, which leaves the bare unit.
  const std::pair<int, const char*> cases[] = {{2 * 86400, "2d"}, {86399, "23h"}, {3600, "1h"},
                                               {3599, "59m"},     {59, "59s"},    {0, "s"}};
  for (auto [seconds, text] : cases) EXPECT_EQ(TimeUtil::GetRemainUSecStringShorten(now + seconds), text);
}

TEST(TimeStringUtil, ChatShowsTheDateOfEarlierDays) {
  FixedClock clock("KST-9", DateTime(2020, 3, 4, 12, 5));
  USec now = TimeUtil::GetCurrentUSec();
  EXPECT_EQ(ConvertToDateStringForChat(now), "PM 00:05");
  // This is 00:05 on the same local day, so no date is shown, although in UTC it is 15:05 of the
  // day before.
  EXPECT_EQ(ConvertToDateStringForChat(now - 12 * 3600), "AM 00:05");
  // 9300 s is 2 h 35 min, so this is 09:30 on the previous day.
  EXPECT_EQ(ConvertToDateStringForChat(now - 86400 - 9300), "03.03 AM 09:30");
  EXPECT_EQ(ConvertToDateString(now - 13 * 3600), "2020-03-03");
}

TEST(TimeStringUtil, FormatsTimesForFileNames) {
  DateTime time(2020, 3, 4, 12, 5, 59);
  EXPECT_EQ(ConvertToNamePart(time, "yyMMddHHmm_ss"), "2003041205_59");
  EXPECT_EQ(ConvertToNamePart(time, "yyyy-MM-dd_HH-mm-ss"), "2020-03-04_12-05-59");
}

}  // namespace
}  // namespace TovakCoreLib
