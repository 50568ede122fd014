#pragma once
#include "KelvoBattleLib/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

struct IBelongItem;
struct ItemSchema;
struct MaterialSchema;

// Rewards that expire, until the player moves them into the bag.
struct TempInventory : Record {
  static constexpr int ActiveLifeTime = 6;  // hours

  TempInventory() = default;  // to be read
  explicit TempInventory(uint64_t team) : teamId(team), items(empty), materials(empty) {}
  TempInventory(List<Ref<ItemSchema>> itemList, List<Ref<MaterialSchema>> materialList);

  uint64_t teamId = 0;
  List<Ref<ItemSchema>> items;
  List<Ref<MaterialSchema>> materials;
  FIELDS(items, materials)

  // All of them, the first to expire in front. Who reads a new state or changes the lists by hand calls refreshBelongs.
  List<Ref<IBelongItem>> belongs = empty;
  void refreshBelongs();

  int Count() const { return items.size() + materials.size(); }
  Ref<IBelongItem> findItem(uint64_t id) const;  // also a stack, by its type
  Ref<MaterialSchema> findMaterial(ItemType type) const;
  bool hasItem(ItemType type, int count) const;  // entries, and at least one
  bool hasMaterial(ItemType type, int amt) const;

  // What comes in now gets its time from here; a type that is here already keeps the one it has.
  void addItem(const Ref<ItemSchema>& newItem);
  Ref<MaterialSchema> addMaterial(ItemType type, int num);
  void add(const Ref<IBelongItem>& entry);  // as the server sent it, with its time
  bool removeItem(uint64_t id);             // items before stacks
  void removeItems(const List<uint64_t>& ids);
  void Clear();
  void CopyFrom(const TempInventory& inven);  // the same records

  static uint32_t getExpiredTick();    // for what comes in now
  uint32_t getExpirationTime() const;  // the next one, or 0
  uint64_t getExpiredBelong() const;   // the first id that has expired, or 0
  List<uint64_t> getExpiredAll() const;
  List<Ref<IBelongItem>> removeExpired();  // none when there is nothing to remove
};

// A plain container of the servers, whose stacks have a limit.
struct TempInventoryScheme {
  static constexpr int MaxMaterialStackNum = 10000;

  List<Ref<ItemSchema>> items = empty;
  List<Ref<MaterialSchema>> materials = empty;

  Ref<ItemSchema> findItem(uint64_t id) const;
  void addItem(const Ref<ItemSchema>& newItem) { items.add(newItem); }
  bool setItem(const ItemSchema& item);  // gives its values to the item here that has its id
  bool removeItem(uint64_t id);

  int64_t countMaterial(ItemType type) const;
  int64_t countAllNumMaterials() const;
  bool hasMaterial(ItemType type, int amt) const;  // in all stacks together
  bool removeMaterial(ItemType type, int amt);     // from the first stack, if that holds as much
  void addMaterial(ItemType type, int num);        // fills stacks up before it begins others
  int calcNeedEmptyInventory(const List<Ref<ItemSchema>>& addedItems,
                             const List<Ref<MaterialSchema>>& addedMaterials) const;  // new entries
};

}  // namespace KelvoBattleLib
