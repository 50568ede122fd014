#include "KelvoBattleLib/model/progress/ProgressRecords.h"

#include "KelvoBattleLib/tables/content/SettingsTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(AchievementSchemaBase, SkillInfo, FieldGuideInfoSchema)

uint8_t SkillInfo::GetSkillLevel(int skillType) const {
  return skillType == uint8_t(skillType) ? skillLevels.get(uint8_t(skillType)) : 0;
}

int SkillInfo::GetTotalUsedSkillPoints() const {
  int points = 0;
  for (auto [skillType, level] : skillLevels) points += Data::table<SettingsTable>()->getTotalUsedSkill(level);
  return points;
}

template <class T>
void AchievementInfo<T>::sync(ISynchronizer& s) {
  int count = int(infos.size());
  s("count", count);
  if (s.reading()) {
    infos.clear();
    for (int i = 0; i < count; ++i) {
      Ref<T> info;
      s("info", info);
      if (info && !infos.emplace(info->subId, info).second)
        throw Error(format("achievement {0} comes twice", info->subId));
    }
  } else {
    for (auto& [id, info] : infos) s("info", info);
  }
}
template struct AchievementInfo<AchievementSchema>;
template struct AchievementInfo<DailyMissionSchema>;

// Counts by id, as so many pairs.
static void syncCounts(ISynchronizer& s, const char* names, int size, Dict<int, List<int>>& counts) {
  if (s.reading()) {
    counts = empty;
    for (int i = 0; i < size; ++i) {
      int id = 0;
      List<int> list;
      s.all(names, id, list);
      counts.set(id, std::move(list));
    }
  } else {
    for (auto [key, list] : counts) {
      int id = key;
      s.all(names, id, list);
    }
  }
}

void CollectionInfo::sync(ISynchronizer& s) {
  int count = collectingCounts.size();
  s.all("count, collected", count, collected);
  syncCounts(s, "k, v", count, collectingCounts);
}

void CraftInfo::sync(ISynchronizer& s) {
  int count = availables.size();
  s("count", count);
  if (s.reading()) {
    availables = empty;
    for (int i = 0, id = 0; i < count; ++i) {
      s("k", id);
      availables.add(id);
    }
  } else {
    for (int id : availables) s("k", id);
  }
}

void FieldGuideInfo::sync(ISynchronizer& s) {
  int count = completing.size();
  s.all("_infos, huntCount, completed_hunt", infos, count, completed);
  syncCounts(s, "hunt_k, hunt_v", count, completing);
  s.all("element_rewarded_hunt, special_rewarded_hunt", elementRewarded, specialRewarded);
}

}  // namespace KelvoBattleLib
