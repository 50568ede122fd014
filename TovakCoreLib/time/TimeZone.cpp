#include "TovakCoreLib/time/TimeZone.h"

#include <algorithm>
#include <ctime>

namespace TovakCoreLib {

namespace {

// Returns the offset in minutes at a time in UTC.
int offsetAt(int64_t ticks) {
  static const int64_t origin = DateTime(1970, 1, 1).ticks();
  int64_t span = ticks - origin;
  time_t second = span / ticksPerSecond - (span % ticksPerSecond < 0);
  tm local{};
  localtime_r(&second, &local);
  return int(local.tm_gmtoff / 60);
}

int offsetOnClock(int64_t ticks) {
  // Daylight saving time doesn't change twice within two days.
  int before = offsetAt(ticks - ticksPerDay);
  int after = offsetAt(ticks + ticksPerDay);
  auto fits = [&](int offset) { return offsetAt(ticks - offset * ticksPerMinute) == offset; };
  if (fits(before) == fits(after)) return std::min(before, after);
  return fits(before) ? before : after;
}

}  // namespace

DateOffset toOffset(const DateTime& time) {
  return {time, time.kind() == DateKind::Utc ? 0 : offsetOnClock(time.ticks())};
}

DateOffset toLocal(const DateOffset& time) { return time.toOffset(offsetAt(time.utc().ticks())); }

}  // namespace TovakCoreLib
