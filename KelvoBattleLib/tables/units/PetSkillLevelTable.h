#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace KelvoBattleLib {

// The strength of pet skills at one level.
struct PetSkillLevelData : CSVTableData {
  int id = 0;                            // the level
  List<Ref<const Amount>> typeAmounts;   // indexed by PetSkillLevelType
  bool isValid() const { return true; }  // 0 is a valid level
  FIELDS(id, typeAmounts)
  COLUMNS(id, exactly<6>(typeAmounts))
  void afterColumns() override;

  const Amount& GetValue(int type) const;  // zero points for an unknown type
};
struct PetSkillLevelTable : DataTable<PetSkillLevelData> {};

}  // namespace KelvoBattleLib
