#pragma once
#include <map>

#include "KelvoBattleLib/model/Schemas.h"
#include "KelvoBattleLib/tables/content/AchievementTypes.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace KelvoBattleLib {

// The count of one achievement, which is its subId, and the steps whose reward was taken.
struct AchievementSchemaBase : TeamCombinedElementSchemaBase {
  TYPE_CODE(349)
  AchievementSchemaBase() = default;
  AchievementSchemaBase(uint64_t team, int achievementId, int count = 0)
      : TeamCombinedElementSchemaBase(team, achievementId), progress(count) {}

  int progress = 0;
  int step = 0;
  FIELDS(base<TeamCombinedElementSchemaBase>(this), progress, step)

  int achievementId() const { return subId; }
  bool isCompletable() const;  // the next step's reward may be taken
  bool isCompleted() const;    // all of them were
};
struct AchievementSchema final : AchievementSchemaBase {
  TYPE_CODE(350)
  using AchievementSchemaBase::AchievementSchemaBase;
};
struct DailyMissionSchema final : AchievementSchemaBase {
  TYPE_CODE(351)
  using AchievementSchemaBase::AchievementSchemaBase;
};

// A character's achievements, or its daily missions, by row id. Whatever sets a number adds a missing record.
template <class T>
struct AchievementInfo : Record {
  uint64_t teamId = 0;
  std::map<int, Ref<T>> infos;
  void sync(ISynchronizer& s) override;

  AchievementInfo() = default;
  AchievementInfo(uint64_t team, const List<Ref<T>>& schemas);
  int getProgress(int achievementId) const;
  Ref<T> setProgress(int achievementId, int val);  // only upwards; none when that changes nothing
  Ref<T> addProgress(int achievementId, int val);
  int getStep(int achievementId) const;
  Ref<T> setStep(int achievementId, int step);
  void Clear() { infos.clear(); }
  List<int> GetAllIds() const;
  // Whether the daily mission of a task type has come so far, or there is none.
  bool canReceiveReward(AchievementTaskType taskType, int limitCount) const;

 private:
  Ref<T> find(int achievementId) const;
  Ref<T> findOrAdd(int achievementId);
};
extern template struct AchievementInfo<AchievementSchema>;
extern template struct AchievementInfo<DailyMissionSchema>;

// The level of one skill, or of one mastery; its type is the subId.
struct SkillSchema final : TeamCombinedElementSchemaBase {
  TYPE_CODE(357)
  using TeamCombinedElementSchemaBase::TeamCombinedElementSchemaBase;
  uint8_t level = 0;
  FIELDS(base<TeamCombinedElementSchemaBase>(this), level)
};
struct MasterySchema final : TeamCombinedElementSchemaBase {
  TYPE_CODE(358)
  using TeamCombinedElementSchemaBase::TeamCombinedElementSchemaBase;
  uint8_t level = 0;
  FIELDS(base<TeamCombinedElementSchemaBase>(this), level)
};

struct SkillInfo : Record {
  using Visit = FunctionRef<void(int type, uint8_t level)>;

  Dict<uint8_t, uint8_t> skillLevels = empty;  // by skill type
  List<uint8_t> masteryLevels = empty;         // by mastery type
  FIELDS(skillLevels, masteryLevels)

  SkillInfo() = default;
  SkillInfo(const List<Ref<SkillSchema>>& skills, const List<Ref<MasterySchema>>& masteries);

  uint8_t GetSkillLevel(int skillType) const;  // 0 for a skill that the character hasn't learned
  void SetSkillLevel(int skillType, uint8_t lv);
  int GetTotalSkillLevel() const;
  int GetTotalUsedSkillPoints() const;
  void ResetSkillPoints() { skillLevels.clear(); }
  void ForEachSkill(Visit action) const;  // without those at level 0

  uint8_t GetMasteryLevel(int masteryType) const { return masteryLevels.get(masteryType); }
  void SetMasteryLevel(int masteryType, uint8_t lv) { masteryLevels.set(masteryType, lv); }
  Bytes BuildMasteries() const { return Bytes(masteryLevels.begin(), masteryLevels.end()); }
  int GetTotalMasteryLevel() const { return masteryLevels.sum(); }
  int GetTotalUsedMasteryPoints() const;
  void ResetMastery() { masteryLevels.clear(); }
  void ForEachMastery(Visit action) const;  // without those at level 0
};

// A completed collection, which is its subId.
struct CollectionSchema final : TeamCombinedElementSchemaBase {
  TYPE_CODE(363)
  using TeamCombinedElementSchemaBase::TeamCombinedElementSchemaBase;
};
// Materials that an open collection has.
struct CollectingSchema final : TeamCombinedElementSchemaBase {
  TYPE_CODE(361)
  using TeamCombinedElementSchemaBase::TeamCombinedElementSchemaBase;
  int count0 = 0, count1 = 0, count2 = 0, count3 = 0, count4 = 0;
  FIELDS(base<TeamCombinedElementSchemaBase>(this), count0, count1, count2, count3, count4)
};

// Completed collections, and for open ones how much of each material was imprinted.
struct CollectionInfo : Record {
  Dict<int, List<int>> collectingCounts = empty;
  Set<int> collected = empty;
  void sync(ISynchronizer& s) override;

  CollectionInfo() = default;
  CollectionInfo(const List<Ref<CollectionSchema>>& completed, const List<Ref<CollectingSchema>>& open);

  bool IsCollected(int collectionId) const { return collected.has(collectionId); }
  List<int> GetCollected() const;
  void AddCollected(int collectionId);
  void RemoveCollected(int collectionId);
  List<int> GetCollectionImprinteds(int collectionId) const { return collectingCounts.get(collectionId); }
  void SetCollectionImprinteds(int collectionId, List<int> counts) {
    collectingCounts.set(collectionId, std::move(counts));
  }
  void RemoveCollecting(int collectionId) { collectingCounts.remove(collectionId); }
  int GetCollectingCount(int collectionId, int matIdx) const {
    return GetCollectionImprinteds(collectionId).get(matIdx);
  }
};

// A learned recipe: what it makes is its subId.
struct CraftAvailableSchema final : TeamCombinedElementSchemaBase {
  TYPE_CODE(362)
  using TeamCombinedElementSchemaBase::TeamCombinedElementSchemaBase;
};

// The recipes that the character has learned, beside those that are open to everybody.
struct CraftInfo : Record {
  Set<int> availables = empty;
  void sync(ISynchronizer& s) override;

  CraftInfo() = default;
  explicit CraftInfo(const List<Ref<CraftAvailableSchema>>& learned);
  static bool IsBasisLearned(int craftId);  // everybody sees it
  bool IsAvailable(int craftId) const;
  void AddAvailable(int craftId) { availables.add(craftId); }
};

}  // namespace KelvoBattleLib
