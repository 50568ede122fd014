#pragma once
#include "KelvoBattleLib/tables/skills/SkillsByRace.h"

namespace KelvoBattleLib {

struct SkillData;
struct TeamInfo;

// Reasons why a skill can't be raised.
ENUM(SkillUpgradeCheckFlag, None, MaxLevel = 1, SkillPoint = 2, ReqSkill = 4, ReqLevel = 8, InvalidSkill = 16,
     All = 65535);

// A skill that characters of a race can raise, and what it takes.
struct SkillTreeData : CSVTableData {
  ENUM(LineType, None, Direct, DownSide, SideDown, DownSideDown, SideDownSide);

  RaceType raceType;
  int skillType = -1;
  LineType lineType = LineType::Direct;  // from the required skills, on the screen
  float midRate = 0;                     // where it bends
  int reqLevel = -1;                     // of the character
  List<int> reqSkills = empty;           // have to be at their highest levels
  FIELDS(raceType, skillType, reqLevel, lineType, midRate, reqSkills)

  Text GetId() const;  // that of the skill
  bool isValid() const { return !raceType.isNone() && skillType >= 0; }
};

class SkillTreeTable : public SkillsByRace<SkillTreeData> {
 public:
  // The first of the asked checks that fails, or None. A skill outside of the tree is always invalid.
  SkillUpgradeCheckFlag isUpgradable(const TeamInfo& teamInfo, const SkillData& skill,
                                     SkillUpgradeCheckFlag flag) const;
  bool hasUpgradable(const TeamInfo& teamInfo, const List<Ptr<const SkillData>>& skills,
                     SkillUpgradeCheckFlag flag) const;
  // Whether the child is the parent, or requires it, perhaps by way of others.
  bool IsParentOf(RaceType raceType, int parent, int child) const;
};

}  // namespace KelvoBattleLib
