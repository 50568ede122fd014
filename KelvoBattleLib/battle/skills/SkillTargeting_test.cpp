/*
 * Checks whom a skill strikes and whom it is aimed at. Each test first fills rows of the skill
 * table and then creates units on a small battlefield. Uids follow the order of creation, so
 * expected results can be written as short strings of uids. getSkillTargetMobs gives the units in
 * the area around a known target, while updateSkillTarget and findSkillTarget settle the target
 * itself, which may also be a bare position. The last test asks whether using a skill makes sense
 * at the moment.
 */
#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/skills/Skill.h"
#include "TovakCoreLib/base/Format.h"

namespace KelvoBattleLib {
namespace {

using Target = MonsterSkillTargetType;
using Range = MonsterSkillRangeType;
using Apply = MonsterSkillApplyType;

class SkillTargets : public WithSkills {
 protected:
  // Adds a hero of the same party, so that they are friends.
  Monster& friendly(const Vector3& pos) {
    auto& unit = hero(0, pos);
    unit.info()->partyId = 5;
    return unit;
  }
  // Declaring this overload hides the inherited ones of the same name, so the using-declaration
  // below brings them back.
  static void put(Monster& unit, MonsterStateType type) { unit.addLegacyState({.uid = 1, .type = type}); }
  using WithSkills::put;
  // Joins the uids without a separator, so an expected string also fixes the order of the list. It
  // can only be read clearly while uids have one digit, which limits a test to nine units.
  static std::string idsOf(const List<Ref<Monster>>& units) {
    std::string ids;
    for (auto& unit : units) ids += std::to_string(unit->getUid());
    return ids;
  }
  // A unit gives its uid and a bare position gives "x,z" with one decimal, so "3" is a unit and
  // "3.0,1.0" is a place.
  static std::string toText(const SkillTarget& target) {
    if (target.hasMonster()) return std::to_string(target.monsterUid);
    return target.IsNone() ? "none" : format("{0:F1},{1:F1}", target.pos.x, target.pos.z);
  }
};

// Unit 1 uses the skill on unit 4. Units 2 and 3 are its friends, 4 to 6 its enemies.
TEST_F(SkillTargets, AreTheRightUnitsInTheArea) {
  // The edit runs after the loop below has set the common values of a row, so a case names only
  // what differs from a wide circle around the target.
  struct Case {
    const char* name;
    std::function<void(SkillData&)> edit;
    const char* ids;
  };
  const Case cases[] = {
      {"only its target", [](auto& row) { row.rangeType = Range::SingleTarget; }, "4"},
      {"itself", [](auto& row) { row.rangeType = Range::SingleTarget, row.targetType = Target::Self; }, "1"},
      {"no owner", [](auto& row) { row.rangeType = Range::SingleTarget, row.targetType = Target::Owner; }, ""},
      {"enemies", [](auto&) {}, "456"},
      {"friends", [](auto& row) { row.applyType = Apply::Friend; }, "123"},
      {"everybody", [](auto& row) { row.applyType = Apply::All; }, "123456"},
      {"two enemies", [](auto& row) { row.maxNumTargets = 2; }, "46"},
      {"two friends", [](auto& row) { row.applyType = Apply::Friend, row.maxNumTargets = 2; }, "13"},
      {"an arc", [](auto& row) { row.rangeType = Range::Arc, row.applyAreaHeight = 90; }, "4"},
      {"an arc of everybody",
       [](auto& row) { row.rangeType = Range::Arc, row.applyAreaHeight = 90, row.applyType = Apply::All; }, "4"},
      {"a small circle ahead of the user",
       [](auto& row) {
         // The offset is turned towards the target. The user stands at the origin and unit 4 at x
         // = 3, so "3 ahead" is the place of unit 4 and not the point (0, 0, 3).
         row.rangePivot = MonsterWarpTargetType::Self;
         row.rangePivotPosList = {Vec3{0, 0, 3}};
         row.applyAreaWidth = 0.7f;
       },
       "4"},
      {"a small circle on the near side of the target",
       [](auto& row) {
         // With the target as pivot, the offset points back to the user: 3 from x = 3 ends at x =
         // 0. Units 2 and 3 are 2 away from there and stay outside the small circle.
         row.rangePivotPosList = {Vec3{0, 0, 3}}, row.applyAreaWidth = 0.7f, row.applyType = Apply::All;
       },
       "1"},
  };
  for (int type = 0; type < int(std::size(cases)); ++type) {
    auto& row = skill(type);
    row.rangeType = Range::MultiTargetInCircle;
    row.rangePivot = MonsterWarpTargetType::Target;
    // Wide enough to reach from unit 4 at x = 3 to unit 5 at x = -3, so in the plain circle cases
    // only the side and the maximum number decide.
    row.applyAreaWidth = 9;
    cases[type].edit(row);
    // An arc opens from the user. Seen from there, units 2, 3 and 6 lie at right angles to the
    // target and unit 5 lies behind, so only unit 4 is struck, and the user is left out even if
    // the arc applies to everybody.
    if (row.rangeType == Range::Arc) row.rangePivot = MonsterWarpTargetType::Self;
  }
  auto& self = friendly({});
  // The comma operator evaluates its left side first, which makes the front unit 2 and the back
  // unit 3. Function arguments would give no such order.
  friendly({0, 0, 2}), friendly({0, 0, -2});
  auto& target = hero(1, {3, 0, 0});
  hero(1, {-3, 0, 0}), hero(1, {0, 0, 5});
  for (int type = 0; type < int(std::size(cases)); ++type)
    EXPECT_EQ(idsOf(self.findSkill(type)->getSkillTargetMobs(self, SkillTarget(&target), {})), cases[type].ids)
        << cases[type].name;
}

TEST_F(SkillTargets, ExcludeHiddenUnits) {
  skill(1);
  auto& self = hero(0);
  auto& own = *self.findSkill(1);
  // The flag beside each state tells whether includeDisappear brings the unit back. Targets of
  // earlier rounds stay in the world, so the empty results also require that those remain hidden.
  for (auto [state, whenDue] : {std::pair(MonsterStateType::Seal, false),
                                {MonsterStateType::CheatHide, false},
                                {MonsterStateType::Disappear, true}}) {
    auto& target = hero(1, {1, 0, 0});
    put(target, state);
    auto find = [&](bool includeDisappear) {
      return own.getSkillTargetMobs(self, SkillTarget(&target), {.includeDisappear = includeDisappear});
    };
    EXPECT_TRUE(own.findSkillTarget(self, 5, {}).IsNone()) << nameOf(state);
    EXPECT_TRUE(find(false).isEmpty()) << nameOf(state);
    EXPECT_EQ(!find(true).isEmpty(), whenDue) << nameOf(state);  // a hit that is under way still strikes
  }
}

// A skill of a pet may help its owner, and a healing skill used on an enemy helps the user instead.
TEST_F(SkillTargets, AreChosenByTheKindOfSkill) {
  struct Case {
    const char* name;
    std::function<void(SkillData&)> edit;
    const char *onEnemy, *onFriend, *found;  // with the enemy or the friend as main target, or without any
  };
  // The enemy is 3 away. With a maxDist of 1 it is still accepted when named directly, as
  // updateSkillTarget does not look at the distance, but a search finds nothing. The sweeping
  // attack then falls back on the point 1 ahead of the user. A targetPivotPos turns the target
  // into a position: (3, 0, 0) plus (0, 0, 1) gives "3.0,1.0".
  const Case cases[] = {
      {"attack", [](auto&) {}, "3", "none", "3"},
      {"attack out of reach", [](auto& row) { row.maxDist = 1; }, "3", "none", "none"},
      {"sweeping attack out of reach", [](auto& row) { row.maxDist = 1, row.rangeType = Range::Arc; }, "3", "none",
       "0.0,1.0"},
      {"attack beside the target", [](auto& row) { row.targetPivotPos = Vec3(0, 0, 1); }, "3", "none", "3.0,1.0"},
      {"help", [](auto& row) { row.applyType = Apply::Friend; }, "1", "2", "1"},
      {"on itself", [](auto& row) { row.targetType = Target::Self; }, "1", "1", "1"},
      {"on its owner", [](auto& row) { row.targetType = Target::Owner; }, "none", "none", "none"},
  };
  for (int type = 0; type < int(std::size(cases)); ++type) cases[type].edit(skill(type));
  auto &self = friendly({}), &ally = friendly({0, 0, 2}), &enemy = hero(1, {3, 0, 0});
  for (int type = 0; type < int(std::size(cases)); ++type) {
    auto& own = *self.findSkill(type);
    auto& c = cases[type];
    EXPECT_EQ(toText(own.updateSkillTarget(self, &enemy)), c.onEnemy) << c.name;
    EXPECT_EQ(toText(own.updateSkillTarget(self, &ally)), c.onFriend) << c.name;
    EXPECT_EQ(toText(own.findSkillTarget(self, own.getData().maxDist, {})), c.found) << c.name;
  }
  // The main target comes before nearer units, but only if the skill suits it.
  auto& far = hero(1, {4, 0, 4});
  // Unit 4 is about 5.7 away and unit 3 only 3, yet the attack takes unit 4 while it is the main
  // target. With the friend as main target, the attack goes back to unit 3.
  const struct {
    Monster& main;
    const char *attacked, *helped;
  } mains[] = {{far, "4", "1"}, {ally, "3", "2"}};
  for (auto& c : mains) {
    self.SetMainTarget(&c.main);
    EXPECT_EQ(toText(self.findSkill(0)->findSkillTarget(self, 5, {})), c.attacked);
    // Types 0 and 4 are the rows "attack" and "help" of the cases above, so moving those rows
    // changes what is tested here.
    EXPECT_EQ(toText(self.findSkill(4)->findSkillTarget(self, 5, {})), c.helped);
  }
}

TEST_F(SkillTargets, DecideWhetherASkillIsUseful) {
  auto& heal = skill(1);
  heal.targetType = Target::Self;
  heal.oper0->healOp = make<SkillHealOpData>();
  heal.oper0->healOp->amount = Amount::Rate(0.5f);
  skill(2, MonsterSkillTriggerType::OnCC);
  skill(3).maxDist = 2;
  auto &self = hero(0), &enemy = hero(1, {3, 0, 0});
  // The enemy is passed for each skill, yet the healing skill is judged by the HP of its user:
  // useless at full HP, useful at half.
  auto isUseful = [&](int type) { return self.findSkill(type)->inValidSituation(self, SkillTarget(&enemy)); };
  EXPECT_FALSE(isUseful(1));
  self.setCurHp(self.getMaxHp() / 2);
  EXPECT_TRUE(isUseful(1));

  EXPECT_FALSE(isUseful(2));
  AbnormalStateInfo harm;
  harm.keepTime = 5;
  harm.uid = 1;
  self.states.addSkillState(harm);
  EXPECT_TRUE(isUseful(2));

  // The skill reaches 2, so the enemy is out of range at x = 3 and inside at x = 1.5.
  auto reaches = [&] { return self.findSkill(3)->hasEnemyInRangeNow(self, SkillTarget(&enemy)); };
  EXPECT_FALSE(reaches());
  enemy.setPos({1.5f, 0, 0});
  EXPECT_TRUE(reaches());
}

}  // namespace
}  // namespace KelvoBattleLib
