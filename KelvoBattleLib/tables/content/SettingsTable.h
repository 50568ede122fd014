#pragma once
#include "KelvoBattleLib/tables/TableData.h"

namespace KelvoBattleLib {

struct PointElem;

// Prices, including those for raising skills, jobs and masteries. These are lists, indexed by the current level.
struct SettingsTable : KeyValueTable {
  SettingsTable();

  Ref<PointElem> priceTypeToFamilyPropose, crystalToFamilyDivorce, crystalToFamilyLeave;
  int crystalToReviveHere = 30, crystalToResetMastery = 30;
  List<float> fieldBossRewardByRank;
  List<int> skillgold, skill, job, jobgold, jobassist, jobassistgold, mastery, masterygold;
  FIELDS(priceTypeToFamilyPropose, crystalToFamilyDivorce, crystalToFamilyLeave, crystalToReviveHere,
         crystalToResetMastery, fieldBossRewardByRank, skillgold, skill, job, jobgold, jobassist, jobassistgold,
         mastery, masterygold)

  // Return the price for raising the level by one, or the highest int if there is no next level. The type of a job is
  // "job" or "jobassist".
  static int getReqPointToUpgrade(const List<int>& list, int level);
  int getReqSkill(int level) const { return getReqPointToUpgrade(skill, level); }
  int getReqSkillGold(int level) const { return getReqPointToUpgrade(skillgold, level); }
  int getReqMastery(int level) const { return getReqPointToUpgrade(mastery, level); }
  int getReqMasteryGold(int level) const { return getReqPointToUpgrade(masterygold, level); }
  int getReqJob(std::string_view type, int level) const;
  int getReqJobGold(std::string_view type, int level) const;

  // Return the total price of all levels up to this one.
  int getTotalUsedSkill(int level) const;
  int getTotalUsedMastery(int level) const;
  int getTotalUsedJob(std::string_view type, int level) const;

  int getFieldBossRewardCountByRank(int total, int rank) const;  // rank counts from 0
};

}  // namespace KelvoBattleLib
