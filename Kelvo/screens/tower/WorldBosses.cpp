/*
 * Joins the field tables with the server's content locks to tell which world boss fields exist,
 * whether they are locked or open, and what to print about their boss. The rows from all() are
 * what most of the other functions take, while isLocked() and titleOf() work from the field id.
 * Opening hours are looked up with the seconds and day from TimeUtil and converted to device time
 * only for display. Nothing is cached here, so each call reads the tables and locks anew.
 */
#include "Kelvo/screens/tower/WorldBosses.h"

#include <algorithm>

#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/text/LevelText.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/presentation/ImgTables.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo::WorldBosses {

List<Ref<const WorldBossData>> all() {
  List<Ref<const WorldBossData>> found = empty;
  auto infos = Data::table<FieldInfoTable>();
  auto fields = Data::table<FieldTable>();
  if (!infos || !fields) return found;
  auto locks = ContentsLockManager::Instance;
  for (auto [id, info] : infos->GetAll()) {
    if (info->contentType != ContentType::Battle_WorldBoss) continue;
    // Only the lock type Disable drops a field; with another type it stays in the list. Without a
    // lock manager no field is dropped.
    if (locks && locks->GetLock_Field(id) == ContentsLockManager::LockType::Disable) continue;
    // An info row that has no boss data with the same id is left out silently.
    if (auto* field = fields->worldBossDatas.find([&](auto& one) { return one->id == id; })) found.add(*field);
  }
  return found;
}

bool isLocked(const Text& fieldId) {
  auto info = Data::row<FieldInfoTable>(fieldId);
  // An id without an info row counts as not locked.
  return info && (info->isDevelopState() || ContentsLockManager::isFieldLocked(fieldId, false));
}

bool isOpen(const WorldBossData& field) {
  auto [second, day] = TimeUtil::getSecsOfDay();
  return Data::table<FieldInfoTable>()->IsAvailableTime2(field.id, second, day);
}

// Converts seconds since the start of the server's day to the local time of the device.
static TimeUtil::DayHourMin clockAt(int secondOfDay) {
  // One day before the next game day is the start of the current one; its local clock time is the
  // shift.
  auto day = toLocal(TimeUtil::FromUSec(TimeUtil::getNextGameDayUsec() - TimeUtil::DayToUSec(1))).clock();
  int shift = day.hour() * TimeUtil::Const_SecPerHour + day.minute() * 60;
  // If the server's day starts at 09:00 local time, the shift is 32400, and a period at 72000
  // (20:00) becomes 104400, which wraps to 18000, or 05:00. Without a shift the value is passed on
  // unwrapped, so an end at exactly one full day doesn't turn into 0.
  return TimeUtil::SecsOfDayToHourMin(shift == 0 ? secondOfDay : (secondOfDay + shift) % TimeUtil::Const_SecPerDay);
}

Text openTime(const WorldBossData& field) {
  auto [second, day] = TimeUtil::getSecsOfDay();
  auto period = Data::table<FieldInfoTable>()->GetNearestPeriod(field.id, second, day);
  if (!period) return "-";
  auto start = clockAt(period->startSec), end = clockAt(period->endSec);
  return format("{0:00}:{1:00} ~ {2:00}:{3:00}", start.hour, start.min, end.hour, end.min);
}

Text raceOf(const WorldBossData& field) {
  auto boss = field.getBoss();
  return boss ? Text(boss->race().rtype()) : Text("");
}

Text nameOf(const WorldBossData& field) {
  auto race = raceOf(field);
  return race.isEmpty() ? Text("-") : MonsterDescTool::BuildName(race);
}

Text titleOf(const Text& fieldId, const Text& race) {
  auto name = race.isEmpty() ? Text("-") : MonsterDescTool::BuildName(race);
  auto table = Data::table<SpawnInfoTable>();
  auto spawns = table ? table->getListOfField(fieldId) : SpawnInfoTable::Rows(empty);
  // Must come before the search below, since std::ranges::max needs at least one element.
  if (spawns.isEmpty()) return name;
  // The highest level among the spawns is shown: levels 50, 60 and 55 give 60.
  return format("{0} {1}", levelText(std::ranges::max(spawns, {}, [](auto& spawn) { return spawn->level; })->level),
                name);
}

void showPicture(const WorldBossData& field, Live<Image> image) {
  if (auto pictures = Data::table<ImgTable>(); image && pictures)
    GUIHelper::setSprite(image, pictures->getFieldImg(field.id));
}

}  // namespace Kelvo::WorldBosses
