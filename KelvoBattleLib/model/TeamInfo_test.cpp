/*
 * Exercises TeamInfo as a whole: its binary form, its construction from stored rows, and the rules
 * for moving and counting belongings, selecting pets and vehicles, earning points by level and
 * keeping player kills. The tests work on the character that the WithCharacter fixture provides,
 * so expected slot counts and item types depend on that setup. Most tests put the character into a
 * state, call one or more TeamInfo methods and then read the result back through its getters or
 * its public lists.
 */
#include "KelvoBattleLib/model/TeamInfo.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/items/WarehouseInfo.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/TeamChecks.h"
#include "KelvoBattleLib/protocol/RecordChecks.h"
#include "KelvoBattleLib/tables/content/SettingsTable.h"
#include "KelvoBattleLib/tables/units/PetTable.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;

class Character : public WithCharacter {
 protected:
  // Tick 100 is later than the 50 given to the potion stack in IsLoadedFromStoredRows, which
  // expects the temporary belongings in the order 50, 100.
  static Ref<ItemSchema> expiring(uint64_t id, ItemType type) {
    auto entry = item(id, type);
    entry->expiredTick = 100;
    return entry;
  }
};

// --- serialization

TEST_F(Character, SurvivesABinaryRoundTrip) {
  Filler filler;
  TeamInfo filled;
  // Running sync with the Filler gives the second subject contents that don't depend on what the
  // fixture happens to set.
  filled.sync(filler);
  for (auto* sent : {character.get(), &filled}) {
    auto bytes = toBytes(*sent);
    TeamInfo back;
    fromBytes(bytes, back);
    // Writing the copy again and comparing bytes needs no equality operator on TeamInfo; a value
    // lost or changed while reading shows up as a difference.
    EXPECT_EQ(toBytes(back), bytes);
    // The race type is checked against the team row of the sender, so reading has to restore it as
    // well as the row.
    EXPECT_EQ(back.raceType, RaceType(sent->team->raceType));
  }
}

TEST_F(Character, KeepsTheSecondListOfWorldBosses) {
  character->worldBoss = {make<WorldBossPersonalSchema>(5, 7)};
  TeamInfo back;
  fromBytes(toBytes(*character), back);
  ASSERT_EQ(back.worldBoss.size(), 1);
  EXPECT_EQ(back.worldBoss[0]->Id, 5u);
}

TEST_F(Character, IsRejectedWithoutItsRowInventoryOrBalances) {
  // Lambdas without captures convert to plain function pointers, so the four kinds of damage fit
  // in one array.
  void (*const damages[])(TeamInfo&) = {
      [](TeamInfo& info) { info.team = nullptr; },
      [](TeamInfo& info) { info.inventory = nullptr; },
      [](TeamInfo& info) { info.cash = nullptr; },
      [](TeamInfo& info) { info.userPoints = nullptr; },
  };
  for (auto damage : damages) {
    // A fresh TeamInfo for each pass keeps exactly one part missing. Reusing one would let an
    // earlier damage cause the throw and hide a part that isn't checked.
    auto sent = make<TeamInfo>(rows());
    damage(*sent);
    TeamInfo back;
    EXPECT_THROW(fromBytes(toBytes(*sent), back), Error);
  }
}

TEST_F(Character, IsLoadedFromStoredRows) {
  auto stored = rows();
  stored.items = {item(1, sword, ItemSlotType::Equip_Weapon), item(2, unknown), expiring(3, ring)};
  stored.materials = {make<MaterialSchema>(7, ore, 5), make<MaterialSchema>(7, unknown, 5),
                      make<MaterialSchema>(7, potion, 2)};
  stored.materials[2]->expiredTick = 50;
  TeamInfo info(stored);
  EXPECT_TRUE(info.inventory->isEquiped(1));
  // The second argument extends the search to the temporary inventory, so this shows that an item
  // of unknown type is kept in neither place.
  EXPECT_FALSE(info.findItem(2, true));
  EXPECT_EQ(info.inventory->countMaterial(ore), 5);
  // Only the 5 ore count: the unknown stack is dropped, and the potion stack with an expiry tick
  // goes to the temporary inventory.
  EXPECT_EQ(info.inventory->countAllNumMaterials(), 5);
  EXPECT_THAT(info.tempInventory->belongs.convertAll(&IBelongItem::ExpirationTime), ElementsAre(50u, 100u));
  EXPECT_EQ(uint64_t(info.showDownSingle->teamId), 7u);
  EXPECT_EQ(info.raceType, RaceType("Crusader"));
}

// --- items, pets and vehicles

TEST_F(Character, MovesTemporaryItemsToTheInventory) {
  character->tempInventory->addItem(item(1, sword));
  character->tempInventory->addMaterial(ore, 3);
  character->inventory->addItem(item(2, ring));
  EXPECT_FALSE(character->findItem(1));
  EXPECT_TRUE(character->findItem(1, true));
  EXPECT_FALSE(character->findItem(uint64_t(ore), true));  // a stack isn't an item

  // The list mixes an item already in the inventory (2), an id nobody holds (99), a material stack
  // addressed by its type, and a temporary item (1). The first two must be passed over without an
  // error and without a duplicate.
  character->moveItems({2, 99, uint64_t(ore), 1});
  EXPECT_EQ(character->tempInventory->Count(), 0);
  EXPECT_EQ(character->inventory->items.size(), 2);
  EXPECT_FALSE(character->findItem(1)->HasExpiration());
  EXPECT_EQ(character->inventory->countMaterial(ore), 3);
  // For a material the type decides, not the number: 99 ore are asked about while only 3 are held.
  EXPECT_TRUE(character->hasBelong(MaterialSchema(0, ore, 99)));
  EXPECT_FALSE(character->hasBelong(ItemSchema(3, 7)));
}

TEST_F(Character, MovesItemsToTheWarehouseAndBack) {
  character->inventory->addItem(item(1, sword));
  // Item 2 doesn't exist, so this call has to be harmless.
  character->moveItemToStorage(2);
  character->moveItemToStorage(1);
  EXPECT_FALSE(character->findItem(1));
  EXPECT_TRUE(character->findWarehouseItem(1));
  character->moveItemToInventory(1);
  EXPECT_TRUE(character->findItem(1));
  EXPECT_EQ(character->getTotalWarehouseCount(), 0);
}

TEST_F(Character, CountsFreeSlotsForStacks) {
  auto fits = [&](ItemType type, int cnt) { return character->hasEmptyInventory(row(type), cnt); };
  character->inventory->addItem(item(1, sword));
  // Two slots are free beside the sword, which is why two rings fit and three don't, while 99
  // potions can share a stack.
  EXPECT_EQ(character->getEmptyInventoryCount(), 2);
  EXPECT_TRUE(fits(ring, 2));
  EXPECT_FALSE(fits(ring, 3));
  EXPECT_TRUE(fits(potion, 99));
  EXPECT_TRUE(fits(ore, 1));
  EXPECT_FALSE(fits(ore, 2));
  character->inventory->addMaterial(ore, 1);
  // The same request for 2 ore failed before one ore was held, so an existing stack changes the
  // answer.
  EXPECT_TRUE(fits(ore, 2));
  character->warehouse->addMaterial(potion, 1);
  EXPECT_TRUE(character->hasEmptyWarehouse(row(potion), 1));
  // A further potion is accepted because its stack is already there, whereas ore would have to
  // start a new one.
  EXPECT_FALSE(character->hasEmptyWarehouse(row(ore), 1));
  character->warehouse = nullptr;  // null until the character has opened it
  EXPECT_TRUE(character->hasEmptyWarehouse(row(ore), 1));
}

TEST_F(Character, SelectsPetsAndVehicles) {
  auto cat = make<PetData>(), lion = make<PetData>();
  cat->id = "cat";
  cat->sellPrice = 5;
  lion->id = "lion";
  lion->grade = GradeType::RS;
  lion->sellPrice = 1;  // in another currency
  table<PetTable>()->Add(cat);
  table<PetTable>()->Add(lion);
  auto pet = [](uint64_t id, const char* type) { return make<PetSchema>(id, 7, type); };

  EXPECT_TRUE(character->isBetterThanCurPet(*pet(9, "cat")));  // no pet is selected yet
  EXPECT_FALSE(character->getSelectedPetOrDefault());
  character->addPet(pet(1, "lion"));
  character->addPet(pet(2, "cat"));
  character->team->selectedPetId = 2;
  // A pet of the same type as the selected one is not better; a tie counts as false.
  EXPECT_FALSE(character->isBetterThanCurPet(*pet(9, "cat")));
  // The lion wins although its sell price is the lower number, 1 against 5, so its grade has to
  // outweigh the price.
  EXPECT_TRUE(character->isBetterThanCurPet(*pet(9, "lion")));
  // No table row exists for this type, and such a pet never beats the selected one here.
  EXPECT_FALSE(character->isBetterThanCurPet(*pet(9, "dragon")));

  auto changed = pet(2, "cat");
  changed->level = 4;
  TeamInfo::lockPet(*changed, true);
  // setPet replaces the held row with the same Id. Pet 3 in the next call isn't held and must not
  // be added, so the list stays at two.
  character->setPet(*changed);
  character->setPet(*pet(3, "cat"));
  EXPECT_EQ(character->petList.size(), 2);
  EXPECT_EQ(character->getSelectedPet()->level, 4);
  EXPECT_TRUE(character->getSelectedPet()->GetFlag(PetVehicleFlag::Locked));

  character->removePet(2);
  // Removing the selected pet also clears the selection, after which the default falls to the
  // remaining pet 1.
  EXPECT_EQ(character->team->selectedPetId, 0u);
  EXPECT_EQ(character->getSelectedPetOrDefault()->Id, 1u);

  character->vehicleList = {make<VehicleSchema>(4, 7, "horse"), make<VehicleSchema>(5, 7, "horse")};
  character->team->selectedVehicleId = 5;
  EXPECT_EQ(character->removeVehicle(5)->Id, 5u);
  EXPECT_FALSE(character->removeVehicle(5));
  // Unlike with pets, the selected id stays at 5 after the removal. The lookup then finds no such
  // vehicle and the default is vehicle 4.
  EXPECT_EQ(character->team->selectedVehicleId, 5u);
  EXPECT_EQ(character->getSelectedVehicleOrDefault()->Id, 4u);
}

// --- skills and masteries

TEST_F(Character, EarnsSkillAndMasteryPointsByLevel) {
  auto settings = make<SettingsTable>();
  settings->skill = {1, 2};
  settings->mastery = {1};
  put(settings);
  character->setSkillLevel(4, 2);
  character->skillInfo->masteryLevels = {1};
  // Level 10 gives one skill point more than level 9. Carried down to level 2 that step would end
  // at -1, and the expected result is 0. The mastery point appears between levels 9 and 10.
  for (auto [level, skill, mastery] : {std::tuple{9, 6, 0}, {10, 7, 1}, {2, 0, 0}}) {
    character->team->level = level;
    EXPECT_EQ(character->getSkillPoint(), skill);
    EXPECT_EQ(character->getMasteryPoint(), mastery) << level;
  }
}

TEST_F(Character, KeepsTheLatestPlayerKills) {
  for (uint32_t i = 0; i <= 200; ++i) {
    auto duel = make<PvpInfo>();
    duel->time = i;
    character->addPvpInfo(duel);
  }
  // Of the 201 kills with times 0 to 200 the oldest 20 are gone: 201 - 20 = 181, and the first one
  // left has time 20. Index 181 is one past the end and yields null.
  EXPECT_EQ(character->getPvpInfoCount(), 181);
  EXPECT_EQ(character->getPvpInfo(0)->time, 20u);
  EXPECT_FALSE(character->getPvpInfo(181));
  character->restPvpInfo();
  EXPECT_EQ(character->getPvpInfoCount(), 0);
}

}  // namespace
}  // namespace KelvoBattleLib
