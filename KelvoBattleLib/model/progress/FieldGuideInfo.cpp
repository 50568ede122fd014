/*
 * Sorts a character's weekly records into current and expired ones, derives the completed, counted
 * and rewarded entries from them, and draws the pools from which each week's entries are offered.
 * UpdateSeasonInfo() has to come first for saved records, because it sets the week by which
 * UpdateDatas() sorts and the count queries filter. ClearMission() sends its new record through
 * UpdateDatas() too, so the derived sets are rebuilt in one place. The pools don't belong to a
 * character: UpdateSeedData() fills them for the calling thread, and GetOffered() turns their
 * indices back into table entries.
 */
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"

#include <algorithm>

#include "KelvoBattleLib/model/progress/SyncCounts.h"
#include "KelvoBattleLib/tables/content/FieldGuideTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/random/SubtractiveRandom.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {

RECORDS(FieldGuideInfoSchema)

void FieldGuideInfoSchema::SetCount(int index, int val) {
  // ClearMission() passes every target of a row, so a sixth one is dropped here instead of being
  // written past the array.
  if (index >= 1 && index <= int(counts.size())) counts[index - 1] = val;
}

void FieldGuideInfo::sync(ISynchronizer& s) {
  // When writing, this tells the reader how many pairs follow. When reading, the received number
  // replaces it before syncCounts() uses it, so it has to stay ahead of the pairs.
  int count = completing.size();
  s.all("_infos, huntCount, completed_hunt", infos, count, completed);
  syncCounts(s, "hunt_k, hunt_v", count, completing);
  s.all("element_rewarded_hunt, special_rewarded_hunt", elementRewarded, specialRewarded);
}

// --- records of a week

void FieldGuideInfo::UpdateSeasonInfo(const SeasonInfo& season) {
  seasonInfo = season;
  // Has to be set before UpdateDatas(), which compares the week of each record with it.
  weeks = CheckWeek(TimeUtil::getGameDay());
  UpdateDatas(savedInfos_);
}

void FieldGuideInfo::DelAll() {
  infos = empty;
  completing = empty;
  completed = elementRewarded = specialRewarded = empty;
}

void FieldGuideInfo::Reset() {
  DelAll();
  expiredList = empty;
}

void FieldGuideInfo::UpdateDatas(List<Ref<FieldGuideInfoSchema>> fieldGuideInfos) {
  // Returns before Reset(), so that an empty list leaves the present state alone instead of
  // erasing it.
  if (fieldGuideInfos.isEmpty()) return;
  Reset();
  for (auto& info : fieldGuideInfos) {
    if (info->week == weeks)
      infos.set(info->subId, info);
    else
      expiredList.add(info);
  }
  for (auto [id, info] : infos) {
    // Comes before the row lookup, so a claimed reward is remembered even if the table no longer
    // has the entry. Such an entry gets neither counts nor completion.
    if (info->rewarded) elementRewarded.add(id);
    auto row = Data::row<FieldGuideTable>(id);
    if (!row) continue;
    // Holds all five counts even if the entry has fewer targets: a single target at 4 gives {4, 0,
    // 0, 0, 0}.
    List<int> counts(info->counts.begin(), info->counts.end());
    if (row->IsCompleted(counts)) {
      info->completed = true;
      completed.add(id);
    } else {
      completing.set(id, counts);
    }
    if (row->specialreward) specialRewarded.add(id);
  }
}

Ref<FieldGuideInfoSchema> FieldGuideInfo::UpdateSchema(int id, int week, const List<int>& completings) {
  // A reference to the slot in infos, so the assignment below also stores the new record. An
  // existing record keeps its week; the parameter matters only on creation.
  auto& info = infos.getOrAdd(id);
  if (!info) {
    info = make<FieldGuideInfoSchema>(0, id);
    info->week = week;
  }
  for (int i = 0; i < int(info->counts.size()); ++i) info->counts[i] = completings.get(i);
  info->completed = !completings.contains(0);
  return info;
}

Ref<FieldGuideInfoSchema> FieldGuideInfo::ClearMission(uint64_t team, int id) {
  auto row = Data::row<FieldGuideTable>(id);
  if (!row) return nullptr;
  auto cleared = make<FieldGuideInfoSchema>(team, id);
  // The current week rather than the row's, since UpdateDatas() would otherwise move the record to
  // expiredList.
  cleared->week = weeks;
  cleared->completed = true;
  // Fills in exactly the required counts, so that UpdateDatas() finds the entry completed by its
  // own check.
  for (int i = 0; i < row->thumbnails.size(); ++i) cleared->SetCount(i + 1, row->thumbnails[i]->count);

  // Holds the other records of the current week plus the new one, which replaces any older record
  // of this entry. Expired records aren't included, so expiredList is empty afterwards. The list
  // has at least one element, hence UpdateDatas() doesn't return early.
  List<Ref<FieldGuideInfoSchema>> list = empty;
  for (auto [other, info] : infos)
    if (other != id) list.add(info);
  list.add(cleared);
  // Copied before UpdateDatas(), which clears both sets.
  auto rewarded = elementRewarded, special = specialRewarded;
  UpdateDatas(list);
  // The records don't contain rewards claimed since they were loaded.
  for (int other : rewarded) elementRewarded.add(other);
  for (int other : special) specialRewarded.add(other);
  return cleared;
}

bool FieldGuideInfo::IsMatchWeek(int id) const {
  auto row = Data::row<FieldGuideTable>(id);
  return !row || row->week == weeks;
}

// --- counts and rewards

List<int> FieldGuideInfo::AddCompletings(int id, int index, int addCount, int maxValue, int minValue) {
  auto counts = GetCompletings(id);
  // Added in 64 bits, so that a huge addCount can't overflow before the limits apply. With limits
  // 0 and 100, a count of 5 plus -9 gives -4, which is stored as 0.
  int64_t count = int64_t(counts.get(index)) + addCount;
  counts.set(index, int(std::min<int64_t>(std::max<int64_t>(count, minValue), maxValue)));
  return completing.set(id, counts);
}

bool FieldGuideInfo::IsCompleting(int id) const {
  auto* counts = completing.find(id);
  auto row = Data::row<FieldGuideTable>(id);
  // A list shorter than the targets means that some haven't been counted yet, so the entry is
  // unfinished without asking the row.
  return counts && row && (counts->size() < row->thumbnails.size() || !row->IsCompleted(*counts));
}

bool FieldGuideInfo::IsCompleting(int id, int index) const {
  int count = GetCompletingCount(id, index);
  auto row = Data::row<FieldGuideTable>(id);
  // A target that hasn't been started doesn't count as in progress. If 2 are required, the result
  // is true for 1 but false for 0 and 2.
  return count != 0 && row && row->thumbnails.has(index) && count < row->thumbnails[index]->count;
}

// Keeps an entry from being in both completed and completing. The record in infos isn't touched.
void FieldGuideInfo::AddCompleted(int id) {
  completed.add(id);
  completing.remove(id);
}

// Counts only entries of this week. Those of other weeks stay in the sets until new records arrive.
template <class Test>
static int countEntries(const Set<int>& ids, int week, Test test) {
  int count = 0;
  for (int id : ids) {
    auto row = Data::row<FieldGuideTable>(id);
    // Adds 1 or 0. The null check has to stay first, because the other conditions use the row.
    count += row && row->week == week && test(*row);
  }
  return count;
}

int FieldGuideInfo::GetCompletedCount(FieldGuideType type) const {
  return countEntries(completed, weeks, [&](auto& row) { return row.type == type; });
}
int FieldGuideInfo::GetElementRewardedCount(FieldGuideType type) const {
  return countEntries(elementRewarded, weeks, [&](auto& row) { return row.type == type && !row.specialreward; });
}

// --- weeks and their pools

int FieldGuideInfo::CheckWeek(int days) {
  auto table = Data::table<FieldGuideTable>();
  if (!table) return 1;
  int biggestWeek = 0;
  for (auto [id, row] : table->GetAll()) biggestWeek = std::max(biggestWeek, row->week);
  // The first case also avoids a modulo by zero. If the biggest week is 4, day 27 gives 27 / 7 % 4
  // + 1 = 4, and day 28 starts again at 1.
  return biggestWeek < 1 ? 1 : days / 7 % biggestWeek + 1;
}

bool FieldGuideInfo::CheckWeeks() const { return weeks == CheckWeek(TimeUtil::getGameDay()); }

// Thread-local, since a server that runs in the same process draws for other levels.
static thread_local std::array<List<int>, 2> fieldguideContainers;

// A pool is absent until UpdateSeedData() has run on this thread. A pool that was drawn but has no
// suitable entries is empty, not absent, and counts as available.
bool FieldGuideInfo::IsAvailableSeed() {
  return std::ranges::none_of(fieldguideContainers, [](auto& pool) { return pool.isAbsent(); });
}
const std::array<List<int>, 2>& FieldGuideInfo::GetFieldguideIndexList() { return fieldguideContainers; }

List<Ptr<const FieldGuideData>> FieldGuideInfo::GetOffered(FieldGuideType type, int week) {
  List<Ptr<const FieldGuideData>> offered = empty;
  // The pool's indices were drawn for the week that was current at that time. If the given week
  // has fewer entries, has() below skips the indices beyond its end.
  auto entries = Data::table<FieldGuideTable>()->getByWeek(type, week);
  for (int place : fieldguideContainers[int(type)])
    if (entries.has(place) && offered.size() < AddCntLimit) offered.add(entries[place]);
  return offered;
}

// Returns whether the level suffices to meet the first monster, or to wear the first item, that the entry lists.
static bool isWithinReach(const FieldGuideData& entry, int level) {
  if (entry.thumbnails.isEmpty()) return false;
  auto& target = *entry.thumbnails[0];
  if (entry.type == FieldGuideType::Hunt) {
    auto spawns = Data::table<SpawnInfoTable>();
    auto spawn = spawns ? spawns->find(RaceType(target.tid)) : nullptr;
    return spawn && spawn->level <= level;
  }
  auto item = Data::GetItemData(target.getItemType());
  // An item of rank 3 needs level 15.
  return item && item->rank * 5 <= level;
}

void FieldGuideInfo::UpdateSeedData(int newSeed, int level) {
  int week = CheckWeek(TimeUtil::getGameDay());
  auto table = Data::table<FieldGuideTable>();
  SubtractiveRandom random(newSeed);
  // The order matters: both types share one generator, so swapping them would change both pools
  // and break the match between client and server.
  for (auto type : {FieldGuideType::Hunt, FieldGuideType::Acquisition}) {
    auto entries = table ? table->getByWeek(type, week) : nullptr;
    // Draws even without entries, since the other type continues with the same generator.
    std::vector<bool> drawn(entries.size() + 1);
    // Draws with repetition, so a few entries of a long list are missed. The number of draws is
    // fixed, which leaves the generator in the same state for the next type. Without entries, the
    // additional element of drawn takes the result.
    for (int i = 0; i < 10000; ++i) drawn[random.Next(0, entries.size())] = true;

    auto& pool = fieldguideContainers[int(type)] = empty;
    // The level filters only after the draws, so characters of different levels still share the
    // same random sequence.
    for (int i = 0; i < entries.size(); ++i)
      if (drawn[i] && entries[i] && isWithinReach(*entries[i], level)) pool.add(i);
  }
}

}  // namespace KelvoBattleLib
