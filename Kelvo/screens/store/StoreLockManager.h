#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/net/IReceiveFilter.h"

namespace Kelvo {

// Goods that the server doesn't sell at the moment. Locked goods are hidden; disabled ones are visible, but can't be
// bought.
class StoreLockManager : public Module<StoreLockManager>, public IReceiveFilter {
 public:
  bool isLock(const Text& storeId) const { return locks_.get(storeId) == locked; }
  bool isDisable(const Text& storeId) const { return locks_.get(storeId) == disabled; }
  List<Ptr<const StoreData>> checkLocked(const List<Ptr<const StoreData>>& entries) const;  // removes locked goods

  Routine Init() override { co_return; }
  void OnBattleStageInit(Ptr<const FieldData> field) override;
  void OnMsg(const Ref<NetMsgResult>& message) override;

 private:
  static constexpr int locked = 1, disabled = 2;  // values of the server
  Dict<Text, int> locks_ = empty;
};

}  // namespace Kelvo
