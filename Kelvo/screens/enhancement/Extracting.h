#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"

namespace KelvoBattleLib {
struct ISchema;
}

// Things are taken apart for what they are made of. ExtractTable says what that is.
namespace Kelvo::Extracting {

// What is worn, kept locked or only borrowed can't be, nor the pet and the vehicle in use.
bool canExtract(const TeamInfo& team, const ItemSchema& item);  // or costume
bool canExtract(const TeamInfo& team, const PetSchema& pet);
bool canExtract(const TeamInfo& team, const VehicleSchema& vehicle);
bool canExtract(const MaterialSchema& stack);

struct Yield {
  int64_t gold = 0;  // the fee; a stack pays it once, whatever its number
  List<Ref<CraftMaterial>> materials = empty;
};
// Of items, pets and vehicles, and of so many of each material.
Yield getYield(const List<Ref<ISchema>>& things, const List<Ref<MaterialSchema>>& stacks);

}  // namespace Kelvo::Extracting
