#include "KelvoBattleLib/tables/items/ItemModelTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(ItemModelData)
TABLES(ItemModelTable)

constexpr int describedParts = 9;

void ItemEquipInfo::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) {
    fieldList(s);
  } else {
    List<PartType> emptied;  // parts of the character that the item removes
    List<Ref<const EquipInfo>> described = equips;
    if (!s.reading() && equips.size() > describedParts) {
      described.resize(describedParts);
      for (int i = describedParts; i < equips.size(); ++i) emptied.add(equips[i]->partType);
    }
    s.all("races, icon1, icon2, parts, equips", races, icon1, icon2, emptied, upTo<describedParts>(described));
    if (s.reading()) {
      equips = described;
      for (auto type : emptied)
        if (!equips.any([&](auto& part) { return part->partType == type; }))
          edit(equips.add(make<EquipInfo>())).partType = type;
    }
  }
  if (s.reading() && icon1.isNone()) icon2 = {};
}

ApplyResult ItemEquipInfo::canApply(RaceType race) const {
  return races.isEmpty() || races.contains(race) ? ApplyResult::Success : ApplyResult::Err_RaceType;
}

List<Ref<const EquipInfo>> ItemModelData::getEquip(RaceType race) const {
  for (auto& info : equipInfos) {
    if (info->races.isNone()) return nullptr;
    if (info->races.contains(race)) return info->equips;
  }
  return nullptr;
}

}  // namespace KelvoBattleLib
