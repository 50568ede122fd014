#pragma once
#include "KelvoBattleLib/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace KelvoBattleLib {

struct IBelongItem;
struct ItemSchema;
struct MaterialSchema;

// The warehouse of a character. Works like Inventory, but has no equipped items, and a single list for all stacks.
struct WarehouseInfo : Record {
  static constexpr int MaxMaterialStackNum = 10000;  // enforced by the servers; not checked here

  WarehouseInfo() = default;
  explicit WarehouseInfo(uint64_t team) : teamId(team) {}

  uint64_t teamId = 0;  // the owner; set on all added items
  List<Ref<ItemSchema>> items = empty;
  List<Ref<ItemSchema>> costumes = empty;
  List<Ref<MaterialSchema>> materials = empty;
  FIELDS(teamId, items, costumes, materials)

  int GetCountAll() const { return items.size() + materials.size(); }  // costumes take up no slots
  void Clear();
  void add(const Ref<IBelongItem>& entry);     // of a stack, adds only its count
  void remove(const Ref<IBelongItem>& entry);  // of a stack, removes only its count
  void removeInvalidItems();                   // removes null entries and unknown types
  int calcNeedEmptyInventory(const List<Ref<ItemSchema>>& addedItems,
                             const List<Ref<MaterialSchema>>& addedMaterials) const;

  // --- items

  Ref<ItemSchema> findItem(uint64_t id) const;
  void addItem(const Ref<ItemSchema>& item);
  bool setItem(const Ref<ItemSchema>& item);  // copies the values to the item with the same id
  bool removeItem(uint64_t id);
  static void lockItem(ItemSchema& item, bool isLocked);
  static void hideCostume(ItemSchema& item, bool isHide);

  List<Ref<ItemSchema>> FindAllItems(FunctionRef<bool(const ItemSchema&)> filter) const;
  void foreachAllItems(FunctionRef<void(const Ref<ItemSchema>&)> func) const;
  // A filter for FindAllItems(): accepts the items of one type that can be used for a collection.
  struct CollectionMaterial {
    ItemType type{};
    bool operator()(const ItemSchema& item) const;
  };

  // --- stacks

  Ref<MaterialSchema> findMaterial(ItemType type) const;  // the first stack
  int64_t countMaterial(ItemType type) const;
  int64_t countAllNumMaterials() const;
  bool hasMaterial(ItemType type, int amt) const;  // counts all stacks; if amt is 0, whether there is any
  Ref<MaterialSchema> addMaterial(ItemType type, int num);
  void setCountMaterial(ItemType type, int amt);               // no effect if there is no such stack
  Ref<MaterialSchema> removeMaterial(ItemType type, int amt);  // only from the first stack, or throws
  void payMaterial(ItemType type, int amt);                    // for replies: from any stacks, or throws
  List<Ref<MaterialSchema>> FindAllMaterials(FunctionRef<bool(const MaterialSchema&)> filter) const;

 private:
  List<Ref<ItemSchema>>& listFor(const ItemSchema& item);
};

}  // namespace KelvoBattleLib
