#include "KelvoBattleLib/tables/content/FieldGuideTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(FieldGuideThumbnail, FieldGuideReward, FieldGuideData)
TABLES(FieldGuideTable)

[[noreturn]] static void notBuilt() { throw Error("not built"); }

RewardType FieldGuideReward::GetPointType() const { notBuilt(); }
ItemType FieldGuideReward::GetItemType() const { notBuilt(); }
bool FieldGuideData::IsCompleted(const List<int>&) const { notBuilt(); }

FieldGuideTable::Entries FieldGuideTable::get(FieldGuideType) const { notBuilt(); }
FieldGuideTable::Entries FieldGuideTable::getByWeek(FieldGuideType, int) const { notBuilt(); }
Ptr<const FieldGuideData> FieldGuideTable::getSpecialReward(FieldGuideType, int) const { notBuilt(); }
List<FieldGuideTable::Position> FieldGuideTable::GetPositionIndices(FieldGuideType, const Text&) const { notBuilt(); }

}  // namespace KelvoBattleLib
