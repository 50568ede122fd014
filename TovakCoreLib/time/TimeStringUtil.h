#pragma once
#include "TovakCoreLib/base/Text.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace TovakCoreLib::TimeStringUtil {

// Patterns for durations of days, hours, minutes and seconds, and of two units at once.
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
  FmtStrSet before;  // until an entry opens
  FmtStrSet deadline;
  FmtStrSet elapsed;
  FmtStrSet remainToStart;
  FmtStrSet remainToEnd;
  FmtStrSet remainToExpirePeriod;
  FmtStrSet remainToExpireTemp;
};
// The texts of the current language, once they are loaded.
FmtStr& fmtStr();

// The largest unit and the next smaller one, which is left out when it is 0 or the text is to be short. Minutes round
// the hours of a day up.
std::string GetTimeString(double dsec, const FmtStrSet& fmt, bool shorten = false);
// Empty when the time is up.
std::string GetRemainTimeString(USec endTime, const FmtStrSet& fmt, bool shorten = false);
// Empty for a time to come.
std::string GetElapsedTimeString(USec startTime, const FmtStrSet& fmt, bool shorten = false);

struct DayAndHour {
  int day = 0;
  int hour = 0;
};
DayAndHour SecToDayAndHour(double dsec);            // minutes round the hour up
TimeUtil::DayHourMin SecToHMS(double dsec);         // the hours go on past 24
std::string SecToMinAndSecString(float fsec);       // 10:05
std::string ConvertToDateString(USec usec);         // 2017-01-04
std::string ConvertToDateStringForChat(USec usec);  // PM 00:05, with the date in front if it wasn't today
// For names of files, which can't hold each sign: "yyMMdd-HHmm", or "yyyy-MM-dd_HH-mm-ss".
std::string ConvertToNamePart(const DateTime& time, std::string_view pattern);

}  // namespace TovakCoreLib::TimeStringUtil
