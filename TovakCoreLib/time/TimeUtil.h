#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/base/Ref.h"
#include "TovakCoreLib/time/TimeZone.h"

namespace TovakCoreLib {

using USec = uint32_t;  // whole seconds since 1970 in UTC

// The game's clock and date arithmetic. Overloads distinguish ticks, which are signed 64-bit numbers, from a USec,
// which is an unsigned 32-bit one.
namespace TimeUtil {

inline constexpr int Const_SecPerHour = 3600;
inline constexpr int Const_HourPerDay = 24;
inline constexpr int Const_SecPerDay = Const_HourPerDay * Const_SecPerHour;
inline constexpr float TickToSecondRate = 1e-7f;

// The clock source

struct ITickProvider : Object {
  virtual int64_t GetNow() const = 0;  // includes the test ticks
  virtual void ClearTestTick() = 0;
  virtual void AddTestTick(int64_t testTick) = 0;
  virtual void SetTestTick(int64_t testTick) = 0;
  virtual int64_t GetTestTick() const = 0;
};

// The device's clock in UTC.
class DefaultTickProvider : public ITickProvider {
 public:
  int64_t GetNow() const override;
  void ClearTestTick() override { testTick_ = 0; }
  void AddTestTick(int64_t testTick) override { testTick_ += testTick; }
  void SetTestTick(int64_t testTick) override { testTick_ = testTick; }
  int64_t GetTestTick() const override { return testTick_; }
  void AddTestDays(int days);  // computed in single precision, so a day is 1.6 ms too long

 private:
  int64_t testTick_ = 0;
};

// Replaces the clock while it exists, as a local variable or a member. Game day 0 starts when it is created.
class TestTickProvider : public DefaultTickProvider {
 public:
  TestTickProvider();
  ~TestTickProvider() override;
  TestTickProvider(const TestTickProvider&) = delete;
  TestTickProvider& operator=(const TestTickProvider&) = delete;

 private:
  Ref<ITickProvider> backUpTickProvider_;
  DateKind backUpDateTimeKind_;
  DateTime backUpTimebasis_;
};
inline TestTickProvider StartTest() { return {}; }

// dateTimeKind defines how the provider's ticks are interpreted. Game day 0 starts at serverSync.
void Init(Ref<ITickProvider> tickProvider, DateKind dateTimeKind, const DateTime& serverSync);
Ref<ITickProvider> GetTickProvider();
DateKind dateTimeKind();
DateTime timebasis();

int64_t NowTicks();
DateOffset Now();
inline int64_t GetCurrentTick() { return NowTicks(); }

// Seconds since 1970

DateOffset UnixTimeStampOrigin();
USec ToUSec(const DateOffset& dt);
DateOffset FromUSec(USec usec);
USec GetCurrentUSec();
int64_t USecToTick(USec usec);
USec TickToUSec(int64_t ticks);
DateOffset ConvertToDateTime(int64_t tick);  // in the device's time zone

constexpr USec DayToUSec(int day) { return USec(day) * Const_SecPerDay; }
constexpr int USecToDay(USec usec) { return toInt(float(usec) / Const_SecPerDay); }
USec GetElapsedUSec(USec usec);   // 0 if the time is in the future
USec GetRemainUSec(USec endSec);  // 0 if the time has passed
int CalcElapsedDaysByUSec(USec usec);
USec CalcElapsedUSecByDays(int days);
USec CalcElapsedUSecBySeconds(float sec);
USec SecOfDayToUSec(int secOfDay);  // of today, in the device's time zone

struct DayHourMin {
  int day = 0;
  int hour = 0;
  int min = 0;
  int sec = 0;
};
DayHourMin USecToDayHourMin(USec remainSecs);
DayHourMin SecsOfDayToHourMin(int secsOfDay);  // the hours can exceed 24
std::string GetRemainUSecStringShorten(USec endSec);

// The game's calendar: days, weeks and months since the start date that the server has sent. The overloads for a USec
// use single precision, as the server does, so for them a day starts some seconds early.

int getGameDay();
int getGameDay(const DateOffset& date);
int getGameDay(int64_t tick);
int calcGameDay(USec usec);
inline int getGameDay(USec usec) { return calcGameDay(usec); }
double getGameDayDouble();
int getGameHour();
int getSecsOfDay(const DateOffset& now);  // since the start of the game day
std::pair<int, DayOfWeek> getSecsOfDay();
int getGameWeek();
int calcGameWeek(USec usec);
int getGameMonth();
int calcGameMonth(USec usec);  // year * 12 + month
DateTime convertGameDayToLocalDateTime(int gameDay);
int64_t getNextGameDayTick();
USec getNextGameDayUsec();
USec getNextGameWeekUSec();
USec CalcEndOfDayInUSec(int day);

// Ends and durations

bool isExpired(const DateOffset& date);
bool isExpired(USec usec);
bool isExpired(int64_t ticks);
bool isNotReach(const auto& date) { return !isExpired(date); }
bool isSameDate(const DateOffset& a, const DateOffset& b);  // each in its own time zone

float GetRemainSeconds(USec endTime);  // never negative
float GetRemainSeconds(USec startTime, float duration);
float GetRemainSeconds(int64_t endTime);  // negative if the time has passed
float GetRemainSeconds(int64_t startTime, float duration);
USec CalcElapsedTimeInSec(USec startTime, float sec);
int64_t CalcElapsedTimeInSec(int64_t startTime, float sec);
int64_t CalcElapsedTimeFromNowInSec(float sec);
int64_t CalcElapsedTimeFromNow(int64_t tick);
int64_t CalcRemainTime(int64_t lastTick, int64_t maxTick);
inline int64_t GetRemainTicks(const DateOffset& from, const DateOffset& to) { return to - from; }
inline DateOffset GetEndTime(const DateOffset& from, int64_t ticks) { return from.addTicks(ticks); }

constexpr float TickToSeconds(int64_t ticks) { return float(ticks) * TickToSecondRate; }
constexpr int64_t SecondsToTicks(float secs) { return toLong(secs * 10'000'000.f); }
constexpr int64_t MinToTicks(int min) { return min * ticksPerMinute; }
int64_t CalcElapsedTicks(int64_t ticks);
inline int64_t GetElapsedTicks(int64_t ticks) { return CalcElapsedTicks(ticks); }
float GetElapsedSeconds(int64_t ticks);
int CalcElapsedDays(int64_t ticks);

// Return the next time with the given hour and minute, in UTC. If daylight saving time starts or ends before that, the
// result is off by an hour on the local clock.
DateOffset GetNextOnUtc(const DateOffset& fromUtc, int hour, int minute);
DateOffset GetNextOnLocal(const DateOffset& fromUtc, int hour, int minute);
DateOffset GetNextOnDayOfWeekLocal(const DateOffset& from, DayOfWeek dayofweek, int hour, int minute);
DateTime GetNextOnDayLocal(const DateOffset& from, int day);  // midnight, `day` days later

// Settings of the device and of the design data

DayOfWeek GetCurrentDayOfWeek();
int GetMyTimeZoneHour();  // without minutes
int GetTimeZoneHourDiff(int utcOffset);

struct HourMin {
  int hour = 0;
  int min = 0;
};
std::optional<HourMin> ParseHourMin(std::string_view str);  // 0930
// Converts "0930", or "0930+9" for a time in the zone UTC+9, to seconds of the device's day. Returns -1 for anything
// else. Throws if the + isn't followed by a number.
int ParseHourMinToSeconds(std::string_view str);

}  // namespace TimeUtil
}  // namespace TovakCoreLib
