#pragma once
#include "TovakCoreLib/base/Text.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace TovakCoreLib::TimeStringUtil {

// Patterns for durations in days, hours, minutes and seconds, and in two of these units.
struct FmtStrSet {
  Text dstr = "{0}D";
  Text hstr = "{0}H";
  Text mstr = "{0}M";
  Text sstr = "{0}S";
  Text dhstr = "{0}D {1}H";
  Text hmstr = "{0}H {1}M";
  Text msstr = "{0}M {1}S";
};

struct FmtStr {
  Text am = "AM";
  Text pm = "PM";
  FmtStrSet plain;
  FmtStrSet remain;
  FmtStrSet before;  // time until an entry opens
  FmtStrSet deadline;
  FmtStrSet elapsed;
  FmtStrSet remainToStart;
  FmtStrSet remainToEnd;
  FmtStrSet remainToExpirePeriod;
  FmtStrSet remainToExpireTemp;
};
// Returns the patterns, which are in the current language once its texts are loaded.
FmtStr& fmtStr();

// Formats a duration with its largest unit and the next smaller one, which is omitted if it is 0 or `shorten` is true.
// From a day on, the hours are rounded up.
std::string GetTimeString(double dsec, const FmtStrSet& fmt, bool shorten = false);
// Returns an empty string if endTime has passed.
std::string GetRemainTimeString(USec endTime, const FmtStrSet& fmt, bool shorten = false);
// Returns an empty string if startTime is in the future.
std::string GetElapsedTimeString(USec startTime, const FmtStrSet& fmt, bool shorten = false);

struct DayAndHour {
  int day = 0;
  int hour = 0;
};
DayAndHour SecToDayAndHour(double dsec);            // rounds the hours up
TimeUtil::DayHourMin SecToHMS(double dsec);         // the hours can exceed 24
std::string SecToMinAndSecString(float fsec);       // 10:05
std::string ConvertToDateString(USec usec);         // 2017-01-04
std::string ConvertToDateStringForChat(USec usec);  // PM 00:05, preceded by the date if it isn't today
// Formats a time for file names, which can't contain all characters. The pattern is like "yyMMdd-HHmm" or
// "yyyy-MM-dd_HH-mm-ss".
std::string ConvertToNamePart(const DateTime& time, std::string_view pattern);

}  // namespace TovakCoreLib::TimeStringUtil
