#include "KelvoBattleLib/tables/items/ItemSetBuffTable.h"

#include <algorithm>
#include <limits>

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"

namespace KelvoBattleLib {

TABLES(ItemSetBuffTable)

// The key cell contains a strengthening level or the name of a grade.
static void syncKey(ISynchronizer& s, int& key) {
  auto grade = GradeType(key - ItemSetBuffData::GradeKey);
  bool isNumber = key < ItemSetBuffData::GradeKey;
  if (s.reading()) {
    auto& line = Cells::of(s);
    if (line.nextIsEmpty()) throw Error("the key must be a level or a grade");
    isNumber = tryParse(line.peek<Text>(), key);
  }
  if (isNumber) return s("key", key);
  s("key", grade);
  key = ItemSetBuffData::GradeKey + int(grade);
}

void ItemSetBuffData::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  syncKey(s, key);
  auto groups = upTo<2>(buffs);
  s("buffs", groups);
}

void ItemSetBuffData::afterColumns() {
  for (auto& buff : buffs)
    if (buff->amount->type == Amount::Type()) asMutable(buff).amount = Amount::Point(0);
}

ItemSetBuffTable::SetBuff ItemSetBuffTable::FindSetBuff(const ChrData& chr, const List<Ref<ItemSchema>>& equips) const {
  using enum ItemSlotType;
  constexpr ItemSlotType setSlots[] = {Equip_Boots, Equip_Arm,    Equip_Body,  Equip_Weapon, Equip_Shield,
                                       Acc_Ring,    Acc_Necklace, Acc_Earring, Acc_Belt};
  struct {
    int strengthen = 0;
    GradeType grade{};
  } worn[std::size(setSlots)];
  for (auto& item : equips) {
    auto data = item->data();
    auto* slot = data ? std::ranges::find(setSlots, data->slot) : std::end(setSlots);
    if (slot == std::end(setSlots)) continue;
    worn[slot - setSlots] = {item->strengthen.value, data->grade == GradeType::P ? GradeType::B : data->grade};
  }

  SetBuff set{std::numeric_limits<int>::max(), GradeType::URS, {}, {}};
  for (size_t i = 0; i < std::size(setSlots); ++i) {
    if (setSlots[i] == Equip_Shield && !chr.model().needShield) continue;
    set.strengthen = std::min(set.strengthen, worn[i].strengthen);
    set.grade = std::min(set.grade, worn[i].grade);
  }
  set.strengthenBuff = GetStrengthenBuff(set.strengthen);
  set.gradeBuff = GetGradeBuff(set.grade);
  return set;
}

}  // namespace KelvoBattleLib
