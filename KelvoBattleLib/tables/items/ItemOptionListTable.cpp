#include "KelvoBattleLib/tables/items/ItemOptionListTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(ItemOptionListData)
TABLES(ItemOptionListTable)

[[noreturn]] static void notBuilt() { throw Error("not built"); }

ItemOptionListTable::Options ItemOptionListTable::GetItemOptionListUnit(ItemType) const { notBuilt(); }
Ptr<const ItemOptionListData> ItemOptionListTable::getItemOptionDataByRandom(ItemType) const { notBuilt(); }
void ItemOptionListTable::getBuff(int, MonsterAbilityType&, Ref<Amount>&) const { notBuilt(); }
int ItemOptionListTable::getGrade(int) const { notBuilt(); }
int ItemOptionListTable::getGradeTotal(const ItemSchema&) const { notBuilt(); }

}  // namespace KelvoBattleLib
