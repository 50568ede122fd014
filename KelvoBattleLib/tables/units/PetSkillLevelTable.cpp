/*
 * Fills gaps in the pet skill amounts after loading and returns them by type.
 */
#include "KelvoBattleLib/tables/units/PetSkillLevelTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(PetSkillLevelData)
TABLES(PetSkillLevelTable)

void PetSkillLevelData::afterColumns() {
  for (auto& amount : typeAmounts)
    if (!amount) amount = Amount::Point(0);
}

const Amount& PetSkillLevelData::GetValue(int type) const {
  // Static because the method returns a reference, which must outlive the call.
  static const auto zeroPoint = Amount::Point(0);
  auto amount = typeAmounts.get(type);
  return amount ? *amount : *zeroPoint;
}

}  // namespace KelvoBattleLib
