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

// The character's bag, with what the character wears. It checks no capacity: who adds something asks for room first.
// Items whose type has no row don't come in. Each callback may change the bag.
struct Inventory : Record {
  static constexpr int MaxMaterialStackNum = 10000;  // kept by the servers; nothing here caps a stack

  Inventory() = default;
  explicit Inventory(uint64_t team) : teamId(team) {}

  uint64_t teamId = 0;                     // the owner, stamped on what comes in
  List<Ref<ItemSchema>> equips = empty;    // worn, costumes too
  List<Ref<ItemSchema>> items = empty;     // the others
  List<Ref<ItemSchema>> costumes = empty;  // costumes that aren't worn
  List<Ref<MaterialSchema>> stackables = empty;
  List<Ref<MaterialSchema>> craftMaterials = empty;  // have room of their own
  FIELDS(teamId, equips, items, costumes, stackables, craftMaterials)

  void add(const Ref<IBelongItem>& entry);     // of a stack only its number
  void remove(const Ref<IBelongItem>& entry);  // the same
  void removeInvalidItems();                   // whose type has no row, and what was read as absent

  // --- what the character wears

  Ref<ItemSchema> getEquipItem(ItemSlotType slot) const;
  bool isEquiped(uint64_t itemId) const;
  // An item of the bag. Who sits in the slot already has to be unequipped first.
  void equip(const Ref<ItemSchema>& item, ItemSlotType slot);
  Ref<ItemSchema> unequip(ItemSlotType slot);  // none from an empty slot
  // Takes the place of what is worn there: in its own slot or, asked for its looks alone, in the appearance slot.
  void wear(Ref<ItemSchema> item, ItemSlotType asked = ItemSlotType::None);
  // For a preview. None is the item's own slot.
  void addTestEquip(ItemType itemType, ItemSlotType slot = ItemSlotType::None);
  bool isBetterThanEquipped(const ItemSchema& item, int chrLevel) const;

  // --- items

  Ref<ItemSchema> findItem(uint64_t id) const;  // those that aren't worn first
  void addItem(const Ref<ItemSchema>& item);
  bool setItem(const Ref<ItemSchema>& item);  // gives its values to the item here that has its id
  bool removeItem(uint64_t id);
  static void lockItem(ItemSchema& item, bool isLocked);
  static void hideCostume(ItemSchema& item, bool isHide);

  List<Ref<ItemSchema>> FindAllItems(FunctionRef<bool(const ItemSchema&)> filter, bool includeEquips) const;
  void foreachEquipItems(FunctionRef<void(const Ref<ItemSchema>&)> func) const;
  void foreachAllItems(FunctionRef<void(const Ref<ItemSchema>&)> func) const;
  // Whether there are so many that the slot of a collection takes.
  bool hasCollectionMaterialItem(const CollectionData& data, const CollectionMaterial& mat, int count) const;

  // --- stacks

  Ref<MaterialSchema> findMaterial(ItemType type) const;  // the first stack
  int64_t countMaterial(ItemType type) const;
  int64_t countMaterial(const List<ItemType>& types) const;  // a type listed twice counts twice
  int64_t countAllNumMaterials() const;
  bool hasMaterial(ItemType type, int amt) const;  // in all stacks together; 0 asks for any stack
  Ref<MaterialSchema> addMaterial(ItemType type, int num);
  Ref<MaterialSchema> addMaterial(const Ref<MaterialSchema>& mat);  // comes in itself when it is the first of its type
  Ref<MaterialSchema> setMaterial(ItemType type, int num);          // none when nothing is left
  static bool isCraftMaterial(ItemType type);

  // Takes from the first stack alone, and throws when that holds less. What a server has taken may come from several:
  // replies use payMaterial.
  Ref<MaterialSchema> removeMaterial(ItemType type, int amt);
  // Takes from as many stacks as it needs, or throws and takes nothing.
  void payMaterial(ItemType type, int amt);

  List<Ref<MaterialSchema>> FindAllMaterials(FunctionRef<bool(const MaterialSchema&)> filter) const;
  void foreachAllMaterials(FunctionRef<void(const Ref<MaterialSchema>&)> func) const;

  // --- room

  struct Slots {
    int bag = 0;
    int craft = 0;
    friend bool operator==(const Slots&, const Slots&) = default;
  };
  // Free slots that a reward needs. Materials that are only probable take a slot of the bag each.
  Slots calcNeedEmptyInventory(const List<Ref<ItemSchema>>& addedItems, const List<Ref<MaterialSchema>>& addedMaterials,
                               bool checkProbMaterials) const;

 private:
  List<Ref<ItemSchema>>& unwornListFor(const ItemSchema& item);
  List<Ref<MaterialSchema>>& listFor(ItemType type) { return isCraftMaterial(type) ? craftMaterials : stackables; }
};

}  // namespace KelvoBattleLib
