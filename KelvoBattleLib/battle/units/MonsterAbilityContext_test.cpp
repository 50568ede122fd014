/*
 * Checks how the abilities of a unit come about: from class values and formulas, permanent and
 * temporary buffs, items, pets and other bonus sources, up to the caps and the battle power. The
 * tests prepare small tables, build a fighter or a MonsterAbilityContext from an info record, and
 * read the results back with getAbility. Tables are put before the context that depends on them is
 * built. Permanent buffs are followed by recalcAbilities before they are checked, while temporary
 * ones show in the values at once. The last fixture compares the battle power with the same
 * formula written out by hand.
 */
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"

#include "KelvoBattleLib/battle/units/BattleParameter.h"
#include "KelvoBattleLib/battle/units/FighterChecks.h"
#include "KelvoBattleLib/battle/units/ParamCalcInfo.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"
#include "KelvoBattleLib/tables/content/FamilyTables.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/items/ItemAbilityTables.h"
#include "KelvoBattleLib/tables/items/ItemOptionListTable.h"
#include "KelvoBattleLib/tables/items/ItemSetBuffTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "KelvoBattleLib/tables/units/MasteryTable.h"
#include "KelvoBattleLib/tables/units/PetAbilityTable.h"
#include "TovakCoreLib/log/LogLines.h"

namespace KelvoBattleLib {
namespace {

using enum MonsterAbilityType;
using enum Amount::Type;

class Abilities : public WithFighters {};

// Makes one entry of a temporary buff. The amount is moved into it, so the caller gives up its
// reference.
Ref<const SkillBuffUnit> unit(MonsterAbilityType type, Ref<Amount> amount) {
  return make<SkillBuffUnit>(type, std::move(amount));
}

// The expected values are calculated by hand from the default constants.
TEST_F(Abilities, GrowWithTheBaseAbilities) {
  auto hero = fighter("Crusader"), wolf = fighter("Wolf", 7);
  const struct {
    MonsterAbilityType type;
    double hero, wolf;
  } cases[] = {
      {Agility, 512, 40},
      {MaxHp, 21770.962, 3082.2797},
      {HpRecover, 3626.5596, 121.16801},
      {MaxMp, 1069.5651, 1060.7321},
      {MpRecover, 40.928012, 39.242463},
      {PhysicalAttack, 1348667.13, 3073572.31},
      {MagicalAttack, 1348667.13, 356622.708},
      {PhysicalDefense, 497.53103, 358.00362},
      {MagicalDefense, 8076.6058, 243.35783},
      {CriticalChance, 0.66, 0.06875},
      {EvadeChance, 0.19310751, 0.025371615},
      {MoveSpeed, 5, 1.2},
      {AttackSpeed, 1.0729870, 1},
      {FireResist, 1, 1},
      {Race_Orc, 1, 1},
      {ExpBonus, 0, 0},
  };
  for (auto& c : cases) {
    // The tolerance is relative: 1348667.13 may be off by about 13, while an expected 0, as for
    // ExpBonus, has to match exactly.
    EXPECT_NEAR(hero.getAbility(c.type), c.hero, c.hero * 1e-5) << nameOf(c.type);
    EXPECT_NEAR(wolf.getAbility(c.type), c.wolf, c.wolf * 1e-5) << nameOf(c.type);
  }
  // The getter cuts off the fraction of 1069.5651, which getAbility keeps.
  EXPECT_EQ(hero.getMaxMp(), 1069);
  EXPECT_EQ(hero.getTenacitySum(), 14);
  EXPECT_EQ(hero.getAttackPower(AttributeType::Physical), hero.getAbility(PhysicalAttack));
  // No ability belongs to the System attribute, so its attack power is 0 instead of an error.
  EXPECT_EQ(hero.getAttackPower(AttributeType::System), 0);
}

TEST_F(Abilities, AreZeroIfTheirFormulaIsUndefined) {
  auto shadow = fighter("Shadow");
  for (auto type : {MaxMp, MoveSpeed, AttackSpeed}) EXPECT_EQ(shadow.getAbility(type), 0) << nameOf(type);
  EXPECT_EQ(shadow.getAbility(PhysicalDefense), 200);
  // The maximum is 1 here and not 0, which matters to code that divides by it, such as the HP
  // ratios of Monster.
  EXPECT_EQ(shadow.getMaxHp(), 1);

  auto hero = fighter("Crusader");
  hero.addMutableBuffDebuff({unit(Strength, Amount::Point(-100))});
  EXPECT_EQ(hero.getAbility(Strength), -80);  // only permanent buffs stop at 0
  // The negative strength would make the attack negative too, but the result stops at 0.
  EXPECT_EQ(hero.getAbility(PhysicalAttack), 0);
}

// A group type stands for several abilities. Adding a buff to it spreads the amount over the
// members.
TEST_F(Abilities, PermanentBuffsOfAGroupApplyToItsMembers) {
  auto hero = fighter("Crusader");
  float hp = hero.getAbility(MaxHp), defence = hero.getAbility(PhysicalDefense);
  EXPECT_TRUE(hero.addStaticBuffDebuff(AllBase, 0.1f, RATE));
  EXPECT_TRUE(hero.addStaticBuffDebuff(ClassMainBase, 8, POINT));
  EXPECT_TRUE(hero.addStaticBuffDebuff(ResistanceAll, 0.2f, RATE));
  EXPECT_TRUE(hero.addStaticBuffDebuff(StateAccuracy_All, 0.3f, POINT));
  // None and MaxCount aren't real abilities, so they are refused and the caller learns it from the
  // result.
  EXPECT_FALSE(hero.addStaticBuffDebuff(None, 1, POINT));
  EXPECT_FALSE(hero.addStaticBuffDebuff(MaxCount, 1, POINT));
  hero.recalcAbilities();
  // The rate counts from the base value and not from the added points: 20 + 20 * 0.1 + 8 = 30,
  // whereas (20 + 8) * 1.1 would be 30.8. Stamina isn't a main ability of this class and gets only
  // the rate: 100 + 10.
  EXPECT_FLOAT_EQ(hero.getAbility(Strength), 30);
  EXPECT_FLOAT_EQ(hero.getAbility(Stamina), 110);
  EXPECT_GT(hero.getAbility(MaxHp), hp);
  for (auto type : {PoisonResist, LightningResist, PhysicalResist}) EXPECT_FLOAT_EQ(hero.getAbility(type), 1.2f);
  EXPECT_FLOAT_EQ(hero.getAbility(StateAccuracy_Shock), 0.3f);
  // The groups themselves keep no value, otherwise their amount would exist twice.
  for (auto type : {AllBase, ClassMainBase, ResistanceAll, StateAccuracy_All}) EXPECT_EQ(hero.getAbility(type), 0);

  // Starts again from the info record, so buffs that were added directly to the context are lost.
  hero.applyAndCalcAll();
  EXPECT_EQ(hero.getAbility(MaxHp), hp);
  // The same rate applies to each member by its own rule.
  hero.addStaticBuffDebuff(AllDefResRate, 0.5f, RATE);
  hero.recalcAbilities();
  // The defence is multiplied by 1.5, while the resistance goes from 1 to 1.5.
  EXPECT_FLOAT_EQ(hero.getAbility(PhysicalDefense), defence * 1.5f);
  EXPECT_FLOAT_EQ(hero.getAbility(IceResist), 1.5f);
  // Unlike the groups above, this one also keeps the amount as its own value.
  EXPECT_FLOAT_EQ(hero.getAbility(AllDefResRate), 0.5f);

  auto shadow = fighter("Shadow");  // its class has no main ability
  // Accepted although no ability changes: the result tells whether the type is valid, not whether
  // the buff has an effect.
  EXPECT_TRUE(shadow.addStaticBuffDebuff(ClassMainBase, 8, POINT));
  shadow.recalcAbilities();
  EXPECT_EQ(shadow.getAbility(Strength), 0);
}

TEST_F(Abilities, TemporaryBuffsAreRemovedCompletely) {
  auto hero = fighter("Crusader");
  float hp = hero.getAbility(MaxHp);
  // The units cover a single ability, two groups and None, which has to be ignored both when
  // adding and when removing.
  BuffUnits units{unit(MaxHp, Amount::Rate(0.1f)), unit(ResistanceAll, Amount::Rate(0.1f)),
                  unit(Tenacity_All, Amount::Point(0.5f)), unit(None, Amount::Point(1))};
  hero.addMutableBuffDebuff(units);
  hero.addMutableBuffDebuff({unit(MaxHp, Amount::Point(7))});
  // The rate doesn't include the 7 points, although both are temporary and were added in separate
  // calls.
  EXPECT_FLOAT_EQ(hero.getAbility(MaxHp), hp + 7 + hp * 0.1f);
  EXPECT_FLOAT_EQ(hero.getAbility(PhysicalResist), 1.1f);
  // The half point goes to each tenacity: 14 + 14 * 0.5 = 21.
  EXPECT_FLOAT_EQ(hero.getTenacitySum(), 21);
  EXPECT_EQ(hero.getPointAndRate(MaxHp).point, 7);
  EXPECT_FLOAT_EQ(hero.getPointAndRate(MaxHp).rate, 0.1f);

  hero.applyAndCalcAll();  // recalculates only permanent buffs
  EXPECT_FLOAT_EQ(hero.getAbility(MaxHp), hp + 7 + hp * 0.1f);

  LogLines log;
  hero.removeMutableBuffDebuff("here", 3, units);
  // Compared exactly: adding and removing a rate must leave no rounding error behind, or values
  // would drift over a long battle.
  EXPECT_EQ(hero.getAbility(MaxHp), hp + 7);
  EXPECT_EQ(hero.getTenacitySum(), 14);
  EXPECT_TRUE(log.take().empty());
  // This unit is already gone. Removing it again is logged with the place and number given by the
  // caller, and must not lower the value a second time.
  hero.removeMutableBuffDebuff("here", 3, {units[0]});
  EXPECT_EQ(log.take(), std::vector<std::string>{"E $[doRemoveMutableBuffDebuff] invalid units 0 here 3"});
  EXPECT_EQ(hero.getAbility(MaxHp), hp + 7);

  BuffUnits strong{unit(AllBase, Amount::Rate(0.1f))};  // also changes all abilities that depend on base abilities
  hero.addMutableBuffDebuff(strong);
  EXPECT_GT(hero.getAbility(MaxHp), hp + 7);
  // The dependent abilities have to return to their old values as well, not just the base
  // abilities.
  hero.removeMutableBuffDebuff("here", 3, strong);
  EXPECT_EQ(hero.getAbility(MaxHp), hp + 7);
}

TEST_F(Abilities, AreLimitedByTheirCaps) {
  auto hero = fighter("Crusader");
  // 5 points are far above the caps of 0.7 and 1.8. AllDamRate isn't cut at this height and shows
  // that the points really arrived.
  for (auto type : {CriticalResist, Accuracy, FireResist, PhysicalResist, AllDamRate})
    hero.addStaticBuffDebuff(type, 5, POINT);
  hero.recalcAbilities();
  EXPECT_EQ(hero.getAbility(CriticalResist), 0.7f);
  EXPECT_EQ(hero.getAbilityDisp(Accuracy), 0.7f);
  EXPECT_EQ(hero.getAbility(FireResist), 1.8f);
  EXPECT_EQ(hero.getAbility(PhysicalResist), 1.8f);
  EXPECT_EQ(hero.getAbility(AllDamRate), 5);
  // Reading the two invalid types gives 0, so they don't need a check before the call.
  EXPECT_EQ(hero.getAbility(None), 0);
  EXPECT_EQ(hero.getAbility(MaxCount), 0);
}

// Each source adds a different amount, mostly another power of ten, so a wrong sum shows which
// source is missing or counted twice.
TEST_F(Abilities, AddUpFromItemsPetsAndAllOtherSources) {
  // Gives the item names their numbers. This has to come first, because the rows of the item table
  // refer to items by these names.
  readItemTypes("name,number\ntest_axe,90011\ntest_rune,90012\n");
  auto items = put<ItemTable>("test_axe,,A,,,,,,,,ExpBonus,1\ntest_rune,,,,,Rune,,,,,ExpBonus,100,1\n");
  put(make<GameParameters>());
  put<LevelTable>("pet\n,15,1\n");
  std::string levels;
  // Level i gives a bonus of i, so the sum reveals which level was used for the pet.
  for (int i = 1; i <= 15; ++i) levels += "," + std::to_string(i) + ",ExpBonus," + std::to_string(i) + "\n";
  put<PetAbilityTable>("cat\n" + levels);
  put<VehicleAbilityTable>("ox\n,3,ExpBonus,100\n");
  put<FamilyTable>("5,,ExpBonus,1000\n");
  // Mastery 2 has values for two levels, and at level 2 it gives the second one, 4. The two
  // bonuses of 99 must not appear: mastery 0 is at level 0, and mastery 3 is at a level for which
  // it has no value.
  put<MasteryTable>("Crusader,2,,ExpBonus,3,4\nCrusader,0,,ExpBonus,99\nCrusader,3,,ExpBonus,99\n");
  put<CollectionTable>("6,,,,,,,,,ExpBonus,10000\n");

  auto item = [](int type, ItemSlotType slot) {
    auto made = make<ItemSchema>();
    made->type = type;
    made->equipedSlot = slot;
    made->strengthen = 3;
    return made;
  };
  auto info = infoOf("Crusader");
  auto axe = item(90011, ItemSlotType::Equip_Weapon);
  axe->SetFlag(ItemFlag::Gotcha);
  // Mixes usable items with an unknown type, an empty entry and a costume, which must neither fail
  // nor add a bonus.
  info->items = {item(90019, ItemSlotType::Equip_Body), axe, nullptr, item(90011, ItemSlotType::Costume_Hat_Sub),
                 item(90012, ItemSlotType::Rune1)};
  info->selectedPet = make<PetSchema>(1, 2, "cat");
  info->selectedVehicle = make<VehicleSchema>(1, 2, "ox");
  // Family 4 and collection 7 have no row and are skipped.
  info->families = {4, 5};
  info->collections = {6, 7};
  info->masteryLevels = {0, 1, 2, 2};  // the last mastery has only one level
  info->staticBufs = {make<SkillBuffUnit>(ExpBonus, Amount::Point(0.5f))};
  // Building the context also cleans up the item list of the record passed in, so the caller sees
  // the change.
  MonsterAbilityContext hero(info);
  EXPECT_EQ(info->items.size(), 3);  // the item without a row was removed
  // Axe with its gotcha bonus, static buff, pet of level 10, vehicle, family, mastery, collection. The rune isn't
  // strengthened, and the hat is only for show.
  EXPECT_EQ(hero.getAbility(ExpBonus), 1 + 0.25f + 0.5f + 4 + 10 + 100 + 1000 + 10000);

  // The change is checked after a full recalculation. The static buff of 0.5 survives it because
  // it is part of the info record.
  hero.SetFamilyBufs(nullptr);
  hero.applyAndCalcAll();
  EXPECT_EQ(hero.getAbility(ExpBonus), 1 + 0.25f + 0.5f + 4 + 10 + 100 + 10000);
}

TEST_F(Abilities, IncludeStrengtheningOptionsAndSetsOfItems) {
  readItemTypes("name,number\ntest_axe,90011\n");
  put<ItemTable>("test_axe,,A,,,,,,,,ExpBonus,1,,ExpBonus,2,3\n");
  std::string options;
  for (int i = 1; i <= 4; ++i) options += format("{0},test_axe,ExpBonus,{1},1,0,0\n", i, 10 * i);
  put(loadTable<ItemOptionListTable>(options, options));
  // Calculates the bonus of a new unit that wears a single axe, so the cases don't influence each
  // other. Up to four options are filled in order, and further ones would be ignored.
  auto bonus = [&](int strengthen, std::initializer_list<int> options, bool gotcha = false) {
    auto axe = make<ItemSchema>();
    axe->type = 90011;
    axe->equipedSlot = ItemSlotType::Equip_Weapon;
    axe->strengthen = uint8_t(strengthen);
    if (gotcha) axe->SetFlag(ItemFlag::Gotcha);
    auto next = options.begin();
    for (auto* option : {&axe->option0, &axe->option1, &axe->option2, &axe->option3})
      if (next != options.end()) *option = *next++;
    auto info = infoOf("Crusader");
    info->items = {axe};
    return MonsterAbilityContext(info).getAbility(ExpBonus);
  };
  // The additional bonus of 2 starts at strengthening 3, so 2 isn't enough.
  EXPECT_EQ(bonus(2, {}), 1);
  EXPECT_EQ(bonus(3, {}), 1 + 2);
  EXPECT_EQ(bonus(0, {1, 2, 3, 4}), 1 + 10 + 20 + 30 + 40);

  // Gotcha items can be worn at a lower level, but then have less effect.
  asMutable(table<ItemTable>()->Get(ItemType(90011))).reqLvMin = 3;
  put<GotchaEfficiencyTable>("None,1,0.5\n");
  // The flagged axe gives half of its bonus of 1.
  EXPECT_EQ(bonus(0, {}, true), 0.5f);

  put<ItemSetBuffTable>("None,ExpBonus,200\n");
  // The axe still has the raised minimum level, but without the flag it counts in full. This one
  // item is enough for the set bonus.
  EXPECT_EQ(bonus(0, {}), 1 + 200);
}

TEST_F(Abilities, AddBonusesOfTheRaceToThoseOfTheClass) {
  // Strength is listed twice, and both entries count: 20 + 5 + 2 = 27.
  put<ChrTable>("Crusader,TRUE,Crusader,,,,,,,,,,,,,Strength,5,MaxHp,100,Strength,2\n");
  auto info = infoOf("Crusader");
  EXPECT_EQ(MonsterAbilityContext(info).getAbility(Strength), 27);
  EXPECT_NEAR(MonsterAbilityContext(info).getAbility(MaxHp), 21870.96, 0.1);
  info->classType = BaseAbilityClassType::Warrior;
  info->level = 9;
  // The class gives 30 at its last level, and the race adds its 7 as before.
  EXPECT_EQ(MonsterAbilityContext(info).getAbility(Strength), 37);  // the last level that the class has
}

TEST_F(Abilities, CanBeCombinedByAFormula) {
  auto hero = fighter("Crusader");
  ParamCalcInfo info{ParameterCalcType::Sum, Strength, Stamina, None, 2, -1, 9};
  // Each ability is multiplied by its own parameter, and None counts as 0: 20 * 2 - 100 * 1 + 0 *
  // 9 = -60. Max takes the largest of the same products, 40.
  EXPECT_EQ(info.calcResult(hero), -60);
  info.calcType = ParameterCalcType::Max;
  EXPECT_EQ(info.calcResult(hero), 40);
  info.param1 = -1;
  // The products are now -20 and -100, so the 0 is the largest.
  EXPECT_EQ(info.calcResult(hero), 0);
}

// Prepares races without bonuses of their own and two weapons, so that the expected power depends
// on few numbers.
class BattlePower : public WithFighters {
 protected:
  BattlePower() {
    readItemTypes("name,number\ntest_axe,90011\ntest_staff,90013\n");
    put<ItemTable>("test_axe,,,,,,,,,,PhysicalAttack,10\ntest_staff,,,,,,,,,,PhysicalAttack,10,,MagicalAttack,10\n");
    put<ChrTable>("Crusader\nWolf\nDarkWizard\n");
    put(make<BattleParameter>());
  }
  // Battle power of a unit with attack speed 2 and fire and lightning attacks of 2 and 3.
  int of(const char* race, int weapon) {
    auto info = infoOf(race, 0);
    MonsterAbilityContext abilities(info);
    abilities.addMutableBuffDebuff({unit(AttackSpeed, Amount::Point(2)), unit(FireAttack, Amount::Point(1)),
                                    unit(LightningAttack, Amount::Point(2))});
    // The weapon is added after the context was built, so its attack isn't part of the abilities.
    // The calculation has to find it in the info record. A weapon of 0 means none.
    if (weapon) {
      auto item = make<ItemSchema>();
      item->type = weapon;
      item->equipedSlot = ItemSlotType::Equip_Weapon;
      info->items.add(item);
    }
    return Data::table<BattleParameter>()->calcMonsterBattlePower(*info, abilities);
  }
};

TEST_F(BattlePower, DependsOnWeaponAndClass) {
  // With these constants both attacks are a flat 3000, whatever the strength or another base
  // ability is.
  formulas->args->PHYATTACK_CONST_1 = formulas->args->MAGATTACK_CONST_1 = 0;
  formulas->args->PHYATTACK_CONST_2 = formulas->args->MAGATTACK_CONST_2 = 3000;
  // Without base abilities, only the attacks, the defences of 200, some recovery and the evade chance remain.
  auto abilities = MonsterAbilityContext(infoOf("Wolf", 0));
  auto a = [&](MonsterAbilityType type) { return double(abilities.getAbility(type)); };
  double defence = a(HpRecover) * 4 + a(MpRecover) * 5 + 200 + (5 + 1) * 200;
  // The 2 is the attack speed. At a speed of 0 the first bracket would be -1.12, which makes the
  // whole power negative, as the last check shows.
  double factor = (std::pow(2, 1.285) - 1.12) * 10 * (a(EvadeChance) * 0.7 + 1);
  auto power = [&](double offence) { return (offence + defence * 15) * factor; };
  // 6000 is the sum of the physical and the magical attack.
  EXPECT_NEAR(of("Wolf", 0), power(6000), 2);
  EXPECT_NEAR(of("Wolf", 90011), power(6010), 2);
  EXPECT_NEAR(of("Wolf", 90013), power(6000), 2);  // raises both attacks, so it counts for neither
  // The offence is (4500 + 3010) * 1.9 = 14269. The 10 of the axe counts for the physical part.
  EXPECT_NEAR(of("Crusader", 90011), power((3000 * 0.5 * 3 + 3010) * 1.9), 3);
  // The magical attack is multiplied by the mean of the element attacks 2, 3 and 1, which is 2:
  // (6000 + 3000) * 2.2 = 19800.
  EXPECT_NEAR(of("DarkWizard", 0), power((3000.0 * (2 + 3 + 1) / 3 + 3000) * 2.2), 3);
  EXPECT_LT(MonsterAbilityContext(infoOf("Wolf", 0)).getBattlePower(), 0);  // its attack speed is 0
}

}  // namespace
}  // namespace KelvoBattleLib
