#pragma once
#include <functional>

#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace KelvoBattleLib {

// Buffs of a family relation or a wedding ring. Each line is a row, even without an id.
struct FamilyData : CSVTableData {
  struct RequireSkill {
    MonsterAbilityType abilityType{};  // type of the last buff
    List<Ref<const SkillBuffUnit>> units = empty;
  };

  int id = 0;
  TexturePath relationicon;
  List<Ref<const SkillBuffUnit>> buffs;
  bool isValid() const { return true; }
  FIELDS(id, relationicon, buffs)
  COLUMNS(id, relationicon, upTo<2>(buffs))
  void afterColumns() override;

  RequireSkill GetRequireInfo() const;
  Ref<FamilyData> Clone() const;  // copies only the icon
  static Text MakeId(const Text& relationType) { return relationType.isAbsent() ? Text("") : relationType; }
};
struct FamilyTable : DataTable<FamilyData> {
  using Rows = List<Ptr<const FamilyData>>;
  Rows GetSkills() const;
  void foreachSkills(const std::function<void(const Rows&)>& func) const { func(GetSkills()); }
};

// A position in a family tree. Each line is a row, even without an id.
struct FamilyTreeData : CSVTableData {
  Text id = "";
  int relationType = 0;
  bool isValid() const { return true; }
  FIELDS(id, relationType)

  Ref<FamilyTreeData> Clone() const;  // copies only the id
};
struct FamilyTreeTable : DataTable<FamilyTreeData> {
  Ptr<const FamilyTreeData> GetByRelation(int relationType) const;  // first row with this relation
  bool IsParentOf(int parent, int child) const { return parent == child; }
};

}  // namespace KelvoBattleLib
