/*
 * Loads the monsters that spawn on fields, finds them by field, race or group, and turns spawn
 * points into the parameters of a spawn. A row's id is made of its field and race, so one field
 * has one row per race. Lookups with both use that id, while the others scan the whole table. The
 * table check only logs unknown races and rewards and still succeeds.
 */
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {

RECORDS(SpawnInfoData)
TABLES(SpawnInfoTable)

namespace detail {

// Returns the time without a time zone, since the seconds are in local time.
static Text hourAndMinute(int seconds) {
  // 34200 seconds become "0930"; odd seconds are lost.
  return seconds < 0 ? "-1" : format("{0:00}{1:00}", seconds / 3600, seconds / 60 % 60);
}

void syncMember(ISynchronizer& s, TimesOfDay& column) {
  auto cells = column.seconds.convertAll(hourAndMinute);
  s.sync(cells);
  // Only reading stores the result, so writing leaves the row's exact seconds alone.
  if (s.reading()) column.seconds = cells.convertAll([](auto& cell) { return TimeUtil::ParseHourMinToSeconds(cell); });
}

// Must follow the column that reads the list, since it appends to it. When writing, the item stays
// empty and so does the cell, as the list's own column already holds all elements.
void syncMember(ISynchronizer& s, FurtherElement& column) {
  Text item;
  s.sync(item);
  if (!item.isEmpty()) column.list.add(item);
}

}  // namespace detail

Text SpawnInfoData::MakeId(const Text& fieldId, RaceType race) {
  return fieldId.str() + '.' + std::string(race.rtype());
}

// Compares without building the id. The length is checked first, which keeps id[dot] in range:
// "F1.Wolf" needs 2 + 1 + 4 characters. The dot is expected right after the field's id, so field
// ids may contain dots themselves.
bool SpawnInfoData::hasId(std::string_view id) const {
  auto name = race.rtype();
  size_t dot = fieldId.str().size();
  return id.size() == dot + 1 + name.size() && id.starts_with(fieldId) && id[dot] == '.' && id.ends_with(name);
}

const SpawnInfoData& SpawnInfoTable::none() {
  // Made on first use and then shared by all callers.
  static const auto row = [] {
    auto fresh = make<SpawnInfoData>();
    fresh->race = RaceType("None");
    return fresh;
  }();
  return *row;
}

Ptr<const SpawnInfoData> SpawnInfoTable::find(const Text& fieldId, RaceType race) const {
  return Get(SpawnInfoData::MakeId(fieldId, race));
}

Ptr<const SpawnInfoData> SpawnInfoTable::find(RaceType race) const {
  for (auto [id, row] : GetAll())
    if (row->race == race) return row.get();
  return nullptr;
}

SpawnInfoTable::Rows SpawnInfoTable::getDatasOfField(const Text& fieldId) const {
  Rows rows = empty;
  for (auto [id, row] : GetAll())
    if (row->fieldId == fieldId) rows.add(row.get());
  return rows;
}

SpawnInfoTable::Rows SpawnInfoTable::getListOfField(const Text& fieldId) const {
  auto rows = getDatasOfField(fieldId);
  std::ranges::stable_sort(rows, {}, [](auto& row) { return row->race.rtype(); });
  return rows;
}

SpawnInfoTable::Rows SpawnInfoTable::getListOfFieldAndGroupId(const Text& fieldId, int groupId) const {
  auto rows = getDatasOfField(fieldId);
  rows.removeIf([&](auto& row) { return row->groupId != groupId; });
  return rows;
}

bool SpawnInfoTable::CheckTableError() {
  auto rewards = Data::table<RewardTable>();
  for (auto [id, row] : GetAll()) {
    if (!Data::GetChrData(row->race))
      Logger::error(format("[SpawnInfoTable] chrData is not exist. RaceType:{0}", row->race));
    for (auto& reward : row->rewardIds)
      if (!rewards || !rewards->ContainsKey(reward))
        Logger::error(format("[SpawnInfoTable] reward is invalid {0} {1}", id, reward));
  }
  return true;
}

// Leaves hpRate at 1 and collisionSize unset, as they are not taken from the point.
SpawnData::SpawnData(const SpawnPointData& point)
    : spawnInfoData(point.spawnInfoData()),
      area(point.area),
      pos(point.pos),
      angle(point.angle),
      monsterUid(point.monsterUid),
      assignment(point.assignment),
      boss(point.boss),
      keepTime(point.keepTime),
      pathPoints(point.pathPoints),
      teamFlag(point.teamFlag) {}

// Swaps the monster but keeps the place, path and other parameters.
void SpawnData::SetSpawnInfoId(const Text& id) { spawnInfoData = Data::row<SpawnInfoTable>(id); }

}  // namespace KelvoBattleLib
