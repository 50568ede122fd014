#pragma once
#include "KelvoBattleLib/tables/TableData.h"

namespace KelvoBattleLib {

struct PointElem;

// Prices, and what it costs to raise skills, jobs and masteries. These lists are by the level to raise from.
struct SettingsTable : KeyValueTable {
  SettingsTable();

  Ref<PointElem> priceTypeToFamilyPropose, crystalToFamilyDivorce, crystalToFamilyLeave;
  int crystalToReviveHere = 30, crystalToResetMastery = 30;
  List<float> fieldBossRewardByRank;
  List<int> skillgold, skill, job, jobgold, jobassist, jobassistgold, mastery, masterygold;
  FIELDS(priceTypeToFamilyPropose, crystalToFamilyDivorce, crystalToFamilyLeave, crystalToReviveHere,
         crystalToResetMastery, fieldBossRewardByRank, skillgold, skill, job, jobgold, jobassist, jobassistgold,
         mastery, masterygold)

  // Price for raising something from a level; more than anybody has for the highest one. A job's type is "job" or
  // "jobassist".
  static int getReqPointToUpgrade(const List<int>& list, int level);
  int getReqSkill(int level) const { return getReqPointToUpgrade(skill, level); }
  int getReqSkillGold(int level) const { return getReqPointToUpgrade(skillgold, level); }
  int getReqMastery(int level) const { return getReqPointToUpgrade(mastery, level); }
  int getReqMasteryGold(int level) const { return getReqPointToUpgrade(masterygold, level); }
  int getReqJob(std::string_view type, int level) const;
  int getReqJobGold(std::string_view type, int level) const;

  // The points that it took to reach a level.
  int getTotalUsedSkill(int level) const;
  int getTotalUsedMastery(int level) const;
  int getTotalUsedJob(std::string_view type, int level) const;

  int getFieldBossRewardCountByRank(int total, int rank) const;  // from rank 0 on
};

}  // namespace KelvoBattleLib
