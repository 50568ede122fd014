#include "KelvoBattleLib/tables/fields/FieldPoints.h"

#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(SpawnPointData, NpcPointData, AreaData)

[[noreturn]] static void notBuilt() { throw Error("not built"); }

Ptr<const SpawnInfoData> SpawnPointData::spawnInfoData() const { notBuilt(); }
RaceType SpawnPointData::race() const { notBuilt(); }
float SpawnPointData::respawnDelay() const { notBuilt(); }
bool SpawnPointData::respawnDisabled() const { notBuilt(); }
DateTime SpawnPointData::GetSpawnTime(const DateTime&) const { notBuilt(); }
DateTime FieldBossPointData::getNextSpawnTime(const DateTime&, bool) const { notBuilt(); }

uint64_t NpcPointData::uid() const { notBuilt(); }
bool NpcPointData::checkForQuest(int, int) const { notBuilt(); }

}  // namespace KelvoBattleLib
