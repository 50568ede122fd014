#pragma once
#include "KelvoBattleLib/tables/items/CraftTables.h"

namespace KelvoBattleLib {

struct ISchema;
struct ItemSchema;
struct MaterialSchema;
struct PetSchema;
struct TeamInfo;
struct VehicleSchema;

// Things are taken apart for what they are made of. ExtractTable says what that is. Clients and servers decide it
// alike.
namespace ExtractRules {

// What is worn, kept locked or only borrowed can't be, nor the pet and the vehicle in use, nor a pet that is out.
bool canExtract(const TeamInfo& team, const ItemSchema& item);  // or costume
bool canExtract(const TeamInfo& team, const PetSchema& pet);
bool canExtract(const TeamInfo& team, const VehicleSchema& vehicle);
bool canExtract(const MaterialSchema& stack);

Ptr<const ExtractData> rowOf(const ISchema& thing);  // none for what isn't made of anything

struct Yield {
  int64_t gold = 0;  // the fee; a stack pays it once, whatever its number
  List<Ref<CraftMaterial>> materials = empty;
};
// Of items, pets and vehicles, and of so many of each material.
Yield getYield(const List<Ref<ISchema>>& things, const List<Ref<MaterialSchema>>& stacks);

}  // namespace ExtractRules

}  // namespace KelvoBattleLib
