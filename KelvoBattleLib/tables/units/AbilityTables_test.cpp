/*
 * Checks the grouping of abilities, the amounts and their texts, and the tables for base
 * abilities, curves and icons. The table tests load short lines that mix valid rows with
 * incomplete ones, and compare the rows that remain with the expected text. Values are then looked
 * up in the loaded table, including levels and inputs outside its range.
 */
#include "KelvoBattleLib/tables/units/AbilityTables.h"

#include "KelvoBattleLib/tables/TableChecks.h"

namespace KelvoBattleLib {
namespace {

using enum MonsterAbilityType;

TEST(AbilityTypes, GroupsIncludeTheirAbilities) {
  const struct {
    MonsterAbilityType x, y;
    bool same;
  } cases[] = {{AllDefResRate, PoisonResist, true},
               {PhysicalResist, AllDefResRate, true},
               {ResistanceAll, PhysicalDefense, false},
               {AllBase, Stamina, true},
               {AllBase, ClassMainBase, false},
               {ClassMainBase, Agility, true},
               {ClassMainBase, Strength, false},
               {AllDamRate, PhysicalAttack, false},
               {AllDamReflectRate, AllDamRate, false},
               {Tenacity_All, Tenacity_Shock, true},
               {StateAccuracy_All, StateAccuracy_Stun, true},
               {MaxHp, MaxHp, true},
               {MaxHp, MaxMp, false}};
  // Agility is passed as the main ability of the class, so ClassMainBase includes it but not
  // Strength.
  for (auto& c : cases) EXPECT_EQ(isSameOrInclude(c.x, c.y, Agility), c.same) << nameOf(c.x) << ' ' << nameOf(c.y);
  // A class without a main ability must not make ClassMainBase match None.
  EXPECT_FALSE(isSameOrInclude(ClassMainBase, None, None));
}

TEST(AbilityTypes, FindsTheAbilitiesForStatesAndAttributes) {
  EXPECT_EQ(getStateTenacityAbility(MonsterStateType::Charm), Tenacity_Charm);
  // Charm has a tenacity but no accuracy ability, so the two lookups can't be swapped for each
  // other.
  EXPECT_EQ(getStateAccuracyAbility(MonsterStateType::Charm), None);
  EXPECT_EQ(getStateAccuracyAbility(MonsterStateType::Shock), StateAccuracy_Shock);
  EXPECT_EQ(getStateTenacityAbility(MonsterStateType::PK), None);
  EXPECT_EQ(getAttrResistAbility(AttributeType::Physical), PhysicalResist);
  EXPECT_EQ(getAttrResistAbility(AttributeType::System), None);
}

TEST(Amount, TreatsRatesOfFractionsAsPoints) {
  using enum Amount::Type;
  // These are first or last abilities of the ranges that allow points only, where a changed order
  // of the enum would show up.
  for (auto type : {CriticalChance, AllDamRate, Tenacity_Shock, IncreaseImmune, Race_Giant, PvPDmgRateUp})
    EXPECT_EQ(ConvertAmountTypeByAbilityType(type, RATE), POINT) << nameOf(type);
  for (auto type : {Strength, MoveSpeed, ResistanceAll, ImmuneToAbnormalState, Tenacity_All, Class_Archer, MpHeal,
                    StateAccuracy_Stun})
    EXPECT_EQ(ConvertAmountTypeByAbilityType(type, RATE), RATE) << nameOf(type);
  // A rate is multiplied by the basis, 0.5 * 30 = 15, while points ignore it.
  EXPECT_EQ(Amount::Rate(0.5f)->calc(30), 15);
  EXPECT_EQ(Amount::Point(0.5f)->calc(30), 0.5f);
}

TEST(Amount, FormatsPointsAndRates) {
  EXPECT_EQ(toText(*Amount::Rate(0.125f)), "12.5%");
  EXPECT_EQ(toText(*Amount::Point(3)), "3.0");
  EXPECT_EQ(Amount::Rate(0.29f)->ToString2(0), "29%");
  EXPECT_EQ(Amount::Rate(0.125f)->ToString2(2), "12.50%");
  EXPECT_EQ(Amount::Point(3.04f)->ToString2(1), "3.0");
}

// A row with room for two buffs of two cells each, to test how buffs are read within a line.
struct Buffs : CSVTableData {
  int id = 0;
  List<Ref<const SkillBuffUnit>> units;
  FIELDS(id, units)
  COLUMNS(id, upTo<2>(units))
};
RECORDS(Buffs)

TEST(SkillBuffUnit, TakesTwoCells) {
  // In the first row the second buff has an amount but no ability, so it is dropped. In the second
  // row the first buff is dropped for the same reason, and the other one moves up to its place.
  // Names are matched regardless of case.
  auto rows = readLines<Buffs>("1,MaxHp,10%,,5\n2,,5,maxhp,\n");
  EXPECT_EQ(writeRows(rows, ""), "\n1,MaxHp,10%,,\n2,MaxHp,,,\n");
  EXPECT_FLOAT_EQ(rows[0]->units[0]->amount->val, 0.1f);
  // An empty amount keeps the type 0, which is neither points nor a rate.
  EXPECT_EQ(rows[1]->units[0]->amount->type, Amount::Type());
}

TEST(BaseAbilityTable, ReturnsAbilitiesByLevel) {
  // Of the lines for Knight, those with an empty level, a text or 0 as level are dropped. The
  // class None is dropped together with its level, and Saint stays without any levels.
  auto table = loadTable<BaseAbilityTable>(
      "Knight,Icon/Class/Knight,,strength\n"
      ",1,10,1,2,3,4\n,3,30,,,,\n,,7\n,note,7\n,0,7\n"
      "None,,,\n,1,5\nSaint\n",
      "Knight,Icon/Class/Knight.png,,Strength\n,1,10,1,2,3,4\n,3,30,0,0,0,0\nSaint,,,None\n");
  auto strength = [&](BaseAbilityClassType type, int level) {
    return table->calcBaseAbility(type, level).values.Strength;
  };
  using enum BaseAbilityClassType;
  EXPECT_EQ(strength(Knight, 1), 10);
  EXPECT_EQ(strength(Knight, 3), 30);
  // Level 80 is beyond the last line, so the values of level 3 are used.
  EXPECT_EQ(strength(Knight, 80), 30);
  // Level 2 is a gap between two lines, and -1 is clamped to 0, for which there are no values.
  for (int missing : {-1, 0, 2}) EXPECT_EQ(strength(Knight, missing), 0);
  EXPECT_EQ(strength(Saint, 5), 0);
  EXPECT_EQ(table->calcBaseAbility(Knight, 1).main, MonsterAbilityType::Strength);
  EXPECT_EQ(table->calcBaseAbility(Archer, 1).main, MonsterAbilityType::None);
}

TEST(AbilityReviseTable, SectionsContinueWhereThePreviousOneEnds) {
  // The empty limit after 0.25 ends the curve, so the section at 300 isn't read.
  auto table = loadTable<AbilityReviseTable>("14,100,0.5,200,0.25,,3,300,1\n15\n", "14,100,0.5,200,0.25\n15\n");
  // 150 gives 100 + 50 * 0.5 = 125, and 300 gives 150 + 100 * 0.25 = 175. Values up to 100, also
  // negative ones, stay as they are.
  const std::pair<float, float> cases[] = {{-10, -10}, {50, 50}, {100, 100}, {150, 125}, {300, 175}};
  for (auto [org, revised] : cases) EXPECT_EQ(table->Get(14)->Revise(org), revised);
  // Type 15 has no sections, so its values aren't changed.
  EXPECT_EQ(table->Get(15)->Revise(70), 70);
  EXPECT_FALSE(table->Find(PhysicalAttack));
}

TEST(AbilityIconTable, Loads) {
  // The line without an ability is dropped, and the paths get the ending .png.
  auto table =
      loadTable<AbilityIconTable>("MaxHp,Icon/a/hp,Icon/a/up\n,Icon/a/x\n", "MaxHp,Icon/a/hp.png,Icon/a/up.png,\n");
  EXPECT_EQ(table->Get(MaxHp)->buffUp.path(), "Icon/a/up.png");
}

}  // namespace
}  // namespace KelvoBattleLib
