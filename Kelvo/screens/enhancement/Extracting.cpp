/*
 * Decides what can be taken apart and adds up what that yields. Both rest on the row that rowOf()
 * finds in ExtractTable, so a thing without a row is refused and yields nothing. The functions
 * keep no state and change neither the team nor the things.
 */
#include "Kelvo/screens/enhancement/Extracting.h"

#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo::Extracting {

// Null if the entry has no data or the table has no row for it.
static Ptr<const ExtractData> rowOf(const IBelongItem& entry) {
  auto item = entry.data();
  return item ? Data::row<ExtractTable>(item->strId) : nullptr;
}
static Ptr<const ExtractData> rowOf(const IRebuyable& animal) { return Data::row<ExtractTable>(animal.type); }

bool canExtract(const TeamInfo& team, const ItemSchema& item) {
  return !team.inventory->isEquiped(item.Id) && !item.GetFlag(ItemFlag::Locked) && !IPeriodItemUtil::hasPeriod(item) &&
         rowOf(item);
}
bool canExtract(const MaterialSchema& stack) { return bool(rowOf(stack)); }

// The caller passes the id of the pet or vehicle in use, as the team keeps them in separate
// fields.
template <class T>
static bool isFree(const T& animal, uint64_t selected) {
  return animal.Id != selected && !animal.GetFlag(PetVehicleFlag::Locked) && !IPeriodItemUtil::hasPeriod(animal) &&
         rowOf(animal);
}
bool canExtract(const TeamInfo& team, const PetSchema& pet) { return isFree(pet, team.team->selectedPetId); }
bool canExtract(const TeamInfo& team, const VehicleSchema& vehicle) {
  return isFree(vehicle, team.team->selectedVehicleId);
}

Yield getYield(const List<Ref<ISchema>>& things, const List<Ref<MaterialSchema>>& stacks) {
  Yield yield;
  // The number multiplies the materials but not the gold. A stack of 30 whose row has 10 gold and
  // 2 of a material adds 10 gold and 60 of the material.
  auto add = [&](Ptr<const ExtractData> row, int times) {
    if (!row) return;
    yield.gold += row->priceGold;
    for (auto& part : row->materials) {
      // Adds to an entry of the same type if there is one, so that a material is listed once
      // however many things contain it.
      auto same = yield.materials.getIf([&](auto& known) { return known->type == part->type; });
      if (!same) {
        same = yield.materials.add(make<CraftMaterial>());
        same->type = part->type;
      }
      // Multiplies in 64 bits, since a large stack could overflow an int before toInt() converts
      // the sum.
      same->count = toInt(same->count + int64_t(part->count) * times);
    }
  };
  for (auto& thing : things) {
    if (auto item = thing.as<IBelongItem>())
      add(rowOf(*item), 1);
    else if (auto animal = thing.as<IRebuyable>())
      add(rowOf(*animal), 1);
  }
  for (auto& stack : stacks) add(rowOf(*stack), stack->num);
  return yield;
}

}  // namespace Kelvo::Extracting
