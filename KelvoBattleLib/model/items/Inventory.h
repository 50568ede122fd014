#pragma once
#include "KelvoBattleLib/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace KelvoBattleLib {

struct CollectionData;
struct CollectionMaterial;
struct IBelongItem;
struct ItemSchema;
struct MaterialSchema;

// The inventory of a character, including equipped items. It doesn't check its capacity: callers do that before they
// add anything. Items of an unknown type are ignored. Callbacks may change the inventory.
struct Inventory : Record {
  static constexpr int MaxMaterialStackNum = 10000;  // enforced by the servers; not checked here

  Inventory() = default;
  explicit Inventory(uint64_t team) : teamId(team) {}

  uint64_t teamId = 0;                     // the owner; set on all added items
  List<Ref<ItemSchema>> equips = empty;    // equipped items and costumes
  List<Ref<ItemSchema>> items = empty;     // other items
  List<Ref<ItemSchema>> costumes = empty;  // costumes that aren't equipped
  List<Ref<MaterialSchema>> stackables = empty;
  List<Ref<MaterialSchema>> craftMaterials = empty;  // have their own slots
  FIELDS(teamId, equips, items, costumes, stackables, craftMaterials)

  void add(const Ref<IBelongItem>& entry);     // of a stack, adds only its count
  void remove(const Ref<IBelongItem>& entry);  // of a stack, removes only its count
  void removeInvalidItems();                   // removes null entries and unknown types

  // --- equipment

  Ref<ItemSchema> getEquipItem(ItemSlotType slot) const;
  bool isEquiped(uint64_t itemId) const;
  // Equips an item of the inventory. An item that occupies the slot must be unequipped first.
  void equip(const Ref<ItemSchema>& item, ItemSlotType slot);
  Ref<ItemSchema> unequip(ItemSlotType slot);  // null if the slot is empty
  // Equips the item in its own slot, in place of the current one. For a costume, `asked` may be the matching appearance
  // slot instead.
  void replaceEquipped(Ref<ItemSchema> item, ItemSlotType asked = ItemSlotType::None);
  // Equips a temporary item for a preview. None stands for the item's own slot.
  void addTestEquip(ItemType itemType, ItemSlotType slot = ItemSlotType::None);
  bool isBetterThanEquipped(const ItemSchema& item, int chrLevel) const;

  // --- items

  Ref<ItemSchema> findItem(uint64_t id) const;  // searches unequipped items first
  void addItem(const Ref<ItemSchema>& item);
  bool setItem(const Ref<ItemSchema>& item);  // copies the values to the item with the same id
  bool removeItem(uint64_t id);
  static void lockItem(ItemSchema& item, bool isLocked);
  static void hideCostume(ItemSchema& item, bool isHide);

  List<Ref<ItemSchema>> FindAllItems(FunctionRef<bool(const ItemSchema&)> filter, bool includeEquips) const;
  void foreachEquipItems(FunctionRef<void(const Ref<ItemSchema>&)> func) const;
  void foreachAllItems(FunctionRef<void(const Ref<ItemSchema>&)> func) const;
  // Returns whether at least `count` unequipped items fit this material of the collection.
  bool hasCollectionMaterialItem(const CollectionData& data, const CollectionMaterial& mat, int count) const;

  // --- stacks

  Ref<MaterialSchema> findMaterial(ItemType type) const;  // the first stack
  int64_t countMaterial(ItemType type) const;
  int64_t countMaterial(const List<ItemType>& types) const;  // a type listed twice counts twice
  int64_t countAllNumMaterials() const;
  // Counts all stacks. If amt is 0, returns whether there is any stack.
  bool hasMaterial(ItemType type, int amt) const;
  Ref<MaterialSchema> addMaterial(ItemType type, int num);
  // Adds the record itself if it is the first of its type.
  Ref<MaterialSchema> addMaterial(const Ref<MaterialSchema>& mat);
  Ref<MaterialSchema> setMaterial(ItemType type, int num);  // null if num is 0, which removes the stack
  static bool isCraftMaterial(ItemType type);

  // Removes from the first stack only, and throws if that holds less. To apply a reply, use payMaterial(), since a
  // server may have taken from several stacks.
  Ref<MaterialSchema> removeMaterial(ItemType type, int amt);
  // Removes from as many stacks as necessary. Throws without removing anything if there aren't enough, so add what a
  // reply contains before you remove its price.
  void payMaterial(ItemType type, int amt);

  List<Ref<MaterialSchema>> FindAllMaterials(FunctionRef<bool(const MaterialSchema&)> filter) const;
  void foreachAllMaterials(FunctionRef<void(const Ref<MaterialSchema>&)> func) const;

  // --- required slots

  struct Slots {
    int bag = 0;
    int craft = 0;
    friend bool operator==(const Slots&, const Slots&) = default;
  };
  // Returns how many free slots a reward needs. With checkProbMaterials, the materials are only probable, and each
  // takes a slot of the bag.
  Slots calcNeedEmptyInventory(const List<Ref<ItemSchema>>& addedItems, const List<Ref<MaterialSchema>>& addedMaterials,
                               bool checkProbMaterials) const;

 private:
  List<Ref<ItemSchema>>& unequippedListFor(const ItemSchema& item);
  List<Ref<MaterialSchema>>& listFor(ItemType type) { return isCraftMaterial(type) ? craftMaterials : stackables; }
};

}  // namespace KelvoBattleLib
