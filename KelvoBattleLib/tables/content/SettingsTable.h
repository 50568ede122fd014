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

  int getReqSkill(int level) const;        // in skill points; more than anybody has for the highest level
  int getTotalUsedSkill(int level) const;  // to reach the level
};

}  // namespace KelvoBattleLib
