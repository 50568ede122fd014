#include "KelvoBattleLib/tables/content/FamilyTables.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(FamilyData, FamilyTreeData)
TABLES(FamilyTable, FamilyTreeTable)

[[noreturn]] static void notBuilt() { throw Error("not built"); }

Ptr<const FamilyTreeData> FamilyTreeTable::GetByRelation(int) const { notBuilt(); }
bool FamilyTreeTable::IsParentOf(int, int) const { notBuilt(); }

}  // namespace KelvoBattleLib
