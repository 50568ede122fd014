/*
 * Checks the texts of MonsterDescTool and ChaoDescTool and the pictures from MonsterAttibuteUtil.
 * The fixture loads a world and a handful of texts before each test and drops the data afterwards,
 * so expected strings rest on that short list, on the tables or on fixed formats. Whole strings
 * are compared, which pins down spaces, rounding and limits as well as the words.
 */
#include "Kelvo/ui/game/MonsterDescTool.h"

#include "engine/ui/Label.h"
#include "host/World.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/ui/game/ChaoDescTool.h"
#include "Kelvo/ui/game/MonsterAttibuteUtil.h"
#include "KelvoBattleLib/battle/units/AbilityCalcParameter.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"

namespace Kelvo {
namespace {

using namespace MonsterDescTool;
using enum MonsterAbilityType;

struct UnitTexts : KelvoTest {
  UnitTexts() {
    host::loadWorld("build/world", "data/shields.json");
    // The keys are in lower case although the tests ask for "Wolf" and FireResist, so the expected
    // names also rely on such keys being matched.
    withTexts({{"characternames", "wolf", "Wolf"},
               {"castlebattletowernames", "3", "North tower"},
               {"abilitytypes", "fireresist", "Fire"},
               {"abilitytypes", "maxhp", "Health"},
               {"etcmsg", "max", "max"},
               {"chao_name", "grade_1", "Ruffian"},
               {"chao_color", "grade_2", "f2a04f"}});
  }
  ~UnitTexts() override { Data::use(nullptr); }
};

// Uses EXPECT, so one run lists all spawned races that lack a picture instead of ending at the
// first.
TEST_F(UnitTexts, AllAttributesOfMonstersHavePictures) {
  for (auto [id, spawn] : Data::table<SpawnInfoTable>()->GetAll())
    for (auto& attribute : MonsterAttibuteUtil::GetAttributes(*Data::GetChrData(spawn->race)))
      EXPECT_FALSE(attribute.tex.isAbsent()) << format("{0}: {1}", spawn->race, attribute.str);
}

TEST_F(UnitTexts, Names) {
  auto wolf = make<MonsterInfo>();
  wolf->raceType = RaceType("Wolf");
  wolf->level = 4;
  // The pairs cover the fallbacks: "meadow.wolf" finds "wolf", while "meadow.bear" has no text and
  // shows its key. For ChaoDescTool, 10 still gives the name of grade 1 and 11 the colour of grade
  // 2, while 0 gives no name and the default colour.
  struct {
    Text built;
    const char* reads;
  } cases[] = {
      {BuildName(RaceType()), "<<null>>"},
      {BuildName(Text("meadow.wolf")), "Wolf"},
      {BuildName(Text("meadow.bear")), "characternames@meadow.bear"},
      {BuildNameWithLevel(*wolf), "Lv.4 Wolf"},
      {BuildCastleBattleTowerName("tower_3"), "North tower"},
      {BuildCastleBattleTowerName("tower_x"), "TowerIdMustStartsWith(tower_) tower_x"},
      {BuildCastleBattleTowerName("tow"), "TowerIdMustStartsWith(tower_) tow"},
      {BuildMagicAttrName(*wolf), ""},
      {Text(GetMagicAttrIconName(AttributeType::Ice)), "Icon_Material_Ice"},
      {Text(GetMagicAttrIconName(AttributeType::Physical)), ""},
      {ChaoDescTool::GetCalcChaoNickName(0), ""},
      {ChaoDescTool::GetCalcChaoNickName(10), "Ruffian"},
      {ChaoDescTool::GetCalcChaoNameHexColor(0, "ffffff"), "ffffff"},
      {ChaoDescTool::GetCalcChaoNameHexColor(11, "ffffff"), "f2a04f"},
  };
  for (auto& [built, reads] : cases) EXPECT_EQ(built, reads);
}

TEST_F(UnitTexts, FormatEveryAbility) {
  // The expected texts for an increase of 2.5. All other abilities up to PvPDmgRateUp are limited to 100%.
  std::pair<const char*, std::vector<MonsterAbilityType>> forms[] = {
      {"2",
       {Strength, Intelligence, Aggressive, Agility, Stamina, AllBase, ClassMainBase, MaxHp, HpRecover, MaxMp,
        MpRecover, PhysicalAttack, MagicalAttack, PhysicalDefense, MagicalDefense, HpHeal, MpHeal}},
      {"2.50", {MoveSpeed, AttackSpeed}},
      {"250%",
       {IncreaseSummonHp, PoisonAttack, FireAttack, IceAttack, LightningAttack, ExpBonus, VehicleAbilityIncrease,
        PetAbilityIncrease, PhysicalAttackAttr, ExpBonusFieldOnly, PvPDmgRateUp}},
      {"",
       {None, Class_Archer, Class_Assassin, Class_Crusader, Class_Gunner, Class_Healer, Class_Knight, Class_Saint,
        Class_Warlock, Class_Warrior, Class_Wizard, FieldDropBonus, HarvestRateUp, HarvestTimeReduce,
        MonsterAbilityType(7), MonsterAbilityType(8), MonsterAbilityType(9), MonsterAbilityType(18),
        MonsterAbilityType(19)}},
  };
  // Goes through the numbers themselves, so the values listed above by number, such as 7 to 9, are
  // checked too. A new ability below MaxCount is tested without a change to the loop, but needs an
  // entry in forms if its format differs from the default.
  for (int i = -1; i < int(MaxCount); ++i) {
    auto type = MonsterAbilityType(i);
    std::string reads = type > PvPDmgRateUp ? "" : "100%";
    for (auto& [text, types] : forms)
      if (std::find(types.begin(), types.end(), type) != types.end()) reads = text;
    EXPECT_EQ(BuildAbilityValue(type, 2.5f, true), reads) << toText(type);
  }
  for (auto type : {FireResist, PhysicalResist, FireAttack, Tenacity_Stun, Race_Orc})
    EXPECT_EQ(BuildAbilityValue(type, 1.2f, false), "20%") << toText(type);
  EXPECT_EQ(BuildAmount(Amount::Rate(0.15f)) + BuildAmount(Amount::Rate(0.125f)) + BuildAmount(Amount::Point(30)),
            " 15% 12.50% 30.00");
  // Takes the maximum from the table, so that a change of its value does not break the test. MaxHp
  // stands for abilities without a maximum.
  auto max = BuildAbilityValue(FireResist, *Data::table<AbilityCalcParameter>()->GetMaxValue(FireResist), false);
  EXPECT_EQ(BuildAbilityTypeName(FireResist, true), "Fire (max:" + max + ")");
  EXPECT_EQ(BuildAbilityTypeName(MaxHp, true), "Health");
}

TEST_F(UnitTexts, ShowTheStarOfTheGrade) {
  auto& stars = create("stars");
  // Only three of the five children exist, so SetGrade must cope with missing ones. Going from
  // grade 0 to 2 also checks that the first star is hidden again.
  for (auto* name : {"1", "2", "3"}) create(name, &stars);
  for (int grade : {0, 2}) {
    SetGrade(grade, stars);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(stars.child(i).active(), i == grade);
  }
}

}  // namespace
}  // namespace Kelvo
