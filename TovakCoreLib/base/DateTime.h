#pragma once
#include <compare>
#include <cstdint>
#include <string>

#include "TovakCoreLib/base/Enum.h"

namespace TovakCoreLib {

ENUM(DateKind, Unspecified, Utc, Local);
ENUM(DayOfWeek, Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday);

// A tick is 100 ns.
constexpr int64_t ticksPerMillisecond = 10'000;
constexpr int64_t ticksPerSecond = 10'000'000;
constexpr int64_t ticksPerMinute = 60 * ticksPerSecond;
constexpr int64_t ticksPerHour = 60 * ticksPerMinute;
constexpr int64_t ticksPerDay = 24 * ticksPerHour;

// A calendar date and time, stored as ticks since the start of year 1, with the kind of clock that it refers to.
// Comparisons ignore the kind. Throws outside the years 1 to 9999.
class DateTime {
 public:
  constexpr DateTime() = default;
  explicit DateTime(int64_t ticks, DateKind kind = DateKind::Unspecified);
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
           DateKind kind = DateKind::Unspecified);
  static constexpr int64_t maxTicks = 3155378975999999999;

  int64_t ticks() const { return ticks_; }
  DateKind kind() const { return kind_; }
  int year() const;
  int month() const;
  int day() const;
  int hour() const { return int(ticks_ / ticksPerHour % 24); }
  int minute() const { return int(ticks_ / ticksPerMinute % 60); }
  int second() const { return int(ticks_ / ticksPerSecond % 60); }
  int millisecond() const { return int(ticks_ / ticksPerMillisecond % 1000); }
  DayOfWeek dayOfWeek() const { return DayOfWeek((ticks_ / ticksPerDay + 1) % 7); }
  DateTime date() const { return DateTime(ticks_ - ticks_ % ticksPerDay, kind_); }
  DateTime as(DateKind kind) const { return DateTime(ticks_, kind); }  // changes the kind, but not the ticks

  DateTime addTicks(int64_t ticks) const;
  // These round to whole milliseconds.
  DateTime addSeconds(double seconds) const;
  DateTime addMinutes(double minutes) const { return addSeconds(minutes * 60); }
  DateTime addHours(double hours) const { return addSeconds(hours * 3600); }
  DateTime addDays(double days) const { return addSeconds(days * 86400); }
  DateTime addMonths(int months) const;  // clamps the day to the length of the month

  friend int64_t operator-(const DateTime& a, const DateTime& b) { return a.ticks_ - b.ticks_; }
  friend bool operator==(const DateTime& a, const DateTime& b) { return a.ticks_ == b.ticks_; }
  friend auto operator<=>(const DateTime& a, const DateTime& b) { return a.ticks_ <=> b.ticks_; }

 private:
  int64_t ticks_ = 0;
  DateKind kind_ = DateKind::Unspecified;
};

// Returns the current time of the device, in its time zone.
DateTime localNow();

// A date and time with its offset from UTC in minutes. Comparisons use the point in time.
class DateOffset {
 public:
  constexpr DateOffset() = default;
  DateOffset(DateTime clock, int offsetMinutes) : clock_(clock), offset_(offsetMinutes) {}

  DateTime clock() const { return clock_; }  // local time at this offset
  int offsetMinutes() const { return offset_; }
  DateTime utc() const { return clock_.addTicks(-offset_ * ticksPerMinute).as(DateKind::Utc); }
  DateOffset toOffset(int minutes) const { return {utc().addTicks(minutes * ticksPerMinute).as(DateKind()), minutes}; }
  DateOffset addTicks(int64_t ticks) const { return {clock_.addTicks(ticks), offset_}; }
  DateOffset addSeconds(double seconds) const { return {clock_.addSeconds(seconds), offset_}; }
  DateOffset addDays(double days) const { return {clock_.addDays(days), offset_}; }

  friend int64_t operator-(const DateOffset& a, const DateOffset& b) { return a.instant() - b.instant(); }
  friend bool operator==(const DateOffset& a, const DateOffset& b) { return a.instant() == b.instant(); }
  friend auto operator<=>(const DateOffset& a, const DateOffset& b) { return a.instant() <=> b.instant(); }

 private:
  int64_t instant() const { return clock_.ticks() - offset_ * ticksPerMinute; }
  DateTime clock_;
  int offset_ = 0;
};

std::string toText(const DateTime& time);  // 2017-01-04 09:30:00
// Parses a date with an optional time. The numbers of the date are separated by "-", "/" or ".". If there is a UTC
// offset, as in 2017-01-04T09:30:00.25+09:00 or with a Z, converts the time to UTC.
bool tryParse(std::string_view text, DateTime& time);

}  // namespace TovakCoreLib
