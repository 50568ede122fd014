#pragma once
#include "KelvoBattleLib/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

struct IBelongItem;
struct ItemSchema;
struct MaterialSchema;

// The temporary inventory: rewards that expire unless the player moves them to the inventory in time.
struct TempInventory : Record {
  static constexpr int ActiveLifeTime = 6;  // in hours

  TempInventory() = default;  // for deserialization
  explicit TempInventory(uint64_t team) : teamId(team), items(empty), materials(empty) {}
  TempInventory(List<Ref<ItemSchema>> itemList, List<Ref<MaterialSchema>> materialList);

  uint64_t teamId = 0;
  List<Ref<ItemSchema>> items;
  List<Ref<MaterialSchema>> materials;
  FIELDS(items, materials)

  // All entries, sorted by expiration time. Call refreshBelongs() after deserializing, and after changing the lists
  // directly.
  List<Ref<IBelongItem>> belongs = empty;
  void refreshBelongs();

  int Count() const { return items.size() + materials.size(); }
  Ref<IBelongItem> findItem(uint64_t id) const;  // also finds a stack, by its type
  Ref<MaterialSchema> findMaterial(ItemType type) const;
  bool hasItem(ItemType type, int count) const;  // counts entries, not the size of stacks; at least one is needed
  bool hasMaterial(ItemType type, int amt) const;

  // These set the expiration time of new entries. Adding to an existing stack keeps its time.
  void addItem(const Ref<ItemSchema>& newItem);
  Ref<MaterialSchema> addMaterial(ItemType type, int num);
  void add(const Ref<IBelongItem>& entry);  // keeps the entry's expiration time
  bool removeItem(uint64_t id);             // looks for an item first, then for a stack
  void removeItems(const List<uint64_t>& ids);
  void Clear();
  void CopyFrom(const TempInventory& inven);  // shares the records

  static uint32_t getExpiredTick();    // of an entry that is added now
  uint32_t getExpirationTime() const;  // the earliest one; 0 if there are no entries
  uint64_t getExpiredBelong() const;   // id of the first expired entry, or 0
  List<uint64_t> getExpiredAll() const;
  List<Ref<IBelongItem>> removeExpired();  // returns them; an absent list if nothing has expired
};

// A simpler container that servers use. Its stacks have a maximum size.
struct TempInventoryScheme {
  static constexpr int MaxMaterialStackNum = 10000;

  List<Ref<ItemSchema>> items = empty;
  List<Ref<MaterialSchema>> materials = empty;

  Ref<ItemSchema> findItem(uint64_t id) const;
  void addItem(const Ref<ItemSchema>& newItem) { items.add(newItem); }
  bool setItem(const ItemSchema& item);  // copies the values to the item with the same id
  bool removeItem(uint64_t id);

  int64_t countMaterial(ItemType type) const;
  int64_t countAllNumMaterials() const;
  bool hasMaterial(ItemType type, int amt) const;  // in all stacks together
  bool removeMaterial(ItemType type, int amt);     // only from the first stack; false if it holds less
  void addMaterial(ItemType type, int num);        // fills existing stacks before creating new ones
  int calcNeedEmptyInventory(const List<Ref<ItemSchema>>& addedItems,
                             const List<Ref<MaterialSchema>>& addedMaterials) const;  // number of new entries
};

}  // namespace KelvoBattleLib
