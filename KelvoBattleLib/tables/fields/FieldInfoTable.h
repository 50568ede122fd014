#pragma once
#include "KelvoBattleLib/tables/content/AchievementTypes.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "TovakCoreLib/base/DateTime.h"

// When fields open, and for whom.
namespace KelvoBattleLib {

// A weekday from one second to another, both within it.
struct PeriodOfDay : Record {
  static constexpr DayOfWeek EveryDay[] = {DayOfWeek::Sunday,    DayOfWeek::Monday,   DayOfWeek::Tuesday,
                                           DayOfWeek::Wednesday, DayOfWeek::Thursday, DayOfWeek::Friday,
                                           DayOfWeek::Saturday};

  int round = 0;  // its place among the periods of the field
  DayOfWeek dayOfWeek{};
  int startSec = 0, endSec = 0;
  FIELDS(round, dayOfWeek, named("startMin", startSec), named("endMin", endSec))
};
using Periods = List<Ref<const PeriodOfDay>>;

namespace detail {
// Ten times the days, the start and the end, as in Monday;Friday,2000,2130+9. No day means every day.
struct WeeklyPeriods {
  Periods& periods;
};
void syncMember(ISynchronizer& s, WeeklyPeriods& word);  // reads only
}  // namespace detail

struct FieldInfoData : CSVTableData {
  Text id;
  ContentType contentType{};
  int sortOrder = 0;  // among the fields of its kind
  bool pkField = false;
  int reqGuildLevel = 0;  // from 999 on, it isn't finished
  int reqSkylight = 0;
  int successExp = 10;
  float duration = 10'800;
  float cooltime = 86'400;
  AchievementTaskType achievementType{};
  Periods periods;  // by day and start; a field without any is always open
  FIELDS(id, contentType, sortOrder, pkField, reqGuildLevel, reqSkylight, successExp, duration, cooltime,
         achievementType, periods)
  COLUMNS(id, contentType, sortOrder, pkField, reqGuildLevel, reqSkylight, orElse(successExp, 0), orElse(duration, 0.f),
          orElse(cooltime, 0.f), achievementType, detail::WeeklyPeriods{periods})

  bool isDevelopState() const { return reqGuildLevel > 998; }
};

// The clock is that of the periods: TimeUtil::getSecsOfDay() gives the second and the day. Fields may be absent, which
// counts as one without periods.
namespace FieldInfoDataExtension {

constexpr int totalSecsOfDay = 86'400;

struct PeriodTimes {
  Ptr<const PeriodOfDay> inPeriod;  // the last one that it is in
  int secsToStart = 0;              // to the next start and the next end of any
  int secsToEnd = 0;
};

bool IsInPeriod(int curSecsOfDay, DayOfWeek dayOfWeek, const PeriodOfDay& period);
bool IsAvailableTime2(Ptr<const FieldInfoData> data, int secsOfDay, DayOfWeek dayOfWeek);
Ptr<const PeriodOfDay> GetAvailablePeriod(Ptr<const FieldInfoData> data, int secsOfDay, DayOfWeek dayOfWeek);
// The one that it is in, or else the next to begin.
Ptr<const PeriodOfDay> GetNearestPeriod(Ptr<const FieldInfoData> data, int secsOfDay, DayOfWeek dayOfWeek);
int CalcSecsTo(int curSecOfDay, DayOfWeek curDayOfWeek, int targetSecsOfDay, DayOfWeek targetDayOfWeek);
std::optional<PeriodTimes> GetRemainSecsToStart(Ptr<const FieldInfoData> data, int curSecsOfDay, DayOfWeek dayOfWeek);

}  // namespace FieldInfoDataExtension

// Opening hours of fields by their id, by the rules above.
struct FieldInfoTable : DataTable<FieldInfoData> {
  bool IsAvailableTime2(const Text& fieldId, int secsOfDay, DayOfWeek dayOfWeek) const;
  Ptr<const PeriodOfDay> GetAvailablePeriod(const Text& fieldId, int secsOfDay, DayOfWeek dayOfWeek) const;
  Ptr<const PeriodOfDay> GetNearestPeriod(const Text& fieldId, int secsOfDay, DayOfWeek dayOfWeek) const;
  std::optional<FieldInfoDataExtension::PeriodTimes> GetRemainSecsToStart(const Text& fieldId, int secsOfDay,
                                                                          DayOfWeek dayOfWeek) const;
  // Whether a field of that content is open now; those that are always open don't count.
  bool IsAvailableTimeOfTimedContents(ContentType contentType, int secsOfDay, DayOfWeek dayOfWeek) const;
};

}  // namespace KelvoBattleLib
