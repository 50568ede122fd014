/*
 * Computes the ability rates of pets by level, and from them how many rewards a search brings.
 */
#include "KelvoBattleLib/tables/units/PetUpgradeTable.h"

#include <cmath>

#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace KelvoBattleLib {

RECORDS(PetUpgradeTable)
TABLES(PetUpgradeTable)

PetUpgradeTable::PetUpgradeTable() {
  // Gives 1.0 at index 0 up to 1.29 at index 29.
  for (int level = 0; level < MaxLevel; ++level) abilityRateByLevel.add(float(100 + level) / 100);
}

int PetUpgradeTable::getSearchRewardCount(const PetSchema& pet, MersenneTwister& random) const {
  float most = getAbilityRateByLevel(pet.GetLevel()) * pet.data()->search * 0.5f;
  // With a rate of 1.1 and a search value of 20, most is 11 and drawn at most about 1.1, so the
  // count is 0 or 1.
  float drawn = random.Next(0.0f, most) * 0.1f;
  return toInt(std::nearbyint(double(drawn)));  // rounds half to even
}

bool PetUpgradeTable::CanLevelUp(const PetSchema& pet) const { return MaxLevel > pet.GetLevel(); }

}  // namespace KelvoBattleLib
