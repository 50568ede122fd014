#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace KelvoBattleLib {
struct StoreData;
}  // namespace KelvoBattleLib

namespace Kelvo {

// What the server doesn't sell at the moment.
class StoreLockManager : public Module<StoreLockManager> {
 public:
  virtual bool isLock(const Text& storeId) const = 0;
  virtual bool isDisable(const Text& storeId) const = 0;
  virtual List<Ptr<const StoreData>> checkLocked(const List<Ptr<const StoreData>>& stores) const = 0;
};

}  // namespace Kelvo
