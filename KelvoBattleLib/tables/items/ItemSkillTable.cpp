#include "KelvoBattleLib/tables/items/ItemSkillTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(ItemSkillData)
TABLES(ItemSkillTable)

void ItemSkillData::afterColumns() {
  effPath = EffectPath::createItemSkill(id);
  int end = buffs.indexIf([](auto& buff) { return buff->amount->type == Amount::Type(); });
  if (end >= 0) buffs.resize(end);  // the list also ends at an empty amount
}

static Ref<const SkillBuffUnit> applied(const SkillBuffUnit& buff, float duration) {
  using enum MonsterAbilityType;
  auto unit = make<SkillBuffUnit>(buff.abilityType, buff.amount);
  bool heals = buff.abilityType == HpHeal || buff.abilityType == MpHeal;
  if (heals && buff.amount && duration > 0) unit->amount = buff.amount->SameType(buff.amount->val / duration);
  return unit;
}

void ItemSkillTable::OnPostLoadData(bool fromRawFiles) {
  DataTable::OnPostLoadData(fromRawFiles);
  for (auto& row : mutableRows())
    row->applyingBuffs_ = row->buffs.convertAll([&](auto& buff) { return applied(*buff, row->duration); });
}

}  // namespace KelvoBattleLib
