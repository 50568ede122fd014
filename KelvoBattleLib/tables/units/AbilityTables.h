#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace KelvoBattleLib {

// The base abilities of a class, level by level.
struct BaseAbilityData : CSVTableDataMultiLine {
  BaseAbilityClassType classType{};
  TexturePath icon_L, icon_S;
  MonsterAbilityType mainBaseAbility = MonsterAbilityType::None;
  List<Ref<const BaseAbilityValues>> levelTable;  // [level]; there is no level 0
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
  // Beyond the last level its values hold on. Zeros for a level that the class doesn't have.
  BaseAbility calcBaseAbility(BaseAbilityClassType classType, int level) const;
};

// A piece of a curve, from its limit to the next one's.
struct AbilityReviseSection : Record {
  float limit = 0;
  float accumedValue = 0;
  float rate = 0;
  FIELDS(limit, accumedValue, rate)
  float Calc(float value) const { return accumedValue + (value - limit) * rate; }
};

// A curve that flattens the high values of an ability.
struct AbilityReviseData : CSVTableData {
  int type = 0;  // of the ability
  List<Ref<const AbilityReviseSection>> sections;
  int GetId() const { return type; }
  bool isValid() const { return true; }  // also without a type
  FIELDS(type, sections)

  void AddSection(float limit, float rate);  // goes on where the last one has led to
  Ptr<const AbilityReviseSection> FindSection(float org) const;
  float Revise(float org) const;
};

class AbilityReviseTable : public DataTable<AbilityReviseData> {
 public:
  // No curve is in force: abilities stay as they are.
  Ptr<const AbilityReviseData> Find(MonsterAbilityType) const { return nullptr; }
  void OnPostLoadData(bool) override {}  // so nobody needs its rows
};

struct AbilityIconData : CSVTableData {
  MonsterAbilityType id = MonsterAbilityType::None;
  TexturePath icon, buffUp, buffDown;
  FIELDS(named("Id", id), named("_icon", icon), named("_buffUp", buffUp), named("_buffDown", buffDown))
  COLUMNS(lenient(id), icon, buffUp, buffDown)
};

struct AbilityIconTable : DataTable<AbilityIconData> {
  void OnPostLoadData(bool) override {}  // screens ask for few of them
};

}  // namespace KelvoBattleLib
