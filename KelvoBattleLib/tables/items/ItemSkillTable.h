#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/skills/EffectRecords.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace KelvoBattleLib {

// The state that a potion or another used item puts its user in.
struct ItemSkillData : CSVTableData {
  Ref<EffectPath> effPath;
  int id = 0;
  int buffType = 0;  // a new state ends the running one of the same type
  Text seq;
  TexturePath icon;
  float cooltime = 0;  // seconds, as the duration
  float duration = 0;
  bool saveToDB = false;  // the state counts as permanent
  List<Ref<const SkillBuffUnit>> buffs;
  FIELDS(effPath, id, buffType, seq, icon, cooltime, duration, saveToDB, buffs)
  COLUMNS(id, buffType, seq, icon, cooltime, duration, saveToDB, untilEmpty(buffs))
  void afterColumns() override;

  // As they are applied: what heals gives a part each second. The same list as long as the table is there.
  const BuffUnits& getBuffs() const { return applyingBuffs_; }

 private:
  friend class ItemSkillTable;
  BuffUnits applyingBuffs_;
};

class ItemSkillTable : public DataTable<ItemSkillData> {
 public:
  void OnPostLoadData(bool fromRawFiles) override;
};

}  // namespace KelvoBattleLib
