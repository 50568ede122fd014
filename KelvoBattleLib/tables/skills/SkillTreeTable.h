#pragma once
#include "KelvoBattleLib/tables/skills/SkillsByRace.h"

namespace KelvoBattleLib {

struct SkillData;
struct TeamInfo;

// Reasons why a skill can't be upgraded.
ENUM(SkillUpgradeCheckFlag, None, MaxLevel = 1, SkillPoint = 2, ReqSkill = 4, ReqLevel = 8, InvalidSkill = 16,
     All = 65535);

// A skill that characters of a race can upgrade, with its requirements.
struct SkillTreeData : CSVTableData {
  ENUM(LineType, None, Direct, DownSide, SideDown, DownSideDown, SideDownSide);

  RaceType raceType;
  int skillType = -1;
  LineType lineType = LineType::Direct;  // shape of the line from the required skills, on the screen
  float midRate = 0;                     // where the line bends
  int reqLevel = -1;                     // required character level
  List<int> reqSkills = empty;           // skills that must be at their maximum level
  FIELDS(raceType, skillType, reqLevel, lineType, midRate, reqSkills)

  Text GetId() const;  // the id of the skill
  bool isValid() const { return !raceType.isAbsent() && skillType >= 0; }
};

class SkillTreeTable : public SkillsByRace<SkillTreeData> {
 public:
  // Runs the checks in `flag`. Returns the first one that fails, or None. Always returns InvalidSkill for a skill
  // outside the tree.
  SkillUpgradeCheckFlag isUpgradable(const TeamInfo& teamInfo, const SkillData& skill,
                                     SkillUpgradeCheckFlag flag) const;
  bool hasUpgradable(const TeamInfo& teamInfo, const List<Ptr<const SkillData>>& skills,
                     SkillUpgradeCheckFlag flag) const;
  // Returns whether `child` requires `parent`, directly or indirectly. Also true if they are the same skill.
  bool IsParentOf(RaceType raceType, int parent, int child) const;
};

}  // namespace KelvoBattleLib
