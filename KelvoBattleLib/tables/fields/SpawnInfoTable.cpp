#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(SpawnInfoData)
TABLES(SpawnInfoTable)

[[noreturn]] static void notBuilt() { throw Error("not built"); }

Text SpawnInfoData::MakeId(const Text& fieldId, RaceType race) {
  return fieldId.str() + '.' + std::string(race.rtype());
}

Ptr<const SpawnInfoData> SpawnInfoTable::find(const Text& fieldId, RaceType race) const {
  return Get(SpawnInfoData::MakeId(fieldId, race));
}
Ptr<const SpawnInfoData> SpawnInfoTable::find(RaceType) const { notBuilt(); }
SpawnInfoTable::Rows SpawnInfoTable::getListOfField(const Text&) const { notBuilt(); }
SpawnInfoTable::Rows SpawnInfoTable::getDatasOfField(const Text&) const { notBuilt(); }
SpawnInfoTable::Rows SpawnInfoTable::getListOfFieldAndGroupId(const Text&, int) const { notBuilt(); }

SpawnData::SpawnData(const SpawnPointData&) { notBuilt(); }
void SpawnData::SetSpawnInfoId(const Text&) { notBuilt(); }

}  // namespace KelvoBattleLib
