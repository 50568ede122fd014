/*
 * Converts ticks to calendar fields and back through the day count of std::chrono, and formats and
 * parses them. The constructors enforce the range of years, and the arithmetic relies on that: a
 * result that can't be represented is passed on as -1 ticks, which makes the constructor throw.
 * tryParse builds its result the same way and turns the exception into false.
 */
#include "TovakCoreLib/base/DateTime.h"

#include <array>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <ctime>

#include "TovakCoreLib/base/Error.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/base/Text.h"

namespace TovakCoreLib {

using namespace std::chrono;

namespace {

// Day 0 of the tick count. The epoch of sys_days is 1970, so conversions add or subtract this day.
constexpr auto firstDay = sys_days(year(1) / 1 / 1);

year_month_day dateOf(int64_t ticks) { return sys_days(firstDay + days(ticks / ticksPerDay)); }

int64_t ticksOf(int y, int m, int d, int hour, int minute, int second) {
  auto date = year(y) / m / d;
  // date.ok() rejects days that the month lacks, such as 29 February 2023. A leap second (60) is
  // refused too.
  bool sound = date.ok() && y >= 1 && y <= 9999 && hour >= 0 && hour < 24 && minute >= 0 && minute < 60 &&
               second >= 0 && second < 60;
  if (!sound) throw Error("invalid date or time");
  return (sys_days(date) - firstDay).count() * ticksPerDay + hour * ticksPerHour + minute * ticksPerMinute +
         second * ticksPerSecond;
}

}  // namespace

DateTime::DateTime(int64_t ticks, DateKind kind) : ticks_(ticks), kind_(kind) {
  if (ticks < 0 || ticks > maxTicks) throw Error("the date is out of range (years 1 to 9999)");
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, DateKind kind)
    : ticks_(ticksOf(year, month, day, hour, minute, second)), kind_(kind) {}

int DateTime::year() const { return int(dateOf(ticks_).year()); }
int DateTime::month() const { return int(unsigned(dateOf(ticks_).month())); }
int DateTime::day() const { return int(unsigned(dateOf(ticks_).day())); }

DateTime DateTime::addTicks(int64_t ticks) const {
  int64_t sum = 0;
  // A sum that overflows int64_t would be undefined; -1 leads to the range error instead.
  if (__builtin_add_overflow(ticks_, ticks, &sum)) sum = -1;
  return DateTime(sum, kind_);
}

DateTime DateTime::addSeconds(double seconds) const {
  double milliseconds = std::round(seconds * 1000);
  // The negated comparison also catches NaN, and it must come before the cast, which is undefined
  // for values that int64_t can't hold.
  if (!(std::fabs(milliseconds) <= double(maxTicks / ticksPerMillisecond))) return DateTime(-1);
  return addTicks(int64_t(milliseconds) * ticksPerMillisecond);
}

DateTime DateTime::addMonths(int months) const {
  auto date = dateOf(ticks_);
  auto target = date.year() / date.month() + std::chrono::months(months);
  if (int(target.year()) < 1 || int(target.year()) > 9999) return DateTime(-1);
  auto last = target / std::chrono::last;
  // Clamps the day: 29 February 2024 plus 12 months becomes 28 February 2025. The time of day is
  // carried over below as the remainder of the ticks.
  auto moved = target / std::min(date.day(), last.day());
  return DateTime((sys_days(moved) - firstDay).count() * ticksPerDay + ticks_ % ticksPerDay, kind_);
}

DateTime localNow() {
  auto now = system_clock::now();
  auto second = system_clock::to_time_t(now);
  tm t{};
  localtime_r(&second, &t);
  // tm counts years from 1900 and months from 0. Its seconds can reach 60, which the constructor
  // rejects, hence the limit of 59.
  DateTime whole(t.tm_year + 1900, t.tm_mon + 1, t.tm_mday, t.tm_hour, t.tm_min, std::min(t.tm_sec, 59),
                 DateKind::Local);
  // localtime_r only yields whole seconds, so the rest is added in units of 100 ns, which are
  // ticks.
  return whole.addTicks((now - floor<seconds>(now)) / 100ns);
}

std::string toText(const DateTime& t) {
  char text[32];
  snprintf(text, sizeof text, "%04d-%02d-%02d %02d:%02d:%02d", t.year(), t.month(), t.day(), t.hour(), t.minute(),
           t.second());
  return text;
}

namespace {

// Parses "Z", "+09:00", "+0900" or "+09".
bool readOffset(std::string_view text, int& minutes) {
  minutes = 0;
  if (text == "Z" || text == "z") return true;
  // The caller passes text that starts at the Z or sign, so there is a first character to drop.
  std::string digits(text.substr(1));
  if (digits.size() == 5 && digits[2] == ':') digits.erase(2, 1);
  if (digits.size() == 2) digits += "00";
  if (digits.size() != 4 || digits.find_first_not_of("0123456789") != digits.npos) return false;
  int clock = parse<int>(digits);
  // "-0530" gives clock 530, then 5 * 60 + 30 = 330, and finally -330.
  minutes = (clock / 100 * 60 + clock % 100) * (text[0] == '-' ? -1 : 1);
  return clock <= 1400 && clock % 100 < 60;
}

// Parses the fraction of a second. Digits below one tick are ignored.
bool readFraction(std::string_view digits, int64_t& ticks) {
  if (digits.empty() || digits.find_first_not_of("0123456789") != digits.npos) return false;
  std::string seven(digits.substr(0, 7));
  // Padding on the right scales the digits to ticks: "25" becomes "2500000", a quarter of a
  // second.
  seven.resize(7, '0');
  return tryParse(seven, ticks);
}

}  // namespace

bool tryParse(std::string_view text, DateTime& time) {
  text = trim(text);
  int offset = 0;
  auto clock = std::min(text.find_first_of(" T"), text.size());
  // The search starts behind the date, whose own "-" would otherwise be taken for the sign of an
  // offset.
  auto zone = text.find_first_of("Zz+-", clock);
  if (zone != text.npos) {
    if (!readOffset(text.substr(zone), offset)) return false;
    text = trim(text.substr(0, zone));
  }

  std::array<int, 6> parts{};
  size_t count = 0, at = 0;
  for (; at <= text.size() && count < parts.size(); ++count) {
    // The separators depend on the part: the first two end at a date separator, the day at a space
    // or T, and the rest at ":" or ".".
    auto end = std::min(text.find_first_of(count < 2 ? "-/." : count == 2 ? " T" : ":.", at), text.size());
    if (!tryParse(text.substr(at, end - at), parts[count])) return false;
    // After the last part, this is one past the size, which ends the loop and tells below that
    // nothing is left.
    at = end + 1;
  }
  // A date alone has 3 parts, and a time needs at least hour and minute, so 4 is refused.
  if (count < 3 || count == 4) return false;
  int64_t fraction = 0;
  // Text left after the seconds must follow a "." and be a fraction; ":1" fails here.
  if (at <= text.size() && (text[at - 1] != '.' || !readFraction(text.substr(at), fraction))) return false;
  try {
    auto read = DateTime(parts[0], parts[1], parts[2], parts[3], parts[4], parts[5]).addTicks(fraction);
    // Converting to UTC can leave the range as well: 0001-01-01 00:00+01:00 would fall before year
    // 1. On failure, `time` keeps its old value.
    time = zone == text.npos ? read : DateOffset(read, offset).utc();
  } catch (const Error&) {
    return false;
  }
  return true;
}

}  // namespace TovakCoreLib
