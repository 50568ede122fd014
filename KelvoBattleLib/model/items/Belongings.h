#pragma once
#include "KelvoBattleLib/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace KelvoBattleLib {

struct IBelongItem;
struct ItemSchema;
struct MaterialSchema;

// What the bag and the storage do alike with their lists. They check no capacity: who adds something asks for room
// first. Items whose type has no row don't come in.
//
// A Place has the lists in the order in which they are searched, and says where a new thing goes.
template <class Place>
class Belongings : public Record {
 public:
  uint64_t teamId = 0;  // the owner, stamped on what comes in

  Ref<ItemSchema> findItem(uint64_t id) const;
  void addItem(const Ref<ItemSchema>& item);
  bool setItem(const Ref<ItemSchema>& item);  // gives its values to the item here that has its id
  bool removeItem(uint64_t id);

  Ref<MaterialSchema> findMaterial(ItemType type) const;  // the first stack
  int countMaterial(ItemType type) const;
  int countAllNumMaterials() const;
  bool hasMaterial(ItemType type, int amt) const;  // in all stacks together; 0 asks for any stack
  Ref<MaterialSchema> addMaterial(ItemType type, int num);
  // Takes from the first stack alone, and throws when that holds less.
  Ref<MaterialSchema> removeMaterial(ItemType type, int amt);

  void add(const Ref<IBelongItem>& entry);     // of a stack only its number
  void remove(const Ref<IBelongItem>& entry);  // the same

  List<Ref<MaterialSchema>> FindAllMaterials(FunctionRef<bool(const MaterialSchema&)> filter) const;
  void foreachAllMaterials(FunctionRef<void(const Ref<MaterialSchema>&)> func) const;
  void removeInvalidItems();  // whose type has no row

  static void lockItem(ItemSchema& item, bool isLocked);
  static void hideCostume(ItemSchema& item, bool isHide);

 private:
  const Place& place() const { return static_cast<const Place&>(*this); }
  Place& place() { return static_cast<Place&>(*this); }
};

}  // namespace KelvoBattleLib
