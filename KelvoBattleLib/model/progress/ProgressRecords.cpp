/*
 * Holds a character's lasting progress: achievements and daily missions, skills and masteries,
 * collections, and recipes. Constructors turn saved records into maps, sets and lists for quick
 * lookup, and the sync methods transfer these with a count ahead of the elements. AchievementInfo
 * keeps the records themselves and returns them from its setters, so callers share them with the
 * map. Requirements and point costs aren't stored but looked up in the tables on each query.
 */
#include "KelvoBattleLib/model/progress/ProgressRecords.h"

#include "KelvoBattleLib/model/progress/SyncCounts.h"
#include "KelvoBattleLib/tables/content/SettingsTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"
#include "KelvoBattleLib/tables/quests/AchievementTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"

namespace KelvoBattleLib {

RECORDS(AchievementSchemaBase, SkillSchema, MasterySchema, SkillInfo, CollectingSchema)

// --- achievements and daily missions

bool AchievementSchemaBase::isCompletable() const {
  auto row = Data::row<AchievementTable>(subId);
  // step is the index of the next reward, so it has to be checked before getReqNum() uses it. With
  // requirements 10 and 50, progress 50 at step 1 can be claimed. At step 2 nothing is left, and
  // isCompleted() becomes true.
  return row && step < row->getStepCount() && progress >= row->getReqNum(step);
}

bool AchievementSchemaBase::isCompleted() const {
  auto row = Data::row<AchievementTable>(subId);
  return row && step == row->getStepCount();
}

template <class T>
AchievementInfo<T>::AchievementInfo(uint64_t team, const List<Ref<T>>& schemas) : teamId(team) {
  // emplace() keeps the first record if two have the same id.
  for (auto& info : schemas) infos.emplace(info->subId, info);
}

template <class T>
Ref<T> AchievementInfo<T>::find(int achievementId) const {
  auto info = infos.find(achievementId);
  return info == infos.end() ? nullptr : info->second;
}

template <class T>
Ref<T> AchievementInfo<T>::findOrAdd(int achievementId) {
  // operator[] inserts a null reference for a new id. It is filled immediately through the
  // reference, so that loops over infos don't meet a null record.
  auto& info = infos[achievementId];
  if (!info) info = make<T>(teamId, achievementId);
  return info;
}

template <class T>
int AchievementInfo<T>::getProgress(int achievementId) const {
  auto info = find(achievementId);
  return info ? info->progress : 0;
}

template <class T>
Ref<T> AchievementInfo<T>::setProgress(int achievementId, int val) {
  auto info = find(achievementId);
  // A missing record doesn't count as unchanged: it is created and returned even if val is 0.
  if (info && info->progress >= val) return nullptr;
  if (!info) info = findOrAdd(achievementId);
  info->progress = val;
  return info;
}

template <class T>
Ref<T> AchievementInfo<T>::addProgress(int achievementId, int val) {
  auto info = findOrAdd(achievementId);
  // Added in 64 bits, so that the sum can't overflow before toInt() converts it. Unlike
  // setProgress(), this lowers the progress if val is negative.
  info->progress = toInt(int64_t(info->progress) + val);
  return info;
}

template <class T>
int AchievementInfo<T>::getStep(int achievementId) const {
  auto info = find(achievementId);
  return info ? info->step : 0;
}

template <class T>
Ref<T> AchievementInfo<T>::setStep(int achievementId, int step) {
  auto info = findOrAdd(achievementId);
  // Stored without comparison, so a step can also go back.
  info->step = step;
  return info;
}

template <class T>
List<int> AchievementInfo<T>::GetAllIds() const {
  List<int> ids = empty;
  for (auto& [id, info] : infos) ids.add(id);
  return ids;
}

template <class T>
bool AchievementInfo<T>::canReceiveReward(AchievementTaskType taskType, int limitCount) const {
  auto table = Data::table<AchievementTable>();
  auto mission = table ? table->GetDailyMissionByType(taskType) : nullptr;
  return !mission || getProgress(mission->id) >= limitCount;
}

template <class T>
void AchievementInfo<T>::sync(ISynchronizer& s) {
  // Only meaningful when writing; the reader receives the number in the next line.
  int count = int(infos.size());
  s("count", count);
  if (s.reading()) {
    infos.clear();
    for (int i = 0; i < count; ++i) {
      Ref<T> info;
      s("info", info);
      // Null records are skipped. A repeated id is an error, since emplace() would otherwise
      // silently discard the second record.
      if (info && !infos.emplace(info->subId, info).second)
        throw Error(format("duplicate achievement {0}", info->subId));
    }
  } else {
    for (auto& [id, info] : infos) s("info", info);
  }
}
// The member functions are defined in this file, and the header declares these instantiations
// extern. Another record type needs a line in both places.
template struct AchievementInfo<AchievementSchema>;
template struct AchievementInfo<DailyMissionSchema>;

// --- skills and masteries

SkillInfo::SkillInfo(const List<Ref<SkillSchema>>& skills, const List<Ref<MasterySchema>>& masteries) {
  // Goes through the setter, so a saved skill type outside 0 to 255 makes the constructor throw.
  for (auto& skill : skills) SetSkillLevel(skill->subId, skill->level);
  for (auto& mastery : masteries) SetMasteryLevel(mastery->subId, mastery->level);
}

// Compares the type with its value after conversion. 300 becomes 44 and -1 becomes 255, so both
// are rejected instead of being mistaken for another skill.
static bool fitsInByte(int skillType) { return skillType == uint8_t(skillType); }

// An impossible type simply reads as level 0, whereas SetSkillLevel() throws for it.
uint8_t SkillInfo::GetSkillLevel(int skillType) const {
  return fitsInByte(skillType) ? skillLevels.get(uint8_t(skillType)) : 0;
}

void SkillInfo::SetSkillLevel(int skillType, uint8_t lv) {
  if (!fitsInByte(skillType)) throw Error(format("skill type {0} is out of range (0 to 255)", skillType));
  skillLevels.set(uint8_t(skillType), lv);
}

int SkillInfo::GetTotalSkillLevel() const {
  int total = 0;
  for (auto [type, level] : skillLevels) total += level;
  return total;
}

int SkillInfo::GetTotalUsedSkillPoints() const {
  int points = 0;
  // The table returns the points for reaching a level from the start, so one lookup per skill is
  // enough.
  for (auto [type, level] : skillLevels) points += Data::table<SettingsTable>()->getTotalUsedSkill(level);
  return points;
}

int SkillInfo::GetTotalUsedMasteryPoints() const {
  return masteryLevels.sum([](int level) { return Data::table<SettingsTable>()->getTotalUsedMastery(level); });
}

void SkillInfo::ForEachSkill(Visit action) const {
  // Iterates over a copy, so action may change skillLevels without disturbing the loop. It sees
  // the levels as they were at the start.
  for (auto [type, level] : Dict(skillLevels))
    if (level != 0) action(type, level);
}

void SkillInfo::ForEachMastery(Visit action) const {
  // Reads the size and the level anew in each pass, so changes that action makes to later
  // masteries are seen.
  for (int type = 0; type < masteryLevels.size(); ++type)
    if (uint8_t level = masteryLevels[type]) action(type, level);
}

// --- collections and recipes

CollectionInfo::CollectionInfo(const List<Ref<CollectionSchema>>& completed, const List<Ref<CollectingSchema>>& open) {
  for (auto& c : completed) collected.add(c->subId);
  // The position in the list is the material's index, so GetCollectingCount(id, 2) returns count2.
  for (auto& c : open) SetCollectionImprinteds(c->subId, {c->count0, c->count1, c->count2, c->count3, c->count4});
}

List<int> CollectionInfo::GetCollected() const {
  List<int> ids = empty;
  for (int id : collected) ids.add(id);
  return ids;
}

// Dropping the counts keeps a collection from being both completed and in progress.
void CollectionInfo::AddCollected(int collectionId) {
  collected.add(collectionId);
  RemoveCollecting(collectionId);
}

// Also discards imprinted materials, so the collection starts from nothing.
void CollectionInfo::RemoveCollected(int collectionId) {
  collected.remove(collectionId);
  RemoveCollecting(collectionId);
}

void CollectionInfo::sync(ISynchronizer& s) {
  // The number of open collections, not of completed ones. It is sent ahead of collected, while
  // the pairs it counts come last.
  int count = collectingCounts.size();
  s.all("count, collected", count, collected);
  syncCounts(s, "k, v", count, collectingCounts);
}

void CraftInfo::sync(ISynchronizer& s) {
  int count = availables.size();
  s("count", count);
  if (s.reading()) {
    // Received recipes replace the present ones instead of being added to them.
    availables = empty;
    for (int i = 0, id = 0; i < count; ++i) {
      s("k", id);
      availables.add(id);
    }
  } else {
    for (int id : availables) s("k", id);
  }
}

CraftInfo::CraftInfo(const List<Ref<CraftAvailableSchema>>& learned) {
  for (auto& recipe : learned) AddAvailable(recipe->subId);
}

// Ignores disabled, so a recipe can be visible to everybody here while IsAvailable() still refuses
// it.
bool CraftInfo::IsBasisLearned(int craftId) {
  auto recipe = Data::row<CraftTable>(ItemType(craftId));
  return recipe && !recipe->hide;
}

bool CraftInfo::IsAvailable(int craftId) const {
  auto recipe = Data::row<CraftTable>(ItemType(craftId));
  // A learned recipe is available even if its row is hidden, disabled or missing; those conditions
  // only limit recipes that the character hasn't learned.
  return (recipe && !recipe->hide && !recipe->disabled) || availables.has(craftId);
}

}  // namespace KelvoBattleLib
