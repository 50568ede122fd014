/*
 * Checks how collection rows are read and which items, pets and vehicles a material slot accepts.
 * The first test loads a small table, looks at the parsed rows and then offers pets and a vehicle
 * to the slot of row 3. The second starts from an item that fits and spoils one property at a
 * time, so each refusal has a single cause. The last covers a table that is just a list of item
 * types.
 */
#include "KelvoBattleLib/tables/content/CollectionTable.h"

#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/ModelChecks.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/ExchangeTables.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "TovakCoreLib/log/LogLines.h"

namespace KelvoBattleLib {
namespace {

TEST(CollectionTable, ReadsMaterialsUpToTheFirstEmptyOne) {
  // Created before the load, so that `take()` can return what was logged while the table was read.
  LogLines log;
  // In row 1 the second material has 0 as its first number, which counts as empty and ends the
  // list, so the third is dropped too. Buffs behave differently: row 2 leaves the first pair
  // empty, and the two others move up.
  auto table = loadTable<CollectionTable>(
      "1,,Item,,,,,,,MaxHp,10%,,,,,HPPotion_01,2,5,MPPotion_01,0,5,HPPotion_01,3\n"
      "2,,,,,S,1,Num2,3,,,MaxHp,7,MaxHp,8,HPPotion_01_craft,1\n3,,Pet,,,,,,,,,,,,,cat,1\n",
      "1,FALSE,Item,,0,None,0,Num1,0,MaxHp,10%,,,,,HPPotion_01,2,5\n"
      "2,FALSE,Costume,,0,S,1,Num2,3,MaxHp,7,MaxHp,8,,,HPPotion_01_craft,1,0\n"
      "3,FALSE,Pet,,0,None,0,Num1,0,,,,,,,cat,1,0\n");
  auto lines = log.take();
  ASSERT_EQ(lines.size(), 2);  // one for the raw table, and one for its binary form
  EXPECT_EQ(lines[0], "E HPPotion_01_craft is Not Exist ItemType!!!! CollectionTable Error!");
  EXPECT_EQ(table->get(CollectionType::Costume).size(), 1);
  EXPECT_TRUE(table->get(CollectionType::Monster).isAbsent());
  EXPECT_EQ(table->Get(1)->getMaterial(0)->getItemType(), ItemType::HPPotion_01);
  EXPECT_FALSE(table->Get(1)->getMaterial(1));
  // Row 2 has two MaxHp buffs, 7 and 8, and the first one is found.
  EXPECT_EQ(table->Get(2)->getBuffByAbilType(MonsterAbilityType::MaxHp)->amount->val, 7);

  TeamInfo info;
  info.team = make<TeamTable>();
  auto slot = table->Get(3)->getMaterial(0);
  PetSchema cat(5, 7, "cat");
  EXPECT_TRUE(slot->CheckPet(cat, info));
  EXPECT_FALSE(slot->CheckPet(PetSchema(6, 7, "dog"), info));
  cat.searchEndTime = 1;
  EXPECT_FALSE(slot->CheckPet(cat, info)) << "the pet has returned, but its reward isn't claimed yet";
  // Ends the search state, so that the next refusal can only come from the selected pet.
  cat.stopSearching();
  info.team->selectedPetId = 5;
  EXPECT_FALSE(slot->CheckPet(cat, info));
  VehicleSchema vehicle(5, 7, "cat");
  // Accepted although `selectedPetId` is still 5 and the row is of type Pet: neither matters to
  // `CheckVehicle`.
  EXPECT_TRUE(slot->CheckVehicle(vehicle, info));
  vehicle.SetFlag(PetVehicleFlag::Locked);
  EXPECT_FALSE(slot->CheckVehicle(vehicle, info));
}

class Imprinting : public WithItems {};

TEST_F(Imprinting, OnlyTakesSpareItemsThatAreGoodEnough) {
  auto row = make<ItemData>();
  row->id = ItemType::HPPotion_01;
  row->grade = GradeType::B;
  table<ItemTable>()->Add(row);
  auto entry = put<CollectionTable>("1,,Item,,,B,1,Num2,3,,,,,,,HPPotion_01,1\n")->Get(1);
  // Makes a new item for each call, so changes don't add up. The unchanged item sits exactly on
  // the limits of the row: tier 1, Num2 and strengthen 3.
  auto takes = [&](void (*change)(ItemSchema&)) {
    auto good = item(7, row->id);
    good->tier = 1;
    good->optionSlotGrade = int(OptionSlotNum::Num2);
    good->strengthen = 3;
    change(*good);
    return entry->getMaterial(0)->CheckItem(*good, *entry);
  };
  EXPECT_TRUE(takes([](ItemSchema&) {}));
  EXPECT_FALSE(takes([](ItemSchema& item) { item.tier = 0; }));
  EXPECT_FALSE(takes([](ItemSchema& item) { item.optionSlotGrade = int(OptionSlotNum::Num1); }));
  EXPECT_FALSE(takes([](ItemSchema& item) { item.strengthen = 2; }));
  EXPECT_FALSE(takes([](ItemSchema& item) { item.equipedSlot = ItemSlotType::Equip_Weapon; }));
  EXPECT_FALSE(takes([](ItemSchema& item) { item.SetFlag(ItemFlag::Locked); }));
  EXPECT_FALSE(takes([](ItemSchema& item) { item.SetFlag(ItemFlag::NoImprint); }));
  // The grade belongs to the shared row of the item type, so this affects all items made
  // afterwards and has to come last.
  row->grade = GradeType::C;
  EXPECT_FALSE(takes([](ItemSchema&) {}));
}

TEST(ExchangeForcedTradableTable, ContainsItemTypes) {
  // Neither None nor the blank line leaves an entry.
  auto table = loadTable<ExchangeForcedTradableTable>("HPPotion_01\nNone\n\n", "HPPotion_01\n");
  EXPECT_TRUE(table->IsForcedTradable(ItemType::HPPotion_01));
  EXPECT_FALSE(table->IsForcedTradable(ItemType::MPPotion_01));
}

}  // namespace
}  // namespace KelvoBattleLib
