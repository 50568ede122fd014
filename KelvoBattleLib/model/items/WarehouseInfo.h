#pragma once
#include "KelvoBattleLib/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace KelvoBattleLib {

struct IBelongItem;
struct ItemSchema;
struct MaterialSchema;

// The character's storage. Nothing is worn in it, all stacks lie together, and otherwise it does as the bag does.
struct WarehouseInfo : Record {
  static constexpr int MaxMaterialStackNum = 10000;  // kept by the servers

  WarehouseInfo() = default;
  explicit WarehouseInfo(uint64_t team) : teamId(team) {}

  uint64_t teamId = 0;  // the owner, stamped on what comes in
  List<Ref<ItemSchema>> items = empty;
  List<Ref<ItemSchema>> costumes = empty;
  List<Ref<MaterialSchema>> materials = empty;
  FIELDS(teamId, items, costumes, materials)

  int GetCountAll() const { return items.size() + materials.size(); }  // costumes take no room
  void Clear();
  void add(const Ref<IBelongItem>& entry);     // of a stack only its number
  void remove(const Ref<IBelongItem>& entry);  // the same
  void removeInvalidItems();                   // whose type has no row, and what was read as absent
  int calcNeedEmptyInventory(const List<Ref<ItemSchema>>& addedItems,
                             const List<Ref<MaterialSchema>>& addedMaterials) const;

  // --- items

  Ref<ItemSchema> findItem(uint64_t id) const;
  void addItem(const Ref<ItemSchema>& item);
  bool setItem(const Ref<ItemSchema>& item);  // gives its values to the item here that has its id
  bool removeItem(uint64_t id);
  static void lockItem(ItemSchema& item, bool isLocked);
  static void hideCostume(ItemSchema& item, bool isHide);

  List<Ref<ItemSchema>> FindAllItems(FunctionRef<bool(const ItemSchema&)> filter) const;
  void foreachAllItems(FunctionRef<void(const Ref<ItemSchema>&)> func) const;
  // A filter for FindAllItems: what a collection may take of one type.
  struct CollectionMaterial {
    ItemType type{};
    bool operator()(const ItemSchema& item) const;
  };

  // --- stacks

  Ref<MaterialSchema> findMaterial(ItemType type) const;  // the first stack
  int64_t countMaterial(ItemType type) const;
  int64_t countAllNumMaterials() const;
  bool hasMaterial(ItemType type, int amt) const;  // in all stacks together; 0 asks for any stack
  Ref<MaterialSchema> addMaterial(ItemType type, int num);
  void setCountMaterial(ItemType type, int amt);               // of a stack that is here
  Ref<MaterialSchema> removeMaterial(ItemType type, int amt);  // from the first stack alone, or throws
  void payMaterial(ItemType type, int amt);                    // from as many as it needs, or throws: for replies
  List<Ref<MaterialSchema>> FindAllMaterials(FunctionRef<bool(const MaterialSchema&)> filter) const;

 private:
  List<Ref<ItemSchema>>& listFor(const ItemSchema& item);
};

}  // namespace KelvoBattleLib
