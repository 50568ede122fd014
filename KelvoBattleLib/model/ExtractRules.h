#pragma once
#include "KelvoBattleLib/tables/items/CraftTables.h"

namespace KelvoBattleLib {

struct ISchema;
struct ItemSchema;
struct MaterialSchema;
struct PetSchema;
struct TeamInfo;
struct VehicleSchema;

// Rules for extracting materials from items, pets and vehicles, as defined in ExtractTable. Shared by clients and
// servers.
namespace ExtractRules {

// Return false for things that are equipped, locked or rented, for the selected pet and vehicle, and for a pet that is
// out searching.
bool canExtract(const TeamInfo& team, const ItemSchema& item);  // includes costumes
bool canExtract(const TeamInfo& team, const PetSchema& pet);
bool canExtract(const TeamInfo& team, const VehicleSchema& vehicle);
bool canExtract(const MaterialSchema& stack);

Ptr<const ExtractData> rowOf(const ISchema& thing);  // null if nothing can be extracted

struct Yield {
  int64_t gold = 0;  // the fee; charged once per stack, whatever its size
  List<Ref<CraftMaterial>> materials = empty;
};
// Returns the total for items, pets and vehicles, and for `num` units of each stack.
Yield getYield(const List<Ref<ISchema>>& things, const List<Ref<MaterialSchema>>& stacks);

}  // namespace ExtractRules

}  // namespace KelvoBattleLib
