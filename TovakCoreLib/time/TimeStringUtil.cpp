/*
 * Turns durations and times into text for display and for file names. Durations are cut to whole
 * seconds, split into units by SecToHMS() and put into the patterns of an FmtStrSet; the variants
 * for remaining and elapsed time first measure the distance to the current time. Dates for display
 * are converted to the device's time zone.
 */
#include "TovakCoreLib/time/TimeStringUtil.h"

#include <cstdlib>

#include "TovakCoreLib/base/Format.h"

namespace TovakCoreLib::TimeStringUtil {

namespace {

// Minutes round the hour up, but seconds alone don't: 3601 s is 1 hour, 3660 s is 2.
int roundedHours(const TimeUtil::DayHourMin& time) { return time.hour + (time.min > 0); }

}  // namespace

FmtStr& fmtStr() {
  static FmtStr texts;
  return texts;
}

std::string GetTimeString(double dsec, const FmtStrSet& fmt, bool shorten) {
  auto time = SecToHMS(dsec);
  int hours = roundedHours(time);
  // The rounded value decides, so 86399 s already counts as a day. Below that the real hour is
  // shown: 3660 s is 1H 1M.
  if (std::abs(hours) >= 24) {
    int rest = hours % 24;
    return shorten || rest < 1 ? format(fmt.dstr, hours / 24) : format(fmt.dhstr, hours / 24, rest);
  }
  if (time.hour != 0) {
    return shorten || time.min <= 0 ? format(fmt.hstr, time.hour) : format(fmt.hmstr, time.hour, time.min);
  }
  if (time.min == 0) return format(fmt.sstr, time.sec);
  return shorten || time.sec < 1 ? format(fmt.mstr, time.min) : format(fmt.msstr, time.min, time.sec);
}

std::string GetRemainTimeString(USec endTime, const FmtStrSet& fmt, bool shorten) {
  USec remain = TimeUtil::GetRemainUSec(endTime);
  return remain > 0 ? GetTimeString(remain, fmt, shorten) : "";
}

std::string GetElapsedTimeString(USec startTime, const FmtStrSet& fmt, bool shorten) {
  USec elapsed = TimeUtil::GetElapsedUSec(startTime);
  return elapsed > 0 ? GetTimeString(elapsed, fmt, shorten) : "";
}

DayAndHour SecToDayAndHour(double dsec) {
  int hours = roundedHours(SecToHMS(dsec));
  return {hours / 24, hours % 24};
}

TimeUtil::DayHourMin SecToHMS(double dsec) { return TimeUtil::SecsOfDayToHourMin(toInt(dsec)); }

std::string SecToMinAndSecString(float fsec) {
  int seconds = toInt(fsec);
  return format("{0:00}:{1:00}", seconds / 60, seconds % 60);
}

std::string ConvertToDateString(USec usec) {
  auto date = toLocal(TimeUtil::FromUSec(usec)).clock();
  return format("{0:00}-{1:00}-{2:00}", date.year(), date.month(), date.day());
}

std::string ConvertToDateStringForChat(USec usec) {
  auto time = toLocal(TimeUtil::FromUSec(usec));
  auto clock = time.clock();
  auto& half = clock.hour() < 12 ? fmtStr().am : fmtStr().pm;
  // Noon and midnight are both hour 0, so 12:05 becomes PM 00:05.
  auto text = format("{0} {1:00}:{2:00}", half, clock.hour() % 12, clock.minute());
  // Compares game days, which begin at the clock's time basis and not necessarily at local
  // midnight.
  if (TimeUtil::getGameDay() == TimeUtil::getGameDay(time)) return text;
  return format("{0:00}.{1:00} {2}", clock.month(), clock.day(), text);
}

std::string ConvertToNamePart(const DateTime& time, std::string_view pattern) {
  const std::pair<char, int> numbers[] = {{'y', time.year()}, {'M', time.month()},  {'d', time.day()},
                                          {'H', time.hour()}, {'m', time.minute()}, {'s', time.second()}};
  std::string text(pattern);
  // Fills the places of each letter from the right, so "yy" gets the last two digits of the year
  // and "mm" turns 5 into 05. Other text in the pattern must not contain these letters, as it
  // would be replaced too.
  for (auto [letter, number] : numbers)
    for (size_t i = text.size(); i-- > 0;)
      if (text[i] == letter) {
        text[i] = char('0' + number % 10);
        number /= 10;
      }
  return text;
}

}  // namespace TovakCoreLib::TimeStringUtil
