#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/EquipInfo.h"

// Chooses the parts that a model shows from the items that its owner wears. If several items have the same part, the
// first one is used.
namespace Kelvo::Outfit {

using Parts = List<EquipInfo>;

// Compares items by the slots of their types. Null counts as slot 0, and is logged as an error.
int compareItemSlot(const ItemSchema* l, const ItemSchema* r);

// Returns whether an item adds anything: a facial animation, or a part that isn't in preEquips yet.
bool CheckEquipInfo(const Parts& preEquips, const List<Ref<const EquipInfo>>& equipsToAdd);
void AddEquipInfo(Parts& equips, const EquipInfo& equip);
// Adds the part even if it has nothing to show.
void AddEquipInfo(Parts& equips, PartType partType, const ResourcePath& resourcePath, const List<Text>& attachto);

// CostumesFirst prefers single costumes to costume sets, and those to armour; a costume can also hide the face. BySlot
// ignores these rules, and is used for models that are loaded over several frames.
enum class Order { CostumesFirst, BySlot };
Parts choose(const ChrData& chr, List<Ref<ItemSchema>> items, Order order);  // sorted by part type

}  // namespace Kelvo::Outfit
