#pragma once
#include <map>

#include "KelvoBattleLib/model/Schemas.h"
#include "KelvoBattleLib/tables/content/AchievementTypes.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace KelvoBattleLib {

// The progress of one achievement, and the number of steps whose reward was claimed. subId is the achievement's id.
struct AchievementSchemaBase : TeamCombinedElementSchemaBase {
  TYPE_CODE(349)
  AchievementSchemaBase() = default;
  AchievementSchemaBase(uint64_t team, int achievementId, int count = 0)
      : TeamCombinedElementSchemaBase(team, achievementId), progress(count) {}

  int progress = 0;
  int step = 0;
  FIELDS(base<TeamCombinedElementSchemaBase>(this), progress, step)

  int achievementId() const { return subId; }
  bool isCompletable() const;  // the next step's reward can be claimed
  bool isCompleted() const;    // all rewards were claimed
};
struct AchievementSchema final : AchievementSchemaBase {
  TYPE_CODE(350)
  using AchievementSchemaBase::AchievementSchemaBase;
};
struct DailyMissionSchema final : AchievementSchemaBase {
  TYPE_CODE(351)
  using AchievementSchemaBase::AchievementSchemaBase;
};

// A character's achievements or daily missions, by row id. Setters create missing records.
template <class T>
struct AchievementInfo : Record {
  uint64_t teamId = 0;
  std::map<int, Ref<T>> infos;
  void sync(ISynchronizer& s) override;

  AchievementInfo() = default;
  AchievementInfo(uint64_t team, const List<Ref<T>>& schemas);
  int getProgress(int achievementId) const;
  Ref<T> setProgress(int achievementId, int val);  // never decreases; null if nothing has changed
  Ref<T> addProgress(int achievementId, int val);
  int getStep(int achievementId) const;
  Ref<T> setStep(int achievementId, int step);
  void Clear() { infos.clear(); }
  List<int> GetAllIds() const;
  // Returns whether the daily mission of this task type has reached limitCount. Also true if there is no such mission.
  bool canReceiveReward(AchievementTaskType taskType, int limitCount) const;

 private:
  Ref<T> find(int achievementId) const;
  Ref<T> findOrAdd(int achievementId);
};
extern template struct AchievementInfo<AchievementSchema>;
extern template struct AchievementInfo<DailyMissionSchema>;

// The level of a skill or mastery, whose type is stored in subId.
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

  uint8_t GetSkillLevel(int skillType) const;  // 0 if the character hasn't learned the skill
  void SetSkillLevel(int skillType, uint8_t lv);
  int GetTotalSkillLevel() const;
  int GetTotalUsedSkillPoints() const;
  void ResetSkillPoints() { skillLevels.clear(); }
  void ForEachSkill(Visit action) const;  // skips level 0

  uint8_t GetMasteryLevel(int masteryType) const { return masteryLevels.get(masteryType); }
  void SetMasteryLevel(int masteryType, uint8_t lv) { masteryLevels.set(masteryType, lv); }
  Bytes BuildMasteries() const { return Bytes(masteryLevels.begin(), masteryLevels.end()); }
  int GetTotalMasteryLevel() const { return masteryLevels.sum(); }
  int GetTotalUsedMasteryPoints() const;
  void ResetMastery() { masteryLevels.clear(); }
  void ForEachMastery(Visit action) const;  // skips level 0
};

// A completed collection. subId is its id.
struct CollectionSchema final : TeamCombinedElementSchemaBase {
  TYPE_CODE(363)
  using TeamCombinedElementSchemaBase::TeamCombinedElementSchemaBase;
};
// The materials imprinted so far in an incomplete collection.
struct CollectingSchema final : TeamCombinedElementSchemaBase {
  TYPE_CODE(361)
  using TeamCombinedElementSchemaBase::TeamCombinedElementSchemaBase;
  int count0 = 0, count1 = 0, count2 = 0, count3 = 0, count4 = 0;
  FIELDS(base<TeamCombinedElementSchemaBase>(this), count0, count1, count2, count3, count4)
};

// The completed collections, and the materials imprinted so far in incomplete ones.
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

// A learned recipe. subId is the item that it makes.
struct CraftAvailableSchema final : TeamCombinedElementSchemaBase {
  TYPE_CODE(362)
  using TeamCombinedElementSchemaBase::TeamCombinedElementSchemaBase;
};

// The recipes that the character has learned, in addition to those available to everybody.
struct CraftInfo : Record {
  Set<int> availables = empty;
  void sync(ISynchronizer& s) override;

  CraftInfo() = default;
  explicit CraftInfo(const List<Ref<CraftAvailableSchema>>& learned);
  static bool IsBasisLearned(int craftId);  // whether all characters see the recipe
  bool IsAvailable(int craftId) const;
  void AddAvailable(int craftId) { availables.add(craftId); }
};

}  // namespace KelvoBattleLib
