/*
 * Keeps a character's belongings in separate lists: worn items, other items and costumes, and
 * stacks for the bag and for crafting. The design row of a type decides which list an entry
 * belongs to. Equipping moves an item between lists and sets its slot, and the two must stay in
 * agreement, since lookups by slot search only the worn items. Stacks are handled by the shared
 * functions in Stacks, after the right list was chosen. Searches and loops over several lists work
 * on copies, so callbacks may change the inventory.
 */
#include "KelvoBattleLib/model/items/Inventory.h"

#include "KelvoBattleLib/model/items/Belongings.h"
#include "KelvoBattleLib/model/items/ItemSlotTypeUtil.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(Inventory)

void Inventory::add(const Ref<IBelongItem>& entry) {
  if (auto stack = entry.as<MaterialSchema>())
    addMaterial(stack->type(), stack->num);
  else
    addItem(entry.as<ItemSchema>());
}

// For a stack, the entry tells how much to take from the first stack of that type, which throws if
// it holds less.
void Inventory::remove(const Ref<IBelongItem>& entry) {
  if (auto stack = entry.as<MaterialSchema>())
    removeMaterial(stack->type(), stack->num);
  else
    removeItem(entry->ID());
}

void Inventory::removeInvalidItems() {
  for (auto* list : {&equips, &items, &costumes}) removeInvalid(*list);
  for (auto* list : {&stackables, &craftMaterials}) removeInvalid(*list);
}

// --- equipment

Ref<ItemSchema> Inventory::getEquipItem(ItemSlotType slot) const {
  return equips.getIf([&](auto& worn) { return worn->equipedSlot == slot; });
}

bool Inventory::isEquiped(uint64_t itemId) const {
  return equips.any([&](auto& item) { return item->Id == itemId; });
}

// Works for an item from the bag, from another slot or from outside the inventory. It doesn't
// clear the slot, so a caller that may find it taken has to call unequip() first, as
// replaceEquipped() does.
void Inventory::equip(const Ref<ItemSchema>& item, ItemSlotType slot) {
  auto kept = item;  // the parameter may refer to an element of the lists changed below
  kept->equipedSlot = slot;
  equips.remove(kept);  // it may be equipped in another slot
  unequippedListFor(*kept).remove(kept);
  equips.add(kept);
}

// The item returns to the costumes or the other items, without checking for a free slot. Returns
// null if the slot is empty.
Ref<ItemSchema> Inventory::unequip(ItemSlotType slot) {
  auto item = getEquipItem(slot);
  if (!item) return nullptr;
  item->equipedSlot = ItemSlotType::None;
  equips.remove(item);
  return unequippedListFor(*item).add(item);
}

// The item goes to the slot from its design row, which must exist. The slot asked for counts only
// if it is the appearance slot that belongs to that one, meaning its number is higher by exactly
// FromMainToAppearance.
void Inventory::replaceEquipped(Ref<ItemSchema> item, ItemSlotType asked) {
  auto slot = item->data()->slot;
  if (ItemSlotTypeUtil::IsCostumeAppearanceSlotOnly(asked) &&
      int(asked) == int(slot) + ItemSlotTypeUtil::FromMainToAppearance)
    slot = asked;
  // If the item is already worn in this slot, it goes back to its list here and equip() takes it
  // out again.
  unequip(slot);
  equip(item, slot);
}

void Inventory::addTestEquip(ItemType itemType, ItemSlotType slot) {
  auto item = ItemSchema::createTmp(itemType);
  equip(item, slot != ItemSlotType::None ? slot : item->data()->slot);
}

bool Inventory::isBetterThanEquipped(const ItemSchema& item, int chrLevel) const {
  auto row = item.data();
  if (!row) return false;
  auto worn = getEquipItem(row->slot);
  auto table = Data::table<ItemTable>();
  // An empty slot makes any item with a design row better. With equal ratings, the worn item wins.
  return !worn || table->CalcRating(*worn, chrLevel) < table->CalcRating(item, chrLevel);
}

// --- items

List<Ref<ItemSchema>>& Inventory::unequippedListFor(const ItemSchema& item) {
  // An item without a design row counts as an ordinary item.
  return Items::isCostume(item) ? costumes : items;
}

Ref<ItemSchema> Inventory::findItem(uint64_t id) const {
  for (auto* list : {&items, &equips, &costumes})
    if (auto item = Items::find(*list, id)) return item;
  return nullptr;
}

void Inventory::addItem(const Ref<ItemSchema>& item) {
  // Items without a design row are dropped silently, and accordingly calcNeedEmptyInventory()
  // reserves no slot for them.
  if (!item->data()) return;
  item->teamId = teamId;
  (item->equiped() ? equips : unequippedListFor(*item)).add(item);
}

bool Inventory::setItem(const Ref<ItemSchema>& item) {
  auto own = findItem(item->Id);
  if (!own) return false;
  item->teamId = teamId;
  // Updates the existing object instead of replacing it, so references to it held elsewhere see
  // the new values. The team is set beforehand on the source.
  own->CopyFrom(*item);
  return true;
}

bool Inventory::removeItem(uint64_t id) {
  // Stops at the first list that held the item.
  return Items::remove(items, id) || Items::remove(equips, id) || Items::remove(costumes, id);
}

void Inventory::lockItem(ItemSchema& item, bool isLocked) { item.SetFlag(ItemFlag::Locked, isLocked); }
void Inventory::hideCostume(ItemSchema& item, bool isHide) { item.SetFlag(ItemFlag::HideCostume, isHide); }

List<Ref<ItemSchema>> Inventory::FindAllItems(FunctionRef<bool(const ItemSchema&)> filter, bool includeEquips) const {
  return filtered(includeEquips ? concat(equips, items, costumes) : concat(items, costumes), filter);
}
void Inventory::foreachEquipItems(FunctionRef<void(const Ref<ItemSchema>&)> func) const { equips.forEach(func); }
void Inventory::foreachAllItems(FunctionRef<void(const Ref<ItemSchema>&)> func) const {
  for (auto& item : concat(equips, items, costumes)) func(item);
}

bool Inventory::hasCollectionMaterialItem(const CollectionData& data, const CollectionMaterial& mat, int count) const {
  auto fits = [&](auto& item) { return mat.CheckItem(*item, data); };
  // Worn items don't count, so a collection can't use them up.
  return items.count(fits) + costumes.count(fits) >= count;
}

// --- stacks

Ref<MaterialSchema> Inventory::findMaterial(ItemType type) const {
  auto stack = Stacks::find(stackables, type);
  // The bag's stacks take precedence over craft materials.
  return stack ? stack : Stacks::find(craftMaterials, type);
}

int64_t Inventory::countMaterial(ItemType type) const {
  return Stacks::count(stackables, type) + Stacks::count(craftMaterials, type);
}
int64_t Inventory::countMaterial(const List<ItemType>& types) const {
  return types.sum([&](auto type) { return countMaterial(type); });
}
int64_t Inventory::countAllNumMaterials() const {
  return Stacks::countAll(stackables) + Stacks::countAll(craftMaterials);
}

bool Inventory::hasMaterial(ItemType type, int amt) const {
  // An amount of 0 still requires a stack to exist, and a negative one is never satisfied.
  return amt >= 0 && findMaterial(type) && countMaterial(type) >= amt;
}

bool Inventory::isCraftMaterial(ItemType type) {
  auto row = Data::GetItemData(type);
  return row && row->kindType == ItemKindType::Material;
}

// The first stack of its kind is added as the object itself. Otherwise only its amount is added,
// and the result is the stack already in the list, not the one passed in.
Ref<MaterialSchema> Inventory::addMaterial(const Ref<MaterialSchema>& mat) {
  auto& list = listFor(mat->type());
  bool isFirst = !list.any([&](auto& stack) { return stack->subId == mat->subId; });
  return isFirst ? list.add(mat) : addMaterial(mat->type(), mat->num);
}

Ref<MaterialSchema> Inventory::addMaterial(ItemType type, int num) {
  return Stacks::add(listFor(type), teamId, type, num);
}

// Sets the amount instead of adding to it. Anything below 1 removes the stack and returns null.
Ref<MaterialSchema> Inventory::setMaterial(ItemType type, int num) {
  auto& list = listFor(type);
  int at = list.indexIf([&](auto& stack) { return stack->type() == type; });
  if (num < 1) {
    if (at >= 0) list.removeAt(at);
    return nullptr;
  }
  if (at < 0) return list.add(make<MaterialSchema>(teamId, type, num));
  list[at]->num = num;
  return list[at];
}

Ref<MaterialSchema> Inventory::removeMaterial(ItemType type, int amt) {
  // Takes from one list only: if the bag has a stack of this type, craft materials aren't used to
  // make up the rest. If neither list has one, the call throws.
  return Stacks::removeFromFirst(Stacks::find(stackables, type) ? stackables : craftMaterials, type, amt);
}

void Inventory::payMaterial(ItemType type, int amt) {
  // Checked over both lists before anything is taken, so a failed payment leaves the inventory
  // unchanged.
  if (amt > 0 && !hasMaterial(type, amt)) throw Error("[removeMaterial] insufficient material");
  // The inner call empties the bag's stacks first and returns what is missing. To pay 5 with 3 in
  // the bag and 2 among craft materials, it returns 2, which the outer call takes.
  Stacks::removeFromAll(craftMaterials, type, Stacks::removeFromAll(stackables, type, amt));
}

List<Ref<MaterialSchema>> Inventory::FindAllMaterials(FunctionRef<bool(const MaterialSchema&)> filter) const {
  return filtered(concat(stackables, craftMaterials), filter);
}
void Inventory::foreachAllMaterials(FunctionRef<void(const Ref<MaterialSchema>&)> func) const {
  for (auto& stack : concat(stackables, craftMaterials)) func(stack);
}

// --- required slots

Inventory::Slots Inventory::calcNeedEmptyInventory(const List<Ref<ItemSchema>>& addedItems,
                                                   const List<Ref<MaterialSchema>>& addedMaterials,
                                                   bool checkProbMaterials) const {
  Slots need;
  // Costumes have a list of their own and take no bag slot.
  need.bag = addedItems.count([](auto& item) { return item->data() && !Items::isCostume(*item); });
  for (auto& mat : addedMaterials) {
    bool isCraft = !checkProbMaterials && isCraftMaterial(mat->type());
    bool isHere = (isCraft ? craftMaterials : stackables).any([&](auto& stack) { return stack->subId == mat->subId; });
    // Materials join a stack that is already held and then need no slot. With checkProbMaterials,
    // each entry counts as a bag slot, whether it is held or not.
    if (checkProbMaterials || !isHere) ++(isCraft ? need.craft : need.bag);
  }
  return need;
}

}  // namespace KelvoBattleLib
