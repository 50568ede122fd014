#include "KelvoBattleLib/tables/units/MasteryTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(MasteryBuf, MasteryData)
TABLES(MasteryTable)

[[noreturn]] static void notBuilt() { throw Error("not built"); }

Text MasteryData::MakeId(RaceType race, int masteryType) {
  return std::string(race.rtype()) + '.' + std::to_string(masteryType);
}

Ref<Amount> MasteryBuf::getAmount(int) const { notBuilt(); }
int MasteryData::getMaxLevel() const { notBuilt(); }
List<Ptr<const MasteryData>> MasteryTable::GetMasteries(RaceType) const { notBuilt(); }

}  // namespace KelvoBattleLib
