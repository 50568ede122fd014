/*
 * Reads the rows of the skill tree and tells whether a team may raise a skill. A line is turned
 * into an entry by sync, with a list of required skills of any length at its end. isUpgradable
 * compares that entry with the team's level, learned skills and skill points, taking the highest
 * levels and the prices from two other tables. hasUpgradable repeats this over a list, and
 * IsParentOf follows the same requirements from skill to skill.
 */
#include "KelvoBattleLib/tables/skills/SkillTreeTable.h"

#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/content/SettingsTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/skills/SkillLevelValueTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

TABLES(SkillTreeTable)

Text SkillTreeData::GetId() const { return SkillData::MakeId(raceType, skillType); }

void SkillTreeData::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  auto& line = Cells::of(s);
  s.all("raceType, skillType", raceType, skillType);
  // The two key cells are read first, so a row without a race or with a negative skill is dropped
  // before its other cells are parsed.
  if (s.reading() && !isValid()) return line.skipRow();
  s.all("reqLevel, lineType, midRate", reqLevel, lineType, midRate);
  if (!s.reading()) {
    for (int& skill : reqSkills) s("reqSkill", skill);
    return;
  }
  while (!line.atLineEnd()) {  // or until the first empty cell; 0 is a valid skill
    // An empty cell leaves the value alone, so -1 tells it apart from skill 0. A written -1 ends
    // the list too: the cells 0,1,-1,2 give the skills 0 and 1.
    int skill = -1;
    s("reqSkill", skill);
    if (skill == -1) break;
    reqSkills.add(skill);
  }
}

SkillUpgradeCheckFlag SkillTreeTable::isUpgradable(const TeamInfo& teamInfo, const SkillData& skill,
                                                   SkillUpgradeCheckFlag flag) const {
  using enum SkillUpgradeCheckFlag;
  // Flags are single bits, so callers can combine them. With None no check runs and just the
  // lookup of the entry can fail.
  auto asked = [&](SkillUpgradeCheckFlag check) { return int(flag) & int(check); };
  // A maximum of 0, as without the table, makes a required skill count as met but the skill itself
  // as fully upgraded.
  auto maxLevel = [&](int skillType) {
    auto levels = Data::table<SkillLevelValueTable>();
    return levels ? levels->getMaxLevel(skill.raceType, skillType) : 0;
  };
  auto& learned = *teamInfo.skillInfo;

  auto entry = GetSkill(skill.raceType, skill.skillType);
  if (!entry) return InvalidSkill;
  if (asked(ReqLevel) && teamInfo.team->level < entry->reqLevel) return ReqLevel;
  if (asked(ReqSkill) &&
      entry->reqSkills.any([&](int required) { return learned.GetSkillLevel(required) < maxLevel(required); }))
    return ReqSkill;
  int level = learned.GetSkillLevel(skill.skillType);
  // Has to come before the check of the points: there is no price beyond the last level, so a
  // finished skill could be reported as lacking points instead.
  if (asked(MaxLevel) && level >= maxLevel(skill.skillType)) return MaxLevel;
  // Prices are indexed by the current level: with the prices 1, 2, 30, going from level 2 to 3
  // costs 30.
  if (asked(SkillPoint) && teamInfo.getSkillPoint() < Data::table<SettingsTable>()->getReqSkill(level))
    return SkillPoint;
  return None;
}

bool SkillTreeTable::hasUpgradable(const TeamInfo& teamInfo, const List<Ptr<const SkillData>>& skills,
                                   SkillUpgradeCheckFlag flag) const {
  return skills.any([&](auto& skill) { return isUpgradable(teamInfo, *skill, flag) == SkillUpgradeCheckFlag::None; });
}

bool SkillTreeTable::IsParentOf(RaceType raceType, int parent, int child) const {
  Set<int> visited = empty;  // prevents endless recursion if skills require each other
  auto search = [&](auto& self, int skill) -> bool {
    // Tested before the lookup, so a skill is its own parent even if it has no row.
    if (skill == parent) return true;
    // A skill seen before has either been searched in vain or is still being searched further up,
    // so false loses no match.
    if (!visited.add(skill)) return false;
    auto entry = GetSkill(raceType, skill);
    return entry && entry->reqSkills.any([&](int required) { return self(self, required); });
  };
  return search(search, child);
}

}  // namespace KelvoBattleLib
