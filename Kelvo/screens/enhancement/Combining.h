#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace Kelvo {

// Materials selected for combining. Every two of them make one attempt, whatever their types.
class CombineMaterials {
 public:
  int MatCountForTry = 2, MaxTryCount = 50, MaxMaterialType = 10;
  int MaxMatCount() const { return MatCountForTry * MaxTryCount; }

  const List<Ref<MaterialSchema>>& list() const { return list_; }  // one entry per type
  int count() const;
  int count(ItemType type) const;
  int tries() const { return count() / MatCountForTry; }

  bool takes(ItemType type) const;   // false if there would be too many types
  bool add(ItemType type, int num);  // returns false if the total was too high, and removes the excess from the end
  void remove(ItemType type);
  void clear() { list_.clear(); }
  void limitToOwned(FunctionRef<int64_t(ItemType)> owned);  // reduces the numbers to what the player still owns
  void fill(const List<Ref<MaterialSchema>>& stacks);       // adds whole stacks until a limit is reached

 private:
  MaterialSchema& of(ItemType type);
  bool cut();

  List<Ref<MaterialSchema>> list_ = empty;
};

}  // namespace Kelvo
