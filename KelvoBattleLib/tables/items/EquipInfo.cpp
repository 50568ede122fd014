/*
 * Reads and writes a model part, as positional columns or as named fields.
 */
#include "KelvoBattleLib/tables/items/EquipInfo.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

void EquipInfo::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  s("partType", partType);
  // Both kinds of part share one column; partType must be synced first to choose its meaning.
  partType == PartType::FacialAni ? s("facialAni", facialAni) : s("resrcPath", resrcPath);
  s.all("attachto, makeChildIdentity, pos, rot, scale", attachto, makeChildIdentity, pos, rot, scale);
  if (s.reading() && attachto == List<Text>{"0"}) attachto = nullptr;
}

}  // namespace KelvoBattleLib
