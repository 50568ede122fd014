#pragma once
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace KelvoBattleLib {

// Selection in the bag for one action, in the order of picking: items, and parts of stacks. A list may hold at most
// maxCount entries; 0 is no limit.
class ItemMaterialList {
 public:
  struct Element {
    Ref<ItemSchema> item;  // or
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

  // False when the list is full.
  bool AddItem(const Ref<ItemSchema>& item, int maxCount);
  // With `stack` more of the same stack goes to its entry, for which there is always room.
  bool AddMaterial(const Ref<MaterialSchema>& mat, int num, bool stack, int maxCount);
  void Remove(ItemType itemType);  // the first one

  // Either callback may change the list.
  void forEach(FunctionRef<void(ItemType itemType, int num)> callback) const;
  void forEachItems(FunctionRef<void(const Ref<ItemSchema>& item)> callback) const;

  int getNumOfItem(const Ref<MaterialSchema>& mat) const;  // picked of this very stack
  bool hasItem(const ItemSchema& item) const;
  bool hasMaterial(const MaterialSchema& mat, int count) const;  // in one entry of the type

  // Adds one page of entries to the lists of a request, either of which may be null. Answers where the next page
  // begins, or -1 when there is nothing at firstIndex. A page holds one entry at least.
  int pack(List<uint64_t>* items, List<Ref<MaterialSchema>>* mats, int firstIndex, int maxSellItemCount) const;
};

}  // namespace KelvoBattleLib
