#include "KelvoBattleLib/tables/items/ItemModelTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(ItemModelData)
TABLES(ItemModelTable)

constexpr int equipColumns = 9;

void ItemEquipInfo::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) {
    fieldList(s);
  } else {
    List<PartType> removedParts;  // parts of the character that the item removes
    List<Ref<const EquipInfo>> described = equips;
    if (!s.reading() && equips.size() > equipColumns) {
      described.resize(equipColumns);
      for (int i = equipColumns; i < equips.size(); ++i) removedParts.add(equips[i]->partType);
    }
    s.all("races, icon1, icon2, parts, equips", races, icon1, icon2, removedParts, upTo<equipColumns>(described));
    if (s.reading()) {
      equips = described;
      for (auto type : removedParts)
        if (!equips.any([&](auto& part) { return part->partType == type; }))
          asMutable(equips.add(make<EquipInfo>())).partType = type;
    }
  }
  if (s.reading() && icon1.isAbsent()) icon2 = {};
}

ApplyResult ItemEquipInfo::canApply(RaceType race) const {
  return races.isEmpty() || races.contains(race) ? ApplyResult::Success : ApplyResult::Err_RaceType;
}

List<Ref<const EquipInfo>> ItemModelData::getEquip(RaceType race) const {
  for (auto& info : equipInfos) {
    if (info->races.isAbsent()) return nullptr;
    if (info->races.contains(race)) return info->equips;
  }
  return nullptr;
}

}  // namespace KelvoBattleLib
