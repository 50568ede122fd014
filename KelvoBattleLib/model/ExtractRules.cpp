/*
 * Decides what can be broken down into materials and adds up the result. rowOf() finds the
 * ExtractTable row, and both the checks and getYield() depend on it: without a row, a thing can't
 * be extracted and yields nothing. getYield() looks at no locks, rentals or selections, so
 * canExtract() has to be asked separately.
 */
#include "KelvoBattleLib/model/ExtractRules.h"

#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace KelvoBattleLib::ExtractRules {

Ptr<const ExtractData> rowOf(const ISchema& thing) {
  // Pets and vehicles are looked up by their own type. Everything else goes through its item row,
  // and the result is null if it has none.
  if (auto* animal = dynamic_cast<const IRebuyable*>(&thing)) return Data::row<ExtractTable>(animal->type);
  auto* entry = dynamic_cast<const IBelongItem*>(&thing);
  auto item = entry ? entry->data() : nullptr;
  return item ? Data::row<ExtractTable>(item->strId) : nullptr;
}

bool canExtract(const TeamInfo& team, const ItemSchema& item) {
  return !team.inventory->isEquiped(item.Id) && !item.GetFlag(ItemFlag::Locked) && !IPeriodItemUtil::hasPeriod(item) &&
         rowOf(item);
}
bool canExtract(const MaterialSchema& stack) { return bool(rowOf(stack)); }

// Shared by pets and vehicles; the caller passes the Id of the one selected for its kind.
template <class T>
static bool isFree(const T& animal, uint64_t selected) {
  return animal.Id != selected && !animal.GetFlag(PetVehicleFlag::Locked) && !IPeriodItemUtil::hasPeriod(animal) &&
         rowOf(animal);
}
bool canExtract(const TeamInfo& team, const PetSchema& pet) {
  return isFree(pet, team.team->selectedPetId) && !pet.isSearching();
}
bool canExtract(const TeamInfo& team, const VehicleSchema& vehicle) {
  return isFree(vehicle, team.team->selectedVehicleId);
}

Yield getYield(const List<Ref<ISchema>>& things, const List<Ref<MaterialSchema>>& stacks) {
  Yield yield;
  auto add = [&](const ISchema& thing, int times) {
    auto row = rowOf(thing);
    if (!row) return;
    yield.gold += row->priceGold;
    for (auto& part : row->materials) {
      // Materials of the same type are merged into one entry, even if they come from different
      // things.
      auto same = yield.materials.getIf([&](auto& known) { return known->type == part->type; });
      if (!same) {
        same = yield.materials.add(make<CraftMaterial>());
        same->type = part->type;
      }
      // Multiplied in 64 bits, so a large stack can't overflow before toInt(). With 2 per unit, a
      // stack of 50 adds 100.
      same->count = toInt(same->count + int64_t(part->count) * times);
    }
  };
  for (auto& thing : things) add(*thing, 1);
  // The stack size multiplies only the materials, not the gold.
  for (auto& stack : stacks) add(*stack, stack->num);
  return yield;
}

}  // namespace KelvoBattleLib::ExtractRules
