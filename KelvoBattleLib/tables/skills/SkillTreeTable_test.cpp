/*
 * Checks how the skill tree is loaded, which reason is given when a skill can't be upgraded, and
 * how indirect requirements are found. The tables are built from short lines of text, and those
 * put in place by put are the ones that isUpgradable looks up. The last test covers the prices in
 * SettingsTable, on which the check of the skill points relies.
 */
#include "KelvoBattleLib/tables/skills/SkillTreeTable.h"

#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/SettingsTable.h"
#include "KelvoBattleLib/tables/skills/SkillChecks.h"
#include "KelvoBattleLib/tables/skills/SkillLevelValueTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"

namespace KelvoBattleLib {
namespace {

class SkillTree : public WithTables {
 protected:
  const RaceType saint{"Saint"};
};

TEST_F(SkillTree, ListsRequiredSkills) {
  // The empty cell after 3 ends the first list, so 4 isn't read. The last three lines lack a race
  // or a valid skill and are dropped, so texts such as "no line" are never parsed as a line type.
  auto table = loadTable<SkillTreeTable>(
      "Saint,1,30,,,3,,4\nSaint,2,,sidedown,0.5,0,1,-1,2\nSaint,,5,no line\nSaint,-2,no number\n,3\n",
      "Saint,1,30,Direct,0,3\nSaint,2,-1,SideDown,0.5,0,1\n");
  EXPECT_EQ(table->Count(), 2);
  EXPECT_EQ(table->GetSkills(saint).size(), 2);
  EXPECT_EQ(table->GetSkill(saint, 2)->reqSkills, (List<int>{0, 1}));
  EXPECT_TRUE(table->GetSkills(RaceType("Archer")).isEmpty());
}

TEST_F(SkillTree, ReturnsWhyASkillCantBeUpgraded) {
  using enum SkillUpgradeCheckFlag;
  auto settings = make<SettingsTable>();
  settings->skill = {1, 2, 30};
  put(settings);
  // Gives skill 1 two levels, skill 2 four and skill 3 one. Skill 7 has none, so its maximum is 0
  // and skill 2, which requires it, is never held back by it.
  put<SkillLevelValueTable>("Saint,1\n,,1\n,,2\nSaint,2\n,,1\n,,2\n,,3\n,,4\nSaint,3\n,,1\n");
  auto tree = put<SkillTreeTable>("Saint,1,1\nSaint,2,10,,,1,7\nSaint,3,1,,,2\nSaint,7,1\n");
  TeamInfo team;
  team.team = make<TeamTable>();
  team.skillInfo = make<SkillInfo>();
  const struct {
    int skill, level;
    Dict<uint8_t, uint8_t> learned;
    SkillUpgradeCheckFlag asked, answer;
  } cases[] = {
      {5, 99, {}, None, InvalidSkill},
      {2, 9, {}, All, ReqLevel},
      {2, 9, {}, None, None},
      {2, 10, {{1, 1}}, All, ReqSkill},
      {2, 10, {{1, 2}}, All, None},
      {2, 10, {{1, 2}, {2, 1}}, All, None},
      {2, 10, {{1, 2}, {2, 2}}, All, SkillPoint},  // only 4 of the required 30 points are left
      {2, 99, {{1, 2}, {2, 3}}, All, SkillPoint},  // a level without a price can't be paid
      {2, 99, {{1, 2}, {2, 4}}, All, MaxLevel},
      {2, 99, {{1, 2}, {2, 4}}, SkillUpgradeCheckFlag(int(ReqSkill) | int(ReqLevel)), None},
      {7, 99, {}, All, MaxLevel},  // a skill without levels
  };
  SkillData skill;
  skill.raceType = saint;
  // The team is shared by the cases, so each one sets both the level and the learned skills anew.
  for (auto& c : cases) {
    skill.skillType = c.skill;
    team.team->level = c.level;
    team.skillInfo->skillLevels = c.learned;
    EXPECT_EQ(tree->isUpgradable(team, skill, c.asked), c.answer) << c.skill << ' ' << nameOf(c.answer);
  }

  // Skill 1 is at level 1 of 2 and can be raised for 2 points, as the team still has level 99 from
  // the last case. Skill 3 needs skill 2 at its maximum, so it fails, and one upgradable skill in
  // the list is enough.
  team.skillInfo->skillLevels = {{1, 1}};
  SkillData first;
  first.raceType = saint, first.skillType = 1;
  skill.skillType = 3;
  EXPECT_TRUE(tree->hasUpgradable(team, {&skill, &first}, All));
  EXPECT_FALSE(tree->hasUpgradable(team, {&skill}, All));
  // An empty list has nothing to upgrade, even if no checks are asked for.
  EXPECT_FALSE(tree->hasUpgradable(team, {}, None));
}

TEST_F(SkillTree, FindsIndirectRequirements) {
  // Skill 9 requires 6 and 7, and 7 requires 5. Skill 6 has no row, so the search must go on past
  // this dead end to find 5.
  auto tree = put<SkillTreeTable>("Saint,5,1\nSaint,7,1,,,5\nSaint,9,1,,,6,7\nSaint,11,1,,,12\nSaint,12,1,,,11\n");
  EXPECT_TRUE(tree->IsParentOf(saint, 5, 9));
  EXPECT_FALSE(tree->IsParentOf(saint, 9, 5));
  EXPECT_TRUE(tree->IsParentOf(saint, 99, 99));
  EXPECT_TRUE(tree->IsParentOf(saint, 12, 11));
  EXPECT_FALSE(tree->IsParentOf(saint, 5, 11));  // skills 11 and 12 require each other
}

TEST(SettingsTable, AddsUpTheCostOfLevels) {
  SettingsTable settings;
  // Without a price the result is the largest int, so that the level can't be paid for.
  EXPECT_EQ(settings.getReqSkill(0), 2147483647);
  settings.skill = {1, 2, 3};
  EXPECT_EQ(settings.getReqSkill(0), 1);
  EXPECT_EQ(settings.getReqSkill(3), 2147483647);
  // Level 2 costs 1 + 2 = 3 in total. Level 4 is beyond the three prices and gives 0, not the sum
  // of 6.
  const std::pair<int, int> totals[] = {{0, 0}, {2, 3}, {3, 6}, {4, 0}};
  for (auto [level, total] : totals) EXPECT_EQ(settings.getTotalUsedSkill(level), total) << level;
}

}  // namespace
}  // namespace KelvoBattleLib
