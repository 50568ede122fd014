#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {

struct MasteryBuf : Record {
  MonsterAbilityType abilType = MonsterAbilityType::None;
  List<Ref<Amount>> valuesByLevel = empty;  // from level 1 on
  bool isNull() const { return abilType == MonsterAbilityType::None; }
  FIELDS(abilType, valuesByLevel)

  Ref<Amount> getAmount(int masteryLevel) const;  // none beyond the last level
};

// A lasting bonus that characters of a race raise level by level.
struct MasteryData : CSVTableDataMultiLine {
  RaceType raceType;
  int masteryType = -1;
  TexturePath icon;
  List<Ref<MasteryBuf>> buffs = empty;
  bool isValid() const { return !raceType.isNone() && masteryType >= 0; }
  FIELDS(raceType, masteryType, icon, buffs)

  static Text MakeId(RaceType race, int masteryType);
  Text GetId() const { return MakeId(raceType, masteryType); }
  int getMaxLevel() const;
};

class MasteryTable : public DataTable<MasteryData> {
 public:
  List<Ptr<const MasteryData>> GetMasteries(RaceType race) const;  // none for a race without any
};

}  // namespace KelvoBattleLib
