#pragma once
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace KelvoBattleLib {

// Items and parts of stacks that the player has selected for an action, in the order of selection. maxCount limits the
// number of entries; 0 means no limit.
class ItemMaterialList {
 public:
  struct Element {
    Ref<ItemSchema> item;  // either this or `mat` is set
    Ref<MaterialSchema> mat;
    int matNum = 0;

    ItemType itemType() const { return mat ? mat->type() : item->itemType(); }
    int num() const { return mat ? matNum : 1; }
    void addNum(int n) { matNum = toInt(int64_t(matNum) + n); }
  };
  List<Element> elements = empty;

  int Count() const { return elements.size(); }
  const Element* Get(int idx) const { return elements.has(idx) ? &elements[idx] : nullptr; }
  void Clear() { elements.clear(); }

  // Returns false if the list is full.
  bool AddItem(const Ref<ItemSchema>& item, int maxCount);
  // If `stack` is true and the same stack has an entry, adds to that entry, even if the list is full.
  bool AddMaterial(const Ref<MaterialSchema>& mat, int num, bool stack, int maxCount);
  void Remove(ItemType itemType);  // only the first entry of the type

  // The callbacks may change the list.
  void forEach(FunctionRef<void(ItemType itemType, int num)> callback) const;
  void forEachItems(FunctionRef<void(const Ref<ItemSchema>& item)> callback) const;

  int getNumOfItem(const Ref<MaterialSchema>& mat) const;  // how many of this stack are selected
  bool hasItem(const ItemSchema& item) const;
  bool hasMaterial(const MaterialSchema& mat, int count) const;  // within a single entry of the type

  // Adds a page of entries to the lists of a request, either of which may be null. Returns the index at which the next
  // page begins, or -1 if firstIndex is out of range. A page has at least one entry.
  int pack(List<uint64_t>* items, List<Ref<MaterialSchema>>* mats, int firstIndex, int maxSellItemCount) const;
};

}  // namespace KelvoBattleLib
