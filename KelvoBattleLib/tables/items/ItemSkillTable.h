#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/skills/EffectRecords.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace KelvoBattleLib {

// The state that is caused by using a potion or another item.
struct ItemSkillData : CSVTableData {
  Ref<EffectPath> effPath;
  int id = 0;
  int buffType = 0;  // a BuffItemSlotType; the new state replaces the current one of this type
  Text seq;
  TexturePath icon;
  float cooltime = 0;  // in seconds, like the duration
  float duration = 0;
  bool saveToDB = false;  // whether the state survives death and the end of a battle
  List<Ref<const SkillBuffUnit>> buffs;
  FIELDS(effPath, id, buffType, seq, icon, cooltime, duration, saveToDB, buffs)
  COLUMNS(id, buffType, seq, icon, cooltime, duration, saveToDB, untilEmpty(buffs))
  void afterColumns() override;

  // Returns the buffs as they are applied: healing is split into amounts per second. The reference stays valid during
  // the lifetime of the table.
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
