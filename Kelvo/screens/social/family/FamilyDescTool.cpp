/*
 * Looks up the names of relations and member types in the localised strings, and turns the buffs
 * of a family table row into text.
 */
#include "Kelvo/screens/social/family/FamilyDescTool.h"

#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "KelvoBattleLib/tables/content/FamilyTables.h"
#include "KelvoBattleLib/tables/Data.h"

namespace Kelvo::FamilyDescTool {

Text BuildName(int id) { return LocalStringMgr::getString("familynames", std::to_string(id)); }
Text BuildTypeName(FamilyMemberType type) { return LocalStringMgr::getString("familytypes", toText(type)); }

Text BuildFamilyBufText(int id) {
  auto row = Data::row<FamilyTable>(id);
  // An id without a row gives the same text as a row without buffs.
  if (!row) return "---";
  return join(row->buffs.convertAll([](auto& buff) { return MonsterDescTool::BuildBufText(*buff); }), "\n", "---");
}

}  // namespace Kelvo::FamilyDescTool
