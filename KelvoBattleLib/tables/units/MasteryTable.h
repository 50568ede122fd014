#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {

struct MasteryBuf : Record {
  MonsterAbilityType abilType = MonsterAbilityType::None;
  List<Ref<const Amount>> valuesByLevel = empty;  // from level 1
  bool isNull() const { return abilType == MonsterAbilityType::None; }
  FIELDS(abilType, valuesByLevel)
  COLUMNS(abilType, untilEmpty(valuesByLevel))

  Ref<const Amount> getAmount(int masteryLevel) const;  // 0 below level 1, null beyond the last level
};

// A permanent bonus that characters of a race can upgrade.
struct MasteryData : CSVTableDataMultiLine {
  RaceType raceType;
  int masteryType = -1;
  TexturePath icon;
  List<Ref<const MasteryBuf>> buffs = empty;
  bool isValid() const { return !raceType.isAbsent() && masteryType != -1; }
  FIELDS(raceType, masteryType, icon, buffs)

  static Text MakeId(RaceType race, int masteryType);
  Text GetId() const { return MakeId(raceType, masteryType); }
  void SetId(const Text& id);
  int getMaxLevel() const;
};

class MasteryTable : public DataTable<MasteryData> {
 public:
  void OnPostLoadData(bool fromRawFiles) override;
  List<Ptr<const MasteryData>> GetMasteries(RaceType race) const;  // absent if the race has none

 private:
  Dict<RaceType, List<Ptr<const MasteryData>>> datasByRaceType_ = empty;
};

}  // namespace KelvoBattleLib
