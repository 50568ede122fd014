#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/EquipInfo.h"

// Parts that a model shows, out of what its owner wears. The first item that offers a part has it.
namespace Kelvo::Outfit {

using Parts = List<EquipInfo>;

// By the slots of their types; none stands first, and is an error.
int compareItemSlot(const ItemSchema* l, const ItemSchema* r);

// Whether an item brings something: a face's animation, or a part that nobody has yet.
bool CheckEquipInfo(const Parts& preEquips, const List<Ref<const EquipInfo>>& equipsToAdd);
void AddEquipInfo(Parts& equips, const EquipInfo& equip);
// This one keeps its place even when it has nothing to show.
void AddEquipInfo(Parts& equips, PartType partType, const ResourcePath& resourcePath, const List<Text>& attachto);

// Costumes come before the costume of one piece, and that before armour; a costume may also hide the face. What is
// loaded over several frames knows neither.
enum class Order { CostumesFirst, BySlot };
Parts choose(const ChrData& chr, List<Ref<ItemSchema>> items, Order order);  // in the order of their types

}  // namespace Kelvo::Outfit
