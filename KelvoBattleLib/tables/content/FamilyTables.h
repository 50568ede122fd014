#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace KelvoBattleLib {

// What a bond of a family or a wedding ring gives.
struct FamilyData : CSVTableData {
  int id = 0;
  TexturePath relationicon;
  List<Ref<SkillBuffUnit>> buffs;
  bool isValid() const { return true; }
  FIELDS(id, relationicon, buffs)
  COLUMNS(id, relationicon, upTo<2>(buffs))
};
struct FamilyTable : DataTable<FamilyData> {};

// A place in the tree of a family.
struct FamilyTreeData : CSVTableData {
  Text id;
  int relationType = 0;
  bool isValid() const { return true; }
  FIELDS(id, relationType)
};
struct FamilyTreeTable : DataTable<FamilyTreeData> {
  Ptr<const FamilyTreeData> GetByRelation(int relationType) const;  // the first one
  bool IsParentOf(int parent, int child) const;
};

}  // namespace KelvoBattleLib
