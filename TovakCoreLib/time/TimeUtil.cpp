/*
 * Provides the current time and the arithmetic on ticks, Unix seconds and game days. The current
 * time comes from a Clock, which holds the tick source, the meaning of its ticks and the start of
 * game day 0; Init() replaces all three together. A thread that has called useThreadClock() has a
 * Clock of its own, and the others share one. Now() turns the provider's ticks into a time with an
 * offset, and the calendar counts days of 24 hours from the basis, not from local midnight.
 */
#include "TovakCoreLib/time/TimeUtil.h"

#include <chrono>

#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/time/ThreadClock.h"

namespace TovakCoreLib::TimeUtil {

namespace {

// Ticks are 100 ns long and count from the year 1; this is the start of 1970 in UTC.
constexpr int64_t unixOriginTicks = 621355968000000000;

struct Clock {
  Ref<ITickProvider> provider = make<DefaultTickProvider>();
  DateKind kind = DateKind::Utc;
  DateTime timebasis = toOffset(DateTime(2017, 1, 4)).utc();
};
thread_local std::optional<Clock> threadClock;
Clock& clock() {
  static Clock shared;
  return threadClock ? *threadClock : shared;
}

// Convert ticks with the same precision as the server.
double totalSeconds(int64_t span) { return double(span) * 1e-7; }
double totalDays(int64_t span) { return double(span) * 1.1574074074074074e-12; }

DateOffset basis() { return toOffset(clock().timebasis); }
int64_t sinceBasis() { return Now() - basis(); }
DateOffset startOfGameDay(int day) { return basis().addDays(day); }

DateTime localDate(const DateOffset& time) { return toLocal(time).clock().date(); }

// Converts a time on the device's clock to UTC.
DateOffset fromLocal(const DateTime& time) { return toOffset(time).toOffset(0); }

// Moves the time by a single step, so callers pass a candidate that is less than one step too
// early. A time equal to `from` is kept.
DateOffset notBefore(const DateOffset& from, const DateOffset& time, int stepDays) {
  return time < from ? time.addDays(stepDays) : time;
}

}  // namespace

int64_t DefaultTickProvider::GetNow() const {
  using namespace std::chrono;
  return unixOriginTicks + system_clock::now().time_since_epoch() / 100ns + testTick_;
}
void DefaultTickProvider::AddTestDays(int days) { testTick_ += SecondsToTicks(float(days * Const_SecPerDay)); }

TestTickProvider::TestTickProvider()
    : backUpTickProvider_(GetTickProvider()), backUpDateTimeKind_(dateTimeKind()), backUpTimebasis_(timebasis()) {
  // The initializers above have already saved the former clock. Game days now start at this very
  // moment and not at midnight.
  Init(this, backUpDateTimeKind_, DateTime(GetNow(), DateKind::Utc));
}
TestTickProvider::~TestTickProvider() { Init(backUpTickProvider_, backUpDateTimeKind_, backUpTimebasis_); }

void Init(Ref<ITickProvider> tickProvider, DateKind dateTimeKind, const DateTime& serverSync) {
  clock() = {std::move(tickProvider), dateTimeKind, serverSync};
}
// Starts with the default clock and not with a copy of the shared one. A second call discards what
// Init() has set on this thread.
void useThreadClock() { threadClock.emplace(); }
bool hasThreadClock() { return bool(threadClock); }
Ref<ITickProvider> GetTickProvider() { return clock().provider; }
DateKind dateTimeKind() { return clock().kind; }
DateTime timebasis() { return clock().timebasis; }

int64_t NowTicks() { return clock().provider->GetNow(); }
DateOffset Now() { return toOffset(DateTime(NowTicks(), dateTimeKind())); }

DateOffset UnixTimeStampOrigin() { return {DateTime(unixOriginTicks), 0}; }
USec ToUSec(const DateOffset& dt) { return toUInt(totalSeconds(dt - UnixTimeStampOrigin())); }
DateOffset FromUSec(USec usec) { return UnixTimeStampOrigin().addTicks(usec * ticksPerSecond); }
USec GetCurrentUSec() { return ToUSec(Now()); }
int64_t USecToTick(USec usec) { return FromUSec(usec).clock().ticks(); }
USec TickToUSec(int64_t ticks) { return ToUSec(ConvertToDateTime(ticks)); }
DateOffset ConvertToDateTime(int64_t tick) { return toLocal(toOffset(DateTime(tick, dateTimeKind()))); }

// The maximum is taken before the subtraction, because a negative result would wrap around in a
// USec.
USec GetElapsedUSec(USec usec) { return std::max(GetCurrentUSec(), usec) - usec; }
USec GetRemainUSec(USec endSec) {
  USec now = GetCurrentUSec();
  return std::max(endSec, now) - now;
}
int CalcElapsedDaysByUSec(USec usec) { return USecToDay(GetElapsedUSec(usec)); }
// Despite the name, the result is the time `days` days from now.
USec CalcElapsedUSecByDays(int days) { return ToUSec(Now().addDays(days)); }
USec CalcElapsedUSecBySeconds(float sec) { return ToUSec(Now().addSeconds(sec)); }
USec SecOfDayToUSec(int secOfDay) { return ToUSec(toOffset(localDate(Now()).addSeconds(secOfDay))); }

DayHourMin SecsOfDayToHourMin(int s) { return {0, s / Const_SecPerHour, s / 60 % 60, s % 60}; }
// Days are taken off first, so the hours stay below 24: 90061 s is 1 day, 1 h, 1 min and 1 s.
DayHourMin USecToDayHourMin(USec remainSecs) {
  auto result = SecsOfDayToHourMin(int(remainSecs % Const_SecPerDay));
  result.day = int(remainSecs / Const_SecPerDay);
  return result;
}

std::string GetRemainUSecStringShorten(USec endSec) {
  auto [day, hour, min, sec] = USecToDayHourMin(GetRemainUSec(endSec));
  if (day > 0) return format("{0:#'d'}", day);
  if (hour > 0) return format("{0:#'h'}", hour);
  if (min > 0) return format("{0:#'m'}", min);
  return format("{0:#'s'}", sec);
}

int getGameDay() { return getGameDay(Now()); }
int getGameDay(const DateOffset& date) { return toInt(totalDays(date - basis())); }
int getGameDay(int64_t tick) { return getGameDay(toOffset(DateTime(tick, DateKind::Utc))); }
// The time must not be before the start of game day 0, since the unsigned difference would wrap
// around.
int calcGameDay(USec usec) { return USecToDay(usec - ToUSec(basis())); }
double getGameDayDouble() { return totalDays(sinceBasis()); }
// Counts from the start of the game day and not by the local clock: 26 hours after the basis, the
// hour is 2.
int getGameHour() { return int(sinceBasis() / ticksPerHour % Const_HourPerDay); }
int getSecsOfDay(const DateOffset& now) {
  return toInt(totalSeconds(now - basis()) - getGameDay(now) * double(Const_SecPerDay));
}
std::pair<int, DayOfWeek> getSecsOfDay() {
  auto now = Now();
  return {getSecsOfDay(now), now.clock().dayOfWeek()};
}
// Weeks begin on the weekday of the basis, which is a Wednesday for the default of 2017-01-04.
int getGameWeek() { return getGameDay() / 7; }
int calcGameWeek(USec usec) { return calcGameDay(usec) / 7; }
int getGameMonth() { return calcGameMonth(GetCurrentUSec()); }
// A game day belongs to the month in which it starts on the device's calendar. March 2020 is 2020
// * 12 + 3 = 24243.
int calcGameMonth(USec usec) {
  auto day = convertGameDayToLocalDateTime(calcGameDay(usec));
  return day.year() * 12 + day.month();
}
DateTime convertGameDayToLocalDateTime(int gameDay) {
  return toLocal(startOfGameDay(gameDay)).clock().as(DateKind::Local);
}
int64_t getNextGameDayTick() { return startOfGameDay(getGameDay() + 1).utc().ticks(); }
USec getNextGameDayUsec() { return CalcEndOfDayInUSec(getGameDay()); }
USec getNextGameWeekUSec() { return ToUSec(startOfGameDay(getGameWeek() * 7 + 7)); }
USec CalcEndOfDayInUSec(int day) { return ToUSec(startOfGameDay(day + 1)); }

// The exact moment of the date already counts as expired.
bool isExpired(const DateOffset& date) { return date <= Now(); }
bool isExpired(USec usec) { return isExpired(FromUSec(usec)); }
bool isExpired(int64_t ticks) { return isExpired(toOffset(DateTime(ticks, dateTimeKind()))); }
bool isSameDate(const DateOffset& a, const DateOffset& b) { return a.clock().date() == b.clock().date(); }

float GetRemainSeconds(USec endTime) { return float(GetRemainUSec(endTime)); }
float GetRemainSeconds(USec startTime, float duration) {
  return GetRemainSeconds(CalcElapsedTimeInSec(startTime, duration));
}
float GetRemainSeconds(int64_t endTime) { return GameTime::ticksToSec(endTime - NowTicks()); }
float GetRemainSeconds(int64_t startTime, float duration) {
  return GetRemainSeconds(CalcElapsedTimeInSec(startTime, duration));
}
USec CalcElapsedTimeInSec(USec startTime, float sec) { return startTime + toUInt(sec); }
int64_t CalcElapsedTimeInSec(int64_t startTime, float sec) { return startTime + SecondsToTicks(sec); }
int64_t CalcElapsedTimeFromNowInSec(float sec) { return Now().addSeconds(sec).clock().ticks(); }
int64_t CalcElapsedTimeFromNow(int64_t tick) { return NowTicks() + tick; }
// With maxTick 100 and 30 ticks elapsed, 70 remain. A lastTick in the future makes the result
// larger than maxTick.
int64_t CalcRemainTime(int64_t lastTick, int64_t maxTick) {
  int64_t elapsed = CalcElapsedTicks(lastTick);
  return elapsed < maxTick ? maxTick - elapsed : 0;
}

int64_t CalcElapsedTicks(int64_t ticks) { return NowTicks() - ticks; }
float GetElapsedSeconds(int64_t ticks) { return TickToSeconds(CalcElapsedTicks(ticks)); }
int CalcElapsedDays(int64_t ticks) { return toInt(GetElapsedSeconds(ticks) / Const_SecPerDay); }

DateOffset GetNextOnUtc(const DateOffset& fromUtc, int hour, int minute) {
  DateOffset today(fromUtc.utc().date().addHours(hour).addMinutes(minute), 0);
  return notBefore(fromUtc, today, 1);
}
DateOffset GetNextOnLocal(const DateOffset& fromUtc, int hour, int minute) {
  return notBefore(fromUtc, fromLocal(localDate(fromUtc).addHours(hour).addMinutes(minute)), 1);
}
DateOffset GetNextOnDayOfWeekLocal(const DateOffset& from, DayOfWeek dayofweek, int hour, int minute) {
  auto today = localDate(from);
  // Adding 7 keeps the remainder from being negative: from weekday 5 to weekday 1 it is (1 + 7 -
  // 5) % 7 = 3 days. If the day is today but the time has passed, notBefore() adds a week.
  int days = (int(dayofweek) + 7 - int(today.dayOfWeek())) % 7;
  return notBefore(from, fromLocal(today.addDays(days).addHours(hour).addMinutes(minute)), 7);
}
DateTime GetNextOnDayLocal(const DateOffset& from, int day) {
  auto next = fromLocal(localDate(from).addDays(day));
  // Matters for `day` 0, whose midnight has usually passed already: the result then moves by a
  // month, not by a day.
  return next < from ? next.utc().addMonths(1) : next.utc();
}

DayOfWeek GetCurrentDayOfWeek() { return toLocal(Now()).clock().dayOfWeek(); }
int GetMyTimeZoneHour() { return toLocal(Now()).offsetMinutes() / 60; }
int GetTimeZoneHourDiff(int utcOffset) { return utcOffset - GetMyTimeZoneHour(); }

std::optional<HourMin> ParseHourMin(std::string_view str) {
  int value = 0;
  // The text needs its leading zero, because 930 has only three characters.
  if (str.size() != 4 || !tryParse(str, value)) return {};
  return HourMin{value / 100, value % 100};
}

int ParseHourMinToSeconds(std::string_view str) {
  int diff = 0;
  if (auto plus = str.find('+'); plus != str.npos) {
    diff = GetTimeZoneHourDiff(parse<int>(str.substr(plus + 1)));
    str = str.substr(0, plus);
  }
  auto time = ParseHourMin(str);
  if (!time) return -1;
  // On a device at UTC+1, 0930+9 has a difference of 8 and becomes 01:30, which is 5400 s. 0130+9
  // gives hour -7, which wraps around to 17.
  int hour = time->hour - diff;
  if (hour > 23)
    hour -= 24;
  else if (hour < 0)
    hour += 24;
  return hour * Const_SecPerHour + time->min * 60;
}

}  // namespace TovakCoreLib::TimeUtil
