#pragma once
#include <map>

#include "KelvoBattleLib/model/Schemas.h"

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
};
struct AchievementSchema final : AchievementSchemaBase {
  TYPE_CODE(350)
  using AchievementSchemaBase::AchievementSchemaBase;
};
struct DailyMissionSchema final : AchievementSchemaBase {
  TYPE_CODE(351)
  using AchievementSchemaBase::AchievementSchemaBase;
};

// A character's achievements, or its daily missions, by row id.
template <class T>
struct AchievementInfo : Record {
  uint64_t teamId = 0;
  std::map<int, Ref<T>> infos;
  void sync(ISynchronizer& s) override;
};
extern template struct AchievementInfo<AchievementSchema>;
extern template struct AchievementInfo<DailyMissionSchema>;

struct SkillInfo : Record {
  Dict<uint8_t, uint8_t> skillLevels = empty;  // by skill type
  List<uint8_t> masteryLevels = empty;         // by mastery type
  FIELDS(skillLevels, masteryLevels)

  uint8_t GetSkillLevel(int skillType) const;  // 0 for a skill that the character hasn't learned
  int GetTotalUsedSkillPoints() const;
};

// Completed collections, and for open ones how much of each material was imprinted.
struct CollectionInfo : Record {
  Dict<int, List<int>> collectingCounts = empty;
  Set<int> collected = empty;
  void sync(ISynchronizer& s) override;
};

// The recipes that the character has learned.
struct CraftInfo : Record {
  Set<int> availables = empty;
  void sync(ISynchronizer& s) override;
};

// One entry of the weekly field guide, which is its subId.
struct FieldGuideInfoSchema : TeamCombinedElementSchemaBase {
  TYPE_CODE(1410)
  using TeamCombinedElementSchemaBase::TeamCombinedElementSchemaBase;

  int week = 0;
  int count1 = 0, count2 = 0, count3 = 0, count4 = 0, count5 = 0;
  bool rewarded = false;
  bool completed = false;
  FIELDS(base<TeamCombinedElementSchemaBase>(this), week, count1, count2, count3, count4, count5, rewarded, completed)
};

struct FieldGuideInfo : Record {
  Dict<int, Ref<FieldGuideInfoSchema>> infos = empty;
  Dict<int, List<int>> completing = empty;  // the count of each target
  Set<int> completed = empty;
  Set<int> elementRewarded = empty;
  Set<int> specialRewarded = empty;
  void sync(ISynchronizer& s) override;
};

}  // namespace KelvoBattleLib
