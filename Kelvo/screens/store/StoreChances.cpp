/*
 * Works out which contents a store box can give and with what chance, for display before a
 * purchase. of() starts from a store entry and GetRewardList() from a group or reward id; both
 * return lines that percent() turns into text. shownEntry() replaces a box by its only content
 * where the image table allows it. Lines are filtered by race, so the same box can list different
 * items for different characters.
 */
#include "Kelvo/screens/store/StoreChances.h"

#include <algorithm>

#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/presentation/ImgTables.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/base/Format.h"

namespace Kelvo::StoreChances {

using Lines = List<RewardItemInfo>;

static void addPoints(Lines& lines, const RewardData& row) {
  for (auto& point : row.points) lines.add(RewardItemInfo{.point = point.get()});
}

static Lines entriesOf(const RewardData& row, FunctionRef<bool(const RewardItem&)> isOffered) {
  // groupCount is the size of the whole row, including items that aren't offered to this race.
  // Only offered boxes advance `boxes`: in a row with box, item, box, the second box gets index 1.
  Lines lines = empty;
  int boxes = 0;
  for (auto& item : row.items) {
    if (!isOffered(*item)) continue;
    lines.add(RewardItemInfo{.item = item.get(),
                             .pickType = row.pickType,
                             .prob = item->prob,
                             .groupCount = row.items.size(),
                             .index = boxes,
                             .rwdID = row.id});
    boxes += !item->group.isEmpty();
  }
  if (row.pickType != RewardPickType::PickEach) return lines;
  // Weights of 3, 1 and 4 add up to 8 and become 0.375, 0.125 and 0.5. Items that were filtered
  // out don't count towards the sum. If all weights are 0, the chances stay 0 instead of dividing
  // by zero.
  float sum = 0;  // with PickEach, `prob` is a weight
  for (auto& line : lines) sum += line.prob;
  for (auto& line : lines) line.prob = sum > 0 ? line.prob / sum : 0;
  return lines;
}

Ptr<const RewardItem> onlyBox(const RewardData& row) {
  // The size is tested first, since items[0] exists only if the row isn't empty.
  bool isAlone = row.items.size() == 1 && isBox(row.items[0]->type) && !row.items[0]->group.isEmpty();
  return isAlone ? row.items[0].get() : nullptr;
}

static Lines membersOf(const Text& group, const auto& rows) {
  Lines lines = empty;
  for (auto& row : rows) lines.add(RewardItemInfo{.groupElement = row, .groupCount = rows.size(), .rwdID = group});
  return lines;
}

Lines GetRewardList(const Text& rewardID, RewardItemType type, RaceType race) {
  if (rewardID.isEmpty()) return empty;
  if (type == RewardItemType::PetGroup) return membersOf(rewardID, Data::table<PetTable>()->getListsByGroup(rewardID));
  if (type == RewardItemType::VehicleGroup)
    return membersOf(rewardID, Data::table<VehicleTable>()->getListsByGroup(rewardID));
  if (type == RewardItemType::Reward) {
    auto row = Data::row<RewardTable>(rewardID);
    if (!row) return empty;
    auto lines = entriesOf(*row, [race](auto& item) { return item.CheckRaceType(race); });
    addPoints(lines, *row);
    return lines;
  }
  // Any other type is looked up as an item group. If it has no items for this race, all its items
  // are listed.
  auto items = Data::table<ItemTable>()->getItemsByGroupAndRace(rewardID, race);
  return membersOf(rewardID, items.isEmpty() ? Data::table<ItemTable>()->getItemsByGroup(rewardID) : items);
}

Lines of(const StoreData& entry, RaceType race) {
  auto item = Data::GetItemData(entry.itemType);
  auto row = Data::row<RewardTable>(entry.rewardId1);
  if ((item && item->disabled) || !row) return empty;
  auto box = onlyBox(*row);
  // A lone box is opened right away, so players see its members and not one line for the box.
  // Otherwise entries without item data, such as pets, are offered to every race.
  auto lines = box ? GetRewardList(box->group, box->type, race)
                   : entriesOf(*row, [race](auto& one) { return !one.itemData() || one.CheckRaceType(race); });
  // These are the points of the outer row. A lone box of type Reward has already added its own.
  addPoints(lines, *row);
  return lines;
}

static RewardItemInfo::Member memberOf(const RewardItem& item) {
  // The first table that knows the entry wins. Without a match the variant stays empty, and
  // shownEntry() keeps the box.
  if (auto row = item.itemData()) return row;
  if (auto row = Data::row<PetTable>(item.petId)) return row;
  if (auto row = Data::row<VehicleTable>(item.vehicleId)) return row;
  return {};
}

RewardItemInfo shownEntry(const RewardItemInfo& info, RaceType race) {
  if (!info.item || info.item->group.isEmpty()) return info;
  auto& box = *info.item;
  auto pictures = info.rwdID;
  RewardItemInfo::Member member;
  if (box.type == RewardItemType::Reward) {
    auto row = Data::row<RewardTable>(box.group);
    Ptr<const RewardItem> only;
    for (auto& item : row ? row->items : List<Ref<const RewardItem>>()) {
      if (!item->raceTypes.contains(race)) continue;  // items for all races aren't considered
      // A second item for this race makes the content ambiguous, so the box stays as it is.
      if (only) return info;
      only = item.get();
    }
    if (!only) return info;
    if (!only->group.isEmpty()) pictures = only->group;
    member = memberOf(*only);
  } else if (auto members = GetRewardList(box.group, box.type, race); members.size() == 1) {
    member = members[0].groupElement;
  }
  // `pictures` is the id of the row that holds the box, or the inner group if the single item is
  // itself a box.
  auto row = Data::row<ImgRewardBoxTable>(pictures);
  if (!row || !row->IsOpend(info.index) || member.index() == 0) return info;
  // The copy keeps pickType, prob and groupCount, so percent() still gives the chance of the box.
  auto shown = info;
  shown.item = nullptr;
  shown.groupElement = member;
  shown.rwdID = box.group;
  return shown;
}

std::string percent(const RewardItemInfo& info) {
  if (info.point) return "100%";
  // Without a pickType, 4 entries give 1 / 4, shown as "25.000%". A prob of 0.3333333 becomes
  // "33.333%", and 1 becomes "100%" without decimals.
  float share = info.pickType != RewardPickType::Undefined ? info.prob : 1 / float(std::max(1, info.groupCount));
  float shown = share * 100;
  return format(shown >= 100 ? "{0}%" : "{0:F3}%", double(shown));
}

}  // namespace Kelvo::StoreChances
