#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace KelvoBattleLib {

struct ChrData;
struct ItemSchema;

// The buffs for wearing a full set of equipment.
struct ItemSetBuffData : CSVTableData {
  static constexpr int GradeKey = 100;

  int key = 0;  // lowest strengthening level of the set, or GradeKey plus its lowest grade
  List<Ref<const SkillBuffUnit>> buffs;
  int GetId() const { return key; }
  FIELDS(key, buffs)
  void afterColumns() override;
};

class ItemSetBuffTable : public DataTable<ItemSetBuffData> {
 public:
  struct SetBuff {
    int strengthen = 0;
    GradeType grade{};
    Ptr<const ItemSetBuffData> strengthenBuff, gradeBuff;
  };
  // An empty slot counts as strengthening level 0 and GradeType::None.
  SetBuff FindSetBuff(const ChrData& chr, const List<Ref<ItemSchema>>& equips) const;
  Ptr<const ItemSetBuffData> GetStrengthenBuff(int strengthen) const { return Get(strengthen); }
  Ptr<const ItemSetBuffData> GetGradeBuff(GradeType grade) const { return Get(ItemSetBuffData::GradeKey + int(grade)); }
};

}  // namespace KelvoBattleLib
