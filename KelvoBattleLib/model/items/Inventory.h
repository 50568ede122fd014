#pragma once
#include <array>

#include "KelvoBattleLib/model/items/Belongings.h"

namespace KelvoBattleLib {

struct CollectionData;
struct CollectionMaterial;

// The character's bag, with what the character wears.
struct Inventory : Belongings<Inventory> {
  static constexpr int MaxMaterialStackNum = 10000;  // kept by the servers; nothing here caps a stack

  Inventory() = default;
  explicit Inventory(uint64_t team) { teamId = team; }

  List<Ref<ItemSchema>> equips = empty;    // worn, costumes too
  List<Ref<ItemSchema>> items = empty;     // the others
  List<Ref<ItemSchema>> costumes = empty;  // costumes that aren't worn
  List<Ref<MaterialSchema>> stackables = empty;
  List<Ref<MaterialSchema>> craftMaterials = empty;  // have room of their own
  FIELDS(teamId, equips, items, costumes, stackables, craftMaterials)

  // --- what the character wears

  Ref<ItemSchema> getEquipItem(ItemSlotType slot) const;
  bool isEquiped(uint64_t itemId) const;
  // An item of the bag. Who sits in the slot already has to be unequipped first.
  void equip(const Ref<ItemSchema>& item, ItemSlotType slot);
  Ref<ItemSchema> unequip(ItemSlotType slot);  // none from an empty slot
  // For a preview. None is the item's own slot.
  void addTestEquip(ItemType itemType, ItemSlotType slot = ItemSlotType::None);
  bool isBetterThanEquipped(const ItemSchema& item, int chrLevel) const;

  // --- items

  List<Ref<ItemSchema>> FindAllItems(FunctionRef<bool(const ItemSchema&)> filter, bool includeEquips) const;
  void foreachEquipItems(FunctionRef<void(const Ref<ItemSchema>&)> func) const;
  void foreachAllItems(FunctionRef<void(const Ref<ItemSchema>&)> func) const;
  // Whether there are so many that the slot of a collection takes.
  bool hasCollectionMaterialItem(const CollectionData& data, const CollectionMaterial& mat, int count) const;

  // --- stacks

  using Belongings::addMaterial;
  using Belongings::countMaterial;
  Ref<MaterialSchema> addMaterial(const Ref<MaterialSchema>& mat);  // comes in itself when it is the first of its type
  int countMaterial(const List<ItemType>& types) const;             // a type listed twice counts twice
  Ref<MaterialSchema> setMaterial(ItemType type, int num);          // none when nothing is left
  static bool isCraftMaterial(ItemType type);
  // Takes from as many stacks as it needs, or throws and takes nothing.
  void payMaterial(ItemType type, int amt);

  // --- room

  struct Slots {
    int bag = 0;
    int craft = 0;
    friend bool operator==(const Slots&, const Slots&) = default;
  };
  // What a reward needs. Materials that are only probable take a slot of the bag each.
  Slots calcNeedEmptyInventory(const List<Ref<ItemSchema>>& addedItems, const List<Ref<MaterialSchema>>& addedMaterials,
                               bool checkProbMaterials) const;

 private:
  friend class Belongings<Inventory>;
  static auto itemLists(auto& bag) { return std::array{&bag.items, &bag.equips, &bag.costumes}; }
  static auto stackLists(auto& bag) { return std::array{&bag.stackables, &bag.craftMaterials}; }
  List<Ref<ItemSchema>>& listFor(const ItemSchema& item);
  List<Ref<ItemSchema>>& unwornListFor(const ItemSchema& item);
  List<Ref<MaterialSchema>>& listFor(ItemType type) { return isCraftMaterial(type) ? craftMaterials : stackables; }
};

// The character's storage. Nothing is worn in it, and all stacks lie together.
struct WarehouseInfo : Belongings<WarehouseInfo> {
  static constexpr int MaxMaterialStackNum = 10000;  // kept by the servers

  WarehouseInfo() = default;
  explicit WarehouseInfo(uint64_t team) { teamId = team; }

  List<Ref<ItemSchema>> items = empty;
  List<Ref<ItemSchema>> costumes = empty;
  List<Ref<MaterialSchema>> materials = empty;
  FIELDS(teamId, items, costumes, materials)

  int GetCountAll() const { return items.size() + materials.size(); }  // costumes take no room
  void Clear();
  void setCountMaterial(ItemType type, int amt);  // of a stack that is here
  List<Ref<ItemSchema>> FindAllItems(FunctionRef<bool(const ItemSchema&)> filter) const;
  void foreachAllItems(FunctionRef<void(const Ref<ItemSchema>&)> func) const;
  // A filter for FindAllItems: what a collection may take of one type.
  struct CollectionMaterial {
    ItemType type{};
    bool operator()(const ItemSchema& item) const;
  };
  int calcNeedEmptyInventory(const List<Ref<ItemSchema>>& addedItems,
                             const List<Ref<MaterialSchema>>& addedMaterials) const;

 private:
  friend class Belongings<WarehouseInfo>;
  static auto itemLists(auto& storage) { return std::array{&storage.items, &storage.costumes}; }
  static auto stackLists(auto& storage) { return std::array{&storage.materials}; }
  List<Ref<ItemSchema>>& listFor(const ItemSchema& item);
  List<Ref<MaterialSchema>>& listFor(ItemType) { return materials; }
};

}  // namespace KelvoBattleLib
