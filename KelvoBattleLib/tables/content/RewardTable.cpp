/*
 * Reads and writes the reward tables, draws from them and checks them. RewardData::sync turns the
 * lines of a table into two lists: points, which are plain amounts, and items, whose entries name
 * an item, pet, vehicle, group or another reward. pick draws one entry by weight, while
 * pickEachProbability draws for each entry on its own. Entries that name another reward are
 * followed by anyEntry, on which isHaveProb and IsIncludedInReward are built.
 */
#include "KelvoBattleLib/tables/content/RewardTable.h"

#include <algorithm>

#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/JsonSerialize.h"
#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/items/StrengthenTables.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace KelvoBattleLib {

RECORDS(RewardPoint, RewardItem)

template <>
std::unique_ptr<ILoader> loaderOf<RewardTable>() {
  return std::make_unique<CsvFolderLoader<RewardTable>>("RewardDatas");
}

// --- RewardTypeUtil

struct PointNames {
  RewardType points = RewardType::None;
  RewardItemType inTables = RewardItemType::None;
  ItemType item = ItemType::None;
};
// item stays None for points that have no item form. Points without a line here would be taken for
// a group by syncTarget.
static constexpr PointNames pointNames[] = {
    {RewardType::Exp, RewardItemType::Exp},
    {RewardType::Gold, RewardItemType::Gold, ItemType::Gold},
    {RewardType::Crystal, RewardItemType::Crystal, ItemType::Crystal},
    {RewardType::Mileage, RewardItemType::Mileage},
    {RewardType::Topaz, RewardItemType::Topaz, ItemType::Topaz},
    {RewardType::WarpPoint, RewardItemType::WarpPoint, ItemType::Warppoint},
    {RewardType::ArenaPoint, RewardItemType::ArenaPoint},
    {RewardType::SkyLight, RewardItemType::SkyLight, ItemType::SkyLight},
};

template <class T>
static PointNames namesOf(T PointNames::* name, T value) {
  auto* found = std::ranges::find(pointNames, value, name);
  // Exp, Mileage and ArenaPoint all have None as item, so without the check on None,
  // pointsOf(ItemType::None) would return Exp, the first of them.
  return found != std::end(pointNames) && value != T::None ? *found : PointNames();
}

RewardType RewardTypeUtil::Convert(RewardItemType type) { return namesOf(&PointNames::inTables, type).points; }
RewardItemType RewardTypeUtil::Convert(RewardType type) { return namesOf(&PointNames::points, type).inTables; }
ItemType RewardTypeUtil::itemOf(RewardType type) { return namesOf(&PointNames::points, type).item; }
RewardType RewardTypeUtil::pointsOf(ItemType type) { return namesOf(&PointNames::item, type).points; }

// --- reading and writing table lines

// One cell with a strengthening level, or with the id of a StrengthenProbTable row that picks one.
static void syncStrengthen(ISynchronizer& s, RewardItem& item) {
  Text cell = item.strengthenProbId;
  if (!s.reading() && cell.isEmpty()) cell = std::to_string(item.strengthen);
  s("strengthen", cell);
  if (!s.reading()) return;
  int level = 0;
  // strengthen is a uint8_t, so "7" is level 7, while "256" and "abc" are kept as ids. A row id
  // that is itself a number from 0 to 255 could never be reached.
  bool isLevel = tryParse(cell, level) && level >= 0 && level <= 255;
  item.strengthen = isLevel ? uint8_t(level) : 0;
  item.strengthenProbId = isLevel ? Text() : cell;
}

// The cells of an entry after the one that names its item, pet, vehicle or group.
static void syncOdds(ISynchronizer& s, RewardItem& item) {
  s.all("prob, min, max", item.prob, item.min, item.max);
  syncStrengthen(s, item);
  s("period", item.period);
  Cells::of(s).skip(1);
  s.all("flags, flagProb, flagMin, flagMax, raceTypes", item.flags, item.flagProb, item.flagMin, item.flagMax,
        item.raceTypes);
}

// The cell with the item, pet, vehicle or group of an entry, in all lines but the first. Returns false for points,
// which have none, and for an empty entry.
static bool syncTarget(ISynchronizer& s, RewardItem& item) {
  using enum RewardItemType;
  switch (item.type) {
    case Item:
      s("itemType", item.itemType);
      return true;
    case Pet:
      s("petId", item.petId);
      return true;
    case Vehicle:
      s("vehicleId", item.vehicleId);
      return true;
    default:
      // Types that Convert knows, such as Gold, are points and have no target. The remaining ones,
      // such as PetGroup or Reward, keep their target in group.
      if (item.type == None || RewardTypeUtil::Convert(item.type) != RewardType::None) return false;
      s("group", item.group);
      return true;
  }
}

// A line can hold several entries side by side. The loop goes on after each entry with a target,
// and a points entry or an empty type ends the line.
static void readEntries(ISynchronizer& s, RewardData& row) {
  while (true) {
    auto item = make<RewardItem>();
    item->min = item->max = 1;
    s("type", item->type);
    if (syncTarget(s, *item)) {
      syncOdds(s, *item);
      row.items.add(item);
      continue;
    }
    if (auto type = RewardTypeUtil::Convert(item->type); type != RewardType::None) {
      // Skips the target and prob cells that points don't use, so that min and max come from the
      // same columns as in an item entry.
      Cells::of(s).skip(2);
      s.all("min, max", item->min, item->max);
      row.points.add(make<RewardPoint>(type, item->min, item->max));
    }
    return;
  }
}

// Reads the points that have columns of their own in the first line.

static void readPoints(ISynchronizer& s, RewardData& row) {
  using enum RewardType;
  Amount exp;
  s("exp", exp);
  if (exp.val != 0) {
    // A rate is kept apart from the fixed amount: a plain 150 gives min = max = 150 and rate 0,
    // while a rate of 0.5 gives min = max = 0 and rate 0.5.
    auto fixed = exp.type == Amount::Type::RATE ? 0 : toLong(exp.val);
    row.points.add(make<RewardPoint>(Exp, fixed, fixed, exp.type == Amount::Type::RATE ? exp.val : 0));
  }
  int topaz = 0, goldMin = 0, goldMax = 0;
  s.all("topaz, goldMin, goldMax", topaz, goldMin, goldMax);
  if (topaz >= 1) row.points.add(make<RewardPoint>(Topaz, topaz, topaz));
  // A goldMax below goldMin is raised to it: goldMin 100 with goldMax 0 gives exactly 100.
  if (goldMin >= 1) row.points.add(make<RewardPoint>(Gold, goldMin, std::max(goldMin, goldMax)));
}

// Removes the first point of this type from the points that aren't written yet, and returns it.
static RewardPoint takePoint(List<Ref<const RewardPoint>>& left, RewardType type) {
  int at = left.indexIf([&](auto& point) { return point->type == type; });
  if (at < 0) return {};
  auto point = *left[at];
  left.removeAt(at);
  return point;
}

// Takes at most one point of each of these types for the first line. A second Gold, for instance,
// stays in left and gets a line of its own in sync.
static void writePoints(ISynchronizer& s, List<Ref<const RewardPoint>>& left) {
  auto exp = takePoint(left, RewardType::Exp);
  auto topaz = takePoint(left, RewardType::Topaz);
  auto gold = takePoint(left, RewardType::Gold);
  Amount amount(exp.rate > 0 ? Amount::Type::RATE : Amount::Type::POINT, exp.rate > 0 ? exp.rate : float(exp.min));
  s.all("exp, topaz, goldMin, goldMax", amount, topaz.min, gold.min, gold.max);
}

// Only the column form has the layout below. Reading takes points and items from the first line
// and further entries from the following ones; writing leaves the first line without items and
// gives each item its own line.
void RewardData::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  auto& line = Cells::of(s);
  s.all("id, chestIcon", id, chestIcon);
  if (s.reading()) {
    points = empty;
    items = empty;
    readPoints(s, *this);
    s.all("questScrollRewardId, questScrollProb, pickType", questScrollRewardId, questScrollProb, pickType);
    while (true) {
      auto item = make<RewardItem>();
      item->type = RewardItem::Type::Item;
      s("itemType", item->itemType);
      // Entries in the first line have no type cell, so they are items by definition, and the
      // first one without an item type ends them.
      if (item->itemType == ItemType::None) break;
      syncOdds(s, *item);
      items.add(item);
    }
    while (line.nextLine()) readEntries(s, *this);
    return;
  }
  auto left = points;
  writePoints(s, left);
  s.all("questScrollRewardId, questScrollProb, pickType", questScrollRewardId, questScrollProb, pickType);
  for (auto& entry : items) {
    auto item = *entry;
    line.nextLine();
    s("type", item.type);
    syncTarget(s, item);
    syncOdds(s, item);
  }
  for (auto& entry : left) {
    auto point = *entry;
    auto type = RewardTypeUtil::Convert(point.type);
    line.nextLine();
    s("type", type);
    line.skip(2);
    s.all("min, max", point.min, point.max);
  }
}

// --- random picks

int64_t RewardPoint::getValue(MersenneTwister& random) const { return min == max ? min : random.Next(min, max + 1); }

Ptr<const ItemData> RewardItem::itemData() const { return Data::GetItemData(itemType); }

// Without an id the fixed level applies, and an id without a row gives level 0. The slot number is
// Num1 in both cases.
std::pair<uint8_t, OptionSlotNum> RewardItem::GetStrengthenAndOptionSlotNum(MersenneTwister& random,
                                                                            GradeType grade) const {
  if (strengthenProbId.isEmpty()) return {strengthen, OptionSlotNum::Num1};
  auto row = Data::row<StrengthenProbTable>(strengthenProbId);
  if (!row) return {0, OptionSlotNum::Num1};
  auto level = row->PickStrengthen(random);
  return {level, std::max(row->PickOptionSlotNum(grade), OptionSlotNum::Num1)};  // -1 if no weight was picked
}

// Draws one entry with prob as its weight, so the values needn't add up to 1. With weights 1 and 3
// the total is 4; a random 0.5 gives left = 2, which isn't below 1, so 1 is taken off, and the
// remaining 1 is below 3: the second entry wins.
Ptr<const RewardItem> RewardData::pick(MersenneTwister& random, RaceType race) const {
  float total = 0;
  for (auto& item : items)
    if (item->CheckRaceType(race)) total += item->prob;
  float left = total * random.NextFloat();
  for (auto& item : items) {
    if (!item->CheckRaceType(race)) continue;
    if (left < item->prob) return item.get();
    left -= item->prob;
  }
  // Reached if no entry fits the race or the weights are all 0, so callers have to expect null.
  return nullptr;
}

// Each entry that fits the race gets its own draw, so the result can hold none, one or several.
// Entries for other races use up no random number.
List<Ptr<const RewardItem>> RewardData::pickEachProbability(RaceType race, MersenneTwister& random) const {
  List<Ptr<const RewardItem>> won = empty;
  for (auto& item : items)
    if (item->CheckRaceType(race) && item->prob > random.NextFloat()) won.add(item.get());
  return won;
}

// --- nested rewards

// A reward and the rewards that contain it, innermost first. Used to detect cycles.
struct RewardChain {
  const RewardData& reward;
  const RewardChain* outer;
};

// Walks the entries depth first; the contents of a nested reward come before the entry that names
// it. Chances multiply on the way: an entry with prob 0.2 in a reward that was entered with 0.5 is
// tested with 0.1. The walk stops at the first entry that passes the test.
static bool anyEntry(const RewardData& reward, FunctionRef<bool(const RewardItem&, float)> test, float prob = 1,
                     const RewardChain* outer = nullptr) {
  for (auto* around = outer; around; around = around->outer) {
    if (&around->reward != &reward) continue;
    Logger::error("[RewardTable] a reward contains itself: " + reward.id);
    // Ends only this branch: the entry that led back here is still tested itself, and the search
    // goes on after it.
    return false;
  }
  RewardChain chain{reward, outer};
  return reward.items.any([&](auto& item) {
    float chance = item->prob * prob;
    if (item->type == RewardItem::Type::Reward)
      if (auto inner = Data::row<RewardTable>(item->group); inner && anyEntry(*inner, test, chance, &chain))
        return true;
    return test(*item, chance);
  });
}
bool RewardData::anyEntry(FunctionRef<bool(const RewardItem& entry, float prob)> test) const {
  return KelvoBattleLib::anyEntry(*this, test);
}

static List<Ptr<const ItemData>> itemsOfGroup(const Text& group) {
  auto items = Data::table<ItemTable>();
  return items ? items->getItemsByGroup(group) : nullptr;
}

// Goes by the entry's own prob, not by the multiplied one. Pets, vehicles and their groups don't
// count. A Reward entry doesn't either, but anyEntry has already visited its contents.
bool RewardData::isHaveProb() const {
  return anyEntry([](const RewardItem& item, float) {
    if (item.prob >= 1) return false;
    using enum RewardItemType;
    switch (item.type) {
      case Item: {
        auto row = item.itemData();
        return row && !row->disabled;
      }
      case ItemGroup:
      case ItemGroupQuest:
      case ItemGroupStore:
        return !itemsOfGroup(item.group).isEmpty();
      default:
        return false;
    }
  });
}

// Looks only at the reward's own entries, not at those of nested rewards.
bool RewardTable::IsPeriodReward(const Text& rewardId) const {
  auto reward = Get(rewardId);
  return reward && reward->items.any([](auto& item) { return item->period >= 1; });
}

bool RewardTable::IsIncludedInReward(const RewardData& reward, const ItemData& item) const {
  return reward.anyEntry([&](const RewardItem& entry, float) {
    // An entry without a group is matched by item id alone.
    return (!entry.group.isEmpty() && item.groups.contains(entry.group)) || entry.itemType == item.id;
  });
}
bool RewardTable::IsIncludedInReward(const Text& rewardId, const ItemData& item) const {
  auto reward = Get(rewardId);
  return reward && IsIncludedInReward(*reward, item);
}
bool RewardTable::IsIncludedInReward(const ISpawnInfoData& spawn, const ItemData& item) const {
  return spawn.rewardIds.any([&](auto& id) { return IsIncludedInReward(id, item); }) ||
         IsIncludedInReward(spawn.rewardIdByDice, item) || IsIncludedInReward(spawn.rewardIdByRank, item);
}

// --- checks

namespace {

// found and givesNothing are both true for a group that exists but is empty: its name is right,
// yet it adds nothing to the reward.
struct Target {
  bool found;
  bool givesNothing;  // unknown, or a group without any entries
  std::string name;
  std::string_view table;
};

template <class Table>
Target targetInGroup(const RewardItem& item) {
  auto rows = Data::table<Table>()->getListsByGroup(item.group);
  return {!rows.isAbsent(), rows.isEmpty(), item.group.str(), typeName<Table>()};
}

Target targetOf(const RewardItem& item) {
  auto single = [](bool found, std::string name, std::string_view table) {
    return Target{found, !found, std::move(name), table};
  };
  using enum RewardItemType;
  switch (item.type) {
    case Item:
      return single(bool(item.itemData()), TovakCoreLib::toText(item.itemType), "ItemTable");
    case Pet:
      return single(bool(Data::GetPetData(item.petId)), item.petId.str(), "PetTable");
    case Vehicle:
      return single(bool(Data::GetVehicleData(item.vehicleId)), item.vehicleId.str(), "VehicleTable");
    case PetGroup:
      return targetInGroup<PetTable>(item);
    case VehicleGroup:
      return targetInGroup<VehicleTable>(item);
    case Reward:
      return single(bool(Data::row<RewardTable>(item.group)), item.group.str(), "RewardTable");
    case SystemSupport:
      return single(SystemSupport::getSupportType(item.group) != SystemSupport::SupportType::None, item.group.str(),
                    "SystemSupport");
    default: {
      // An absent list means an unknown group, an empty one a known group without items.
      auto items = itemsOfGroup(item.group);
      return {!items.isAbsent(), items.isEmpty(), item.group.str(), "ItemTable"};
    }
  }
}

}  // namespace

// Returns false if the target of an entry is missing. A reward that gives nothing is only logged,
// which doesn't change the result.
bool RewardData::checkError() const {
  bool good = true, gives = !points.isEmpty();
  for (auto& item : items) {
    auto target = targetOf(*item);
    gives |= !target.givesNothing;
    if (target.found) continue;
    good = false;
    Logger::error(format("{0} {1} {2} is not found in {3}", id, item->type, target.name, target.table));
  }
  if (gives) return good;
  if (id == "Weapon_101_up") return true;  // empty on purpose
  auto entries = items.convertAll(
      [](auto& item) { return JsonSerialize::serializeToJson(*item, {.ignoreNull = true, .ignoreDefault = true}); });
  Logger::error(id + " is EMPTY! [" + join(entries, ",") + "]");
  return good;
}

}  // namespace KelvoBattleLib
