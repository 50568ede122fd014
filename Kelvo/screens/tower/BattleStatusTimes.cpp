/*
 * Decides which contents have a row in the timetable at the current game time. update() filters
 * the rows from the server by guild and phase, then computes those of world bosses, the showdown
 * and the arena from opening hours, and puts them all into `rows_`, one per content. A content
 * that no longer qualifies is passed to show() as null, which removes its row. `serverRows_` is
 * only the source, so clearing it doesn't change what is visible.
 */
#include "Kelvo/screens/tower/BattleStatusTimes.h"

#include "Kelvo/screens/tower/WorldBosses.h"
#include "KelvoBattleLib/messages/arena/SeasonPhases.h"
#include "KelvoBattleLib/model/people/CastleRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

using enum ContentType;

static constexpr int minute = 60, soon = 10 * minute;

// Unsigned, so a time in the past results in a very large number.
static uint32_t until(uint32_t moment) { return moment - TimeUtil::GetCurrentUSec(); }

// During a period, `toStart` is zero or negative and `toEnd` is counted from it. For 20:00 to
// 21:00 at 20:15, they are -900 and -900 + 3600 = 2700.
std::optional<BattleStatusTimes::Hours> BattleStatusTimes::hoursOf(const Text& fieldId) {
  auto [now, day] = TimeUtil::getSecsOfDay();
  auto fields = Data::table<FieldInfoTable>();
  auto period = fields ? fields->GetNearestPeriod(fieldId, now, day) : nullptr;
  if (!period) return {};
  bool isIn = FieldInfoDataExtension::IsInPeriod(now, day, *period);
  int toStart =
      isIn ? period->startSec - now : FieldInfoDataExtension::CalcSecsTo(now, day, period->startSec, period->dayOfWeek);
  return Hours{.toStart = toStart, .toEnd = toStart + period->endSec - period->startSec, .round = period->round};
}

bool BattleStatusTimes::endsSoon(const Info& info) {
  bool isMoment = info.contentType == Battle_GuildPvP || info.contentType == Battle_Castle ||
                  info.contentType == Battle_ShowDownSingle || info.contentType == Battle_FieldBoss;
  // Remaining seconds such as 540 pass the first test. A Unix time is far too large for it and is
  // compared with the clock by the second one, where a time in the past isn't soon either.
  return info.endTime < soon || (isMoment && until(info.endTime) < soon);
}

// --- updating the rows

void BattleStatusTimes::update(bool isInGuild) {
  showServerRows(isInGuild);
  showWorldBosses();
  auto fields = Data::table<FieldTable>();
  if (!fields) return;
  // Only the first field of each kind is used, since a content has a single row.
  if (!fields->showDownSingleFields.isEmpty()) showShowDown(fields->showDownSingleFields.first()->id);
  if (!fields->arenaFields.isEmpty()) showArena(fields->arenaFields.first()->id);
}

void BattleStatusTimes::show(ContentType content, const Ref<const Info>& row) {
  if (row)
    rows_.set(content, row);
  else
    rows_.remove(content);
}

void BattleStatusTimes::replaceServerRows(const List<Ref<Info>>& infos) {
  serverRows_.clear();
  for (auto& info : infos) setServerRow(info);
  // Only removes contents that come from the server. showServerRows() visits just the rows that
  // exist, so it wouldn't remove one that the server has stopped sending.
  for (auto content : {Battle_GuildPvP, Battle_Castle, Battle_FieldBoss})
    if (!serverRows_.has(content)) rows_.remove(content);
}

// Inactive phases of guild contents are only shown shortly before they end.
void BattleStatusTimes::showServerRows(bool isInGuild) {
  for (auto [content, info] : serverRows_) {
    bool isOfGuilds = content == Battle_GuildPvP || content == Battle_Castle;
    bool isQuiet = (content == Battle_GuildPvP && info->phase == int(GuildPvPSeasonPhase::OffSeason)) ||
                   (content == Battle_Castle && info->phase == int(CastleInfo::Phase::Result));
    // A quiet phase with 600 seconds left is seen, one with 900 isn't. If it is already over,
    // until() is very large and the row is hidden too.
    bool isSeen = (isInGuild || !isOfGuilds) && (!isQuiet || until(info->endTime) <= soon);
    show(content, isSeen ? info : nullptr);
  }
  // Also catches a boss whose server row has been cleared while its visible row remained.
  if (auto* boss = rows_.find(Battle_FieldBoss); boss && (*boss)->endTime < TimeUtil::GetCurrentUSec())
    rows_.remove(Battle_FieldBoss);
}

static Ref<BattleStatusTimes::Info> rowOf(ContentType content, const Text& fieldId, int end, int start = 0) {
  auto row = make<BattleStatusTimes::Info>();
  row->contentType = content;
  row->targetId = fieldId;
  row->endTime = uint32_t(end);
  row->startTime = uint32_t(start);
  return row;
}

// Returns whether the period begins or ends within `minutes`, but not in less than a minute.
static bool isNear(const BattleStatusTimes::Hours& hours, int minutes) {
  // The division drops the rest: 659 seconds are 10 minutes and still within 10, 660 are not, and
  // 59 are 0 minutes and too few. Negative times fail as well.
  auto isWithin = [=](int seconds) { return seconds / minute >= 1 && seconds / minute <= minutes; };
  return isWithin(hours.toStart) || isWithin(hours.toEnd);
}

// All bosses share one row, which shows the last one that matches.
void BattleStatusTimes::showWorldBosses() {
  Ref<Info> row;
  for (auto& boss : WorldBosses::all()) {
    auto hours = hoursOf(boss->id);
    if (!hours || !isNear(*hours, soon / minute)) continue;
    row = rowOf(Battle_WorldBoss, boss->id, hours->toEnd / minute);
    row->raceType = WorldBosses::raceOf(*boss);
  }
  show(Battle_WorldBoss, row);
}

void BattleStatusTimes::showShowDown(const Text& fieldId) {
  auto [now, day] = TimeUtil::getSecsOfDay();
  auto times = Data::table<FieldInfoTable>()->GetRemainSecsToStart(fieldId, now, day);
  // Unlike isNear(), this has no lower limit, so the row stays through the last minute before the
  // start and the whole period.
  bool isSeen = times && (times->inPeriod || times->secsToStart < soon);
  show(Battle_ShowDownSingle,
       isSeen ? rowOf(Battle_ShowDownSingle, fieldId, times->secsToEnd, times->secsToStart) : nullptr);
}

// The arena is shown as long as it is open.
void BattleStatusTimes::showArena(const Text& fieldId) {
  auto hours = hoursOf(fieldId);
  // While the arena is open, the limit is the length of its period, which the remaining time can't
  // exceed. At 09:30 in a period from 09:00 to 10:00, 30 minutes are left and the limit is 60. The
  // row still goes in the last minute.
  int limit = hours && hours->isOpen() ? hours->toEnd - hours->toStart : soon;
  show(Battle_Arena, hours && isNear(*hours, limit / minute) ? rowOf(Battle_Arena, fieldId, hours->toEnd) : nullptr);
}

}  // namespace Kelvo
