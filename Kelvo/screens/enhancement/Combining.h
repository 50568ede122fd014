#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace Kelvo {

// Materials that a player throws together. Every two of them make one try, whatever they are.
class CombineMaterials {
 public:
  int MatCountForTry = 2, MaxTryCount = 50, MaxMaterialType = 10;
  int MaxMatCount() const { return MatCountForTry * MaxTryCount; }

  const List<Ref<MaterialSchema>>& list() const { return list_; }  // one entry for each type
  int count() const;
  int count(ItemType type) const;
  int tries() const { return count() / MatCountForTry; }

  bool takes(ItemType type) const;   // or there are too many kinds already
  bool add(ItemType type, int num);  // false when it was too much, so that the last ones were cut
  void remove(ItemType type);
  void clear() { list_.clear(); }
  void limit(FunctionRef<int64_t(ItemType)> owned);    // to what is still there
  void fill(const List<Ref<MaterialSchema>>& stacks);  // as many of each as there are, until no more go in

 private:
  MaterialSchema& of(ItemType type);
  bool cut();

  List<Ref<MaterialSchema>> list_ = empty;
};

}  // namespace Kelvo
