/*
 * Checks the buffs that items give, both from item skills and from complete sets of equipment. For
 * the sets, a fixture equips one item per slot and registers the characters and buff rows that the
 * lookup needs. Tests then weaken single items and compare the resulting strengthening level,
 * grade and buffs.
 */
#include <gmock/gmock.h>

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/items/ItemSetBuffTable.h"
#include "KelvoBattleLib/tables/items/ItemSkillTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"

namespace KelvoBattleLib {
namespace {

TEST(ItemSkillTable, SplitsHealingIntoAmountsPerSecond) {
  // The duration of skill 7 is 10. MaxHp has no amount, and the output shows that neither it nor
  // the MaxMp pair after it is kept.
  auto table = loadTable<ItemSkillTable>(
      "7,1,Drink,Icon/a/b,5,10,true,HpHeal,300,MpHeal,30%,Strength,5,MaxHp,,MaxMp,3\n8,,,,,,,HpHeal,300\n0\n",
      "7,1,Drink,Icon/a/b.png,5,10,TRUE,HpHeal,300,MpHeal,30%,Strength,5\n8,0,,,0,0,FALSE,HpHeal,300\n");
  auto& skill = *table->Get(7);
  EXPECT_EQ(skill.effPath->bundlename, "effectdata/_itemskill");
  EXPECT_EQ(skill.effPath->path, "7");
  // Healing is divided by the duration: 300 becomes 30 and 30% becomes 3% per second. Strength is
  // no healing and stays at 5.
  const std::pair<Amount::Type, float> applied[] = {
      {Amount::Type::POINT, 30}, {Amount::Type::RATE, 0.03f}, {Amount::Type::POINT, 5}};
  ASSERT_EQ(skill.getBuffs().size(), 3);
  for (int i = 0; i < 3; ++i) {
    EXPECT_EQ(skill.getBuffs()[i]->amount->type, applied[i].first);
    EXPECT_FLOAT_EQ(skill.getBuffs()[i]->amount->val, applied[i].second);
  }
  // The buffs field keeps the full amount; only getBuffs returns the divided one.
  EXPECT_EQ(skill.buffs[0]->amount->val, 300);
  EXPECT_EQ(table->Get(8)->getBuffs()[0]->amount->val, 300);  // at once, since there is no duration
}

TEST(ItemSetBuffTable, AcceptsLevelsAndGradesAsKeys) {
  auto table = loadTable<ItemSetBuffTable>("15,Strength,10,MaxHp,5%\na,,,MaxHp\n0,MaxHp,1\nURS\n",
                                           "15,Strength,10,MaxHp,5%\nA,MaxHp,0,,\nURS,,,,\n");
  // Levels are used as keys directly, while grades are offset by 100 so the two can't collide: A
  // is 103 and URS is 108. The line with key 0 is skipped.
  EXPECT_EQ(table->getIds(), (List<int>{15, 103, 108}));
  EXPECT_EQ(table->GetGradeBuff(GradeType::A)->buffs[0]->amount->type, Amount::Type::POINT);
  // An empty key and an unknown grade are errors, unlike the key 0 above, which is passed over
  // silently.
  for (auto* line : {",MaxHp,1\n", "Z,MaxHp,1\n"}) {
    int failures = 0;
    readRows<ItemSetBuffData>(line, "", [&](auto&) { ++failures; }, {.headers = false});
    EXPECT_EQ(failures, 1) << line;
  }
}

class FullSets : public WithTables {
 protected:
  // Adds an item for each slot of a set. The type of an item is its slot.
  FullSets() {
    using enum ItemSlotType;
    auto items = make<ItemTable>();
    for (auto slot : {Equip_Boots, Equip_Arm, Equip_Body, Equip_Weapon, Equip_Shield, Acc_Ring, Acc_Necklace,
                      Acc_Earring, Acc_Belt, Costume_Hat}) {
      auto row = make<ItemData>();
      // Using the slot number as the item type lets a test find both the equipped item and its
      // table row from the slot.
      row->id = ItemType(slot), row->slot = slot, row->grade = GradeType::S;
      items->Add(row);
      auto item = equips.add(make<ItemSchema>());
      // The hat is not strengthened, so the expected levels above 0 also show that costumes don't
      // count towards the set.
      item->type = int(slot), item->strengthen = slot == Costume_Hat ? 0 : 7;
    }
    put(items);
    put<ChrModelTable>("Knight,,,,,,,,,,,,,,,,,,,,,,,,,SwordTH,TRUE\nArcher,,,,,,,,,,,,,,,,,,,,,,,,,BowTH\n");
    put<ChrTable>("Knight\nArcher\n");
    put<ItemSetBuffTable>("5,MaxHp,5\n7,MaxHp,7\nA,MaxHp,3\nB,MaxHp,2\n");
  }
  ItemSchema& at(ItemSlotType slot) {
    return **equips.find([&](auto& item) { return item->type == int(slot); });
  }
  // Changes the shared table row, so the new grade lasts for the rest of the test.
  void grade(ItemSlotType slot, GradeType grade) { asMutable(Data::GetItemData(ItemType(slot))).grade = grade; }
  void expect(const char* race, int strengthen, GradeType grade, bool hasBuffs = true) {
    auto set = Data::table<ItemSetBuffTable>()->FindSetBuff(*Data::GetChrData(RaceType(race)), equips);
    EXPECT_EQ(set.strengthen, strengthen);
    EXPECT_EQ(set.grade, grade);
    // Without a set both buffs must be absent, which is compared as key 0.
    EXPECT_EQ(set.strengthenBuff ? set.strengthenBuff->key : 0, hasBuffs ? strengthen : 0);
    EXPECT_EQ(set.gradeBuff ? set.gradeBuff->key : 0, hasBuffs ? 100 + int(grade) : 0);
  }

  List<Ref<ItemSchema>> equips = empty;
};

// The changes build on each other. Level 5 of the belt limits a set otherwise at 7, and the boots
// lower the grade from S to A. CashWeapon1_1 on the arm item doesn't lower it further, but a ring
// of grade P brings it down to B.
TEST_F(FullSets, DependOnTheirWeakestItem) {
  using enum ItemSlotType;
  at(Acc_Belt).strengthen = 5;
  grade(Equip_Boots, GradeType::A);
  grade(Equip_Arm, GradeType::CashWeapon1_1);
  expect("Knight", 5, GradeType::A);
  grade(Acc_Ring, GradeType::P);
  expect("Knight", 5, GradeType::B);
  at(Equip_Shield).type = 12345;  // a type without a row
  // The Knight loses the whole set when the shield can't be found. The Archer with a bow keeps it,
  // as no shield is required there.
  expect("Knight", 0, GradeType::None, false);
  expect("Archer", 5, GradeType::B);
}

}  // namespace
}  // namespace KelvoBattleLib
