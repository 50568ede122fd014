#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace KelvoBattleLib {

// The base abilities of a class at each level.
struct BaseAbilityData : CSVTableDataMultiLine {
  BaseAbilityClassType classType{};
  TexturePath icon_L, icon_S;
  MonsterAbilityType mainBaseAbility = MonsterAbilityType::None;
  List<Ref<const BaseAbilityValues>> levelTable;  // indexed by level; there is no level 0
  BaseAbilityClassType GetId() const { return classType; }
  FIELDS(classType, icon_L, icon_S, mainBaseAbility, levelTable)
  COLUMNS(classType, icon_L, icon_S, mainBaseAbility, numberedLines<0>(levelTable))
};

class BaseAbilityTable : public DataTable<BaseAbilityData> {
 public:
  struct BaseAbility {
    MonsterAbilityType main = MonsterAbilityType::None;
    BaseAbilityValues values;
  };
  // Returns the abilities of the last level for all levels beyond it, and zeros if the class doesn't have the level.
  BaseAbility calcBaseAbility(BaseAbilityClassType classType, int level) const;
};

// A section of a curve, from its limit to that of the next section.
struct AbilityReviseSection : Record {
  float limit = 0;
  float accumedValue = 0;
  float rate = 0;
  FIELDS(limit, accumedValue, rate)
  float Calc(float value) const { return accumedValue + (value - limit) * rate; }
};

// A curve that reduces the high values of an ability.
struct AbilityReviseData : CSVTableData {
  int type = 0;  // type of the ability
  List<Ref<const AbilityReviseSection>> sections;
  int GetId() const { return type; }
  bool isValid() const { return true; }  // 0 is a valid type
  FIELDS(type, sections)

  void AddSection(float limit, float rate);  // continues where the previous section ends
  Ptr<const AbilityReviseSection> FindSection(float org) const;
  float Revise(float org) const;
};

class AbilityReviseTable : public DataTable<AbilityReviseData> {
 public:
  // Curves are disabled: this always returns null, so abilities aren't changed.
  Ptr<const AbilityReviseData> Find(MonsterAbilityType) const { return nullptr; }
  void OnPostLoadData(bool) override {}  // no-op, since the rows aren't used
};

struct AbilityIconData : CSVTableData {
  MonsterAbilityType id = MonsterAbilityType::None;
  TexturePath icon, buffUp, buffDown;
  FIELDS(named("Id", id), named("_icon", icon), named("_buffUp", buffUp), named("_buffDown", buffDown))
  COLUMNS(lenient(id), icon, buffUp, buffDown)
};

struct AbilityIconTable : DataTable<AbilityIconData> {
  void OnPostLoadData(bool) override {}  // decodes rows on first access, since only a few are used
};

}  // namespace KelvoBattleLib
