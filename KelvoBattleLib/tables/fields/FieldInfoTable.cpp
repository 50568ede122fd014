/*
 * Reads the weekly opening periods of fields from table cells and tells whether a field is open,
 * in which period, and how long until the next start or end. syncMember() turns the cells into a
 * sorted list with one entry per day and period. The functions in FieldInfoDataExtension work on
 * that list and treat a null row like one without periods. The table's methods of the same names
 * fetch the row by its id and pass it on.
 */
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {

RECORDS(PeriodOfDay, FieldInfoData)
TABLES(FieldInfoTable)

void detail::syncMember(ISynchronizer& s, WeeklyPeriods& word) {
  if (!s.reading()) throw Error("the periods of a field can't be written as a table line");
  auto& periods = word.periods = empty;
  // Each pass reads its three cells before it may skip, so that an unused period still takes up
  // its place in the line: 30 cells in all.
  for (int i = 0; i < 10; ++i) {
    List<DayOfWeek> days;
    Text start, end;
    s.sync(days), s.sync(start), s.sync(end);
    // Two empty texts are equal as well, so this skips unused periods.
    if (start == end) continue;
    if (start.isEmpty() || end.isEmpty()) throw Error("a period needs a start and an end");
    if (days.isAbsent()) days = List<DayOfWeek>(std::begin(PeriodOfDay::EveryDay), std::end(PeriodOfDay::EveryDay));
    // A period on two days becomes two entries, each with its own round.
    for (auto day : days) {
      auto& period = asMutable(periods.add(make<PeriodOfDay>()));
      period.dayOfWeek = day;
      period.startSec = TimeUtil::ParseHourMinToSeconds(start);
      period.endSec = TimeUtil::ParseHourMinToSeconds(end);
    }
  }
  // Must come before the numbering: round is the place in the week, by day and then by start. Two
  // daily times on two days get the rounds 0 to 3.
  std::ranges::stable_sort(periods, {}, [](auto& period) { return std::pair(period->dayOfWeek, period->startSec); });
  for (int i = 0; i < periods.size(); ++i) asMutable(periods[i]).round = i;
}

namespace FieldInfoDataExtension {

static const Periods& periodsOf(Ptr<const FieldInfoData> data) {
  // Static because a reference to it is returned.
  static const Periods none;
  return data ? data->periods : none;
}

static Ptr<const PeriodOfDay> firstWith(const Periods& periods, int secsOfDay, DayOfWeek dayOfWeek) {
  auto* period = periods.find([&](auto& period) { return IsInPeriod(secsOfDay, dayOfWeek, *period); });
  return period ? period->get() : nullptr;
}

// Both ends belong to the period. If one ends in the second in which the next starts, both match,
// and firstWith() returns the earlier in the list.
bool IsInPeriod(int curSecsOfDay, DayOfWeek dayOfWeek, const PeriodOfDay& period) {
  return dayOfWeek == period.dayOfWeek && period.startSec <= curSecsOfDay && curSecsOfDay <= period.endSec;
}

// A field without periods is always open.
bool IsAvailableTime2(Ptr<const FieldInfoData> data, int secsOfDay, DayOfWeek dayOfWeek) {
  auto& periods = periodsOf(data);
  return periods.isEmpty() || firstWith(periods, secsOfDay, dayOfWeek);
}

// Null has two meanings: the field is closed now, or it has no periods. In the second case
// IsAvailableTime2() returns true, hence the warning.
Ptr<const PeriodOfDay> GetAvailablePeriod(Ptr<const FieldInfoData> data, int secsOfDay, DayOfWeek dayOfWeek) {
  auto& periods = periodsOf(data);
  if (periods.isEmpty())
    Logger::warning("GetAvailablePeriod is only for periodic fieldinfo " + (data ? data->id : Text()).str());
  return firstWith(periods, secsOfDay, dayOfWeek);
}

Ptr<const PeriodOfDay> GetNearestPeriod(Ptr<const FieldInfoData> data, int secsOfDay, DayOfWeek dayOfWeek) {
  auto& periods = periodsOf(data);
  // A running period has to be tested first. Its start has passed, so CalcSecsTo() would put one
  // that began an hour ago a week minus an hour ahead.
  if (auto now = firstWith(periods, secsOfDay, dayOfWeek)) return now;
  auto* next = periods.findMin(
      [&](auto& period) { return CalcSecsTo(secsOfDay, dayOfWeek, period->startSec, period->dayOfWeek); });
  return next ? next->get() : nullptr;
}

// A moment that has passed this week is taken from the next: from day 5 to day 1 at the same time
// is -4 + 7 = 3 days. The difference is always less than a week, so adding one week is enough. The
// same moment gives 0.
int CalcSecsTo(int curSecOfDay, DayOfWeek curDayOfWeek, int targetSecsOfDay, DayOfWeek targetDayOfWeek) {
  int secs = (int(targetDayOfWeek) - int(curDayOfWeek)) * totalSecsOfDay + targetSecsOfDay - curSecOfDay;
  return secs < 0 ? secs + 7 * totalSecsOfDay : secs;
}

// The two minimums are taken separately and may come from different periods: during a period, the
// end is usually its own, but the start is that of the next one. With a single period, that is its
// own start next week. The result is empty if there are no periods.
std::optional<PeriodTimes> GetRemainSecsToStart(Ptr<const FieldInfoData> data, int curSecsOfDay, DayOfWeek dayOfWeek) {
  auto& periods = periodsOf(data);
  if (periods.isEmpty()) return {};
  constexpr int never = std::numeric_limits<int>::max();
  PeriodTimes times{nullptr, never, never};
  for (auto& period : periods) {
    auto secsTo = [&](int secsOfDay) { return CalcSecsTo(curSecsOfDay, dayOfWeek, secsOfDay, period->dayOfWeek); };
    if (IsInPeriod(curSecsOfDay, dayOfWeek, *period)) times.inPeriod = period.get();
    times.secsToStart = std::min(times.secsToStart, secsTo(period->startSec));
    times.secsToEnd = std::min(times.secsToEnd, secsTo(period->endSec));
  }
  return times;
}

}  // namespace FieldInfoDataExtension

// The namespace has to be named, since inside the class the plain name finds the member itself.
bool FieldInfoTable::IsAvailableTime2(const Text& fieldId, int secsOfDay, DayOfWeek dayOfWeek) const {
  return FieldInfoDataExtension::IsAvailableTime2(Get(fieldId), secsOfDay, dayOfWeek);
}
Ptr<const PeriodOfDay> FieldInfoTable::GetAvailablePeriod(const Text& fieldId, int secsOfDay,
                                                          DayOfWeek dayOfWeek) const {
  return FieldInfoDataExtension::GetAvailablePeriod(Get(fieldId), secsOfDay, dayOfWeek);
}
Ptr<const PeriodOfDay> FieldInfoTable::GetNearestPeriod(const Text& fieldId, int secsOfDay, DayOfWeek dayOfWeek) const {
  return FieldInfoDataExtension::GetNearestPeriod(Get(fieldId), secsOfDay, dayOfWeek);
}
std::optional<FieldInfoDataExtension::PeriodTimes> FieldInfoTable::GetRemainSecsToStart(const Text& fieldId,
                                                                                        int secsOfDay,
                                                                                        DayOfWeek dayOfWeek) const {
  return FieldInfoDataExtension::GetRemainSecsToStart(Get(fieldId), secsOfDay, dayOfWeek);
}

// Calls firstWith() directly, so that rows without periods don't count as open, as they would with
// IsAvailableTime2(). One open field of this content type is enough.
bool FieldInfoTable::IsAvailableTimeOfTimedContents(ContentType contentType, int secsOfDay, DayOfWeek dayOfWeek) const {
  for (auto [id, row] : GetAll())
    if (row->contentType == contentType && FieldInfoDataExtension::firstWith(row->periods, secsOfDay, dayOfWeek))
      return true;
  return false;
}

}  // namespace KelvoBattleLib
