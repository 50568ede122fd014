#pragma once
#include "KelvoBattleLib/tables/content/AchievementTypes.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "TovakCoreLib/base/DateTime.h"

// Opening hours of fields, and conditions for entering them.
namespace KelvoBattleLib {

// An opening period on one weekday. Start and end are inclusive.
struct PeriodOfDay : Record {
  static constexpr DayOfWeek EveryDay[] = {DayOfWeek::Sunday,    DayOfWeek::Monday,   DayOfWeek::Tuesday,
                                           DayOfWeek::Wednesday, DayOfWeek::Thursday, DayOfWeek::Friday,
                                           DayOfWeek::Saturday};

  int round = 0;  // index among the periods of the field
  DayOfWeek dayOfWeek{};
  int startSec = 0, endSec = 0;
  FIELDS(round, dayOfWeek, named("startMin", startSec), named("endMin", endSec))
};
using Periods = List<Ref<const PeriodOfDay>>;

namespace detail {
// Ten groups of three cells: days, start and end, such as Monday;Friday,2000,2130+9. Without days, the period applies
// to every day.
struct WeeklyPeriods {
  Periods& periods;
};
void syncMember(ISynchronizer& s, WeeklyPeriods& word);  // only for reading
}  // namespace detail

struct FieldInfoData : CSVTableData {
  Text id;
  ContentType contentType{};
  int sortOrder = 0;  // position among the fields of the same type
  bool pkField = false;
  int reqGuildLevel = 0;  // 999 or more if the field is still in development
  int reqSkylight = 0;
  int successExp = 10;
  float duration = 10'800;
  float cooltime = 86'400;
  AchievementTaskType achievementType{};
  Periods periods;  // sorted by day and start; empty if the field is always open
  FIELDS(id, contentType, sortOrder, pkField, reqGuildLevel, reqSkylight, successExp, duration, cooltime,
         achievementType, periods)
  COLUMNS(id, contentType, sortOrder, pkField, reqGuildLevel, reqSkylight, orElse(successExp, 0), orElse(duration, 0.f),
          orElse(cooltime, 0.f), achievementType, detail::WeeklyPeriods{periods})

  bool isDevelopState() const { return reqGuildLevel > 998; }
};

// For the second and the day, pass the result of TimeUtil::getSecsOfDay(). A null field is treated like one without
// periods.
namespace FieldInfoDataExtension {

constexpr int totalSecsOfDay = 86'400;

struct PeriodTimes {
  Ptr<const PeriodOfDay> inPeriod;  // the current period, or the last one if several overlap; null if there is none
  int secsToStart = 0;              // seconds to the next start and to the next end of any period
  int secsToEnd = 0;
};

bool IsInPeriod(int curSecsOfDay, DayOfWeek dayOfWeek, const PeriodOfDay& period);
bool IsAvailableTime2(Ptr<const FieldInfoData> data, int secsOfDay, DayOfWeek dayOfWeek);
Ptr<const PeriodOfDay> GetAvailablePeriod(Ptr<const FieldInfoData> data, int secsOfDay, DayOfWeek dayOfWeek);
// Returns the current period, or else the next one.
Ptr<const PeriodOfDay> GetNearestPeriod(Ptr<const FieldInfoData> data, int secsOfDay, DayOfWeek dayOfWeek);
int CalcSecsTo(int curSecOfDay, DayOfWeek curDayOfWeek, int targetSecsOfDay, DayOfWeek targetDayOfWeek);
std::optional<PeriodTimes> GetRemainSecsToStart(Ptr<const FieldInfoData> data, int curSecsOfDay, DayOfWeek dayOfWeek);

}  // namespace FieldInfoDataExtension

// Opening hours by field id. The functions work like those above.
struct FieldInfoTable : DataTable<FieldInfoData> {
  bool IsAvailableTime2(const Text& fieldId, int secsOfDay, DayOfWeek dayOfWeek) const;
  Ptr<const PeriodOfDay> GetAvailablePeriod(const Text& fieldId, int secsOfDay, DayOfWeek dayOfWeek) const;
  Ptr<const PeriodOfDay> GetNearestPeriod(const Text& fieldId, int secsOfDay, DayOfWeek dayOfWeek) const;
  std::optional<FieldInfoDataExtension::PeriodTimes> GetRemainSecsToStart(const Text& fieldId, int secsOfDay,
                                                                          DayOfWeek dayOfWeek) const;
  // Returns whether any field with this content is in one of its periods. Ignores fields that are always open.
  bool IsAvailableTimeOfTimedContents(ContentType contentType, int secsOfDay, DayOfWeek dayOfWeek) const;
};

}  // namespace KelvoBattleLib
