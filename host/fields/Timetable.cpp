/*
 * Works out when the guild season, the siege, the showdown season and the next field boss change,
 * and tells all players. sendChanges() drives it: dungeon openings come first, then fresh values
 * are compared with those last sent. The remembered values must change together with each message,
 * or players would get it again or miss it.
 */
#include "host/fields/Timetable.h"

#include "host/Announcements.h"
#include "host/fields/MonsterSpawner.h"
#include "host/Host.h"
#include "KelvoBattleLib/messages/arena/ShowDownMessages.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace host {

Timetable::Showdowns Timetable::showdowns() {
  constexpr int week = 7;
  using enum ShowDownSingleSeasonPhase;
  int number = TimeUtil::getGameWeek() + 1;  // starts at 1, since clients read 0 as no season
  auto end = TimeUtil::getNextGameWeekUSec();
  // Day 13 leaves 13 % 7 = 6, the reward day, which lasts until the week ends. Day 14 leaves 0, so
  // battles run until one day before the end.
  if (TimeUtil::getGameDay() % week == week - 1) return {number, OffSeason, end};
  return {number, InBattle, end - TimeUtil::Const_SecPerDay};
}

static Ref<Timetable::Info> row(ContentType content, int phase, uint32_t end) {
  auto info = make<Timetable::Info>();
  info->contentType = content;
  info->phase = phase;
  info->endTime = end;
  return info;
}

List<Ref<Timetable::Info>> Timetable::rows() const {
  auto season = host_.guildBattles.season();
  auto siege = host_.guildBattles.siege();
  List<Ref<Info>> rows = {row(ContentType::Battle_GuildPvP, int(season.phase), season.end),
                          row(ContentType::Battle_Castle, int(siege.phase), siege.end)};
  // 0 stands for no boss due, so it must not take part in the minimum.
  int64_t next = 0;
  for (auto* one : host_.sessions)
    if (int64_t at = one->field && !one->field->dungeon() ? one->field->spawner().nextBossAt() : 0)
      next = next ? std::min(next, at) : at;
  if (next) {
    float left = GameTime::ticksToSec(next - GameTime::getGameTick());
    // A boss that is overdue counts as due now. A negative float must not be converted to an
    // unsigned number.
    rows.add(row(ContentType::Battle_FieldBoss, 0, TimeUtil::GetCurrentUSec() + uint32_t(std::max(left, 0.f))));
  }
  return rows;
}

// Announces dungeons with opening hours some minutes before they open.
void Timetable::announceOpenings() {
  constexpr int notice = 5 * 60;
  auto [second, day] = TimeUtil::getSecsOfDay();
  auto table = Data::table<FieldInfoTable>();
  for (auto [id, info] : table->GetAll()) {
    auto times = table->GetRemainSecsToStart(id, second, day);
    if (!times) continue;
    int before = std::exchange(secondsToOpening_.getOrAdd(id), times->secsToStart);
    // Only crossing the limit announces: 301 seconds before and 299 now does, 299 and then 298
    // doesn't. A dungeon seen for the first time has 0 as its earlier value, so it stays silent.
    if (before <= notice || times->secsToStart > notice) continue;
    auto event = make<DungeonSchedule>();
    event->battleType = Data::row<FieldTable>(id)->type;
    event->fieldId = id;
    event->evt = "open";
    event->time = TimeUtil::GetCurrentUSec() + uint32_t(times->secsToStart);
    announce(event);
  }
}

void Timetable::sendChanges() {
  announceOpenings();
  constexpr uint32_t rounding = 2;  // seconds; times converted from game ticks vary slightly
  // Each change of phase also moves the end, so comparing the end is enough to notice both.
  if (auto season = showdowns(); std::exchange(sentShowdownEnd_, season.end) != season.end) {
    auto news = make<ShowDownSingleSeasonStateNotify>();
    news->season = season.number;
    news->phase = season.phase;
    news->phaseEndSec = season.end;
    host_.sendToAll(news);
  }
  for (auto& info : rows()) {
    auto& sent = sentEndTimes_.getOrAdd(info->contentType);
    // After 1000 was sent, 1002 is skipped and 1003 is sent. The comparison is with the last value
    // sent, so slow drift still gets through.
    if (info->endTime <= sent + rounding && sent <= info->endTime + rounding) continue;
    sent = info->endTime;
    auto news = make<BattleStatusTimeNotify>();
    news->info = info;
    host_.sendToAll(news);
  }
}

}  // namespace host
