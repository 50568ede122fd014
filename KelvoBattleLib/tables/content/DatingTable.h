/*
 * Keeps buffs by level, each with a state type, its units and a duration, in a key-value table
 * next to settings for recommendations.
 */
#pragma once
#include "KelvoBattleLib/tables/skills/StateTypes.h"
#include "KelvoBattleLib/tables/TableData.h"

namespace KelvoBattleLib {

struct SkillBuffUnit;

struct DatingBuff : Record {
  int level = 0;
  MonsterStateType stateType{};
  List<Ref<const SkillBuffUnit>> units;
  float duration = 0;
  FIELDS(level, stateType, units, duration)
};

struct DatingTable : KeyValueTable {
  DatingTable();

  List<Ref<const DatingBuff>> datingBuffs;
  float duration = 86400;
  int recommendationCount = 3;
  float recommendationCooltime = 1800;
  int buffSkillId = 0;
  // recommendationCooltime is listed in MEMBERS alone, so a form built from FIELDS doesn't carry
  // it.
  FIELDS(datingBuffs, duration, recommendationCount, buffSkillId)
  MEMBERS(datingBuffs, duration, recommendationCount, recommendationCooltime, buffSkillId)
};

}  // namespace KelvoBattleLib
