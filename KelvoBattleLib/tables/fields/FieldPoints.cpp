/*
 * Computes when monsters and field bosses appear, and which NPC points serve a quest. Spawn points
 * hold only the id of their spawn row; spawnInfoData() finds the row, and the functions for delays
 * and times build on it. A row with fixed times of day uses these, and any other row uses a random
 * delay.
 */
#include "KelvoBattleLib/tables/fields/FieldPoints.h"

#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace KelvoBattleLib {

// FieldBossPointData isn't listed, because it adds no stored members to SpawnPointData.
RECORDS(SpawnPointData, NpcPointData, AreaData, TriggerPointData)

// --- spawn points

Ptr<const SpawnInfoData> SpawnPointData::spawnInfoData() const {
  // The cached row counts only while its id matches. Otherwise a point whose spawnInfoId was
  // changed would go on using the old row.
  if (spawnInfo_ && spawnInfo_->hasId(spawnInfoId)) return spawnInfo_;
  return Data::row<SpawnInfoTable>(spawnInfoId);
}

RaceType SpawnPointData::race() const {
  if (auto info = spawnInfoData()) return info->race;
  Logger::error(format("spawnInfoData: null, monsterUid:{0}, spawnInfoId:{1}", monsterUid, spawnInfoId));
  // Falls back to a race made from the whole id, so that callers still get a value.
  return RaceType(spawnInfoId);
}

float SpawnPointData::respawnDelay() const {
  auto info = spawnInfoData();
  return MersenneTwister::instance().Next(info->respawndelayMin, info->respawndelayMax);
}

bool SpawnPointData::respawnDisabled() const {
  auto info = spawnInfoData();
  // One bound of 0 or less is enough: 0 to 10 disables respawning, unless there are fixed times.
  return info->spawnTimeInSecOfDay.isEmpty() && (info->respawndelayMin <= 0 || info->respawndelayMax <= 0);
}

DateOffset SpawnPointData::GetSpawnTime(const DateOffset& now) const {
  return spawnInfoData()->spawnTimeInSecOfDay.isEmpty() ? now.addSeconds(respawnDelay()) : nextFixedTime(now);
}

DateOffset SpawnPointData::nextFixedTime(const DateOffset& now) const {
  auto& times = spawnInfoData()->spawnTimeInSecOfDay;
  int passed = TimeUtil::getSecsOfDay(now);
  auto today = [](int seconds) { return TimeUtil::FromUSec(TimeUtil::SecOfDayToUSec(seconds)); };
  // Needs the times in ascending order. A time equal to now has passed: with 10:00 and 20:00, a
  // call at exactly 20:00 gives 10:00 tomorrow.
  auto* next = times.find([&](int seconds) { return seconds > passed; });
  return toLocal(next ? today(*next) : today(times.first()).addDays(1));
}

const DateTime FieldBossPointData::spawnTimeBasis(2017, 1, 1, 0, 0, 0, DateKind::Utc);

DateOffset FieldBossPointData::getNextSpawnTime(const DateOffset& utcNow, bool respawn) const {
  auto info = spawnInfoData();
  // Must come first, since everything below dereferences the row.
  if (!info) return toLocal(TimeUtil::Now()).addDays(365);
  if (!info->spawnTimeInSecOfDay.isEmpty()) return nextFixedTime(utcNow);
  // keepTime counts only for a respawn, and never with fixed times: a delay of 10 and a keepTime
  // of 30 give 40 seconds, or 10 for the first spawn.
  return utcNow.addSeconds(respawnDelay() + (respawn ? keepTime : 0));
}

// --- NPC points

uint64_t NpcPointData::uid() const { return uid_ != 0 || id.isEmpty() ? uid_ : Uid::genNpc(id); }

bool NpcPointData::checkForQuest(int quest, int taskIdx) const {
  bool begun = taskIdx >= taskFrom, notOver = taskIdx <= taskTo;
  // Without a higher questIdMax, both task limits apply to the one quest. In a range, taskFrom
  // limits only the first quest and taskTo only the last, while quests between them match with any
  // task.
  if (questIdMax <= questId) return quest == questId && begun && notOver;
  if (quest == questId) return begun;
  if (quest == questIdMax) return notOver;
  return questId < quest && quest < questIdMax;
}

Ref<NpcPointData> NpcPointData::Clone() const {
  auto copy = make<NpcPointData>(*this);
  copy->questId = copy->questIdMax = copy->taskFrom = copy->taskTo = 0;
  // Drops a uid that was set explicitly, so the copy derives its own from the id again.
  copy->resetUid();
  return copy;
}

std::string toText(const NpcPointData& point) { return format("[NpcPointData] {0} {1}", point.id, point.npcType); }

bool NpcPointDataUtil::IsShop(NpcType type) {
  using enum NpcType;
  // A new shop type must be added here to count as a shop.
  return type == NpcShop || type == EventShop || type == Identify || type == Sell || type == FamilyShop;
}

}  // namespace KelvoBattleLib
