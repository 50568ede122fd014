/*
 * Builds the indexes of the field guide once its rows are loaded, and converts names from the rows
 * to enumerators. OnPostLoadData separates normal entries from special rewards and notes where
 * each target occurs; the lookups by type, week and target read these indexes, so they find
 * nothing before it has run.
 */
#include "KelvoBattleLib/tables/content/FieldGuideTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

RECORDS(FieldGuideThumbnail, FieldGuideReward, FieldGuideData)
TABLES(FieldGuideTable)

// Converts a name to its enumerator. Logs an unknown name and returns false.
template <class E>
static bool findType(const Text& name, const char* expected, E& type) {
  int32_t value = 0;
  if (!enumNames<E>().find(name, true, value)) {
    Logger::error(name + " is Not Exist " + expected + "!!!! FieldGuideTable Error!");
    return false;
  }
  type = E(value);
  return true;
}

bool FieldGuideReward::TryGetPointType(RewardType& type) const {
  // Set first, because findType leaves the type alone on failure. A reward of the other kind stops
  // at the first condition, so its name isn't looked up or logged.
  type = RewardType::None;
  return isPointType && findType(kind, "Point RewardType", type);
}
bool FieldGuideReward::TryGetItemType(ItemType& type) const {
  type = ItemType::None;
  return !isPointType && findType(kind, "Item type", type);
}
RewardType FieldGuideReward::GetPointType() const {
  RewardType type;
  TryGetPointType(type);
  return type;
}
ItemType FieldGuideReward::GetItemType() const {
  ItemType type;
  TryGetItemType(type);
  return type;
}

bool FieldGuideData::IsCompleted(const List<int>& progress) const {
  // A count that is missing from the progress fails the comparison, and an entry without
  // thumbnails counts as completed.
  for (int i = 0; i < thumbnails.size(); ++i)
    if (progress.get(i) < thumbnails[i]->count) return false;
  return true;
}

void FieldGuideTable::OnPostLoadData(bool fromRawFiles) {
  // Emptied first, so that loading again doesn't add the same rows twice.
  datasByType_ = specialRewardType_ = empty;
  positionIndices_ = empty;
  for (auto& row : mutableRows()) {
    if (row->disabled) continue;
    (row->specialreward ? specialRewardType_ : datasByType_).getOrAdd(row->type).add(row.get());
    for (int i = 0; i < row->thumbnails.size(); ++i) {
      auto& target = asMutable(row->thumbnails[i]);
      // Targets of other types aren't item names, so looking them up would log errors.
      if (row->type == FieldGuideType::Acquisition) findType(target.tid, "ItemType", target.itemType_);
      if (!row->specialreward) positionIndices_.getOrAdd(row->type).getOrAdd(target.tid).add({row->id, i});
    }
  }
  DataTable::OnPostLoadData(fromRawFiles);
}

FieldGuideTable::Entries FieldGuideTable::getByWeek(FieldGuideType type, int week) const {
  Entries entries = empty;
  for (auto& entry : get(type))
    if (entry->week == week) entries.add(entry);
  return entries;
}

Ptr<const FieldGuideData> FieldGuideTable::getSpecialReward(FieldGuideType type, int week) const {
  return specialRewardType_.get(type).getIf([&](auto& entry) { return entry->week == week; });
}

List<FieldGuideTable::Position> FieldGuideTable::GetPositionIndices(FieldGuideType type, const Text& tid) const {
  auto* targets = positionIndices_.find(type);
  // A type without entries gives an absent list.
  return targets ? targets->get(tid) : nullptr;
}

}  // namespace KelvoBattleLib
